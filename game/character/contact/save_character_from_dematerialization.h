// Frees a fighter whom a hard blow has pushed into a floor, or half through it, and one who hangs in a hatch: drags him
// out, the stuck parts switched off meanwhile.
#pragma once

#include "engine/physics/collider.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class SaveCharacterFromDematerialization : public Component {
    DESIGNED(SaveCharacterFromDematerialization)
public:
    void OnStart() override;
    void OnPhysicsStep() override;

private:
    void Watch();
    bool IsWedged(bool isElsewhere);
    void StartDragging(int direction);
    void Drag();
    void TurnCollidersOn();

    Ref<CharacterMovement> _character;
    int _brokenCharacterFrames = 0;  // steps in a row in which he looked stuck
    float _hangingTime = 0, _hangingHeight = 0;
    std::vector<Ref<Collider>> _turnedOffColliders;
    float _draggingTime = 0;
    int _draggingDirection = 1;  // +1 up, -1 down
    int _recentSaveCount = 0;
    double _lastSaveTime = -10;
};

}  // namespace game
