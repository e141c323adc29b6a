/*
 * Moves the bones below each animator once a frame and calls the events that its clip passed
 * meanwhile. Play only notes the clip that was asked for; the next Animate cuts to it, poses the
 * bones and then calls the events. Poses are put on top of the rest pose that OnCreate gathered,
 * so they do not add up from frame to frame. The list of animators is shared by all of them and is
 * walked while events may change it.
 */
#include "engine/animation/animator.h"

#include <algorithm>
#include <set>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace engine {

namespace {

std::vector<Animator*> animators;  // that are on, in the order of their switching on; none in place of one that left
std::set<std::string> told;        // what was complained about already

void TellOnce(const std::string& text, const Object& context) {
    if (told.insert(text).second) Log::Warning(text, &context);
}

}  // namespace

class Animation final : public System {
public:
    // Both lists are static and outlast this system: a new one must not begin with the animators
    // and complaints of the one before.
    Animation() {
        animators.clear();
        told.clear();
    }
    void Animate() override {
        const float seconds = Time::Delta();
        // An animator that an event switches on goes to the end of the list and has its first turn
        // in the next frame. The list may move in memory then, hence the index.
        const size_t count = animators.size();
        for (size_t i = 0; i < count; ++i)
            if (Animator* const animator = animators[i]; animator && !animator->IsDying())
                Guarded(animator, [&] { animator->Animate(seconds); });
        // Only after the loop: taking places out earlier would shift the others and one would miss
        // its turn.
        std::erase(animators, nullptr);
    }
};

std::unique_ptr<System> MakeAnimation() {
    return std::make_unique<Animation>();
}

// A copy may be made in the middle of a clip: it rests like its original, not as that one stands just then.
void Animator::OnMade(const Component* original) {
    if (original) _bones = static_cast<const Animator&>(*original)._bones;
}

void Animator::OnCreate() {
    // In a copy these are the bones of the original, taken over in OnMade; otherwise there are
    // none.
    const std::vector<Bone> rests = std::exchange(_bones, {});
    // Parents come before their children, and the first child of the owner is the first bone. A
    // copy is gathered in the same order, so its bones match the rests by their index.
    const auto gather = [&](const auto& self, SceneObject& object) -> void {
        for (SceneObject* const child : object.Children()) {
            _bones.push_back({*child, child->LocalRotation(), child->LocalPosition()});
            self(self, *child);
        }
    };
    gather(gather, Owner());
    // With another number of bones they cannot be matched: the pose they stand in now is then
    // their rest.
    if (rests.size() != _bones.size()) return;
    for (size_t i = 0; i < rests.size(); ++i) {
        _bones[i].restTurn = rests[i].restTurn;
        _bones[i].restPlace = rests[i].restPlace;
    }
}

void Animator::OnEnable() {
    animators.push_back(this);
}
void Animator::OnDisable() {
    std::replace(animators.begin(), animators.end(), this, static_cast<Animator*>(nullptr));
}

AnimationClip* Animator::FindClip(std::string_view state) const {
    for (const Ref<AnimationClip>& clip : clips)
        if (clip && clip->GetName() == state) return clip.Get();
    return nullptr;
}

void Animator::Play(std::string_view state, float normalisedTime) {
    AnimationClip* const clip = FindClip(state);
    if (!clip) {
        TellOnce("There is no clip \"" + std::string(state) + "\"", *this);
        return;
    }
    _next = clip;
    _nextStart = normalisedTime;
}

bool Animator::IsPlaying() const {
    return _next || (_clip && (_clip->loop || NormalisedTime() < 1));
}
bool Animator::IsPlaying(std::string_view state) const {
    return _clip && _clip->GetName() == state && (_clip->loop || NormalisedTime() < 1);
}
float Animator::ClipLength() const {
    return _clip ? _clip->length : 0;
}
float Animator::NormalisedTime() const {
    // Time 3 in a clip of 2 gives 1.5: halfway through the second loop.
    return _clip ? static_cast<float>(_time / static_cast<double>(_clip->length)) : 0;
}

void Animator::Animate(float seconds) {
    const bool isCut = static_cast<bool>(_next);
    if (isCut) Cut();
    if (!_clip) return;
    const double before = _time;
    // The frame of a cut shows the very start, so no time passes in it. A speed below 0 counts as
    // 0, as CallEvents only looks forward.
    if (!isCut) _time += static_cast<double>(seconds * std::max(speed, 0.0f));
    Pose();
    // Comes last, since an event may ask for another clip or end this animator.
    CallEvents(before, _time, isCut);
}

void Animator::Cut() {
    _clip = std::exchange(_next, nullptr);
    // The start is a share of the length: 0.5 in a clip of 2 begins at second 1.
    _time = static_cast<double>(_nextStart * _clip->length);
    for (Bone& bone : _bones) {
        // The pointer leads into the clip's own list, which must not change while the clip is
        // shown.
        bone.track = nullptr;
        for (const BoneTrack& track : _clip->bones)
            if (bone.object && track.bone == bone.object->GetName()) bone.track = &track;
        // Bones that the new clip does not name would otherwise stay as the old one left them.
        if (bone.object) bone.object->SetLocal(bone.restPlace, bone.restTurn);
    }
}

void Animator::Pose() const {
    const double length = static_cast<double>(_clip->length);
    // Time 5 in a clip of 2 is 1 in a loop, and 2, its end, without one.
    const float time = static_cast<float>(_clip->loop ? std::fmod(_time, length) : std::min(_time, length));
    for (const Bone& bone : _bones)
        if (bone.track && bone.object) bone.object->SetLocalRotation(bone.restTurn * _clip->TurnAt(*bone.track, time));
    if (!_clip->rootMoves.empty() && !_bones.empty() && _bones.front().object)
        _bones.front().object->SetLocalPosition(_bones.front().restPlace + _clip->RootMoveAt(time));
}

bool Animator::GoesOn() const {
    return !_next && IsActiveAndEnabled() && !IsDying();
}

// Those after `from`, up to and with `to`. An event may play another clip, or end all this.
void Animator::CallEvents(double from, double to, bool fromIncluded) {
    if (_clip->events.empty()) return;
    const Ref<AnimationClip> clip = _clip;
    const double length = static_cast<double>(clip->length);
    // The time of an event is always worked out in the same way: a rounding must not lose or double one. That is also
    // why the search begins a loop early.
    double loop = clip->loop ? std::max(std::floor(from / length) - 1, 0.0) : 0;
    do {
        for (const ClipEvent& event : clip->events) {
            const double at = loop * length + static_cast<double>(event.time);
            // The events are sorted and later loops lie further on, so nothing after this one can
            // be due.
            if (at > to) return;
            // In a clip of 2 with an event at 0.5, going from 3.9 to 4.6 passes over 0.5 and 2.5
            // and calls the one at 4.5. One exactly at `from` was called in the frame before,
            // except after a cut.
            if (at < from || (at == from && !fromIncluded)) continue;
            if (!event.call.OnAll(Owner()))
                TellOnce(clip->GetName() + " calls \"" + event.call.Operation() + "\", which nobody here knows", *this);
            // Asked after each call: once another clip is due, or this is off or dying, the
            // remaining events are dropped.
            if (!GoesOn()) return;
        }
        ++loop;
    } while (clip->loop && loop * length <= to);
}

void ListAnimationTypes(Types& types) {
    types.Add<AnimationClip>();
    types.Add<Animator>();
}

}  // namespace engine
