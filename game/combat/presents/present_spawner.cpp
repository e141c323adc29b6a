/*
 * Decides when a present appears, where, and what it holds. OnFrame lets _spawnDelay run out and
 * then looks for a promotion door that has earned one; SpawnPresent may also be called with a
 * floor of the caller's choice. It picks a point, then a template, and Place makes the copy. The
 * last point and the last template are remembered so that the next choice can avoid them, and
 * whether _spawnPresentCount is even decides if a door gives a second present. The two methods at
 * the end get their point from the caller and draw nothing by lot.
 */
#include "game/combat/presents/present_spawner.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/combat/presents/bonus_present.h"
#include "game/combat/presents/bonus_present_spawn_point.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/floors/level_generator.h"

namespace game {

// ---- when

void PresentSpawner::OnFrame() {
    if (_spawnDelay > 0)
        _spawnDelay -= Time::Delta();
    else
        ConsiderPromotionPresent();
}

void PresentSpawner::ConsiderPromotionPresent() {
    const PlayerPromotion* const promotion = PlayerPromotion::Find();
    const Experience* const experience = Experience::Find();
    if (!promotion || !experience) return;
    const int doors = promotion->promotionDoorLevel;
    // Every odd door gives one, and from 9 on also each that leaves 1 when divided by 3: 10 and 16
    // do, 12 and 14 do not.
    const bool gives = doors % 2 == 1 || (doors >= 9 && doors % 3 == 1);
    // A door counts once, and only when more than 1.5 seconds have passed since it opened.
    if (doors <= _lastPromotionToSpawnPresentOn || !gives ||
        Time::Now() - experience->LastPromotionDoorOpenedTime() <= 1.5)
        return;
    const PassiveManager* const passives = PassiveManager::Find();
    const bool getsTwo = passives && passives->IsAScrounger();
    // An even count leaves the door unrecorded, so after a second it passes the tests again.
    // SpawnPresent has raised the count by then, and if nothing else did, it is odd and the door
    // is recorded.
    if (getsTwo && _spawnPresentCount % 2 == 0)
        _spawnDelay = 1;  // and then this door counts once more
    else
        _lastPromotionToSpawnPresentOn = doors;
    SpawnPresent(nullptr, /*forceHealth*/ false);
}

// ---- where

void PresentSpawner::RegisterPresentSpawnPoint(BonusPresentSpawnPoint& point) {
    _presentSpawnPoints.emplace_back(point);
}

// Without a floor the whole tower is searched, and the point then supplies the floor. The count
// rises even if no point is found, but the last point and template are replaced only when there is
// one.
void PresentSpawner::SpawnPresent(FloorHolder* floor, bool forceHealth) {
    ++_spawnPresentCount;
    BonusPresentSpawnPoint* const point = floor ? GetSpawnPointOnFloor(*floor) : GetFurthestSpawnPoint();
    if (!point) return;
    if (!floor) floor = point->FloorHolder();
    _lastSpawnPoint = point;
    // ChoosePresent still sees the previous template here, as the assignment follows its return.
    // If it returns null, the next choice has nothing to avoid.
    _lastPresentPrefab = forceHealth ? _healthPresentPrefab : ChoosePresent(floor);
    if (_lastPresentPrefab)
        Place(*_lastPresentPrefab, *point, floor);
    else
        Log::Debug("No present ?");
}

void PresentSpawner::Place(const Template& present, const BonusPresentSpawnPoint& point, FloorHolder* floor) const {
    const Vec3 place = point.Owner().Position();
    SceneObject& made = present.Copy(
        Placement{.position = {place.x, place.y, 0}, .rotation = Euler(0, 0, Random::Range(-30.0f, 30.0f))});
    made.SetLocalScale(Vec3(0.75f));
    // The present needs its floor for a wave of enemies.
    if (BonusPresent* const content = made.GetComponent<BonusPresent>()) content->SetFloor(floor);
}

// Between two who play on devices of their own lies perhaps a floor on which neither stands.
static Vec3 HeroCentre() {
    const UnitManager* const units = UnitManager::Find();
    const Unit* const own = P2PMode::Active ? UnitManager::FindHero() : nullptr;
    // Falls through to the common centre if this device has no hero yet.
    if (own) return own->Position();
    return units ? units->GetHeroCenter() : Zero;
}

// The first of those that are equally far away.
template <class Points, class Wanted>
static BonusPresentSpawnPoint* Farthest(const Points& points, Vec3 from, Wanted&& wanted) {
    BonusPresentSpawnPoint* farthest = nullptr;
    // Below any real distance, so a point exactly where the heroes stand can still be chosen.
    float most = -1;
    for (const auto& point : points) {
        if (!point || !wanted(*point)) continue;
        // Measured in the plane of the screen, without depth.
        const float distance = Distance(Vec2(point->Owner().Position()), Vec2(from));
        if (distance <= most) continue;
        farthest = &*point;
        most = distance;
    }
    return farthest;
}

// Floors that were left behind take their points with them.
BonusPresentSpawnPoint* PresentSpawner::FirstPoint() const {
    for (const Ref<BonusPresentSpawnPoint>& point : _presentSpawnPoints)
        if (point) return point.Get();
    return nullptr;
}

BonusPresentSpawnPoint* PresentSpawner::GetFurthestSpawnPoint() {
    const LevelGenerator* const tower = LevelGenerator::Find();
    // A tower that is switched off gets no present at all, not even from FirstPoint.
    if (tower && !tower->IsEnabled()) return nullptr;
    const Vec3 heroes = HeroCentre();
    const int floor = FloorToInt(heroes.y / FloorHolder::StoreyHeight);
    const FloorHolder* const top = tower ? tower->GetHighestFloorBeforeElevator(floor) : nullptr;
    // Keeps to floors before the next elevator, as far as the tower names one; otherwise there is
    // no limit.
    const float ceiling = top ? top->Base() + top->height - 0.25f : Infinity;
    const CameraManager* const cameras = CameraManager::Find();
    // Points from 6.5 above the camera upwards are left out.
    const float seen = cameras ? cameras->MainCamera()->Owner().Position().y + 6.5f : Infinity;
    BonusPresentSpawnPoint* const farthest =
        Farthest(_presentSpawnPoints, heroes, [&](const BonusPresentSpawnPoint& point) {
            const float height = point.Owner().Position().y;
            // Not the same place twice running, and nothing on a storey below the heroes.
            return &point != _lastSpawnPoint && height <= ceiling && height < seen &&
                   FloorToInt(height / FloorHolder::StoreyHeight) >= floor;
        });
    if (farthest) return farthest;
    Log::Debug("No spawn point");
    // None of the limits above apply to this one; it may even be the last point again.
    return FirstPoint();
}

BonusPresentSpawnPoint* PresentSpawner::GetSpawnPointOnFloor(const FloorHolder& floor) {
    const float base = floor.Base();
    BonusPresentSpawnPoint* const farthest =
        Farthest(floor.GetComponentsInChildren<BonusPresentSpawnPoint>(), HeroCentre(),
                 [&](const BonusPresentSpawnPoint& point) {
                     const float height = point.Owner().Position().y;
                     // Reaches 1 below the base, so that a point set slightly too low still
                     // belongs to the floor.
                     return &point != _lastSpawnPoint && height > base - 1 && height < base + floor.height;
                 });
    return farthest ? farthest : FirstPoint();
}

// ---- what is in it

static bool IsAmmoMissing() {
    const MoveManager* const moves = MoveManager::Find();
    return moves && moves->HasMissingAmmo();
}
static bool IsHeroHurt() {
    const UnitManager* const units = UnitManager::Find();
    return units && units->IsHeroHurt();
}

Ref<Template> PresentSpawner::ChoosePresent(const FloorHolder* floor) const {
    struct Choice {
        Ref<Template> present;
        float weight;
    };
    std::vector<Choice> choices;
    const bool promotes = !floor || floor->CanSpawnPromotionPresents();
    // An unset template never counts as the last one, even when the last choice was null.
    const auto wasLast = [this](const Ref<Template>& present) { return present && present == _lastPresentPrefab; };

    // The weights are relative and need not add up to 1. What was given last is left out, and
    // health or ammo is offered only when it is needed.
    if (promotes && !wasLast(_promotionPresentPrefab)) choices.push_back({_promotionPresentPrefab, 0.25f});
    if (!wasLast(_healthPresentPrefab) && IsHeroHurt())
        choices.push_back({_healthPresentPrefab, UnitManager::Instance()->IsHeroSeriouslyHurt() ? 0.5f : 0.25f});
    if (!wasLast(_ammoPresentPrefab) && IsAmmoMissing()) choices.push_back({_ammoPresentPrefab, 1});
    // Where promotions are allowed, this happens only if the last present was one and nothing is
    // needed; it may then repeat, beside experience and, on a floor with an elevator, the trap.
    // Elsewhere health is the sole choice, even for a hero who is well.
    if (choices.empty()) {
        if (promotes) {
            if (floor && floor->Elevator()) choices.push_back({_trapPresentPrefab, 1.5f});
            choices.push_back({_xpPresentPrefab, 0.75f});
            choices.push_back({_promotionPresentPrefab, 0.25f});
        } else {
            choices.push_back({_healthPresentPrefab, 2});
        }
    }
    const CustomGameManager* const games = CustomGameManager::Find();
    // Runs after the fallback so that it covers both lists. It may leave none, and then null is
    // returned and no present appears.
    if (games && games->LoadedGame().promotionType == CustomGamePromotionType::Floor)
        std::erase_if(choices, [this](const Choice& choice) { return choice.present == _promotionPresentPrefab; });

    float total = 0;
    for (const Choice& choice : choices) total += choice.weight;
    const float drawn = Random::Unit();
    float share = 0;
    for (const Choice& choice : choices) {
        // Adds up shares until they pass the draw. With promotion 0.25, health 0.5 and ammo 1, the
        // limits lie near 0.14, 0.43 and 1, so a draw of 0.3 gives health.
        share += choice.weight / total;
        if (share > drawn) return choice.present;
    }
    return nullptr;
}

// ---- games that players made

void PresentSpawner::SpawnPromotionPresentForCustomGame(BonusPresentSpawnPoint* point) {
    // Recorded like an ordinary present, so the next ChoosePresent avoids a promotion and the next
    // search avoids this point.
    _lastSpawnPoint = point;
    _lastPresentPrefab = _promotionPresentPrefab;
    ++_spawnPresentCount;
    if (point && _promotionPresentPrefab)
        Place(*_promotionPresentPrefab, *point, point->FloorHolder());
    else
        Log::Debug("No promotion present ?");
}

void PresentSpawner::SpawnPresentAtEndOfFloor(BonusPresentSpawnPoint* point, int currentFloor) {
    _lastSpawnPoint = point;
    ++_spawnPresentCount;
    if (!point) return;
    // Health comes first, but only on floors 3, 7, 11 and so on. A hero who is well there, or who
    // is on another floor from 1 up, gets ammo if some is missing.
    const Ref<Template> present = currentFloor % 4 == 3 && IsHeroHurt()  ? _healthPresentPrefab
                                  : currentFloor >= 1 && IsAmmoMissing() ? _ammoPresentPrefab
                                                                         : nullptr;
    if (present)
        Place(*present, *point, point->FloorHolder());
    else
        Log::Debug("Does not need ammo or health ?");
}

}  // namespace game
