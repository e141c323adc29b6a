// Who lies on the floor, what it costs to stand up again, and the breaks for an advert. Coins are the player's real
// ones: they change only here, by what he himself has asked for, and are saved at once.
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/online/ads_toast.h"
#include "game/online/house_advert.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/ui/run_end/game_over_ui.h"

namespace game {

// ---- coins

int P2PGame::Coins() {
    // Without a profile the purse counts as empty, so no price above 0 can be paid.
    return DataManager::Find() ? DataManager::Instance()->Coin() : 0;
}

static void SetCoins(int coins) {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    // The purse cannot fall below zero: paying 50 out of 30 leaves 0.
    profile->SetCoin(std::max(0, coins));
    GamePrefs::SavePassThrough();
}

void P2PGame::SpendCoins(int amount) {
    // Does not ask whether there is enough: SelfRevive and RescuePeer compare first. A rescue is
    // charged only when the answer comes, and by then the purse may hold less.
    SetCoins(Coins() - amount);
}

int P2PGame::LocalRevivePrice() const {
    // The price follows the number of revivals so far, and the last one holds from there on. With
    // a table of three prices, counts 0, 1 and 2 take them in turn, and count 5 takes the third.
    return RevivePrices[std::min<size_t>(static_cast<size_t>(_localReviveCount), std::size(RevivePrices) - 1)];
}

int P2PGame::CoinsEarned() const {
    return DataManager::Find() ? DataManager::Instance()->CoinRun() : 0;
}
int P2PGame::UndoubledCoins() const {
    // Earned 300 with 200 already doubled leaves 100 for the next advert.
    return std::max(0, CoinsEarned() - _coinsDoubledUpTo);
}
int P2PGame::RewardMultiplier(int coins) {
    // The limits belong to the lower step: 200 coins still give 5 and 201 give 3; 1000 give 3 and
    // 1001 give 2.
    return coins <= 200 ? 5 : coins <= 1000 ? 3 : 2;
}

// Called only after the purse was found too small, so the difference shown is above zero.
void P2PGame::NeedCoinsToast(int price) {
    P2PGameUI::Toast("NEED " + P2PGameUI::Gold(std::to_string(price - Coins())) + " MORE MONEY", "coin");
}

static std::string Paid(int price) {
    return "  " + P2PGameUI::Gold("-" + std::to_string(price) + " MONEY");
}

// ---- what the overlay shows

std::string P2PGame::PeerTag() {
    return P2PMode::PlayerTag(P2PMode::PeerPlayerIndex());
}

bool P2PGame::CanReviveAtGameOver() const {
    // Both must lie on the floor. Who has become a mere spectator is out of it for good, whatever
    // coins he has.
    return !_ended && !_leaving && _downed && LocalDead() && !_spectatorOnly;
}
bool P2PGame::HasReviveOffer() const {
    // The offer stands while he can pay, or while the one advert that fills up his purse is still
    // unused.
    return CanReviveAtGameOver() && (Coins() >= LocalRevivePrice() || !_topUpUsed);
}

P2PGame::GameOverInfo P2PGame::GetGameOverInfo() const {
    const double offered = Time::RealNow() - _reviveOfferStart;
    GameOverInfo info;
    info.Final = _ended;
    info.Busy = _onBreak || _leaving;
    // The bonus from adverts is kept apart from the run's own coins and added only for show.
    info.CoinsEarned = DataManager::Sum(CoinsEarned(), _bonusCoins);
    info.Undoubled = UndoubledCoins();
    info.Multiplier = RewardMultiplier(info.Undoubled);
    info.CanRevive = CanReviveAtGameOver();
    info.RevivePrice = LocalRevivePrice();
    info.Coins = Coins();
    info.Shortfall = std::max(0, info.RevivePrice - info.Coins);
    // The advert is offered only for a real gap: price 100 with 30 coins leaves 70, while with 100
    // coins he simply pays.
    info.CanTopUp = info.CanRevive && !_topUpUsed && info.Shortfall > 0;
    info.PeerOnBreak = !_ended && _session && _session->PeerOnBreak();
    info.PeerName = P2PMode::PlayerName(P2PMode::PeerPlayerIndex());
    // Once he has chosen the advert there is no countdown any more, so its two fields keep their
    // default values.
    if (_reviveActionTaken) return info;
    // Rounded up, so that with 0.2 seconds left it still shows 1, and 0 only when the time is
    // really over.
    info.ReviveSecondsLeft = static_cast<int>(std::ceil(std::max(0.0, ReviveCountdownSeconds - offered)));
    info.ShowDecline = offered >= ReviveDeclineDelay;
    return info;
}

// ---- its buttons

void P2PGame::RequestSelfRevive() {
    if (_instance) _instance->SelfRevive();
}
void P2PGame::RequestRescuePeer() {
    if (_instance) _instance->RescuePeer();
}
void P2PGame::DismissRescue() {
    // Holds until OfferRescue finds that the rescue is no longer possible from where he stands;
    // then the panel may come again.
    if (_instance) _instance->_rescueDismissed = true;
    P2PGameUI::HideRescue();
}
void P2PGame::RequestAdRevive() {
    if (_instance) _instance->AdRevive();
}
void P2PGame::RequestDeclineRevive() {
    if (_instance && _instance->_downed && !_instance->_ended && !_instance->_onBreak) _instance->ShowDownedGameOver();
}
void P2PGame::RequestDoubleCoins() {
    if (_instance) _instance->DoubleCoins();
}
void P2PGame::RequestBackToMenu() {
    if (_instance)
        _instance->BackToMenu();
    else
        P2PLauncher::ExitToMenu();
}

// ---- who is down

void P2PGame::TrackDeaths() {
    // Each state is compared with the one noted last, so every notice comes once for each change.
    // The order matters: "both down" is built from the two notes that were brought up to date just
    // before it.
    if (const bool isDead = LocalDead(); isDead != _wasLocalDead) {
        _wasLocalDead = isDead;
        if (!isDead) {
            SetSpectating(false);
            // ReviveLocalHero clears the note itself, so after a revival through it this toast
            // does not come on top of the one about who paid.
            P2PGameUI::Toast("YOU'RE BACK", "me");
        }
    }
    if (const bool isDead = PeerDead(); isDead != _wasPeerDead) {
        _wasPeerDead = isDead;
        // After a rescue the payer has already read that he revived his partner, so the plain
        // "BACK" is left out once.
        if (isDead || !_skipPeerBackToast) P2PGameUI::Toast(PeerTag() + (isDead ? " DOWN" : " BACK"), "peer");
        _skipPeerBackToast = false;
        // The hero the camera was following has fallen, so it is let go.
        if (isDead && _wasLocalDead) SetSpectating(false);
    }
    if (const bool areBothDown = _wasLocalDead && _wasPeerDead; areBothDown != _downed) {
        _downed = areBothDown;
        areBothDown ? EnterDowned() : LeaveDowned();
    }
    CheckReviveOffer();
    TellPeerBreak();
    FollowPeerWithBody();
    OfferRescue();
}

void P2PGame::HandleLocalHeroDied() {
    // The price is told at every fall, since the partner cannot ask for a rescue without it.
    Send(P2PProtocol::Revive, [this](P2PWriter& writer) {
        writer.WriteByte(ReviveOffer);
        writer.WriteInt(LocalRevivePrice());
    });
    // With the partner down as well, TrackDeaths opens the offer for both; the single button would
    // be in its way.
    if (PeerDead() || _ended) return;
    P2PGameUI::Toast("YOU'RE DOWN", "me");
    if (Coins() < LocalRevivePrice()) P2PGameUI::Toast(PeerTag() + " CAN REVIVE YOU", "coin");
    P2PGameUI::ShowSelfRevive(LocalRevivePrice());
}

void P2PGame::EnterDowned() {
    SetSpectating(false);
    P2PGameUI::HideSelfRevive();
    P2PGameUI::HideRescue();
    // Every time both fall a new offer with its full countdown begins, whatever was chosen the
    // last time.
    _reviveDeclined = _reviveActionTaken = false;
    _reviveOfferStart = Time::RealNow();
    if (HasReviveOffer())
        P2PGameUI::ShowReviveOffer();
    else
        ShowDownedGameOver();
}

void P2PGame::LeaveDowned() {
    P2PGameUI::HideGameOver();
    // If he himself is up again there is nothing more to show. Otherwise the partner came back: a
    // spectator watches him, and anyone else gets his button again.
    if (!LocalDead()) return;
    if (_spectatorOnly)
        SetSpectating(true);
    else
        P2PGameUI::ShowSelfRevive(LocalRevivePrice());
}

void P2PGame::CheckReviveOffer() {
    // During a break the offer is left standing, even if its time runs out meanwhile; it is judged
    // when the break is over.
    if (!_downed || _reviveDeclined || _onBreak) return;
    const bool isOver = Time::RealNow() - _reviveOfferStart >= ReviveCountdownSeconds;
    // Three ways out: an advert was chosen but he is still down, the time is over, or he can
    // neither pay nor fill up his purse.
    if (_reviveActionTaken || isOver || !HasReviveOffer()) ShowDownedGameOver();
}

// The game goes on behind it: the other player may still come back, and with him the run.
void P2PGame::ShowDownedGameOver() {
    // Keeps CheckReviveOffer from opening the screen again at every call. Whether he may still be
    // revived does not depend on it, so the button on that screen goes on working.
    _reviveDeclined = true;
    P2PGameUI::ShowGameOver("GAME OVER", "Both players were defeated.", /*final*/ false);
}

// ---- up again

void P2PGame::SelfRevive() {
    // Taken before the revival, which raises the count and perhaps the price; what he is charged
    // and what the toast says must be the price he saw.
    const int price = LocalRevivePrice();
    if (_ended || !LocalDead() || _spectatorOnly) return;
    if (Coins() < price) return NeedCoinsToast(price);
    SpendCoins(price);
    ReviveLocalHero();
    P2PGameUI::Toast("REVIVED" + Paid(price), "me");
}

void P2PGame::ReviveLocalHero() {
    if (!_localHero || !_localHero->Health()) return;
    // Counts whoever paid for it, so a rescue by the partner also moves the next price up.
    ++_localReviveCount;
    _localHero->Health()->RevivalHero();
    if (CharacterMovement* const movement = _localHero->Movement()) {
        movement->CharacterPhysics()->SnapBodyToZ(0);  // he may have fallen while he waited in an elevator
        movement->PlayMovementStateIdle();
    }
    _localHero->MarkPoseDirty();
    if (const GameOverUI* const screen = GameOverUI::Find()) screen->PlayRevivalSound();
    _wasLocalDead = false;  // a notice of it comes from whoever has brought him back
    SetSpectating(false);
    P2PGameUI::HideSelfRevive();
}

void P2PGame::OfferRescue() {
    const bool isNear = [this] {
        // A price of 0 or less means that there is no valid offer: none has come yet, or the last
        // one has just been paid.
        if (LocalDead() || !PeerDead() || _peerRevivePrice <= 0 || !_localHero) return false;
        const Vec3 body = _peerHero->ReferencePosition(), way = body - _localHero->ReferencePosition();
        // A body that FollowPeerWithBody has put behind the wall is kept out by the last
        // condition.
        return std::fabs(way.x) < RescueRangeX && std::fabs(way.y) < RescueRangeY && body.z < BehindWallZ;
    }();
    if (!isNear) {
        _rescueDismissed = false;  // it comes back when he does
        // While an answer is awaited the panel stays, even if he walks away.
        if (!_rescuePending) P2PGameUI::HideRescue();
    } else if (!_rescueDismissed) {
        P2PGameUI::ShowRescue(P2PMode::PlayerName(P2PMode::PeerPlayerIndex()), _peerRevivePrice, _rescuePending);
    }
}

// He pays when the other device has said that it is done.
void P2PGame::RescuePeer() {
    if (_ended || _rescuePending || LocalDead() || !PeerDead() || _peerRevivePrice <= 0 || !_session->IsLinked())
        return;
    if (Coins() < _peerRevivePrice) return NeedCoinsToast(_peerRevivePrice);
    _rescuePending = true;
    // Kept apart, because a new offer may change _peerRevivePrice before the answer comes;
    // OnReviveResult charges only the price agreed on here.
    _rescuePrice = _peerRevivePrice;
    Send(P2PProtocol::Revive, [this](P2PWriter& writer) {
        writer.WriteByte(ReviveRequest);
        writer.WriteInt(_rescuePrice);
    });
    P2PGameUI::ShowRescue(P2PMode::PlayerName(P2PMode::PeerPlayerIndex()), _rescuePrice, /*pending*/ true);
}

// ---- what the other device says of it

void P2PGame::RegisterRevivalHandlers() {
    _session->Register(P2PProtocol::Revive, [this](P2PReader& reader) { OnRevive(reader); });
}

void P2PGame::OnRevive(P2PReader& reader) {
    switch (reader.ReadByte()) {
        case ReviveOffer:
            return OnReviveOffer(reader.ReadInt());
        case ReviveRequest:
            return OnReviveRequest(reader.ReadInt());
        case ReviveResult: {
            // Read in a statement of its own: C++ does not fix the order in which arguments are
            // evaluated, and the flag comes before the price in the message.
            const bool isDone = reader.ReadBool();
            return OnReviveResult(isDone, reader.ReadInt());
        }
        default:
            return;
    }
}

void P2PGame::OnReviveOffer(int price) {
    // Only prices out of the common table are believed; with any other the old one stays.
    if (std::find(std::begin(RevivePrices), std::end(RevivePrices), price) != std::end(RevivePrices))
        _peerRevivePrice = price;
}

void P2PGame::OnReviveRequest(int price) {
    // The price must be today's. If he has stood up by himself and fallen again since the offer,
    // the request may carry the old price and is turned down.
    const bool isDone = !_ended && LocalDead() && !_spectatorOnly && price == LocalRevivePrice();
    if (isDone) {
        ReviveLocalHero();
        P2PGameUI::Toast(PeerTag() + " REVIVED YOU", "me");
    }
    // Answered in either case, as the partner's device waits for it, and with the price from the
    // request, by which it knows its own question.
    Send(P2PProtocol::Revive, [=](P2PWriter& writer) {
        writer.WriteByte(ReviveResult);
        writer.WriteBool(isDone);
        writer.WriteInt(price);
    });
    // The new offer goes out only if he still lies there and may be revived at all.
    if (isDone || !LocalDead() || _spectatorOnly) return;
    Send(P2PProtocol::Revive, [this](P2PWriter& writer) {  // so that he can try again, at the right price
        writer.WriteByte(ReviveOffer);
        writer.WriteInt(LocalRevivePrice());
    });
}

void P2PGame::OnReviveResult(bool isDone, int amount) {
    // The wait ends with the first fitting answer, so a second one finds nothing pending and
    // charges nothing.
    if (!_rescuePending || (isDone && amount != _rescuePrice)) return;  // nobody has agreed to pay that
    _rescuePending = false;
    P2PGameUI::HideRescue();
    if (!isDone) return P2PGameUI::Toast("REVIVE FAILED", "peer");
    SpendCoins(amount);
    _peerRevivePrice = -1;  // until he falls again; his body may lie here for a moment yet
    // If he still seems dead here, his "BACK" is yet to come and is to be left out. If he is up
    // already, the flag must stay down, or it would swallow a later notice.
    _skipPeerBackToast = PeerDead();
    P2PGameUI::Toast("YOU REVIVED " + PeerTag() + Paid(amount), "peer");
}

// ---- a break for an advert

void P2PGame::OnAppPause(bool paused) {
    // Time spent outside the app does not count: the patience of CheckBreak begins when he
    // returns.
    if (!paused) _breakResumeTime = Time::RealNow();
}

// The answer may never come. But who still looks at a poster of our own is not back yet.
void P2PGame::CheckBreak() {
    if (HouseAdvert::IsShown()) _breakResumeTime = Time::RealNow();
    if (Time::RealNow() - _breakResumeTime > BreakGiveUpSeconds) EndBreak();
}

void P2PGame::EndBreak() {
    // The advert's answer, CheckBreak and BackToMenu may all end the same break; only the first of
    // them tells the session.
    if (std::exchange(_onBreak, false)) _session->EndLocalBreak();
}

// What was promised is paid in any case, also when the run is over by then.
Routine P2PGame::ShowRewardedWithBreak(std::string where, std::function<void()> onReward) {
    // Without the manager there is no advert, and so neither a break nor a reward.
    if (!MaxManager::Find()) {
        AdsToast::ShowNoRewardVideo();
        co_return;
    }
    _onBreak = true;
    _breakResumeTime = Time::RealNow();
    _session->BeginLocalBreak(BreakSecondsAd);
    co_await RealSeconds(0.3f);
    // Wraps a reward so that the break ends first. The game may be gone when the answer comes:
    // then only the reward runs. The second answer carries none and merely ends the break.
    const auto answer = [self = Ref(this)](const std::function<void()>& reward) {
        return [self, reward] {
            if (self) self->EndBreak();
            if (reward) reward();
        };
    };
    const EchoGuard allowed(MaxManager::AllowInP2P);
    MaxManager::Instance()->ShowRewardedVideo(answer(onReward), answer(nullptr), where);
}

void P2PGame::AdRevive() {
    if (!CanReviveAtGameOver() || _topUpUsed || _onBreak) return;
    const int price = LocalRevivePrice();
    // Who has enough coins by now needs no advert and pays as usual.
    if (Coins() >= price) return SelfRevive();
    _reviveActionTaken = true;
    StartRoutine(ShowRewardedWithBreak("P2P Revive Coins", [self = Ref(this), price] {
        // The purse is filled up to the price, not by it: 30 coins and a price of 100 make 100,
        // which SelfRevive then spends.
        if (Coins() < price) SetCoins(price);
        if (!self) return;
        // Marked only when the reward has come, so an advert that was broken off does not use up
        // the one top-up.
        self->_topUpUsed = true;
        self->SelfRevive();
    }));
}

void P2PGame::DoubleCoins() {
    // 300 undoubled coins have the multiplier 3, so 600 come on top. Both numbers are fixed before
    // the advert: what is earned during it stays undoubled for the next time.
    const int amount = UndoubledCoins(), bonus = amount * (RewardMultiplier(amount) - 1);
    if (amount == 0 || _onBreak || _leaving) return;
    StartRoutine(ShowRewardedWithBreak("P2P X2 Coin", [self = Ref(this), amount, bonus] {
        // Stands before the question for the game, because the purse outlives it; the two counters
        // below belong to the game alone.
        SetCoins(DataManager::Sum(Coins(), bonus));
        if (!self) return;
        self->_coinsDoubledUpTo += amount;
        self->_bonusCoins += bonus;
    }));
}

void P2PGame::TellPeerBreak() {
    const bool isOnBreak = _session->PeerOnBreak();
    if (isOnBreak && !_peerWasOnBreak) P2PGameUI::Toast(PeerTag() + " WATCHING AD", "ad");
    _peerWasOnBreak = isOnBreak;
}

// ---- spectators

void P2PGame::SetSpectating(bool on) {
    CameraFloorMovement* const camera = CameraFloorMovement::Find();
    if (!camera) return;
    // Switching off and having no partner lead to the same result: the camera gets no target
    // forced on it.
    const CharacterMovement* const peer = on && _peerHero ? _peerHero->Movement() : nullptr;
    camera->SetForceFollowTransform(peer && peer->Torso() ? Ref(peer->Torso()->Owner()) : nullptr);
}

void P2PGame::BecomeSpectatorOnly() {
    if (std::exchange(_spectatorOnly, true)) return;
    P2PGameUI::HideSelfRevive();
    SetSpectating(true);
    P2PGameUI::Toast(PeerTag() + " WENT UP - YOU ARE SPECTATING", "me");
}

// Whoever was left behind lies behind the wall of the partner's floor from then on, out of his reach: what happens
// around a hero, happens around both.
void P2PGame::FollowPeerWithBody() {
    if (Time::UnscaledNow() < _nextBodyCheck) return;
    _nextBodyCheck = Time::UnscaledNow() + 0.5;
    CharacterMovement* const movement = _localHero ? _localHero->Movement() : nullptr;
    // Moves only a dead body, and only towards a living partner whose place is known from a pose.
    if (!LocalDead() || !movement || !_peerHero || !_peerHero->HasPose() || PeerDead()) return;
    CharacterPhysics& physics = *movement->CharacterPhysics();
    const Vec3 partner = _peerHero->ReferencePosition(), way = partner - physics.BodyPosition();
    // The first move needs more than 12 of height between them: at 12 the body stays, at 13 it
    // goes. For a spectator the distance does not matter.
    if (!_bodyHidden && !_spectatorOnly && std::fabs(way.y) <= 12) return;
    // A body already hidden is moved again only when the partner is 2 or more away in height or 6
    // or more to the side.
    if (_bodyHidden && std::fabs(way.y) < 2 && std::fabs(way.x) < 6) return;
    // The x is kept between -8 and 8: beside a partner at 9.5 the body is put at 8.
    physics.TeleportToWorldPosition({Clamp(partner.x, -8.0f, 8.0f), partner.y, HiddenBodyZ});
    physics.FreezeBodies();
    movement->ForceCalculateFloor();
    _localHero->MarkPoseDirty();
    _bodyHidden = true;
    // Called at each move, but only the first call has an effect.
    BecomeSpectatorOnly();
}

// ---- the way back

void P2PGame::BackToMenu() {
    // A second press while he is already leaving must not end the session or open the advert
    // twice.
    if (std::exchange(_leaving, true)) return;
    _ended = true;
    // The break is ended while the session is still there to be told of it, then the session is
    // left.
    EndBreak();
    _session->Leave();
    // Without adverts the menu opens at once; otherwise the way there is handed to the advert as
    // what comes after it.
    if (!MaxManager::Find()) return P2PLauncher::ExitToMenu();
    const EchoGuard allowed(MaxManager::AllowInP2P);
    MaxManager::Instance()->ShowInterstitial(P2PLauncher::ExitToMenu, "P2P Back To Menu");
}

// ---- for who looks into a running game

std::string P2PGame::ReviveDebug() {
    if (!_instance) return "no P2PGame";
    const P2PGame& game = *_instance;
    const auto flag = [](bool isSo) { return std::string(isSo ? "True" : "False"); };
    return "localDead=" + flag(game.LocalDead()) + " spectatorOnly=" + flag(game._spectatorOnly) +
           " bodyHidden=" + flag(game._bodyHidden) + " localReviveCount=" + std::to_string(game._localReviveCount) +
           " nextPrice=" + std::to_string(game.LocalRevivePrice()) +
           " peerPrice=" + std::to_string(game._peerRevivePrice) + " rescuePending=" + flag(game._rescuePending) +
           " coins=" + std::to_string(Coins()) + " downed=" + flag(game._downed) +
           " topUpUsed=" + flag(game._topUpUsed) + " onBreak=" + flag(game._onBreak) +
           " earned=" + std::to_string(game.CoinsEarned()) + " doubledUpTo=" + std::to_string(game._coinsDoubledUpTo);
}

void P2PGame::DebugReviveMessage(int kind, int price, bool ok) {
    if (!_instance) return;
    // OnReviveResult ignores an answer that nobody waits for, so the waiting is set up first. With
    // ok set, the price is really taken from the player's coins.
    if (kind == ReviveResult) {
        _instance->_rescuePending = true;
        _instance->_rescuePrice = price;
    }
    P2PWriter writer(1024);
    writer.WriteByte(static_cast<uint8_t>(kind));
    // Only a result carries the flag, and it stands before the price, as OnRevive reads it.
    if (kind == ReviveResult) writer.WriteBool(ok);
    writer.WriteInt(price);
    P2PReader reader(writer.Buffer(), 0, writer.Length());
    _instance->OnRevive(reader);
}

}  // namespace game
