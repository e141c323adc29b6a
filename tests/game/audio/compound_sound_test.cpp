/*
 * Plays banks that are made of other banks (ambience, blend and sequence) and checks by simulated
 * time which clips sound, how loud and in what order. The tests build their banks from JSON text,
 * with clips named by single letters, so that what plays at a moment can be compared as a short
 * string. After a sound has ended or was stopped, the shared pool must have no active instance
 * left, its parts included. The last tests cover playing a bank of whatever type and the component
 * that plays one when its object starts or is switched on.
 */
#include <gtest/gtest.h>

#include "game/audio/play_sound_on_start.h"
#include "game/audio/sound_bank_extenstions.h"
#include "tests/game/audio/sounds.h"

using namespace game;
using tests::Add;
using tests::Sounds;

namespace {

// The additional fields go into the entry beside "Sound", not into it, and must begin with a
// comma.
std::string BankEntry(const SoundBank& bank, const std::string& more = "") {
    return "{ \"Sound\": { \"_isBank\": true, \"_soundBank\": \"" + bank.Name() + "\" }" + more + " }";
}

// The clips that play, those of the oldest sounds first.
std::string Playing() {
    std::string names;
    for (const AudioSource* const source : Sounds::Pool()->GetComponentsInChildren<AudioSource>())
        if (source->IsPlaying()) names += source->clip->Name();
    // Sorted by letter, so the result does not depend on which sound began first: L and E together
    // are always "EL". This works on single characters and therefore needs clip names of one
    // letter.
    std::sort(names.begin(), names.end());
    return names;
}

// A bank with a single clip leaves no choice, so the test knows which letter will be heard and for
// how long.
EffectSoundBank& BankOf(Sounds& world, const std::string& clip, float seconds) {
    EffectSoundBank& bank = world.Make();
    bank.SetClips({Sounds::Clip(clip, seconds)});
    return bank;
}

// With a cooldown of exactly 2 seconds and an effect of half a second, E sounds from 2 to 2.5 and
// again from 4. The looks at 1.9, 2.05, 2.65 and 4.15 seconds therefore find L, EL, L and EL.
TEST(AmbienceSoundBank, BedsGoOnAndEffectsAreScattered) {
    struct Case {
        const char* rule;
        SoundPlacement placement;
        bool isPositioned;
        float distance;  // of an effect from the origin, at most
    };
    Sounds world;
    SceneObject& place = SceneObject::Create("place");
    place.SetPosition({100, 0, 0});
    // The limits are the x of the placement plus the spawn distance of 8: 50 + 8 and 100 + 8. A
    // 2-D sound stays at the origin.
    const Case cases[] = {
        {"2-D", {}, false, 0}, {"at a position", Vec3(50, 0, 0), true, 58}, {"following", place, true, 108}};
    // Least and most are equal in both ranges, which takes chance out of the times and distances.
    auto& bank = world.Make<AmbienceSoundBank>(
        "\"_loops\": [" + BankEntry(BankOf(world, "L", 1)) + "], \"_effects\": [" +
        BankEntry(BankOf(world, "E", 0.5f),
                  ", \"Cooldown\": { \"_min\": 2, \"_max\": 2 }, \"SpawnDistance\": { \"_min\": 8, \"_max\": 8 }") +
        "]");
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        const SoundHandle<AmbienceSoundInstance> sound = AmbienceSoundBankExtenstions::Play(bank, c.placement);
        sound->SetVolumeMultiplier(0.5f);
        world.Run(1.9f);
        EXPECT_EQ(Playing(), "L");
        world.Run(0.15f);
        EXPECT_EQ(Playing(), "EL");
        for (const EffectSoundInstance* const each : Sounds::Pool()->GetComponentsInChildren<EffectSoundInstance>()) {
            // Instances in the pool that hold no clip at the moment have nothing to check, and the
            // clip's name is read below.
            if (!each->Clip()) continue;
            EXPECT_EQ(each->AudioSource().isPositioned, c.isPositioned);
            EXPECT_LE(each->Owner().Position().x, c.distance);
            // The multiplier set on the whole sound reaches its parts. The loop is expected at
            // half the volume of the effect.
            EXPECT_FLOAT_EQ(each->GetCurrentVolume(), each->Clip()->Name() == "L" ? 0.125f : 0.25f);
        }
        world.Run(0.6f);
        EXPECT_EQ(Playing(), "L");
        world.Run(1.5f);
        EXPECT_EQ(Playing(), "EL") << "one every two seconds";
        // No frame runs between this and the checks: the parts have to be silent and back in the
        // pool at once.
        sound->StopAndDestroy();
        EXPECT_EQ(Playing(), "") << "its parts go with it";
        EXPECT_EQ(Sounds::Pool()->ActiveCount(), 0);
    }
    AmbienceSoundBankExtenstions::Play(bank, place);
    world.Run(0.1f);
    Destroy(&place);
    world.Run(0.1f);
    EXPECT_EQ(Sounds::Pool()->ActiveCount(), 0) << "it goes with what it follows";
}

