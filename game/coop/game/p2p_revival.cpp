/*
 * Decides what becomes of a fallen hero in a co-op run: he buys himself up with coins or an
 * advert, is bought up by his partner, or is left behind and only looks on. TrackDeaths compares
 * who is dead with what it saw at its last call, and opens or closes the screens on each change.
 * The devices talk in one kind of message with three meanings: an offer names a price, a request
 * asks for a revival at that price, and a result says whether it was done. The device of the
 * fallen hero decides, and the rescuer pays only after the result.
 */
#include "game/coop/game/p2p_revival.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/online/ads_toast.h"
#include "game/online/house_advert.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/run_end/game_over_ui.h"

namespace game {

void P2PRevival::OnCreate() {
    _game = GetComponent<P2PGame>();
    _session = P2PSession::Instance();
    _session->Register(P2PProtocol::Revive, [this](P2PReader& reader) { OnRevive(reader); });
}

void P2PRevival::OnDestroy() {
    if (!_session) return;
    _session->EndLocalBreak();
    // The handler holds a bare pointer to this object, so it must not stay registered for longer
    // than the object lives.
    _session->Unregister(P2PProtocol::Revive);
}

// ---- coins

int P2PRevival::Coins() {
    return DataManager::Find() ? DataManager::Instance()->Coin() : 0;
}

// Every change of the purse made here goes through this: it never sinks below zero, and is saved
// at once. Without a profile nothing happens.
static void SetCoins(int coins) {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    profile->SetCoin(std::max(0, coins));
    GamePrefs::SavePassThrough();
}

void P2PRevival::SpendCoins(int amount) {
    SetCoins(Coins() - amount);
}

// The number of revivals so far is the place in the table. Once the table is used up, its last
// price stays for good.
int P2PRevival::LocalRevivePrice() const {
    return RevivePrices[std::min<size_t>(static_cast<size_t>(_localReviveCount), std::size(RevivePrices) - 1)];
}

int P2PRevival::CoinsEarned() const {
    return DataManager::Find() ? DataManager::Instance()->CoinRun() : 0;
}
// What was earned since the last doubling: 300 earned with 200 already doubled leaves 100.
int P2PRevival::UndoubledCoins() const {
    return std::max(0, CoinsEarned() - _coinsDoubledUpTo);
}
// The more there is, the smaller the factor: 200 coins count five times, 201 to 1000 three times,
// 1001 and more twice.
int P2PRevival::RewardMultiplier(int coins) {
    return coins <= 200 ? 5 : coins <= 1000 ? 3 : 2;
}

// Names what is missing, not the price: with 30 coins and a price of 100 it says 70.
void P2PRevival::NeedCoinsToast(int price) {
    P2PGameUI::Toast("NEED " + P2PGameUI::Gold(std::to_string(price - Coins())) + " MORE MONEY", "coin");
}

static std::string Paid(int price) {
    return "  " + P2PGameUI::Gold("-" + std::to_string(price) + " MONEY");
}

// ---- what the overlay shows

bool P2PRevival::CanReviveAtGameOver() const {
    // _downed is as old as the last TrackDeaths, while LocalDead is asked afresh. So a hero who
    // has just stood up can't be revived a second time before the next check.
    return !_game->HasEnded() && _downed && _game->LocalDead() && !_spectatorOnly;
}
// An empty purse still leaves an offer, as long as the one advert that fills it up has not been
// used.
bool P2PRevival::HasReviveOffer() const {
    return CanReviveAtGameOver() && (Coins() >= LocalRevivePrice() || !_topUpUsed);
}

P2PRevival::GameOverInfo P2PRevival::GetGameOverInfo() const {
    const double offered = Time::UnscaledNow() - _reviveOfferStart;
    GameOverInfo info;
    info.Final = _game->HasEnded();
    info.Busy = _onBreak || _game->IsLeaving();
    info.CoinsEarned = DataManager::Sum(CoinsEarned(), _bonusCoins);
    info.Undoubled = UndoubledCoins();
    info.Multiplier = RewardMultiplier(info.Undoubled);
    info.CanRevive = CanReviveAtGameOver();
    info.RevivePrice = LocalRevivePrice();
    info.Coins = Coins();
    info.Shortfall = std::max(0, info.RevivePrice - info.Coins);
    info.CanTopUp = info.CanRevive && !_topUpUsed && info.Shortfall > 0;
    info.PeerOnBreak = !_game->HasEnded() && _session && _session->PeerOnBreak();
    info.PeerName = P2PMode::PlayerName(P2PMode::PeerPlayerIndex());
    // Once he has chosen the advert there is no countdown to show, and the two fields below keep
    // their defaults.
    if (_reviveActionTaken) return info;
    // Rounded up, so that 0.2 seconds left still show as 1, and 0 means that the time is over.
    info.ReviveSecondsLeft = static_cast<int>(std::ceil(std::max(0.0, ReviveCountdownSeconds - offered)));
    info.ShowDecline = offered >= ReviveDeclineDelay;
    return info;
}

// ---- who is down

void P2PRevival::DeclineRevive() {
    // Ignored during a break, because the advert that is running may still bring him up.
    if (_downed && !_game->HasEnded() && !_onBreak) ShowDownedGameOver();
}

// The two deaths are brought up to date before _downed, which is made from them. Each new value is
// stored before it is acted on, so a change is announced once and not at every call.
void P2PRevival::TrackDeaths() {
    if (const bool isDead = _game->LocalDead(); isDead != _wasLocalDead) {
        _wasLocalDead = isDead;
        if (!isDead) {  // he had fallen behind his cards, and took full health
            StandUp();
            P2PGameUI::Toast("YOU'RE BACK", "me");
        }
    }
    if (const bool isDead = _game->PeerDead(); isDead != _wasPeerDead) {
        _wasPeerDead = isDead;
        // His return is passed over once when this player has just paid for it, since
        // OnReviveResult has already said so.
        if (isDead || !_skipPeerBackToast) P2PGameUI::Toast(P2PGame::PeerTag() + (isDead ? " DOWN" : " BACK"), "peer");
        _skipPeerBackToast = false;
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

void P2PRevival::SendOffer() {
    _game->Send(P2PProtocol::Revive, [this](P2PWriter& writer) {
        writer.WriteByte(ReviveOffer);
        writer.WriteInt(LocalRevivePrice());
    });
}

// The price goes out even when the partner is down too: he may get up first, and his device offers
// no rescue until it knows a price.
void P2PRevival::HandleLocalHeroDied() {
    SendOffer();
    if (_game->PeerDead() || _game->HasEnded()) return;
    P2PGameUI::Toast("YOU'RE DOWN", "me");
    if (Coins() < LocalRevivePrice()) P2PGameUI::Toast(P2PGame::PeerTag() + " CAN REVIVE YOU", "peer");
    P2PGameUI::ShowSelfRevive(LocalRevivePrice());
}

// TrackDeaths has set _downed before this call, and HasReviveOffer relies on it. The flags must be
// cleared first, because ShowDownedGameOver sets _reviveDeclined again.
void P2PRevival::EnterDowned() {
    SetSpectating(false);
    P2PGameUI::HideSelfRevive();
    P2PGameUI::HideRescue();
    _reviveDeclined = _reviveActionTaken = false;
    _reviveOfferStart = Time::UnscaledNow();
    if (HasReviveOffer())
        P2PGameUI::ShowReviveOffer();
    else
        ShowDownedGameOver();
}

// One of the two is up again. If it is the partner, the local player goes back to what he had
// before: looking on, or the offer to revive himself.
void P2PRevival::LeaveDowned() {
    P2PGameUI::HideGameOver();
    if (!_game->LocalDead()) return;
    if (_spectatorOnly)
        SetSpectating(true);
    else
        P2PGameUI::ShowSelfRevive(LocalRevivePrice());
}

// The offer ends when the time is up, when nothing can pay for it any more, or when an advert is
// over and has not brought him up. The countdown goes on during a break, but is not looked at
// until the break ends. _reviveDeclined keeps the screen from being opened again at every call.
void P2PRevival::CheckReviveOffer() {
    if (!_downed || _reviveDeclined || _onBreak) return;
    const bool isOver = Time::UnscaledNow() - _reviveOfferStart >= ReviveCountdownSeconds;
    if (_reviveActionTaken || isOver || !HasReviveOffer()) ShowDownedGameOver();
}

// The game goes on behind it: the other player may still come back, and with him the run.
void P2PRevival::ShowDownedGameOver() {
    _reviveDeclined = true;
    P2PGameUI::ShowGameOver("GAME OVER", "Both players were defeated.", /*final*/ false);
}

// ---- up again

void P2PRevival::SelfRevive() {
    // Taken before the revival, which raises the count and with it perhaps the price: the message
    // must name what was paid.
    const int price = LocalRevivePrice();
    if (_game->HasEnded() || !_game->LocalDead() || _spectatorOnly) return;
    if (Coins() < price) return NeedCoinsToast(price);
    SpendCoins(price);
    ReviveLocalHero();
    P2PGameUI::Toast("REVIVED" + Paid(price), "me");
}

// Counts whoever has paid, so a rescue by the partner moves the next price on as well. Standing up
// by way of TrackDeaths does not count.
void P2PRevival::ReviveLocalHero() {
    ++_localReviveCount;
    StandUp();
}

void P2PRevival::StandUp() {
    P2PNetUnit* const hero = _game->LocalHero();
    if (!hero || !hero->Health()) return;
    hero->Health()->RevivalHero();
    if (CharacterMovement* const movement = hero->Movement()) {
        movement->CharacterPhysics()->SnapBodyToZ(0);  // he may have fallen while he waited in an elevator
        movement->PlayMovementStateIdle();
    }
    // If he comes to rest at once his pose might not be sent again, and the partner would go on
    // seeing him dead.
    hero->MarkPoseDirty();
    if (const GameOverUI* const screen = GameOverUI::Find()) screen->PlayRevivalSound();
    _wasLocalDead = false;  // a notice of it comes from whoever has brought him back
    SetSpectating(false);
    P2PGameUI::HideSelfRevive();
}

void P2PRevival::OfferRescue() {
    // Near also means that the price is known and that the body does not lie behind the wall,
    // where FollowPeerWithBody puts those who were left behind.
    const bool isNear = [this] {
        const P2PNetUnit* const hero = _game->LocalHero();
        if (_game->LocalDead() || !_game->PeerDead() || _peerRevivePrice <= 0 || !hero) return false;
        const Vec3 body = _game->PeerHero()->ReferencePosition(), way = body - hero->ReferencePosition();
        return std::fabs(way.x) < RescueRangeX && std::fabs(way.y) < RescueRangeY && body.z < P2PGame::BehindWallZ;
    }();
    if (!isNear) {
        _rescueDismissed = false;  // it comes back when he does
        // While a request is on its way the prompt stays, even if he walks off; OnReviveResult
        // takes it down.
        if (!_rescuePending) P2PGameUI::HideRescue();
    } else if (!_rescueDismissed) {
        P2PGameUI::ShowRescue(P2PMode::PlayerName(P2PMode::PeerPlayerIndex()), _peerRevivePrice, _rescuePending);
    }
}

void P2PRevival::DismissRescue() {
    _rescueDismissed = true;
    P2PGameUI::HideRescue();
}

// He pays when the other device has said that it is done.
void P2PRevival::RescuePeer() {
    const bool canRescue = !_game->HasEnded() && !_game->LocalDead() && _game->PeerDead() && _session->IsLinked();
    if (!canRescue || _rescuePending || _peerRevivePrice <= 0) return;
    if (Coins() < _peerRevivePrice) return NeedCoinsToast(_peerRevivePrice);
    _rescuePending = true;
    // Kept apart from _peerRevivePrice, which a new offer may change while the answer is on its
    // way. OnReviveResult takes coins only for the price agreed on here.
    _rescuePrice = _peerRevivePrice;
    _game->Send(P2PProtocol::Revive, [this](P2PWriter& writer) {
        writer.WriteByte(ReviveRequest);
        writer.WriteInt(_rescuePrice);
    });
    P2PGameUI::ShowRescue(P2PMode::PlayerName(P2PMode::PeerPlayerIndex()), _rescuePrice, /*pending*/ true);
}

// ---- what the other device says of it

void P2PRevival::OnRevive(P2PReader& reader) {
    switch (reader.ReadByte()) {
        case ReviveOffer:
            return OnReviveOffer(reader.ReadInt());
        case ReviveRequest:
            return OnReviveRequest(reader.ReadInt());
        case ReviveResult: {
            // Read on a line of its own: C++ does not fix the order in which arguments are
            // evaluated, and the flag comes before the amount in the message.
            const bool isDone = reader.ReadBool();
            return OnReviveResult(isDone, reader.ReadInt());
        }
        default:
            return;
    }
}

// Only a price from the shared table is taken; after any other number the last known one stays.
void P2PRevival::OnReviveOffer(int price) {
    if (std::find(std::begin(RevivePrices), std::end(RevivePrices), price) != std::end(RevivePrices))
        _peerRevivePrice = price;
}

void P2PRevival::OnReviveRequest(int price) {
    // Settled before the revival, which changes both the price and who is dead. A request at an
    // old price is refused, for instance when he has revived himself and fallen again meanwhile.
    const bool isDone = !_game->HasEnded() && _game->LocalDead() && !_spectatorOnly && price == LocalRevivePrice();
    if (isDone) {
        ReviveLocalHero();
        P2PGameUI::Toast(P2PGame::PeerTag() + " REVIVED YOU", "me");
    }
    // The answer goes out in either case, because the other device makes no new request until it
    // has one. It repeats the price that was asked, not the next one.
    _game->Send(P2PProtocol::Revive, [=](P2PWriter& writer) {
        writer.WriteByte(ReviveResult);
        writer.WriteBool(isDone);
        writer.WriteInt(price);
    });
    if (!isDone && _game->LocalDead() && !_spectatorOnly) SendOffer();  // so that he can try again, at the right price
}

void P2PRevival::OnReviveResult(bool isDone, int amount) {
    // A refusal counts whatever its amount, since it costs nothing. A success at another price is
    // dropped, and the request stays open.
    if (!_rescuePending || (isDone && amount != _rescuePrice)) return;  // nobody has agreed to pay that
    _rescuePending = false;
    P2PGameUI::HideRescue();
    if (!isDone) return P2PGameUI::Toast("REVIVE FAILED", "peer");
    SpendCoins(amount);
    _peerRevivePrice = -1;  // until he falls again; his body may lie here for a moment yet
    // If he still counts as dead here, his return will be noticed later, and that is the message
    // to leave out. If he is up already, there is none to come.
    _skipPeerBackToast = _game->PeerDead();
    P2PGameUI::Toast("YOU REVIVED " + P2PGame::PeerTag() + Paid(amount), "peer");
}

// ---- a break for an advert

void P2PRevival::OnAppPause(bool paused) {
    // Time away from the game must not count towards giving up, so the clock starts anew on
    // return.
    if (!paused) _breakResumeTime = Time::RealNow();
}

// The answer may never come. But who still looks at a poster of our own is not back yet.
void P2PRevival::CheckBreak() {
    if (HouseAdvert::IsShown()) _breakResumeTime = Time::RealNow();
    if (Time::RealNow() - _breakResumeTime > BreakGiveUpSeconds) EndBreak();
}

// Both the advert's answer and CheckBreak may come here; only the first of them ends the break in
// the session.
void P2PRevival::EndBreak() {
    if (std::exchange(_onBreak, false)) _session->EndLocalBreak();
}

// What was promised is paid in any case, also when the run is over by then.
Routine P2PRevival::ShowRewardedWithBreak(std::string where, std::function<void()> onReward) {
    if (!MaxManager::Find()) {
        AdsToast::ShowNoRewardVideo();
        co_return;
    }
    // Set before the wait below, so that a second tap meanwhile finds the break already begun.
    _onBreak = true;
    _breakResumeTime = Time::RealNow();
    _session->BeginLocalBreak(BreakSecondsAd);
    co_await RealSeconds(0.3f);
    // Ends the break if this object still exists, and pays even if it does not. So each reward
    // must check for itself whether the object is there before touching it.
    const auto answer = [self = Ref(this)](const std::function<void()>& reward) {
        return [self, reward] {
            if (self) self->EndBreak();
            if (reward) reward();
        };
    };
    const EchoGuard allowed(MaxManager::AllowInP2P);
    MaxManager::Instance()->ShowRewardedVideo(answer(onReward), answer(nullptr), where);
}

void P2PRevival::AdRevive() {
    if (!CanReviveAtGameOver() || _topUpUsed || _onBreak) return;
    const int price = LocalRevivePrice();
    if (Coins() >= price) return SelfRevive();
    // From here on the offer counts as used: if the advert brings nothing, or can't be shown,
    // CheckReviveOffer goes on to the game over screen.
    _reviveActionTaken = true;
    StartRoutine(ShowRewardedWithBreak("P2P Revive Coins", [self = Ref(this), price] {
        // Fills the purse up to the price and adds nothing beyond it: 30 coins at a price of 100
        // become 100, which SelfRevive then spends.
        if (Coins() < price) SetCoins(price);
        if (!self) return;
        self->_topUpUsed = true;
        self->SelfRevive();
    }));
}

void P2PRevival::DoubleCoins() {
    // Both are fixed before the advert starts: 150 coins at five times give a bonus of 600. What
    // is earned while it runs stays undoubled, because _coinsDoubledUpTo grows by this amount
    // only.
    const int amount = UndoubledCoins(), bonus = amount * (RewardMultiplier(amount) - 1);
    if (amount == 0 || _onBreak || _game->IsLeaving()) return;
    StartRoutine(ShowRewardedWithBreak("P2P X2 Coin", [self = Ref(this), amount, bonus] {
        SetCoins(DataManager::Sum(Coins(), bonus));
        if (!self) return;
        self->_coinsDoubledUpTo += amount;
        self->_bonusCoins += bonus;
    }));
}

void P2PRevival::TellPeerBreak() {
    const bool isOnBreak = _session->PeerOnBreak();
    if (isOnBreak && !_peerWasOnBreak) P2PGameUI::Toast(P2PGame::PeerTag() + " WATCHING AD", "ad");
    _peerWasOnBreak = isOnBreak;
}

// ---- spectators

void P2PRevival::SetSpectating(bool on) {
    CameraFloorMovement* const camera = CameraFloorMovement::Find();
    if (!camera) return;
    const P2PNetUnit* const partner = on ? _game->PeerHero() : nullptr;
    const CharacterMovement* const peer = partner ? partner->Movement() : nullptr;
    camera->SetForceFollowTransform(peer && peer->Torso() ? Ref(peer->Torso()->Owner()) : nullptr);
}

// From then on SelfRevive, a partner's request and the offer when both are down all refuse him.
// Only the first call does anything.
void P2PRevival::BecomeSpectatorOnly() {
    if (std::exchange(_spectatorOnly, true)) return;
    P2PGameUI::HideSelfRevive();
    SetSpectating(true);
    P2PGameUI::Toast(P2PGame::PeerTag() + " WENT UP - YOU ARE SPECTATING", "me");
}

// Wherever the partner says that he is, nobody is laid above the roof.
static Vec3 InsideTower(Vec3 place) {
    const LevelGenerator* const tower = LevelGenerator::Find();
    const FloorHolder* const top = tower && !tower->Floors().empty() ? tower->Floors().back().Get() : nullptr;
    if (top) place.y = Clamp(place.y, 0.0f, top->Base() + FloorHolder::StoreyHeight);
    return place;
}

// Whoever was left behind lies behind the wall of the partner's floor from then on, out of his reach: what happens
// around a hero, happens around both.
void P2PRevival::FollowPeerWithBody() {
    if (Time::UnscaledNow() < _nextBodyCheck) return;
    _nextBodyCheck = Time::UnscaledNow() + 0.5;
    P2PNetUnit* const hero = _game->LocalHero();
    const P2PNetUnit* const peer = _game->PeerHero();
    CharacterMovement* const movement = hero ? hero->Movement() : nullptr;
    if (!_game->LocalDead() || !movement || !peer || !peer->HasPose() || _game->PeerDead()) return;
    CharacterPhysics& physics = *movement->CharacterPhysics();
    const Vec3 partner = InsideTower(peer->ReferencePosition()), way = partner - physics.BodyPosition();
    // The first move needs more than 12 of height between them. After that the body stays as long
    // as the partner is less than 2 away in height and 6 sideways: at 5 to the side it lies still,
    // at 7 it is moved again.
    if (!_bodyHidden && !_spectatorOnly && std::fabs(way.y) <= 12) return;
    if (_bodyHidden && std::fabs(way.y) < 2 && std::fabs(way.x) < 6) return;
    physics.TeleportToWorldPosition({Clamp(partner.x, -8.0f, 8.0f), partner.y, HiddenBodyZ});
    physics.FreezeBodies();
    movement->ForceCalculateFloor();
    // Frozen bodies may count as being at rest, and then the new place would not be sent without
    // this.
    hero->MarkPoseDirty();
    _bodyHidden = true;
    BecomeSpectatorOnly();
}

// ---- for who looks into a running game

std::string P2PRevival::Debug() const {
    const auto flag = [](bool isSo) { return std::string(isSo ? "True" : "False"); };
    return "localDead=" + flag(_game->LocalDead()) + " spectatorOnly=" + flag(_spectatorOnly) +
           " bodyHidden=" + flag(_bodyHidden) + " localReviveCount=" + std::to_string(_localReviveCount) +
           " nextPrice=" + std::to_string(LocalRevivePrice()) + " peerPrice=" + std::to_string(_peerRevivePrice) +
           " rescuePending=" + flag(_rescuePending) + " coins=" + std::to_string(Coins()) + " downed=" + flag(_downed) +
           " topUpUsed=" + flag(_topUpUsed) + " onBreak=" + flag(_onBreak) +
           " earned=" + std::to_string(CoinsEarned()) + " doubledUpTo=" + std::to_string(_coinsDoubledUpTo);
}

// Plays a message from the partner without needing one from him, by the same way through writer,
// reader and OnRevive. Its effects are real: a successful result spends coins, and a request sends
// an answer.
void P2PRevival::DebugReviveMessage(int kind, int price, bool ok) {
    // OnReviveResult drops a result that nobody waits for or whose price differs, so a matching
    // request is made up first.
    if (kind == ReviveResult) {
        _rescuePending = true;
        _rescuePrice = price;
    }
    P2PWriter writer(1024);
    writer.WriteByte(static_cast<uint8_t>(kind));
    if (kind == ReviveResult) writer.WriteBool(ok);
    writer.WriteInt(price);
    P2PReader reader(writer.Buffer(), 0, writer.Length());
    OnRevive(reader);
}

}  // namespace game
