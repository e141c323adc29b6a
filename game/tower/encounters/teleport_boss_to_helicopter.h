// A boss who comes by helicopter, where there is one: it brings him as soon as a hero has reached his floor.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovement;
class Health;

class TeleportBossToHelicopter : public Component {
    DESIGNED(TeleportBossToHelicopter)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float _checkCounter = 0;
    Ref<CharacterMovement> _character;
    Ref<Health> _health;
    int _bossFloor = 0;
    bool _heroHasReachedBoss = false;
};

}  // namespace game
