// Who of the two lies on the floor, what it costs to stand up again, and the breaks for an advert. Coins are the
// player's real ones: they change only here, by what he himself has asked for, and are saved at once.
//
// P2PGame holds it and says when it is its turn; others ask P2PGame.
#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class P2PGame;
class P2PReader;
class P2PSession;

class P2PRevival : public Component {
    DESIGNED(P2PRevival)
public:
    static constexpr int RevivePrices[] = {200, 500, 1000, 2000, 3000, 4000, 5000};

    // ---- for the overlay
    struct GameOverInfo {
        bool Final = false, Busy = false;
        int CoinsEarned = 0, Undoubled = 0, Multiplier = 2;
        bool CanRevive = false;
        int RevivePrice = 0, Coins = 0, Shortfall = 0;
        bool CanTopUp = false, PeerOnBreak = false;
        std::string PeerName;
        int ReviveSecondsLeft = 0;
        bool ShowDecline = false;
    };
    GameOverInfo GetGameOverInfo() const;
    static int Coins();
    static void SpendCoins(int amount);
    static int RewardMultiplier(int coins);
    int LocalRevivePrice() const;
    int CoinsEarned() const;
    int UndoubledCoins() const;
    bool CanReviveAtGameOver() const;
    bool HasReviveOffer() const;
    bool OnlyWatches() const { return _spectatorOnly; }  // until the chapter ends

    // ---- what its buttons do
    void SelfRevive();
    void RescuePeer();
    void DismissRescue();
    void AdRevive();
    void DeclineRevive();
    void DoubleCoins();

    // ---- told by P2PGame
    void CheckBreak();   // first thing in a frame, also after the end
    void TrackDeaths();  // and what follows from them, every frame
    void HandleLocalHeroDied();
    void BecomeSpectatorOnly();  // until the chapter ends
    void EndBreak();
    void OnRevive(P2PReader& reader);

    std::string Debug() const;                              // how it stands, for developers
    void DebugReviveMessage(int kind, int price, bool ok);  // as if the other device had sent it

    void OnCreate() override;
    void OnDestroy() override;
    void OnAppPause(bool paused) override;

private:
    enum ReviveKind : uint8_t { ReviveOffer, ReviveRequest, ReviveResult };
    static constexpr float RescueRangeX = 2.5f, RescueRangeY = 2;
    static constexpr float HiddenBodyZ = 6;
    static constexpr float ReviveCountdownSeconds = 5, ReviveDeclineDelay = 3;
    static constexpr float BreakSecondsAd = 120, BreakGiveUpSeconds = 6;

    void EnterDowned();
    void LeaveDowned();
    void CheckReviveOffer();
    void ShowDownedGameOver();
    void OfferRescue();
    void SendOffer();
    void OnReviveOffer(int price);
    void OnReviveRequest(int price);
    void OnReviveResult(bool isDone, int amount);
    static void NeedCoinsToast(int price);  // he is too poor
    void ReviveLocalHero();
    void StandUp();
    Routine ShowRewardedWithBreak(std::string where, std::function<void()> onReward);
    void TellPeerBreak();
    void SetSpectating(bool on);
    void FollowPeerWithBody();

    Ref<P2PGame> _game;
    Ref<P2PSession> _session;
    bool _wasLocalDead = false, _wasPeerDead = false, _downed = false;
    int _localReviveCount = 0;
    int _peerRevivePrice = -1;  // none announced
    int _rescuePrice = 0;       // that was agreed to
    bool _spectatorOnly = false, _bodyHidden = false;
    bool _rescueDismissed = false, _rescuePending = false;
    bool _topUpUsed = false, _reviveDeclined = false, _reviveActionTaken = false;
    bool _skipPeerBackToast = false;
    bool _onBreak = false, _peerWasOnBreak = false;
    int _coinsDoubledUpTo = 0, _bonusCoins = 0;
    double _breakResumeTime = 0;                       // real
    double _reviveOfferStart = 0, _nextBodyCheck = 0;  // unscaled
};

}  // namespace game
