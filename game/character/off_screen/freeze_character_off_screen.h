// Stills an enemy whom nobody sees, unless he is on his way up to somebody, and wakes him when the view comes near. He
// is looked at once a second; between the two borders he stays as he is.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterPhysics;
class EnemyAI;
class Unit;
class WaitUntilPlayerArrives;

class FreezeCharacterOffScreen : public Component {
    DESIGNED(FreezeCharacterOffScreen)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void Check();
    bool IsOnHisWayUp() const;
    void Freeze();
    void Thaw();

    Ref<Unit> _unit;
    Ref<CharacterMovement> _character;
    Ref<CharacterPhysics> _physics;
    Ref<EnemyAI> _ai;
    Ref<WaitUntilPlayerArrives> _wait;
    float counter = 0;
};

}  // namespace game
