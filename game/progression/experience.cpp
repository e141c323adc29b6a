/*
 * Counts experience and turns a full bar into a promotion. AddExperience fills the bar and, once
 * it is full, may reveal a door on the hero's floor; EnterPromotionDoor empties it and opens the
 * cards through ReceivePromotion; an UnPause routine raises the cap, and Close shuts the screen
 * and saves. _wasLastPromotionFromExperience ties these steps together: it is set at the door and
 * cleared when Close gets to its end. The points are kept here, the cap in DataManager.
 */
#include "game/progression/experience.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/render/camera.h"
#include "game/character/unit_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/ui/story/victory_screen.h"

namespace game {

// Null without a hero or a tower, so callers test it before use.
static FloorHolder* FloorOfHero() {
    const Unit* const hero = UnitManager::FindHero();
    const LevelGenerator* const tower = LevelGenerator::Find();
    return hero && tower ? tower->GetFloor(hero->Floor()) : nullptr;
}

// ---- the bar

int Experience::MaxXPPoints() const {
    const DataManager* const profile = DataManager::Find();
    return profile ? profile->MaxXpPoint() : DataManager::FirstMaxXpPoint;
}

void Experience::OnStart() {
    if (upgradeScreen) upgradeScreen->SetActive(false);
    // The points come over from the scene before, where SaveProgress put them into the state of
    // the run.
    if (const GameState* const run = GameProgressManager::CurrentGameState()) xpPoints = run->xpPoints;
    if (xpBarBack) _originalXPBarBackColor = xpBarBack->GetColour();
    if (xpBarFill) _originalXPBarFillColor = xpBarFill->GetColour();
    const CustomGameManager* const games = CustomGameManager::Find();
    if (games && games->LoadedGame().promotionType == CustomGamePromotionType::Floor) {
        _xpGainDisabled = true;
        if (xpBarBack) xpBarBack->SetEnabled(false);
        if (xpBarFill) xpBarFill->SetEnabled(false);
    }
    // Starts empty, so that ShowBar lets it grow to the share that was brought along.
    if (xpBar) xpBar->SetLocalScale({0, 1, 1});
    ShowBar();
    if (DataManager* const profile = DataManager::Find()) {
        profile->PromotionLevelChanged.Add(this, &Experience::SetUIXp);
        profile->SetPromotionLevel(profile->PromotionLevel());  // shows it
    }
}

void Experience::OnFrame() {
    // Asked in every frame, because the doubling by time runs out without a call that would tell.
    const bool isDouble = HasDoubleXPModifier();
    if (xpBarBack) {
        xpBarBack->SetColour(isDouble ? Colour{0.3f, 0.1f, 0.04f, 1} : _originalXPBarBackColor);
        xpBarBack->SetMaterial(isDouble ? glowMaterial : nullptr);
    }
    if (xpBarFill) {
        xpBarFill->SetColour(isDouble ? Colour{1, 0.8f, 0.3f, 1} : _originalXPBarFillColor);
        xpBarFill->SetMaterial(isDouble ? glowBrightMaterial : nullptr);
    }
}

// On real time: a promotion slows the game down at the moment when the bar empties.
void Experience::ShowBar() {
    const int cap = MaxXPPoints();
    // 30 of 50 points show 0.6. A debt shows as an empty bar, and so does a cap of 0, by which
    // nothing may be divided.
    const float share = cap > 0 ? Clamp01(static_cast<float>(xpPoints) / static_cast<float>(cap)) : 0;
    if (xpBar) Tween::Scale(*xpBar, {share, 1, 1}, 0.5f).Unscaled();
}

// Both doublings can meet: 10 points become 20 by the counter, 40 by the time, and with basic
// training 40 + 40 / 3 = 53. Negative points are not doubled and use up no counted gain, but the
// third applies to them too: -10 becomes -13.
void Experience::AddExperience(int points) {
    if (points > 0 && P2PMode::Active && P2PGame::IsLocalHeroDead()) return;
    if (_xpGainDisabled) return;
    if (points > 0 && numberOfDoubleXPDeaths > 0) {
        --numberOfDoubleXPDeaths;
        points *= 2;
    }
    if (points > 0 && Time::Now() < doubleXPUntilTime) points *= 2;
    const PassiveManager* const passives = PassiveManager::Find();
    if (passives && passives->HasBasicTraining()) points += points / 3;
    // No lower bound: what is taken back for skipped enemies may leave a debt.
    xpPoints = std::min(xpPoints + points, MaxXPPoints());
    ShowBar();

    const FloorHolder* const floor = FloorOfHero();
    // Tested on each call that gets here, not just when the bar fills. So a bar that became full
    // on a floor without a door can still open one later, with the next gain on a floor that
    // allows it.
    if (!floor || !floor->CanRevealPromotionDoor()) return;
    if (xpPoints < MaxXPPoints() || !_canActivatePromotionDoor || AnyPromotionDoorsActive() || IsLevelExitActive())
        return;
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) ++promotion->promotionDoorLevel;
    RevealPromotionDoor();
}