// A has no curve, so its share is the parameter itself, 0.25; B's curve falls from 1 to 0 and
// gives 0.75. Both are multiplied by the 0.5 that the banks have. The clips last one second but
// are still heard after three, so layers repeat.
TEST(BlendSoundBank, LayersFollowTheParameter) {
    Sounds world;
    const std::string first = BankEntry(BankOf(world, "A", 1));
    const std::string second = BankEntry(BankOf(world, "B", 1), ", \"BlendCurve\": [[0, 1], [1, 0]]");
    auto& bank = world.Make<BlendSoundBank>("\"_layers\": [" + first + "," + second + "]");
    const SoundHandle<BlendSoundInstance> sound = BlendSoundBankExtenstions::Play(bank);
    sound->SetBlendParameter(0.25f);
    world.Run(3);
    EXPECT_EQ(Playing(), "AB");
    const auto volume = [&](size_t layer) {
        // A cast to a reference throws if the layer is no effect sound, which fails the test
        // instead of reading something wrong.
        return dynamic_cast<EffectSoundInstance&>(*sound->Layers()[layer]).GetCurrentVolume();
    };
    EXPECT_FLOAT_EQ(volume(0), 0.5f * 0.25f);
    EXPECT_FLOAT_EQ(volume(1), 0.5f * 0.75f);
    EXPECT_EQ(sound->GetStatusString(), "Bank 0 (25%)\nBank 1 (75%)\n");
}

