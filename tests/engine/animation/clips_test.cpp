/*
 * Loads the shipped animations and checks each clip against the twelve bone names of the fighter,
 * its own length and the turn from key to key. No system runs, so nothing is played.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/animation/animator.h"
#include "engine/assets/assets.h"
#include "tests/headless.h"

using namespace engine;

// What the loader cannot know of the clips that we ship.
TEST(AnimationClips, FitTheFighter) {
    tests::Headless world({.types = {ListAnimationTypes}});
    EXPECT_EQ(Assets::Load("assets/animations"), std::vector<std::string>());
    const std::set<std::string> bones = {"Torso",         "Spine 1",  "Spine 2",        "Head",
                                         "Left Shoulder", "Left Arm", "Right Shoulder", "Right Arm",
                                         "Left Thigh",    "Left Leg", "Right Thigh",    "Right Leg"};
    // Guards the loop below, which would pass without checking anything if no clips were loaded.
    EXPECT_GE(Assets::All<AnimationClip>().size(), 44u);
    for (const AnimationClip* const clip : Assets::All<AnimationClip>()) {
        SCOPED_TRACE(clip->GetName());
        for (const BoneTrack& track : clip->bones) {
            SCOPED_TRACE(track.bone);
            EXPECT_TRUE(bones.contains(track.bone));
            for (size_t i = 0; i < track.turns.size(); ++i) {
                EXPECT_LE(track.turns[i].time, clip->length);
                // The first key is compared with itself, which gives an angle of 0.
                const TurnKey& last = track.turns[i > 0 ? i - 1 : 0];
                // Near 180 degrees the shorter way round is no longer clear, hence the limit of
                // 179.
                EXPECT_LT(Angle(last.turn, track.turns[i].turn), 179) << "it would turn the other way round";
            }
        }
        for (const ClipEvent& event : clip->events) EXPECT_FALSE(event.call.Operation().empty());
    }
}