// Goes round AddExperience, so that neither the third from basic training nor the test for a door
// applies. The points may fall below zero here as well.
void Experience::TakeBack(int points) {
    if (_xpGainDisabled) return;
    xpPoints -= points;
    ShowBar();
}

bool Experience::HasDoubleXPModifier() const {
    return Time::Now() < doubleXPUntilTime || numberOfDoubleXPDeaths > 0;
}

void Experience::DoubleXPUntil(double time) {
    // The later end wins: a short bonus neither cuts off a longer one nor is added to it.
    doubleXPUntilTime = std::max(doubleXPUntilTime, time);
    Log::Info("Get double experience until " + std::to_string(time) + " from " + std::to_string(Time::Now()));
}

// Below level 20 two players turn a cap of 50 into 70, from level 20 on into 90. The points go
// back to 0 once more, so what was gained since the door does not count for the next bar.
void Experience::IncreaseMaxXP() {
    xpPoints = 0;
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    const PlayerManager* const players = PlayerManager::Find();
    const int count = players ? static_cast<int>(players->players.size()) : 1;
    profile->SetMaxXpPoint(profile->MaxXpPoint() + count * (profile->CurrentLevel() < 20 ? 10 : 20));
    profile->SetLevelHero(profile->LevelHero() + 1);
}

void Experience::PenalizeMissedPromotion() {
    const int cap = MaxXPPoints();
    if (_xpGainDisabled || cap <= 0 || xpPoints < cap) return;
    // A full bar of 45 loses (45 + 9) / 10 = 5 and keeps 40. It is no longer full then, so the
    // next door needs new gains.
    xpPoints = std::max(0, xpPoints - (cap + 9) / 10);  // a tenth, rounded up
    CloseActivePromotionDoors();
    ShowBar();
}

void Experience::SetPosXpBar(Vec3 v, bool on) {
    if (xpBarBack) xpBarBack->Owner().SetLocalPosition({v.x + 50, on ? v.y - 90 : v.y, v.z});
}

void Experience::SetUIXp(int level) {
    if (textXp) textXp->SetText("LV " + std::to_string(level));
}

// ---- promotions

PromotionDoor* Experience::GetPromotionDoor(int indexFloor) const {
    std::vector<PromotionDoor*> doors;
    for (const Ref<PromotionDoor>& door : _promotionDoors)
        if (door && door->indexFloor() == indexFloor) doors.push_back(door.Get());
    // Where a floor has several doors, each call draws anew and may give another one.
    return doors.empty() ? nullptr : doors[static_cast<size_t>(Random::Range(0, static_cast<int>(doors.size())))];
}

void Experience::RevealPromotionDoor() {
    if (const FloorHolder* const floor = FloorOfHero()) RevealPromotionDoor(GetPromotionDoor(floor->indexFloor));
}

void Experience::RevealPromotionDoor(const Ref<PromotionDoor>& door) {
    // The search keeps a door that is already open from being activated again and from standing in
    // the list twice.
    if (!door ||  // a floor without one
        std::find(_activePromotionDoors.begin(), _activePromotionDoors.end(), door) != _activePromotionDoors.end())
        return;
    door->Activate();
    _activePromotionDoors.push_back(door);
    _lastPromotionDoorOpenedTime = Time::Now();
}

void Experience::EnterPromotionDoor(PromotionDoor& promotionDoor) {
    // Asked while the entered door is still in the list. After the erase below the list may be
    // empty, and the cap would not be raised for this promotion.
    if (AnyPromotionDoorsActive()) _wasLastPromotionFromExperience = true;
    ReceivePromotion(/*reduceXP*/ true);
    std::erase_if(_activePromotionDoors,
                  [&](const Ref<PromotionDoor>& door) { return !door || door == &promotionDoor; });
    CameraFloorMovement* const movement = CameraFloorMovement::Find();
    // With two doors open, the first entry leaves the other one standing, and the camera waits
    // until that one is gone from the list too.
    if (!AnyPromotionDoorsActive() && movement) movement->GoUpOneFloor();
}

// Without reduceXP the bar and the profile's promotion level stay as they are, but the cards open
// and PlayerPromotion counts it all the same.
void Experience::ReceivePromotion(bool reduceXP) {
    if (PauseMenuContoller::IsOpen() || VictoryScreen::IsRunWon()) return;  // no cards over the end
    if (reduceXP) {
        xpPoints = 0;
        if (DataManager* const profile = DataManager::Find()) profile->SetPromotionLevel(profile->PromotionLevel() + 1);
    }
    if (PauseMenuContoller* const menu = PauseMenuContoller::Find())
        menu->ToggleMenu(true);  // its cards go by the level before this promotion
    // Close compares this time before and after its wait to notice a newer promotion.
    _lastPromotionTime = Time::Now();
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) ++promotion->promotionLevel;
    ++PlayerPromotion::overallPromotionLevel;
}

