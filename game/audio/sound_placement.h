// Where a sound plays. Every Play operation takes one as its last argument: nothing, a position or a scene object.
#pragma once

#include "game/audio/sound_instance.h"

namespace game {

struct SoundPlacement {
    SoundPlacement() = default;  // equally loud everywhere
    SoundPlacement(Vec3 at) : mode(SoundInstance::PositionMode::FixedPosition), position(at) {}
    SoundPlacement(const Ref<SceneObject>& followed)  // goes with the object, and ends with it
        : mode(SoundInstance::PositionMode::FollowingTransform), followTransform(followed) {}
    SoundPlacement(SceneObject& followed) : SoundPlacement(Ref<SceneObject>(followed)) {}

    SoundInstance::PositionMode mode = SoundInstance::PositionMode::TwoDimensional;
    Ref<SceneObject> followTransform;
    Vec3 position = Zero;
};

}  // namespace game
