/*
 * Checks what a bank decides when it is asked to play: whether a sound comes at all, which clip it
 * gets, and how loud and how high it is. Most tests write a bank's fields as JSON through Make,
 * play it, and read the handle or the instance; the fades and curves are asked directly, without a
 * sound. A bank gives one sound per moment, so a frame must pass between two plays of the same
 * bank, or the second handle is empty.
 */
#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "tests/game/audio/sounds.h"

using namespace game;
using tests::Add;
using tests::Sounds;

namespace {

TEST(SoundBank, CooldownIsSharedAndOnRealTime) {
    Sounds world;
    EffectSoundBank& bank = world.Make("\"_cooldown\": 0.5");
    // At a tenth of the speed the 0.6 s between the two accepted plays would be only 0.06 s of
    // game time, and the last play would be refused.
    Time::SetScale(0.1f);
    const auto plays = [&] { return static_cast<bool>(EffectSoundBankExtenstions::Play(bank)); };
    world.Frame(0.1f);
    EXPECT_TRUE(plays());
    world.Frame(0.4f);
    // 0.4 s after the first play, still within the cooldown of 0.5.
    EXPECT_FALSE(plays());
    world.Frame(0.2f);
    // 0.6 s after the accepted play but only 0.2 s after the refused one, so the cooldown must
    // count from the accepted one.
    EXPECT_TRUE(plays()) << "a refused play doesn't count";
    EXPECT_EQ(EffectSoundBankExtenstions::Play(nullptr).Get(), nullptr);
}

// Tries three times in each physics step but counts only the plays that gave a sound, so heard is
// the number of moments, not of attempts.
struct PlaysInSteps : Component {
    Ref<EffectSoundBank> bank;
    int heard = 0;
    void OnPhysicsStep() override {
        for (int i = 0; i < 3; ++i) heard += static_cast<bool>(EffectSoundBankExtenstions::Play(bank));
    }
};

TEST(SoundBank, OneMomentHasOneSound) {
    Sounds world;
    EffectSoundBank& bank = world.Make();
    world.Frame();
    EXPECT_TRUE(EffectSoundBankExtenstions::Play(bank));
    EXPECT_FALSE(EffectSoundBankExtenstions::Play(bank)) << "even without a cooldown";
    auto& player = Add<PlaysInSteps>();
    player.bank = bank;
    // Four steps within one frame make twelve attempts, of which four are heard. If a moment were
    // a frame, it would be one.
    world.Frame(0.04f);
    EXPECT_EQ(player.heard, 4) << "each of the four steps is a moment of its own";
}

TEST(SoundBank, ClipsComeInTheirOrder) {
    struct Case {
        const char* mode;
        const char* clips;
        const char* expected;
    };
    // A dot in clips is an unset entry, a dot in expected is a call that gave no clip. So "A.B"
    // loops as ABAB, and "AB." stays on B, the last entry that is set.
    const Case cases[] = {
        {"ClampedSequence", "ABC", "ABCCC"},
        {"LoopingSequence", "ABC", "ABCAB"},
        {"LoopingSequence", "A.B", "ABAB"},
        {"ClampedSequence", "AB.", "ABBB"},
        {"Random", "..A.", "AAAA"},
        {"Shuffle", "A", "AAA"},
        {"Random", "", "..."},
        {"Shuffle", "..", "..."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.mode) + " of " + c.clips);
        Sounds world;
        EffectSoundBank& bank = world.Make("\"_clipSelection\": \"" + std::string(c.mode) + "\"");
        bank.SetClips(Sounds::Clips(c.clips));
        std::string played;
        // The length of expected sets the number of calls, which lets a bank without clips be
        // asked three times.
        for (size_t i = 0; c.expected[i]; ++i) {
            const Ref<AudioClip> clip = bank.GetNextClip();
            played += clip ? clip->Name() : ".";
        }
        EXPECT_EQ(played, c.expected);
        // An empty list gives no clip in any of the modes.
        EXPECT_FALSE(bank.ChooseClip({}));
    }
}

TEST(SoundBank, AShuffledClipNeverComesTwiceInARow) {
    Sounds world;
    EffectSoundBank& bank = world.Make("\"_clipSelection\": \"Shuffle\"");
    bank.SetClips(Sounds::Clips("ABC"));
    std::string played;
    for (int i = 0; i < 60; ++i) played += bank.GetNextClip()->Name();
    // Sixty calls are twenty rounds of three, and each round must hold all three clips once. That
    // rules out a repeat within a round, so only the seam to the round before is compared.
    for (size_t i = 0; i < played.size(); i += 3) {
        std::string group = played.substr(i, 3);
        std::sort(group.begin(), group.end());
        EXPECT_EQ(group, "ABC");
        EXPECT_TRUE(i == 0 || played[i] != played[i - 1]);
    }
}

