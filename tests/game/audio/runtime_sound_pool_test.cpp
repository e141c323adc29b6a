/*
 * Plays sounds from banks in a headless world, lets frames pass, and then compares the handles
 * with the pool's counts of active and inactive instances. A handle turns false as soon as its own
 * sound has ended, although the instance behind it goes back to the pool and is played again for
 * others. The tests rest on that split: they look at how a sound ends, at what a scene change or
 * the switch does to it, and at whether a stale handle can still disturb the next user. The world
 * has to be made first, as the pool is looked up in it.
 */
#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "game/maths/math_utils.h"
#include "tests/game/audio/sounds.h"

using namespace game;
using EffectSoundBankExtenstions::Play;
using tests::Sounds;

namespace {

const std::vector<SceneSource> twoScenes = {{"First", [] {}}, {"Second", [] {}}};

TEST(RuntimeSoundPool, SoundsEndAndComeBack) {
    Sounds world;
    EffectSoundBank& bank = world.Make();
    world.Frame();
    const SoundHandle<> sound = Play(bank);
    EXPECT_EQ(Sounds::Pool()->ActiveCount(), 1);
    // One out and fourteen in: the pool starts with fifteen instances, the number that the other
    // tests here count on.
    EXPECT_EQ(Sounds::Pool()->InactiveCount(), 14);
    EXPECT_FALSE(sound->AudioSource().IsPlaying()) << "callers may still set it up";
    int finished = 0;
    sound->OnFinish(Callback<>([&] { ++finished; }));
    world.Run(0.95f);
    EXPECT_TRUE(sound);
    EXPECT_FALSE(sound->AudioSource().isPositioned);
    // The source gets the logarithmic form of 0.5, not 0.5 itself.
    EXPECT_FLOAT_EQ(sound->AudioSource().volume, MathUtils::GetLogarithmicVolume(0.5f));
    // 0.95 + 0.1 is just past the clip's one second, so the end falls between the two runs.
    world.Run(0.1f);
    EXPECT_FALSE(sound);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(Sounds::Pool()->InactiveCount(), 15);
}

TEST(RuntimeSoundPool, GrowsWhenAllAreOut) {
    Sounds world;
    std::vector<SoundHandle<>> sounds;
    // One play more than the pool's fifteen instances. Each comes from a bank of its own, because
    // a bank gives only one sound per moment and no frame passes here.
    for (int i = 0; i < 16; ++i) sounds.push_back(Play(world.Make()));
    EXPECT_EQ(Sounds::Pool()->InactiveCount(), 0);
    world.Run(1.2f);
    // The instance that was added is kept: sixteen come back, not fifteen.
    EXPECT_EQ(Sounds::Pool()->InactiveCount(), 16);
}

// Each case starts a looping sound, lets it run for about 0.11 s, acts on it, and counts the
// frames until the handle turns false.
TEST(RuntimeSoundPool, EndsAreManifold) {
    struct Case {
        const char* rule;
        std::function<void(SoundHandle<>, SceneObject&)> act;
        float seconds;  // that it still lasts, of a looping sound; 9: longer than anybody waits
    };
    // The expected lengths follow from a clip of one second with about 0.1 s already played.
    // Without looping 0.9 is left, at double pitch 0.9 / 2 = 0.45, with a length of two seconds
    // roughly 1.8. A rewind gives the full second again, and a delay of 0.5 on top makes 1.5.
    const Case cases[] = {
        {"it loops", [](SoundHandle<>, SceneObject&) {}, 9},
        {"stopped", [](SoundHandle<> s, SceneObject&) { s->StopAndDestroy(); }, 0},
        {"what it follows is gone", [](SoundHandle<>, SceneObject& o) { Destroy(&o); }, 0.02f},
        {"a fade", [](SoundHandle<> s, SceneObject&) { s->FadeOutAndDestroy(0.5f); }, 0.5f},
        {"a fade without a length", [](SoundHandle<> s, SceneObject&) { s->FadeOutAndDestroy(0); }, 0.01f},
        {"a fade of negative length", [](SoundHandle<> s, SceneObject&) { s->FadeOutAndDestroy(-1); }, 0.01f},
        {"a fade that stays", [](SoundHandle<> s, SceneObject&) { s->FadeOut(0.1f); }, 9},
        {"a fade that was called off", [](SoundHandle<> s, SceneObject&) { s->FadeOutAndDestroy(0.5f).StopFading(); },
         9},
        {"paused", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).Pause(); }, 9},
        {"no longer looping", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false); }, 0.9f},
        {"faster", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).SetBasePitch(2); }, 0.45f},
        {"a length", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).SetLength(2); }, 1.8f},
        {"a new start", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).Rewind(); }, 1},
        {"a new start after a delay",
         [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).SetDelay(0.5f).Rewind(); }, 1.5f},
        {"near its end", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).SetTimeRemaining(0.2f); }, 0.2f},
        {"a pitch of nothing", [](SoundHandle<> s, SceneObject&) { s->SetLooping(false).SetBasePitch(0).SetLength(0); },
         9},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Sounds world;
        // Game time stands still for the whole case, so lengths, fades and following must all run
        // on real time.
        Time::SetScale(0);
        SceneObject& followed = SceneObject::Create("followed");
        const SoundHandle<> sound = Play(world.Make(), followed);
        sound->SetLooping(true);
        world.Run(0.1f);
        followed.SetPosition({3, 4, 0});
        world.Run(0.01f);
        EXPECT_EQ(sound->Owner().Position(), followed.Position());
        c.act(sound, followed);
        float seconds = 0;
        // A sound that was stopped at once fails the condition before the first frame and counts
        // 0. One that goes on leaves the loop at about 8.9, within the tolerance of 9.
        for (; sound && seconds < 8.9f; seconds += 0.01f) world.Frame();
        EXPECT_NEAR(std::min(seconds, 9.0f), c.seconds, 0.1001f + 0.02f * c.seconds);
        // A fade or sound of length zero invites a division by zero, whose result would get into
        // the volume unnoticed by the timing above.
        EXPECT_FALSE(std::isnan(sound->VolumeMultiplier()));
    }
}

