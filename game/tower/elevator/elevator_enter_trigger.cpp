#include "game/tower/elevator/elevator_enter_trigger.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/services/device.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/coop/ui/p2p_game_ui.h"
#include "game/foundation/device_platform.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/foundation/extensions/text_of.h"
#include "game/meta/challenge/gameplay_milestones.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_button_ui.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/tower/player_manager.h"

namespace game {

static bool IsInRun() {
    return DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::GamePlay;
}

// ---- who stands inside

void ElevatorEnterTrigger::AddToListOfCollectingCharacters(CharacterMovement& character) {
    if (!CollectionExtensions::Contains(_charactersTryingToCollect, &character))
        _charactersTryingToCollect.emplace_back(character);
}

void ElevatorEnterTrigger::RemoveFromListOfCollectingCharacters(CharacterMovement& character) {
    std::erase(_charactersTryingToCollect, &character);
}

// Only the living take themselves off the list: one of two who dies in here would keep the other from riding.
void ElevatorEnterTrigger::DropTheDead() {
    std::erase_if(_charactersTryingToCollect, [](const Ref<CharacterMovement>& one) {
        return !one || !one->Health() || !one->Health()->IsAlive();
    });
}

bool ElevatorEnterTrigger::ReadyForCollection() const {
    const auto isLiving = [](const Ref<CharacterMovement>& one) {
        return one && one->Health() && one->Health()->IsAlive();
    };
    const auto inside = std::count_if(_charactersTryingToCollect.begin(), _charactersTryingToCollect.end(), isLiving);
    const PlayerManager* const players = PlayerManager::Find();
    return players && inside == std::ssize(players->players);
}

void ElevatorEnterTrigger::Collect(CharacterMovement&) {
    _lastRequestedFrame = static_cast<int64_t>(Time::Frame());
}

// ---- the offer

bool ElevatorEnterTrigger::IsReady() const {
    if (_entering) return false;
    const bool isAsked = _lastRequestedFrame >= static_cast<int64_t>(Time::Frame()) - 1;
    if (!_charactersTryingToCollect.empty() && ReadyForCollection() && isAsked && IsInRun()) return true;
    return P2PMode::Active && P2PGame::IsLocalInsideElevator(*this);  // waits for the other player
}

// The same key uses things: whoever opens a chest before the doors would ride away from what is in it.
bool ElevatorEnterTrigger::IsAnswered() const {
    return ElevatorEnterKeyHint::IsAnswered() &&
           std::none_of(_charactersTryingToCollect.begin(), _charactersTryingToCollect.end(),
                        [](const Ref<CharacterMovement>& one) { return one && one->IsUsingThing(); });
}

// Of two players at this device one may have come alone.
std::string ElevatorEnterTrigger::WhomTheyWaitFor() const {
    const PlayerManager* const players = PlayerManager::Find();
    if (_entering || _charactersTryingToCollect.empty() || !players || P2PMode::Active) return "";
    for (const Ref<Unit>& player : players->players)
        if (player && !CollectionExtensions::Contains(_charactersTryingToCollect, player->Movement()))
            return "player " + std::to_string(player->Movement()->PlayerNumber() + 1);
    return "";
}

void ElevatorEnterTrigger::OnAfterFrame() {
    DropTheDead();
    // The button that chooses on a screen enters here, and the sign would stand before it.
    const TimeManager* const clock = TimeManager::Find();
    const bool isCovered = P2PGameUI::IsCovered() || (clock && clock->IsPaused());
    const bool isReady = IsReady() && !isCovered;
    const bool wasReady = std::exchange(_wasReady, isReady);  // else the press closed a screen, or ended a break
    if (DevicePlatform::IsDesktopMode() && IsInRun()) {
        if (isReady) {
            ElevatorEnterKeyHint::ShowFor(&Owner(), P2PGame::IsLocalInsideElevator(*this)
                                                        ? "Press \"E\" to step out"
                                                        : "Press \"E\" to enter the elevator");
            if (wasReady && IsAnswered()) {
                ElevatorEnterKeyHint::HideFor(&Owner());
                return EnterElevatorNow();
            }
        } else if (const std::string missing = isCovered ? "" : WhomTheyWaitFor(); !missing.empty()) {
            ElevatorEnterKeyHint::ShowFor(&Owner(), "Waiting for " + missing);
        } else {
            ElevatorEnterKeyHint::HideFor(&Owner());
        }
    }
    if (isReady)
        ElevatorEnterButtonUI::ShowFor(this);
    else
        ElevatorEnterButtonUI::HideFor(this);
}

void ElevatorEnterTrigger::OnDisable() {
    if (IsInRun()) ElevatorEnterKeyHint::HideFor(&Owner());
    ElevatorEnterButtonUI::HideFor(this);
}

// ---- in

void ElevatorEnterTrigger::EnterElevatorNow() {
    if (_entering) return;
    DropTheDead();
    if (_charactersTryingToCollect.empty() && !P2PMode::Active) return;  // he left as he pressed: it would ride empty
    if (P2PMode::Active && !P2PGame::OnElevatorButton(*this, _charactersTryingToCollect)) return;
    BeginEnterElevator();
}

static void TellMilestones() {
    try {
        GameplayMilestones::OnElevatorEntered();
    } catch (const std::exception& error) {  // no feast is worth a ride
        Log::Error("[Elevator] GameplayMilestones.OnElevatorEntered loi: " + std::string(error.what()));
    }
}

void ElevatorEnterTrigger::BeginEnterElevator() {
    if (std::exchange(_entering, true)) return;
    ElevatorEnterButtonUI::HideFor(this);
    TellMilestones();
    if (!IsAdDue()) return DoEnterElevator();
    const auto finished = [self = Ref(this)] {
        if (self) self->OnInterstitialFinished();
    };
    if (!MaxManager::Instance()->ShowInterstitial(finished, "Into The Elevator")) return;  // has called back already
    DataManager::Instance()->SetCountEnterElevator(0);
    Log::Info("[INTER] Da hien Inter - reset bo dem thang may ve 0");
    if (_enterStarted) return;
    // The scale alone would not do: slow motion goes on to normal speed, and he would run out of the car meanwhile.
    if (TimeManager* const clock = TimeManager::Find()) clock->FreezeTime();
    _isFrozen = true;
    StartRoutine(AdsWatchdog());
}

// Rides since the last advert that was really shown: from the second on there may be another.
bool ElevatorEnterTrigger::IsAdDue() {
    if (!DataManager::Find()) return false;
    const int count = DataManager::Instance()->CountEnterElevator() + 1;
    DataManager::Instance()->SetCountEnterElevator(count);
    const bool hasInternet = Device::Get().IsOnline();
    const bool showAds = count > 1 && hasInternet && MaxManager::Find() && !P2PMode::Active;
    Log::Info("[INTER] Elevator enter #" + TextOf(count) + " ke tu Inter gan nhat - showAds=" + TextOf(showAds) +
              " (hasInternet=" + TextOf(hasInternet) + ")");
    return showAds;
}

void ElevatorEnterTrigger::RestoreTime() {
    TimeManager* const clock = TimeManager::Find();
    if (std::exchange(_isFrozen, false) && clock) clock->UnfreezeTime();
}

void ElevatorEnterTrigger::OnInterstitialFinished() {
    if (_enterStarted) return;  // the watchdog was sooner; by now time may stand still for another reason
    RestoreTime();
    DoEnterElevator();
}

Routine ElevatorEnterTrigger::AdsWatchdog() {
    co_await RealSeconds(60);
    if (_enterStarted) co_return;
    Log::Warning("[INTER] Khong nhan duoc callback sau 60s - tu vao thang may de tranh treo game.");
    RestoreTime();
    DoEnterElevator();
}

// How far from the middle of the car he stands: two would stand within one another.
float ElevatorEnterTrigger::OffMiddle(const CharacterMovement& rider) {
    constexpr float side = 0.4f;
    const UnitManager* const units = UnitManager::Find();
    const auto isLiving = [](const Ref<Unit>& hero) { return hero && hero->IsAlive(); };
    if (!units || std::count_if(units->AllHeroes().begin(), units->AllHeroes().end(), isLiving) < 2) return 0;
    const int player = P2PMode::Active ? P2PMode::LocalPlayerIndex() : rider.PlayerNumber();
    return player == 0 ? -side : side;
}

void ElevatorEnterTrigger::StepIn(CharacterMovement& rider) const {
    const float off = OffMiddle(rider), aside = off == 0 ? 0 : Owner().Position().x + off - rider.Position().x;
    rider.CharacterPhysics()->TeleportPosition({aside, _elevator->StepUp(rider), 3});
    Settle(rider);
}

void ElevatorEnterTrigger::Settle(CharacterMovement& rider) const {
    rider.Health()->RemoveEmbeddedObjects();
    rider.PlayIdleState();
    rider.SetEnabled(false);
    rider.CharacterPhysics()->SetLegCorrection(true, Owner().Position().x + OffMiddle(rider));
}

void ElevatorEnterTrigger::DoEnterElevator() {
    if (std::exchange(_enterStarted, true)) return;
    DropTheDead();
    const bool wasInside = P2PMode::Active && P2PGame::OnElevatorTransitionStarted(*this);
    _elevator->CloseDoorsOff(1);
    _elevator->ResetMaterials();
    for (const Ref<CharacterMovement>& character : _charactersTryingToCollect) {
        wasInside ? Settle(*character) : StepIn(*character);
        constexpr float untilHeIsOut = 1.8f;  // a bang before the doors would end a run that goes on
        character->Health()->SetInvulnerable(untilHeIsOut);
    }
    _elevator->TriggerElevatorTranstion(_charactersTryingToCollect, 1.2f);
    _charactersTryingToCollect.clear();
    Owner().SetActive(false);
}

}  // namespace game
