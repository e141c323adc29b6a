// The receiver of animation events: office politics. These moves turn the others on the floor against one another, put
// them to sleep or to flight, or dismiss them.
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/moves/enemy_movement_trigger.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/enemy_spawner.h"
#include "game/ui/speech/delayed_talking.h"

namespace game {

static UnitManager* Units() {
    return UnitManager::Find();
}

// Takes a random element out of the list and hands back a copy, made before erase drops the
// original. Repeated calls therefore never draw the same entry twice. The list must not be empty,
// so callers test that first.
template <class T>
static T TakeAny(std::vector<T>& from) {
    const auto at = from.begin() + Random::Range(0, static_cast<int>(from.size()));
    const T taken = *at;
    from.erase(at);
    return taken;
}

static void Flash(const Unit& unit) {
    if (unit.Movement()->CharacterColors()) unit.Movement()->CharacterColors()->Flash();
}
static void Pause(const Unit& unit) {
    if (unit.AI()) unit.AI()->PauseInput(0.4f);
}

// Dead characters are left out here, so callers start from the living, in the order in which the
// box query found them.
std::vector<Ref<Unit>> SendAnimationMessages::HostileUnitsIn(Vec3 centre, Vec3 halfExtents) const {
    std::vector<Ref<Unit>> found;
    for (const Ref<Health>& health : HostileHealthsIn(centre, halfExtents))
        if (health->IsAlive()) found.push_back(health->Unit());
    return found;
}

// ---- gossip

// Drops whom he fights, stands there for a moment, and shows it.
void SendAnimationMessages::Confuse(Unit& unit, const AnimationMessageData& data) const {
    if (unit.AI()) unit.AI()->ClearEnemyTarget();
    Pause(unit);
    // Without force the state can be refused. It is then queued, so the confusion still shows
    // later and doesn't break off what he is doing.
    if (data.playMovementState && !unit.Movement()->PlayMovementState(data.playMovementState, /*forceInterrupt*/ false))
        unit.Movement()->QueueMovementState(data.playMovementState);
}

void SendAnimationMessages::CauseGossip(Record data) {
    if (!data) return;
    const float half = data->range * 0.5f;
    const Vec3 head = _movement->Head()->WorldCentreOfMass();
    // The box begins at the head and reaches forward only: with a range of 4 its centre lies 2
    // ahead and its half length is 2, so it covers 0 to 4 in front of him.
    const std::vector<Ref<Unit>> targets = HostileUnitsIn(Vec3(head.x, head.y, 0) + Fwd() * half, {half, 1, 2});
    Log::Debug("CauseGossip  units " + std::to_string(targets.size()));
    // A single listener has nobody to fall out with, so he keeps his faction and is merely
    // confused. This holds for a boss as well.
    if (targets.size() == 1) {
        Flash(*targets[0]);
        Confuse(*targets[0], *data);
        Log::Debug("Only one unit");
        return;
    }
    std::vector<Ref<Unit>> candidates, turned;
    // Bosses never change sides, yet they still count in the size of the group from which the
    // third is worked out.
    std::copy_if(targets.begin(), targets.end(), std::back_inserter(candidates),
                 [](const Ref<Unit>& unit) { return !unit->IsBoss(); });
    // A third, rounded up: 2 targets give 1, 4 give 2 and 7 give 3. No targets give 0, so the loop
    // is skipped. It also stops early when bosses leave too few candidates.
    const size_t third = (targets.size() + 2) / 3;
    while (turned.size() < third && !candidates.empty()) {
        const Ref<Unit> unit = TakeAny(candidates);
        unit->AssignNewFaction(FactionType::Neutral, data->time, /*revertWhenNoHostilesLeft*/ false);
        Confuse(*unit, *data);
        turned.push_back(unit);
    }
    // With nobody turned, because the box was empty or held bosses alone, the rest are neither
    // flashed nor paused.
    if (turned.empty()) return;
    for (const Ref<Unit>& unit : targets) {
        // Those who were turned have already lost their target and been paused in Confuse. The
        // others forget their targets here too, so that they can choose anew among the changed
        // sides.
        if (!unit->AI() || std::find(turned.begin(), turned.end(), unit) != turned.end()) continue;
        unit->AI()->ClearEnemyTarget();
        Flash(*unit);
        Pause(*unit);
    }
    Log::Debug("stun other  units");
}

// ---- sleep

void SendAnimationMessages::PutToSleep(Unit& unit, const Ref<CharacterMovementState>& sleep, float time) const {
    // A null state leaves the present one running and sets the stun time alone.
    if (sleep) unit.Movement()->PlayForcedMovementState(sleep, /*forceInterrupt*/ true);
    unit.Movement()->SetStunTime(time);
}

void SendAnimationMessages::CauseSleepiness(Record data) {
    if (!data) return;
    const Vec3 head = _movement->Head()->WorldCentreOfMass();
    const Vec3 centre(head.x, head.y, 0);
    // Unlike gossip, this box is centred on him and works to both sides: a range of 4 reaches 2 to
    // the left and 2 to the right.
    std::vector<Ref<Unit>> targets = HostileUnitsIn(centre, {data->range * 0.5f, 1, 2});
    if (EffectsController* const effects = EffectsController::Find())
        for (const float side : {1.0f, -1.0f})
            effects->MakeSleepLine(centre + Right * (0.25f * side), Right * (data->range * data->speed * side));
    // Those in the air go before the farthest is looked for, so the deep sleep isn't spent on
    // somebody who can't lie down.
    std::erase_if(targets, [](const Ref<Unit>& unit) { return !unit->IsAlive() || unit->Movement()->IsInAir(1, 0); });

    // The farthest sleeps soundly, and some of the others when there are many.
    if (!targets.empty() && data->extraSpecialEffect && data->specialMovementState) {
        // A time of 4 becomes 6 when a hero casts it and 4.5 otherwise.
        const float deep = data->time + (IsHero() ? 2 : 0.5f);
        const float x = _movement->Torso()->WorldCentreOfMass().x;
        auto farthest = targets.end();
        float best = 0;
        for (auto unit = targets.begin(); unit != targets.end(); ++unit)
            if (const float apart = std::fabs((*unit)->Position().x - x); apart > best) {
                best = apart;
                farthest = unit;
            }
        if (farthest != targets.end()) {
            PutToSleep(**farthest, data->specialMovementState, deep);
            // He leaves the list so that the loop for light sleep below doesn't replace his longer
            // stun with the shorter one.
            targets.erase(farthest);
        }
        if (targets.size() > 3)
            for (int more = static_cast<int>(std::ceil(static_cast<float>(targets.size() - 1) / 3.1f)); more > 0;
                 --more)
                PutToSleep(*TakeAny(targets), data->specialMovementState, deep);
    }
    const float time = data->time * (IsHero() ? 1 : 0.5f);
    for (const Ref<Unit>& unit : targets) {
        // Whoever is rising at a speed of 1 or more is also passed over here, even if he doesn't
        // yet count as being in the air.
        if (!unit->IsAlive() || unit->Movement()->IsInAir(1, 0) || unit->Movement()->Torso()->Velocity().y >= 1)
            continue;
        // Who is stunned already keeps his present state and just gets the new stun time. Light
        // sleepers are also vulnerable for as long as they sleep; the deep sleepers have left the
        // list and are not.
        PutToSleep(*unit, unit->Movement()->IsStunned() ? nullptr : data->playMovementState, time);
        unit->Health()->SetVulnerable(time);
    }
}

// ---- all against one

void SendAnimationMessages::CallInNeutrals(bool isBossPresent) {
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (!tower) return;
    const Ref<FloorHolder> floor = tower->GetFloor(_movement->Floor());
    if (!floor) return;
    const int number = floor->FloorNumber();
    // Without a boss, a floor no higher than the remembered one brings nobody, so repeating the
    // move there doesn't call in more neutrals. A boss lifts this limit.
    if (!isBossPresent && number <= _highestMobJusticeFloor) return;
    _highestMobJusticeFloor = number;
    if (!floor->Elevator()) return;
    const int room = 4 - Units()->CountAliveOnFloor(_movement->Floor(), FactionType::Neutral);
    // Floor 11 asks for 1 + 1 + 1 = 3 and floor 6 for 1. The floor is filled up to four living
    // neutrals at most: with two there already, floor 11 gets 2. A full floor gives 0 or less, and
    // no wave comes.
    const int count = std::min(1 + (number > 10 ? 1 : 0) + number % 2, room);
    EnemySpawner* const enemies = EnemySpawner::Find();
    if (count >= 1 && enemies) enemies->SpawnNeutralWave(*floor, count);
}

// Prefers the furthest enemy and otherwise draws at random until a unit other than a boss turns
// up. The first test also catches an empty list, for which all_of is true, so the draw always has
// something to pick from. Forty tries bound the loop; should they all hit bosses, the result is
// null and the caller gives up.
Unit* SendAnimationMessages::ChooseMobVictim(const std::vector<Unit*>& enemies) const {
    if (std::all_of(enemies.begin(), enemies.end(), [](const Unit* unit) { return unit->IsBoss(); })) return nullptr;
    Unit* victim = Units()->GetFurthestEnemyOnFloor(_movement->Unit().Get(), _movement->FacingDirection());
    for (int tries = 0; tries < 40 && (!victim || victim->IsBoss()); ++tries)
        victim = enemies[static_cast<size_t>(Random::Range(0, static_cast<int>(enemies.size())))];
    return victim && !victim->IsBoss() ? victim : nullptr;
}

void SendAnimationMessages::CauseMobJustice(Record data) {
    if (!data || !Units() || !_movement->Unit()) return;
    // The list is taken before the neutrals are called in, so newcomers are neither picked as the
    // victim nor set upon him.
    const std::vector<Unit*> enemies = Units()->GetAllEnemiesOnFloor(_movement->Unit().Get(), /*includeDead*/ false);
    CallInNeutrals(std::any_of(enemies.begin(), enemies.end(), [](const Unit* unit) { return unit->IsBoss(); }));
    const int count = static_cast<int>(enemies.size());
    // At least two must remain after the living neutrals are subtracted: 3 enemies and 2 neutrals
    // leave 1, and nobody is accused. Neutrals may have been called by then all the same.
    if (count < 2 || count - Units()->CountAliveOnFloor(_movement->Floor(), FactionType::Neutral) < 2) return;

    Unit* const victim = ChooseMobVictim(enemies);
    if (!victim) return;
    EnemyAI* const brain = victim->AI();
    // The old target goes first, then the faction changes, and only then does he look round, so
    // that the search is made from his new side.
    if (brain) brain->ClearEnemyTarget();
    victim->AssignNewFaction(FactionType::Neutral, data->time, /*revertWhenNoHostilesLeft*/ true);
    if (brain) brain->LookForEnemy();
    // Somebody at work is just made to stop; the pause and the reaction are for those who stand
    // idle or fight.
    if (victim->IsBusyWorking()) {
        if (brain) brain->TryStopWorking();
    } else {
        Pause(*victim);
        if (data->playMovementState)
            victim->Movement()->PlayMovementState(data->playMovementState, /*forceInterrupt*/ false);
    }
    for (Unit* const other : enemies) {
        if (other == victim || !other->AI() || other->Floor() != victim->Floor()) continue;
        Pause(*other);
        // A boss is distracted for a shorter time: 5 becomes 2.
        other->AI()->AssignNewEnemyTarget(*victim, other->IsBoss() ? data->time / 2.5f : data->time);
    }
}

void SendAnimationMessages::CauseFloorWideHeadaches() {
    if (Units() && _movement->Unit()) Units()->CauseHeadachesAcrossFloor(*_movement->Unit());
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeMindAttackRing(_movement->Head()->WorldCentreOfMass(), _movement->Floor());
}

// ---- dismissals

void SendAnimationMessages::FireOne(Unit& target, const AnimationMessageData& data) const {
    const Ref<DamageData>& preset = data.damageData;
    if (!preset) return Log::Warning("Nobody is fired without an attack preset: " + data.Name());
    const int player = preset->isHeroDamage ? _movement->PlayerNumber() : 0;
    if (preset->isHeroDamage) CountForCombo(player);
    CharacterMovement& character = *target.Movement();
    const int facing = character.FacingDirection();
    Damage damage(_movement->Unit(), preset->GetDamage(_movement->DamageBonus(), player), DamageType::Fire,
                  character.Torso(), target.Position() - Up, preset->GetExtraForce(facing, facing, player),
                  _movement->RightHand(), preset->explosionForce, preset);
    target.Health()->TakeDamage(damage);
    // Checked after the damage, so only survivors play the reaction.
    if (target.IsAlive() && data.playMovementState)
        character.PlayMovementState(data.playMovementState, /*forceInterrupt*/ true);
    _movement->HasDealtDamageTo(target.Health());
    if (IsHero()) CountForCombo(_movement->PlayerNumber());
}

void SendAnimationMessages::FireEmployee(Record data) {
    if (!data || !Units() || !_movement->Unit()) return;
    Unit* const nearest = Units()->GetClosestEnemyOnFloor(_movement->Unit().Get(), _movement->FacingDirection());
    std::vector<Ref<Unit>> others;
    bool isAmongThem = false;
    // The nearest is kept out of the list, because he is hit at once and must not be drawn again.
    if (data->count > 1)  // whoever falls now is still on the list
        for (Unit* const unit :
             Units()->GetAllEnemiesOnFloorInDirection(*_movement->Unit(), _movement->FacingDirection())) {
            if (unit == nearest)
                isAmongThem = true;
            else
                others.emplace_back(unit);
        }
    if (nearest) FireOne(*nearest, *data);
    // With a count of 3, the nearest and 2 others are hit if he stands in the chosen direction. If
    // he isn't in that list, he doesn't use up a place and 3 others follow.
    if (data->count > 1)
        StartRoutine(FireEmployeesRoutine(std::move(others), isAmongThem ? data->count - 1 : data->count, 0.11f, data));
}

Routine SendAnimationMessages::FireEmployeesRoutine(std::vector<Ref<Unit>> others, int count, float delay,
                                                    Record data) {
    for (; count > 0 && !others.empty(); --count) {
        co_await Seconds(delay);
        // The Ref is tested because a unit may vanish during the wait. His turn is then used up
        // without a hit.
        if (const Ref<Unit> unit = TakeAny(others)) FireOne(*unit, *data);
    }
}

// ---- to flight, and to the fight

void SendAnimationMessages::Point(Record data) {
    if (!data || !Units() || !_movement->Unit()) return;
    for (Unit* const unit :
         Units()->GetAllEnemiesOnFloorInDirection(*_movement->Unit(), _movement->FacingDirection())) {
        if (!unit->AI()) continue;
        unit->Movement()->PlayIdleState();
        // Each flees for his own time: a value of 2 gives from 2.5 to 3.4. The delay of the speech
        // below is drawn separately as well, from 0.25 to 0.45, which keeps the voices apart.
        unit->AI()->TransitionToFleeingState(data->time * (1.25f + Random::Unit() * 0.45f));
        if (!data->sound) continue;
        Log::Debug("Point delayed talking");
        unit->Owner().AddComponent<DelayedTalking>().Setup(0.25f + Random::Unit() * 0.2f, data->sound, nullptr);
    }
}

void SendAnimationMessages::SpawnEnemies(Record data) {
    const LevelGenerator* const tower = LevelGenerator::Find();
    EnemySpawner* const enemies = EnemySpawner::Find();
    if (!data || !tower || !enemies) return;
    if (const Ref<FloorHolder> floor = tower->GetFloor(_movement->Position().y))
        enemies->SpawnBonusWave(*floor, data->count);
}

// ---- the washing line

void SendAnimationMessages::CreateClothesLine(Record data) {
    if (!data || !data->spawnObject) return;
    SceneObject& line = data->spawnObject->Copy({.position = _movement->Torso()->Owner().Position()});
    // The hazard needs its owner to credit him with the damage and to apply his bonus and the
    // extra force.
    if (auto* const hazard = line.GetComponentInChildren<EnemyMovementTrigger>()) hazard->owner = _movement->Unit();
    StartRoutine(RunClothesLine(line, data->time));
}

Routine SendAnimationMessages::RunClothesLine(Ref<SceneObject> line, float time) {
    // The line's own trigger may remove it first, so the Ref is tested at every step. A stun ends
    // it early, and after either ending whatever is left gets destroyed below.
    while (line && time > 0 && !_movement->IsStunned()) {
        const Vec3 at = _movement->Position();
        line->SetPosition({at.x, at.y, 0});
        time -= TimeManager::StepOfTimedMoves();
        co_await NextPhysicsStep();
    }
    if (line) Destroy(line.Get());
}

}  // namespace game
