/*
 * Reads the keys of a clip from data, puts them in order, and works out how far a bone has turned
 * or the root has moved at a given time. OnLoad has to run before TurnAt and RootMoveAt, since the
 * search for the two keys around a time needs them sorted. A loop also blends from its last key to
 * its first.
 */
#include "engine/animation/animation_clip.h"

#include <algorithm>

namespace engine {

namespace {

Vec4 ReadKey(const Data& data) {
    Vec4 numbers(0, 0, 0, 0);
    ReadValue(data, numbers);
    return numbers;
}

// The two keys around a time and how far it is from one to the other.
template <class Key>
struct Between {
    const Key& last;
    const Key& next;
    float share;
};
template <class Key>
Between<Key> Find(const std::vector<Key>& keys, float time, float wrapAfter) {
    // Goes past keys of the same time too, so two keys at one time make a jump and the division
    // below does not meet a 0.
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    // There must be a key: both callers return earlier when there is none.
    const Key& first = keys.front();
    const Key& final = keys.back();
    if (next > 0 && next < keys.size()) {
        const Key& last = keys[next - 1];
        return {last, keys[next], (time - last.time) / (keys[next].time - last.time)};
    }
    const float gap = wrapAfter - final.time + first.time;  // from the last key to the first one of the next loop
    // Without a loop wrapAfter is 0, so the gap is not above 0 and the outermost key holds.
    if (!(gap > 0)) return {final, next == 0 ? first : final, 1};
    // In a loop of 2 with keys at 0.5 and 1.5 the gap is 1: time 1.75 gives a share of 0.25, time
    // 0.25 one of 0.75.
    const float since = next == 0 ? time + wrapAfter - final.time : time - final.time;
    return {final, first, std::min(since / gap, 1.0f)};
}

}  // namespace

void ReadValue(const Data& data, TurnKey& value) {
    const Vec4 key = ReadKey(data);
    value = {key.x, Euler(key.y, key.z, key.w)};
}

void ReadValue(const Data& data, MoveKey& value) {
    const Vec4 key = ReadKey(data);
    value = {key.x, {key.y, key.z, key.w}};
}

void ReadValue(const Data& data, std::vector<BoneTrack>& value) {
    if (!data.IsRecord()) data.Complain("the bones are a record, each with the list of its keys");
    value.clear();
    for (size_t i = 0; i < data.Size(); ++i) {
        value.push_back({std::string(data.Item(i).Name()), {}});
        ReadValue(data.Item(i), value.back().turns);
    }
}

void AnimationClip::OnLoad() {
    // Animator divides by the length, so it must not be 0.
    length = std::max(length, 0.01f);
    for (ClipEvent& event : events) event.time = Clamp(event.time, 0.0f, length);
    const auto byTime = [](const auto& a, const auto& b) { return a.time < b.time; };
    std::stable_sort(events.begin(), events.end(), byTime);
    std::stable_sort(rootMoves.begin(), rootMoves.end(), byTime);
    for (BoneTrack& bone : bones) std::stable_sort(bone.turns.begin(), bone.turns.end(), byTime);
}

Quat AnimationClip::TurnAt(const BoneTrack& bone, float time) const {
    if (bone.turns.empty()) return Quat(1, 0, 0, 0);
    const auto [last, next, share] = Find(bone.turns, time, loop ? length : 0);
    return Slerp(last.turn, next.turn, share);
}

Vec3 AnimationClip::RootMoveAt(float time) const {
    if (rootMoves.empty()) return Zero;
    const auto [last, next, share] = Find(rootMoves, time, loop ? length : 0);
    return Lerp(last.move, next.move, share);
}

}  // namespace engine
