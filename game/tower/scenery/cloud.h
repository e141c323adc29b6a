// Drifts to the left, and comes back from the right.
#pragma once

#include "engine/core/time.h"
#include "engine/render/environment.h"
#include "engine/render/mesh_renderer.h"
#include "game/maths/float_range.h"
#include "game/names.h"

namespace game {

class Cloud : public Component {
    DESIGNED(Cloud, layer)
public:
    int layer = 0;

    // Until this has run the speed is 0 and the cloud stands still; with a speedMod of 1 it then
    // moves 1 to 3 units a second.
    void Initialize(float speedMod) { _speed = FloatRange(1, 3).ChooseRandom() * speedMod; }

    void OnFrame() override {
        Vec3 place = Owner().LocalPosition();
        place.x -= _speed * Time::Delta();
        // Set to 40 outright, so the overshoot past -30 is dropped and the way is 70 units long.
        if (place.x < -30) place.x = 40;
        Owner().SetLocalPosition(place);
        if (MeshRenderer* const look = GetComponent<MeshRenderer>()) look->SetShade(Environment::Current().clouds);
    }

private:
    float _speed = 0;
};

}  // namespace game
