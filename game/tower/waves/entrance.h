// A way onto a floor that opens for whoever comes through it: an elevator, a door. Those who come stand behind it, in
// the depth, and walk out to the fight one after another.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "game/character/unit.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

struct DoorLeaf {
    DESIGNED(DoorLeaf, object, slides, turns)
    Ref<SceneObject> object;
    Vec3 slides{0, 0, 0};  // how far, to be open
    float turns = 0;       // likewise: degrees about its own origin
};

class Entrance : public Component {
    DESIGNED(Entrance, leaves, light, warning, stroke, gap, depth, spread, _stepOutState, _warningSound, _openDoorSound,
             _closeDoorSound)
public:
    float X() const { return Owner().Position().x; }
    // Announces itself, opens, and closes behind the last one. None when the template is no fighter.
    Unit* SendOut(const Template& kind);

    void OnStart() override;
    void OnFrame() override;

private:
    Routine WalkOut(Ref<Unit> unit, float wait);

    std::vector<DoorLeaf> leaves;
    Ref<SceneObject> light;  // shines from the warning until it is shut
    float warning = 0.5f;    // seconds between the sound that announces it and the door
    float stroke = 0.35f;    // seconds that the door needs
    float gap = 0.45f;       // seconds between two who come together
    float depth = 3.4f;      // where they stand before it opens
    float spread = 0.3f;     // and so far to the left and to the right of its middle, in turn
    Ref<CharacterMovementState> _stepOutState;
    Ref<EffectSoundBank> _warningSound, _openDoorSound, _closeDoorSound;

    std::vector<Vec3> _shut;  // where the leaves were, and how they were turned
    std::vector<Quat> _shutTurns;
    float _openness = 0;
    int _sent = 0;
    double _opensAt = 0, _staysOpenUntil = 0, _nextLeaves = 0;
};

}  // namespace game
