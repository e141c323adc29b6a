/*
 * Builds a heap row by row, one zombie at a time, and takes it apart again from the end of the
 * list once a hero is high enough. Both phases share _counter, and the waking ends the building
 * for good, even if rows are still lacking. Each new zombie lies with his brain off until WakeNext
 * switches it on. Where P2PMode does not let enemies spawn, neither phase runs.
 */
#include "game/tower/encounters/zombie_pile.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/common.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static void SetBrain(const CharacterMovement& zombie, bool on) {
    if (zombie.AI()) zombie.AI()->SetEnabled(on);
}

static int HighestHeroFloor() {
    UnitManager* const units = UnitManager::Find();
    const Unit* const hero = units ? units->GetHighestHero() : nullptr;
    // This lies far below the floor of a pile, so nobody wakes while there is no hero.
    return hero ? hero->Floor() : -1000;
}

void ZombiePile::OnStart() {
    // A full counter lets the first zombie appear without a wait.
    _counter = _spawnRate;
    _floorNumber = FloorToInt((Owner().Position().y + 0.3f) / FloorHolder::StoreyHeight);
    if (_spawnTarget) _startRotation = _spawnTarget->Rotation();
}

void ZombiePile::OnFrame() {
    if (!P2PMode::CanSpawnEnemies()) return;
    // The lying state is played one frame after the spawn. It has to come before the waking, or it
    // would cut short the getting up of the newest one, whose turn is first.
    if (const Ref<CharacterMovement> zombie = std::exchange(_justSpawned, nullptr)) {
        zombie->PlayMovementState(_zombieState, /*forceInterrupt*/ true);
        SetBrain(*zombie, false);
    }
    if (!_wakingZombiesUp && HighestHeroFloor() >= _floorNumber + _checkFloorOffset) {
        Common::Log("Start waking zombies up ");
        _wakingZombiesUp = true;
        // With a delay of 0.4 the counter starts between 0.3 and 0.7, so the first one gets up
        // within about 0.1 seconds, at times in this very frame.
        _counter = 0.3f + _wakeUpDelay * Random::Unit();
    }
    if (_wakingZombiesUp)
        WakeNext();
    else if (!_finishedSpawning)
        Build();
}

void ZombiePile::Build() {
    _counter += Time::Delta();
    if (_counter <= _spawnRate) return;
    Common::Log("Try spawn zombie");
    _counter -= _spawnRate;
    SpawnNewZombie();
    _finishedSpawning = _spawnRowCount >= _rows;
}

void ZombiePile::WakeNext() {
    if (_zombies.empty()) return;
    _counter += Time::Delta();
    if (_counter < _wakeUpDelay) return;
    _counter -= _wakeUpDelay;
    const Ref<CharacterMovement> zombie = _zombies.back();
    _zombies.pop_back();
    // His turn is used up all the same, so the next one gets up a full delay later.
    if (!zombie || !zombie->Unit() || !zombie->Unit()->IsAlive()) return;  // that one sleeps on
    EffectSoundBankExtenstions::Play(_getUpSound, zombie->Position());
    zombie->PlayMovementState(_getUpState, /*forceInterrupt*/ true);
    SetBrain(*zombie, true);
}

void ZombiePile::SpawnNewZombie() {
    if (_zombiePrefabs.empty() || !_spawnTarget) {
        Common::LogWarning("A pile without zombies", this);
        // Passes for a full pile, so that Build does not try again.
        _spawnRowCount = _rows;
        return;
    }
    const Vec3 pile = Owner().Position();
    // With the defaults and a pile at x 0, a row runs from -2 to 2 in steps of 0.5, which makes
    // nine, and the second row lies 0.3 higher.
    const Vec3 place{pile.x - _xRange + _xInterval * static_cast<float>(_spawnXCount),
                     pile.y + 0.8f + 0.3f * static_cast<float>(_spawnRowCount), _spawnTarget->Position().z};
    _spawnTarget->SetPlace(place, _startRotation);
    const Template& kind = *_zombiePrefabs[static_cast<size_t>(_spawnCount) % _zombiePrefabs.size()];
    SceneObject& copy = kind.Copy(Placement{.parent = &Owner(), .position = place});
    P2PGame::OnEnemySpawned(copy, kind);
    if (CharacterMovement* const zombie = copy.GetComponentInChildren<CharacterMovement>()) {
        SetBrain(*zombie, false);
        const Quat turn = _startRotation * AngleAxis(Random::Range(-40.0f, 40.0f), Up);
        if (zombie->CharacterPhysics()) zombie->CharacterPhysics()->TeleportToPosition(turn, place);
        _justSpawned = zombie;
        _zombies.emplace_back(zombie);
    }
    Common::Log("  spawn zombie at ({0}, {1}, {2})", place.x, place.y, place.z);
    // The first place at or past the right edge ends the row, so _xInterval must be above 0.
    if (place.x >= pile.x + _xRange) {
        ++_spawnRowCount;
        _spawnXCount = 0;
    } else {
        ++_spawnXCount;
    }
    ++_spawnCount;
}

}  // namespace game