void Experience::EndPromotion() {
    if (Experience* const experience = Find()) experience->StartRoutine(experience->UnPauseUpgrade());
}

// Each closing that begins before the first one has ended raises the cap once more. That is meant: the bar follows how
// many cards were taken.
Routine Experience::UnPauseUpgrade() {
    const UpgradeManager* const upgrades = UpgradeManager::Find();
    const bool swaps = upgrades && upgrades->upgradeScreenStatesNew == UpgradeScreenStates::Swap;
    // A swap does not raise the cap here. When Close then ends early, the flag is still set, and a
    // later closing can raise it.
    if (_wasLastPromotionFromExperience && !swaps) IncreaseMaxXP();
    co_await Close();
}

Routine Experience::UnPauseUpgradeNew() {
    // Does not ask about a swap: saying no raises the cap in that state as well.
    if (_wasLastPromotionFromExperience) IncreaseMaxXP();
    co_await Close();
}

Routine Experience::Close() {
    const double promotion = _lastPromotionTime;
    // Real time, since the game may be slowed while the cards are shown. All that follows is
    // judged by how things stand after the wait, and each early co_return leaves the menu open and
    // the flag set for a later closing.
    co_await RealSeconds(0.25f);
    // Whoever has removed a move may stand on the next promotion. Its cards are not to go with that question.
    if (_lastPromotionTime != promotion) co_return;
    // Another card of the same take may have opened the move bar: what is chosen or placed there closes the screen.
    const UpgradeManager* const upgrades = UpgradeManager::Find();
    const bool isBarOpen = upgrades && upgrades->upgradeScreenStates != UpgradeScreenStates::Normal;
    if (isBarOpen || MoveUIPlacement::IsAnyOpen()) co_return;
    if (PauseMenuContoller* const menu = PauseMenuContoller::Find()) menu->ToggleMenu(false);
    ShowBar();
    // The longer bar is kept from now on, and so must be what he got for it, also when he goes home before the ride.
    if (const MoveManager* const moves = MoveManager::Find()) moves->KeepMoves();
    // The last, since it saves: nobody who is thrown out of the program has paid for nothing.
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->SavePlayerPromotion();
    // Reached only by a closing that got past all the checks, so one that stopped early cannot end
    // the promotion.
    _wasLastPromotionFromExperience = false;
}

// ---- doors and elevators

void Experience::RegisterPromotionDoor(PromotionDoor& door) {
    _promotionDoors.emplace_back(door);
}

void Experience::RegisterElevator(Elevator& elevator) {
    _elevators.emplace_back(elevator);
}

PromotionDoor* Experience::FirstOpenDoor() const {
    for (const Ref<PromotionDoor>& door : _activePromotionDoors)
        if (door) return door.Get();
    // Also null when the list holds nothing but doors that are gone; its size therefore says
    // nothing about open doors.
    return nullptr;
}

int Experience::PromotionDoorFloor() const {
    // Ask AnyPromotionDoorsActive first: there is no test for a missing door here.
    return FirstOpenDoor()->FloorHolder()->FloorNumber();
}

void Experience::CloseActivePromotionDoors() {
    for (const Ref<PromotionDoor>& door : _activePromotionDoors)
        if (door) door->CloseDoor();
    _activePromotionDoors.clear();
}

bool Experience::IsPromotionDoorActiveOnFloors(int minFloor, int maxFloor) const {
    return std::any_of(_activePromotionDoors.begin(), _activePromotionDoors.end(), [=](const Ref<PromotionDoor>& door) {
        const FloorHolder* const floor = door ? door->FloorHolder() : nullptr;
        // Both ends belong to the range, so the same number twice asks about a single floor.
        return floor && floor->FloorNumber() >= minFloor && floor->FloorNumber() <= maxFloor;
    });
}

void Experience::RevealLevelExit() {
    const Camera* const camera = Camera::Main();
    Vec3 eye = camera ? camera->Owner().Position() : Zero;
    // Flattened to the plane of z = 0, so that the camera's own distance from the scene does not
    // count.
    eye.z = 0;
    // Also the limit: an elevator 1000 units away or farther is not taken.
    float nearest = 1000;
    for (const Ref<Elevator>& elevator : _elevators) {
        if (!elevator) continue;
        const float distance = Length(elevator->Owner().Position() - 1.5f * Up - eye);
        if (distance >= nearest) continue;
        nearest = distance;
        // From here on IsLevelExitActive holds, and AddExperience reveals no more promotion doors.
        _levelExitElevator = elevator;
    }
    if (!_levelExitElevator) {
        Log::Error("No elevator near the camera to leave the level by");
        return;
    }
    _levelExitElevator->OpenLevelEndElevator(_nextScene);
}

}  // namespace game
