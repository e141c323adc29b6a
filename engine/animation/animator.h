// Plays clips on the bones below its object, and calls what their events name on the components beside it.
#pragma once

#include <memory>

#include "engine/animation/animation_clip.h"
#include "engine/core/component.h"
#include "engine/core/system.h"

namespace engine {

class Animator final : public Component {
    DESIGNED(Animator, clips, speed)
public:
    std::vector<Ref<AnimationClip>> clips;  // the states that it knows, by their names
    float speed = 1;

    // A hard cut at the next turn of the animators: of several in one frame only the last one counts. The clip before
    // fires no more events. A name that is not known is told once and changes nothing.
    void Play(std::string_view state, float normalisedTime = 0);

    // Whether a clip goes on, or was asked for and begins at the next turn.
    bool IsPlaying() const;

    // Of the clip that is shown now; none before the first turn.
    const AnimationClip* Clip() const { return _clip.Get(); }
    bool IsPlaying(std::string_view state) const;
    float ClipLength() const;      // seconds; 0 without a clip
    float NormalisedTime() const;  // 0 to 1 in the first loop, and on from there
    AnimationClip* FindClip(std::string_view state) const;

    void OnMade(const Component* original) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Animation;
    void Animate(float seconds);
    void Cut();
    void Pose() const;
    void CallEvents(double from, double to, bool fromIncluded);
    bool GoesOn() const;

    struct Bone {
        Ref<SceneObject> object;
        Quat restTurn;
        Vec3 restPlace;
        const BoneTrack* track = nullptr;  // of the clip that is shown
    };
    std::vector<Bone> _bones;
    Ref<AnimationClip> _clip, _next;
    double _time = 0;  // seconds of the clip since its start, over all loops
    float _nextStart = 0;
};

void ListAnimationTypes(Types& types);
std::unique_ptr<System> MakeAnimation();

}  // namespace engine
