// Put on arms and legs by a clip: the first of them that meets the floor throws over everybody on the storey.
#pragma once

#include "engine/core/per_program.h"
#include "engine/physics/contact.h"
#include "game/names.h"

namespace game {

class Unit;

class EarthquakeCollisionTriggerer : public Component {
    DESIGNED(EarthquakeCollisionTriggerer, _life)
public:
    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(const Contact& contact) override;

private:
    float _life = 0.6f;
    Ref<Unit> _unit;

    inline static PerProgram<double> _lastEarthquakeTime{-10};  // of all fighters: several limbs make one slam
};

}  // namespace game
