// A heap of sleepers that grows on a floor. When a hero comes they get up one after another, the uppermost first.
#pragma once

#include "engine/core/asset.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;
class EffectSoundBank;

class ZombiePile : public Component {
    DESIGNED(ZombiePile, _xRange, _xInterval, _spawnRate, _rows, _wakeUpDelay, _spawnTarget, _zombiePrefabs,
             _zombieState, _getUpState, _getUpSound, _checkFloorOffset)
public:
    void SpawnNewZombie();

    void OnStart() override;
    void OnFrame() override;

private:
    void Build();
    void WakeNext();

    float _xRange = 2, _xInterval = 0.5f;
    float _spawnRate = 0.2f;  // seconds from one to the next
    int _rows = 2;
    float _wakeUpDelay = 0.4f;
    int _spawnXCount = 0, _spawnRowCount = 0, _spawnCount = 0;
    Ref<SceneObject> _spawnTarget;  // goes where the next one will lie
    std::vector<Ref<Template>> _zombiePrefabs;
    Ref<CharacterMovementState> _zombieState, _getUpState;
    Ref<EffectSoundBank> _getUpSound;
    Ref<CharacterMovement> _justSpawned;
    float _counter = 0;
    bool _finishedSpawning = false;
    int _checkFloorOffset = 0;
    int _floorNumber = -100;
    bool _wakingZombiesUp = false;
    Quat _startRotation = Quat(1, 0, 0, 0);
    std::vector<Ref<CharacterMovement>> _zombies;
};

}  // namespace game