TEST(RuntimeSoundPool, ASceneChangeEndsWhatIsNotPersistant) {
    Sounds world(twoScenes);
    const SoundHandle<> passing = Play(world.Make()), staying = Play(world.Make());
    staying->SetLooping(true).SetPersistant(true);
    Scenes::Load(1);
    // Far less than the clip's second, so the passing sound can't have run out by itself.
    world.Run(0.1f);
    EXPECT_FALSE(passing);
    EXPECT_TRUE(staying);
    EXPECT_TRUE(staying->AudioSource().IsPlaying());
}

// The settings screen's switch. Plays go on giving instances, and even a whole run in silence makes no new ones.
TEST(RuntimeSoundPool, SwitchedOff) {
    Sounds world;
    EffectSoundBank& bank = world.Make();
    world.Frame();
    const SoundHandle<> before = Play(bank);
    world.Run(0.1f);
    Sounds::Pool()->ClearSound(true);
    EXPECT_TRUE(before->AudioSource().IsPlaying()) << "it was on already";
    Sounds::Pool()->ClearSound(false);
    EXPECT_FALSE(before->AudioSource().IsPlaying());
    // Thirty seconds of plays that last one second each. Silent sounds have to run out and come
    // back too, or the pool would grow far beyond its fifteen.
    for (int i = 0; i < 300; ++i) {
        const SoundHandle<> unheard = Play(bank);
        EXPECT_TRUE(unheard);
        world.Frame(0.1f);
        EXPECT_FALSE(unheard->AudioSource().IsPlaying());
    }
    EXPECT_LE(Sounds::Pool()->ActiveCount() + Sounds::Pool()->InactiveCount(), 15);
    Sounds::Pool()->ClearSound(true);
    const SoundHandle<> after = Play(bank);
    world.Frame();
    EXPECT_TRUE(after->AudioSource().IsPlaying());
}

// A long fight: objects vanish, holders stop their sounds far too late, the scene changes.
TEST(RuntimeSoundPool, EverySoundComesBackAndNoLateStopSilencesAnother) {
    Sounds world(twoScenes);
    // A fixed seed gives the same loops and the same vanished targets in each run.
    Random::Seed(5);
    // Ten banks, as one bank would refuse the second play within a frame.
    std::vector<EffectSoundBank*> banks;
    for (int i = 0; i < 10; ++i) banks.push_back(&world.Make());
    std::vector<SoundHandle<>> held;  // those that last a second, as they were played: ten a frame
    std::vector<Ref<SceneObject>> followed;
    SoundHandle<> music = Play(world.Make());
    music->SetLooping(true).SetPersistant(true);
    int played = 0;
    for (int frame = 0; played < 1000; ++frame) {
        for (EffectSoundBank* const bank : banks) {
            followed.push_back(SceneObject::Create("target"));
            const SoundHandle<> sound = Play(bank, followed.back());
            EXPECT_TRUE(sound);
            const bool isLooping = Random::Unit() < 0.3f;
            sound->SetLooping(isLooping);
            // A looping sound leaves an empty handle, so that held keeps exactly ten entries per
            // frame for the index below. The empty ones must answer the late calls as well.
            held.push_back(isLooping ? SoundHandle<>() : sound);
            ++played;
        }
        for (int i = 0; i < 8; ++i)
            Destroy(followed[static_cast<size_t>(Random::Range(0, static_cast<int>(followed.size())))]);
        if (frame == 50) Scenes::Load(1);
        world.Frame(0.05f);

        // After a second and a half their holders stop them. By now others use the instances.
        const int active = Sounds::Pool()->ActiveCount();
        // At frame 30 this covers entries 0 to 9, played at frame 0 and so 30 * 0.05 = 1.5 s old.
        // Before that i starts below zero and nothing is stopped.
        for (int i = 10 * (frame - 30); i >= 0 && i < 10 * (frame - 29); ++i) {
            SoundHandle<>& late = held[static_cast<size_t>(i)];
            EXPECT_TRUE(late->IsPooled());
            EXPECT_TRUE(late->HasFinished());
            // Written through a handle whose sound is over. If it reached the instance, the
            // present user would fall silent, which the checks of the count and of the music's
            // volume would show.
            late->SetVolumeMultiplier(0);
            late->AudioSource().Stop();
            late = late->StopAndDestroy();
        }
        EXPECT_EQ(Sounds::Pool()->ActiveCount(), active);
        EXPECT_EQ(music->VolumeMultiplier(), 1);
    }
    // This ends the looping sounds too, since a sound ends with what it follows. Only the music
    // follows nothing.
    for (const Ref<SceneObject>& target : followed) Destroy(target);
    world.Run(0.1f);
    EXPECT_EQ(Sounds::Pool()->ActiveCount(), 1);
    EXPECT_TRUE(music->AudioSource().IsPlaying());
    music = music->StopAndDestroy();
    EXPECT_FALSE(music);
    EXPECT_EQ(Sounds::Pool()->ActiveCount(), 0);
    // With nothing playing, each child of the pool's owner must be an inactive instance, so
    // instances that followed something have been hung back under it.
    EXPECT_EQ(Sounds::Pool()->Owner().ChildCount(), static_cast<size_t>(Sounds::Pool()->InactiveCount()));
}

}  // namespace
