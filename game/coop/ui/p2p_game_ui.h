// What lies over the run of two: how the link stands, notices, and the windows about standing up again. It shows and
// decides nothing; P2PGame does.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/hand.h"
#include "engine/ui/label.h"
#include "game/coop/ui/p2p_game_die_panel.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class P2PGameUI : public Component {
    DESIGNED(P2PGameUI, _status, _fight, _ping, _toasts, _revivePanel, _reviveInfo, _reviveButton, _reviveWait,
             _reviveMiniButton, _rescuePanel, _rescueTitle, _rescueInfo, _rescueYes, _rescueNo, _reviveOfferPanel,
             _reviveCountdown, _reviveOfferMessage, _reviveOfferText, _reviveNowButton, _adReviveButton, _declineButton,
             _gameOverPanel, _gameOverTitle, _gameOverMessage, _coinsText, _x2Button, _menuButton, _joinSound,
             _leaveSound)
public:
    static void Create();  // unless it is there

    // All of these do nothing while there is none.
    static void Toast(const std::string& message, const std::string& channel = "");  // replaces the channel's last one
    static std::string Gold(const std::string& text);
    static void ShowSelfRevive(int price);
    static void HideSelfRevive();
    static void ShowRescue(const std::string& peerName, int price, bool pending);  // as often as one likes
    static void HideRescue();
    static void ShowReviveOffer();
    static void ShowGameOver(const std::string& title, const std::string& message, bool final);  // final: time stops
    static void HideGameOver();

    static bool CoversRun();  // with a window that only its own buttons close
    static bool IsCovered();  // by the cards, or by what a player has opened himself: play goes on behind those

    static float ToastSeconds(const std::string& message);  // by what there is to read
    static std::string PingText(float milliseconds);

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    // ---- notices (p2p_game_ui_toasts.cpp)
    struct ToastLine {
        Ref<RectTransform> Root;
        Ref<FadeGroup> Group;
        Ref<Label> Text;
        std::string Channel, Message;
        double Born = 0, Until = 0;  // unscaled
        float Height = 0;
        float Y = 0;  // on its way to its slot
    };
    void PrepareToasts();
    void ShowToast(const std::string& message, const std::string& channel);
    ToastLine* TakeToast(const std::string& message, const std::string& channel);
    void AnimateToasts();

    // ---- the rest
    void ShowLink();
    std::string LinkText();
    void WaitWithRevive();
    void GiveWay();
    void HearRescueKeys();
    void Refresh();  // the windows that are open
    void RefreshRevive();
    void RefreshRescue();
    void RefreshReviveOffer(const P2PGame::GameOverInfo& info);
    void RefreshGameOver(const P2PGame::GameOverInfo& info);
    P2PGameDiePanel* GameDie();  // none: the run ends with a window of our own

    inline static Ref<P2PGameUI> _instance;

    Ref<FadeGroup> _fight;  // what must not lie over other windows
    Ref<Label> _status, _ping;
    std::vector<Ref<SceneObject>> _toasts;
    Ref<SceneObject> _revivePanel, _rescuePanel, _reviveOfferPanel, _gameOverPanel;
    Ref<Label> _reviveInfo;
    Ref<Button> _reviveButton, _reviveWait, _reviveMiniButton;
    Ref<Label> _rescueTitle, _rescueInfo;
    Ref<Button> _rescueYes, _rescueNo;
    Ref<Label> _reviveCountdown, _reviveOfferMessage, _reviveOfferText;
    Ref<Button> _reviveNowButton, _adReviveButton, _declineButton;
    Ref<Label> _gameOverTitle, _gameOverMessage, _coinsText;
    Ref<Button> _x2Button, _menuButton;
    Ref<EffectSoundBank> _joinSound, _leaveSound;  // of the other player

    std::vector<ToastLine> _toastPool;
    std::vector<ToastLine*> _toastShown;  // newest first
    Hand _rescueHand;
    int _revivePrice = 0, _rescuePrice = 0;
    bool _rescuePending = false;
    std::string _gameOverBaseMessage;
    std::unique_ptr<P2PGameDiePanel> _gameDie;
    bool _gameDieLookedUp = false;
    bool _timeFrozen = false;
    bool _isPeerHere = false;
};

}  // namespace game