TEST(SequenceSoundBank, SectionsComeOneAfterAnother) {
    struct Case {
        const char* rule;
        const char* first;  // fields of the first and the second section
        const char* second;
        std::string expected;  // what plays every quarter of a second, from an eighth on
    };
    // For the early one, A fills 0 to 2 seconds and B starts half a second before that end, at
    // 1.5. The looks at 1.625 and 1.875 find both, those at 2.125 and 2.375 only B, and at 2.5 it
    // is over: six A, two stars, two B and a dot.
    const Case cases[] = {
        {"each once", "", "", "AAAABBBB."},
        {"the first twice", ", \"Repititions\": 2", "", "AAAAAAAABBBB."},
        {"the second a little early", ", \"Repititions\": 2", ", \"Delay\": -0.5", "AAAAAA**BB."},
        {"the second a little late", "", ", \"Delay\": 0.5", "AAAA..BBBB."},
        {"nothing counts", ", \"Repititions\": 0", ", \"Repititions\": 0", "."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Sounds world;
        auto& bank = world.Make<SequenceSoundBank>("\"_sections\": [" + BankEntry(BankOf(world, "A", 1), c.first) +
                                                   "," + BankEntry(BankOf(world, "B", 1), c.second) + "]");
        for (int time = 0; time < 2; ++time) {  // the second play uses the same instances
            SequenceSoundBankExtenstions::Play(bank);
            world.Run(0.125f, 0.005f);
            std::string heard;
            for (size_t i = 0; i < c.expected.size(); ++i) {
                const std::string now = Playing();
                // A dot is silence and a star is more than one clip, which again relies on names
                // of one letter.
                heard += now.empty() ? "." : now.size() > 1 ? "*" : now;
                world.Run(0.245f, 0.005f);
            }
            EXPECT_EQ(heard, c.expected);
            world.Run(0.3f);
            EXPECT_EQ(Sounds::Pool()->ActiveCount(), 0);
        }
    }
}

// A section that loops has no end, so the next one does not come by itself, not even with a
// negative delay. Skipping in either direction cuts off what plays: a tenth of a second later only
// the other clip is heard.
TEST(SequenceSoundBank, ALoopWaitsToBeSkipped) {
    Sounds world;
    auto& bank =
        world.Make<SequenceSoundBank>("\"_sections\": [" + BankEntry(BankOf(world, "A", 1), ", \"Loop\": true") + "," +
                                      BankEntry(BankOf(world, "B", 1), ", \"Delay\": -0.5") + "]");
    const SoundHandle<SequenceSoundInstance> sound = SequenceSoundBankExtenstions::Play(bank);
    world.Run(5);
    EXPECT_EQ(Playing(), "A");
    sound->PlayNextSection();
    world.Run(0.1f);
    EXPECT_EQ(Playing(), "B");
    sound->PlayPreviousSection();
    world.Run(0.1f);
    EXPECT_EQ(Playing(), "A");
}

// The inner sequence lasts two seconds and is played twice. The looks come in the middle of each
// second, at 0.5, 1.5, 2.5 and 3.5, well away from the changes.
TEST(SequenceSoundBank, OneWithinAnotherIsRepeatedWhole) {
    Sounds world;
    auto& inner = world.Make<SequenceSoundBank>("\"_sections\": [" + BankEntry(BankOf(world, "A", 1)) + "," +
                                                BankEntry(BankOf(world, "B", 1)) + "]");
    auto& outer = world.Make<SequenceSoundBank>("\"_sections\": [" + BankEntry(inner, ", \"Repititions\": 2") + "]");
    SequenceSoundBankExtenstions::Play(outer);
    std::string heard;
    world.Run(0.5f);
    for (int second = 0; second < 4; ++second) {
        heard += Playing();
        world.Run(1);
    }
    EXPECT_EQ(heard, "ABAB");
    EXPECT_EQ(Sounds::Pool()->ActiveCount(), 0);
}

TEST(SequenceSoundBank, PlaysOneSectionAfterAPauseOrANewStart) {
    Sounds world;
    auto& bank = world.Make<SequenceSoundBank>("\"_sections\": [" + BankEntry(BankOf(world, "A", 1)) + "," +
                                               BankEntry(BankOf(world, "B", 1)) + "]");
    const SoundHandle<SequenceSoundInstance> sound = SequenceSoundBankExtenstions::Play(bank);
    // 0.4 seconds into B. The pause must not lose that place, while rewinding has to stop B and
    // begin with A again.
    world.Run(1.4f);
    sound->Pause();
    world.Run(0.1f);
    EXPECT_EQ(Playing(), "");
    sound->Resume();
    world.Run(0.1f);
    EXPECT_EQ(Playing(), "B");
    sound->Rewind();
    world.Run(0.1f);
    EXPECT_EQ(Playing(), "A");
}

TEST(SoundBankExtenstions, PlayAnyBank) {
    Sounds world;
    auto& impact = world.Make<ImpactSoundBank>("\"_volumeRange\": { \"_min\": 0.1, \"_max\": 0.9 }");
    EffectSoundBank& effect = world.Make();
    auto& empty = world.Make<BlendSoundBank>();
    world.Frame();
    // Played this way, without the strength of an impact, such a bank reports one error but still
    // sounds, at the upper end of its volume range.
    const SoundHandle<SoundInstance> sound = SoundBankExtenstions::Play(impact);
    EXPECT_FLOAT_EQ(dynamic_cast<EffectSoundInstance&>(*sound).BaseVolume(), 0.9f);
    EXPECT_EQ(world.TakeErrors().size(), 1u);
    EXPECT_TRUE(SoundBankExtenstions::Play(effect));
    EXPECT_FALSE(SoundBankExtenstions::Play(effect)) << "it was just played";
    EXPECT_FALSE(SoundBankExtenstions::Play(empty));
    EXPECT_FALSE(SoundBankExtenstions::Play(nullptr));
    // The errors so far were taken above, so this shows that refusing a bank that was just played,
    // an empty one and null goes without any.
    EXPECT_TRUE(world.TakeErrors().empty());
}

TEST(SoundBankExtenstions, ABankMayNotHoldItself) {
    Sounds world;
    // The text refers to the bank by its own name, "Bank 0", so it has to be the first one made in
    // this world.
    auto& bank =
        world.Make<BlendSoundBank>("\"_layers\": [ { \"Sound\": { \"_isBank\": true, \"_soundBank\": \"Bank 0\" } } ]");
    SoundBankExtenstions::Play(bank);
    // The play must come to an end with a single error instead of descending for ever, and leave
    // no half-built sound in the pool.
    EXPECT_EQ(world.TakeErrors().size(), 1u);
    world.Run(0.1f);
    EXPECT_EQ(Sounds::Pool()->ActiveCount(), 0);
}

TEST(PlaySoundOnStart, PlaysAgainWhenSwitchedOn) {
    struct Case {
        const char* fields;
        int started, switchedOn;  // sounds after the start, and after the object was off and on
    };
    const Case cases[] = {
        {"", 1, 1},
        {", \"_subsequentlyOnEnable\": true", 1, 2},
        {", \"_onStart\": false", 0, 0},
        {", \"_onStart\": false, \"_onEnable\": true", 1, 2},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.fields);
        Sounds world;
        EffectSoundBank& bank = world.Make("\"_cooldown\": -1");
        const AddedAssets player(
            "{ \"type\": \"Template\", \"components\": { \"PlaySoundOnStart\": { \"_loop\": true, "
            "\"_position\": \"FollowTransform\", \"_soundBank\": \"" +
                bank.Name() + "\"" + c.fields + " } } }",
            "player.json");
        SceneObject& object = Assets::Get<Template>("player").Copy();
        world.Run(2);
        // The sounds loop, so none ends by itself and the active count is the number of sounds
        // started so far. After switching on, the first one is still among them: 2 means one more,
        // not two new ones.
        EXPECT_EQ(Sounds::Pool()->ActiveCount(), c.started);
        // Off and on without a frame between them has to count as switching on.
        object.SetActive(false);
        object.SetActive(true);
        world.Run(0.1f);
        EXPECT_EQ(Sounds::Pool()->ActiveCount(), c.switchedOn);
    }
}

}  // namespace