TEST(ImpactSoundBank, VolumeFollowsTheSpeed) {
    struct Case {
        const char* rule;
        // The stored speed is what the instance keeps: not cut off at the range's upper end, but
        // never below zero.
        float speed, volume, stored;
        const char* range = "{ \"_min\": 2, \"_max\": 5 }";
    };
    // Speed is mapped from 2..5 to 0.2..0.8 and clamped. For 3.5 that is (3.5 - 2) / 3 = 0.5, so
    // 0.2 + 0.5 * 0.6 = 0.5. With a range from 2 to 2 the divisor would be zero, and the least
    // volume is expected even at speed 9.
    const Case cases[] = {
        {"slow: the least volume", 1, 0.2f, 1},
        {"in between", 3.5f, 0.5f, 3.5f},
        {"fast: the greatest", 9, 0.8f, 9},
        {"backwards is no speed", -4, 0.2f, 0},
        {"a range without an extent gives the least", 9, 0.2f, 9, "{ \"_min\": 2, \"_max\": 2 }"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Sounds world;
        auto& bank = world.Make<ImpactSoundBank>(
            "\"_volumeRange\": { \"_min\": 0.2, \"_max\": 0.8 }, \"_velocityRange\": " + std::string(c.range));
        world.Frame();
        const SoundHandle<> sound = ImpactSoundBankExtenstions::Play(bank, Vec3(1, 2, 0), c.speed);
        EXPECT_FLOAT_EQ(sound->BaseVolume(), c.volume);
        // The cast to a reference throws if the bank handed out another kind of instance.
        EXPECT_EQ(dynamic_cast<ImpactSoundInstance&>(*sound).ImpactVelocity(), c.stored);
    }
}

TEST(SoundBankFilter, FadesAndCurves) {
    struct Case {
        const char* rule;
        std::shared_ptr<SoundBankFilter> filter;
        float time, volume, pitch = 1;
    };
    const auto start = [](float duration, float delay) {
        return std::make_shared<StartFadeSoundBankFilter>(duration, delay, 0.0f, 1.0f);
    };
    const auto end = std::make_shared<EndFadeSoundBankFilter>(1.0f, 0.5f, 1.0f, 0.0f);
    // All are asked about a sound of three seconds. The fade out lasts one second and ends 0.5 s
    // before the end, so it runs from 1.5 to 2.5 and is half done at 2. Curves run over the whole
    // length: 0.75 / 3 = 0.25. A fade without duration still has its start volume at the very
    // moment of the step.
    const Case cases[] = {
        {"before a fade in", start(1, 0.5f), 0.3f, 0},
        {"half of a fade in", start(1, 0.5f), 1, 0.5f},
        {"after a fade in", start(1, 0.5f), 1.5f, 1},
        {"at a step", start(0, 0.2f), 0.2f, 0},
        {"after a step", start(0, 0.2f), 0.21f, 1},
        {"before a fade out", end, 1.5f, 1},
        {"half of a fade out", end, 2, 0.5f},
        {"silent before the end", end, 2.5f, 0},
        {"a volume curve", std::make_shared<VolumeCurveSoundBankFilter>(Curve()), 0.75f, 0.25f},
        {"a pitch curve", std::make_shared<PitchCurveSoundBankFilter>(Curve()), 1.5f, 1, 0.5f},
        {"a new pitch curve changes nothing", std::make_shared<PitchCurveSoundBankFilter>(), 1.5f, 1, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        EXPECT_NEAR(c.filter->GetVolumeMultiplier(c.time, 3), c.volume, 1e-5f);
        EXPECT_NEAR(c.filter->GetPitchMultiplier(c.time, 3), c.pitch, 1e-5f);
    }
    StartFadeSoundBankFilter changed(3, 2, 0.5f, 0.7f);
    // Reset puts the defaults in place of the constructor's values, such as 1 for the duration of
    // 3.
    changed.Reset();
    EXPECT_EQ(changed.duration, 1);
    EXPECT_EQ(changed.startVolume, 0);
    EXPECT_TRUE(changed.IsEnabled());
}

// A bank has one filter for all its sounds; each sound's object has the engine's filter, switched on while it plays.
TEST(SoundBankFilter, SwitchesTheObjectsFilter) {
    Sounds world;
    EffectSoundBank& muffled = world.Make("\"_lowPassFilter\": { \"_isEnabled\": true, \"cutoffFrequency\": 300 }");
    EffectSoundBank& plain = world.Make();
    world.Frame();
    const SoundHandle<> first = EffectSoundBankExtenstions::Play(muffled);
    world.Frame();
    const SoundHandle<> second = EffectSoundBankExtenstions::Play(muffled);
    const Ref<LowPassFilter> filters[] = {first->GetComponent<LowPassFilter>(), second->GetComponent<LowPassFilter>()};
    for (const Ref<LowPassFilter>& filter : filters) {
        EXPECT_TRUE(filter->IsEnabled());
        EXPECT_EQ(filter->cutoffFrequency, 300);
    }
    first->StopAndDestroy();
    EXPECT_FALSE(filters[0]->IsEnabled());
    // Changed on the object, not in the bank: the next frame must write the bank's 300 over it.
    filters[1]->cutoffFrequency = 5;
    world.Frame();
    EXPECT_EQ(filters[1]->cutoffFrequency, 300) << "the bank's values hold";
    // Twenty sounds of a second, a frame apart, are more than the pool's fifteen instances, so the
    // one given back by first is surely used again.
    for (int i = 0; i < 20; ++i) {
        EffectSoundBankExtenstions::Play(plain);
        world.Frame();
    }
    EXPECT_FALSE(filters[0]->IsEnabled()) << "the next user of the instance has no filter";
}

}  // namespace
