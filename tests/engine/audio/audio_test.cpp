/*
 * Plays generated tones through the sources, filters and groups of the engine and measures what
 * comes out: peak, level at a frequency, length until silence, and sharpness of bends. Mostly a
 * Mixed world stands in for the loudspeakers: Listen lets time pass and returns what was heard, so
 * tests don't wait in real time. Changes to a source take effect with the next stretch that is
 * run, and many tests let a short one pass before they measure. The Loudspeakers tests at the end
 * open a device and do take real time.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "engine/audio/audio_filters.h"
#include "engine/audio/audio_listener.h"
#include "tests/engine/audio/mixed.h"

using namespace engine;
using namespace tests;

namespace {

TEST(AudioSource, FallsSilentWithDistance) {
    struct Case {
        const char* rule;
        Vec3 place;
        // Factors on the tone's own peak of 0.5.
        float left, right;
    };
    // The angle by which a sound at the far right is moved between the ears, 36 degrees. The last
    // case takes half of it: 45 + 18 = 63 degrees, so with the factor of 0.5 for distance the left
    // ear gets about 0.32 and the right 0.63. In the middle, sqrt(2) times the cosine of 45
    // degrees is 1, so nothing is lost.
    const float side = 0.8f * Pi / 4;
    const Case cases[] = {
        {"full at the ears, which are on the plane below the camera", {7, 2, 0}, 1, 1},
        {"full up to the smaller distance", {7, 4, 0}, 1, 1},
        {"half in the middle of the two", {7, 8, 0}, 0.5f, 0.5f},
        {"silent from the largest distance on", {7, 12, 0}, 0, 0},
        {"depth counts", {7, 2, -6}, 0.5f, 0.5f},
        {"to the right",
         {7 + 6, 2, 0},
         0.5f * std::sqrt(2.0f) * std::cos(Pi / 4 + side / 2),
         0.5f * std::sqrt(2.0f) * std::sin(Pi / 4 + side / 2)},
    };
    Mixed world;
    AudioListener& listener = Add<AudioListener>("camera");
    // The depth of -40 doesn't count: the ears are at {7, 2, 0}.
    listener.Owner().SetPosition({7, 2, -40});
    AudioClip tone(Tone(500, 1), 1, SoundRate);
    AudioSource& source = Play(tone, /*loop*/ true);
    source.isPositioned = true;
    source.minDistance = 2;
    // Between the two distances the sound falls evenly. At 6 units it is (10 - 6) / (10 - 2) =
    // 0.5, whether the 6 go up, sideways or into depth.
    source.maxDistance = 10;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        source.Owner().SetPosition(c.place);
        // Lets the change from the previous place fade out before anything is measured.
        world.Listen(0.2f);
        EXPECT_NEAR(world.Listen(0.1f, 0).Peak(), 0.5f * c.left, 0.005f);
        EXPECT_NEAR(world.Listen(0.1f, 1).Peak(), 0.5f * c.right, 0.005f);
    }
}

TEST(AudioSource, PlaysStereoAsItIsAndPlacesItAsOne) {
    Mixed world;
    std::vector<float> samples;
    // Stereo samples alternate left and right, so each sample of the tone is followed by a silent
    // one for the right.
    for (const float x : Tone(500, 1)) samples.insert(samples.end(), {x, 0});
    AudioClip onlyLeft(samples, 2, SoundRate);
    AudioSource& source = Play(onlyLeft, /*loop*/ true);
    world.Run(0.2f);
    EXPECT_NEAR(world.Take(0).Peak(), 0.5f, 0.005f);
    world.Run(0.2f);
    EXPECT_LT(world.Take(1).Peak(), 1e-10f);
    source.isPositioned = true;
    world.Listen(0.1f);
    // Once it has a place, the two channels are averaged, (0.5 + 0) / 2 = 0.25, and the right ear
    // hears it too.
    EXPECT_NEAR(world.Listen(0.1f, 1).Peak(), 0.25f, 0.005f);
}

TEST(AudioSource, PitchChangesToneAndLength) {
    for (const float pitch : {0.5f, 1.0f, 2.0f}) {
        SCOPED_TRACE(pitch);
        Mixed world;
        AudioClip tone(Tone(400, 0.5f), 1, SoundRate);
        AudioSource& source = Play(tone);
        source.pitch = pitch;
        const Heard heard = world.Listen(1.2f);
        // Twice the pitch gives half the length: the clip of 0.5 seconds lasts 0.25 at a pitch of
        // 2, with a tone of 800 Hz. The part measured next ends at 0.2 seconds, inside even that
        // one.
        EXPECT_NEAR(heard.Length(), 0.5f / pitch, 0.003f);
        EXPECT_NEAR(heard.Part(0.05f, 0.2f).Level(400 * pitch), 0.5f, 0.01f);
        EXPECT_FALSE(source.IsPlaying());
    }
}

// The same without any device: what the game sees of its sounds doesn't depend on whether they are heard.
TEST(AudioSource, RunsOutOnTime) {
    // Without the memory to mix into, nobody takes the sound, and the sources have to keep time
    // all the same.
    for (const bool isHeard : {false, true}) {
        std::vector<float> memory;
        Headless world(Mixed::WithAudio({.device = false, .memory = isHeard ? &memory : nullptr}));
        AudioClip clip(Tone(400, 1), 1, SoundRate);
        AudioSource& source = Play(clip);
        EXPECT_TRUE(source.IsPlaying());
        Time::SetScale(0);  // sounds go on in a frozen game
        world.Run(0.5f);
        EXPECT_NEAR(source.PlayPosition(), 0.5f, 0.011f);
        source.Pause();
        EXPECT_FALSE(source.IsPlaying());
        // Two seconds of pause must not move the position. Half a second of the clip is left then,
        // and at half the pitch it lasts one second: still playing after 0.9, over after 1.05.
        world.Run(2);
        source.Play();
        source.pitch = 0.5f;
        world.Run(0.9f);
        EXPECT_TRUE(source.IsPlaying());
        world.Run(0.15f);
        EXPECT_FALSE(source.IsPlaying());
        // A sound that has run out stands at its beginning again.
        EXPECT_EQ(source.PlayPosition(), 0);

        source.loop = true;
        source.SetPlayPosition(0.75f);
        source.Play();
        source.pitch = 1;
        // From 0.75 on, 10.5 seconds lead to 11.25, which is 0.25 in a loop of one second.
        world.Run(10.5f);
        EXPECT_TRUE(source.IsPlaying());
        EXPECT_NEAR(source.PlayPosition(), 0.25f, 0.02f);
        source.Owner().SetActive(false);
        EXPECT_FALSE(source.IsPlaying());
        source.Play();
        EXPECT_FALSE(source.IsPlaying()) << "nothing plays on an inactive object";
    }
}

TEST(AudioSource, ChangesOfAFrameAreHeardTogether) {
    Mixed world;
    AudioClip tone(Tone(400, 1), 1, SoundRate);
    // Both calls fall between two stretches of mixing, so not even the start of the tone may get
    // through.
    Play(tone).Stop();
    EXPECT_EQ(world.Listen(0.5f).Peak(), 0) << "played and stopped in one frame";
    // Play comes before the volume is set. The new volume still holds from the first sample, as
    // the source is looked at only when the frame is mixed.
    Play(tone).volume = 0.1f;
    EXPECT_NEAR(world.Listen(0.5f).Peak(), 0.05f, 0.001f) << "never at the volume it had before";
    AudioSource& gone = Play(tone);
    Destroy(&gone);
    // The quiet tone from above lasts one second and is in its second half, so its 0.05 must be
    // all that is heard.
    EXPECT_NEAR(world.Listen(0.5f).Peak(), 0.05f, 0.001f);
}

TEST(AudioSource, NothingClicks) {
    struct Case {
        const char* what;
        std::function<void(AudioSource&)> change;
    };
    const Case cases[] = {
        {"stop", [](AudioSource& s) { s.Stop(); }},
        {"pause", [](AudioSource& s) { s.Pause(); }},
        {"destroy", [](AudioSource& s) { Destroy(&s.Owner()); }},
        {"volume", [](AudioSource& s) { s.volume = 0.1f; }},
        {"mute", [](AudioSource& s) { s.volume = 0; }},
        {"place",
         [](AudioSource& s) {
             s.isPositioned = true, s.Owner().SetPosition({10, 0, 0});
         }},
        {"play position", [](AudioSource& s) { s.SetPlayPosition(0.3137f); }},
        {"start anew", [](AudioSource& s) { s.Play(); }},
        {"cut-off", [](AudioSource& s) { s.GetComponent<LowPassFilter>()->cutoffFrequency = 100; }},
        {"filter off", [](AudioSource& s) { s.GetComponent<LowPassFilter>()->SetEnabled(false); }},
        {"filter on", [](AudioSource& s) { s.Owner().AddComponent<HighPassFilter>().cutoffFrequency = 1000; }},
        {"echo on", [](AudioSource& s) { s.Owner().AddComponent<EchoFilter>(); }},
        {"reverb on", [](AudioSource& s) { s.Owner().AddComponent<ReverbFilter>(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Mixed world;
        // Starting at the peak of the wave would be a jump from 0 to 0.5 unless the source fades
        // in.
        AudioClip tone(Tone(200, 1, 0.5f, /*phase*/ 0.25f), 1, SoundRate);  // begins at its loudest
        AudioSource& source = Add<AudioSource>();
        // Is there before Play, because some of the cases change or switch off this filter.
        source.Owner().AddComponent<LowPassFilter>().cutoffFrequency = 300;
        source.clip = tone;
        source.loop = true;
        source.Play();
        // 0.103 seconds are 20.6 waves of 200 Hz, so the change strikes in the middle of a wave
        // and not at a zero, where a click could go unnoticed.
        const float start = world.Listen(0.103f).SharpestBend();
        c.change(source);
        const Heard after = world.Listen(0.7f);
        // The greatest second difference of a sine is its amplitude times the square of its step
        // in radians. A click is a far sharper bend, while a fade stays within a few times this
        // value.
        const float own = 0.5f * std::pow(2 * Pi * 200 / SoundRate, 2.0f);  // of the tone
        EXPECT_LT(start, 4 * own);
        EXPECT_LT(after.SharpestBend(), 4 * own);
    }
}

TEST(AudioFilters, EachDoesItsPart) {
    struct Case {
        const char* rule;
        std::function<void(SceneObject&)> add;
        // Ratios to the level that went in, so 1 means unchanged.
        float low, high;  // what is left of tones of 200 Hz and 4 kHz
    };
    // The 1.109 fits a second-order filter with a Q of 1: at half the cut-off, 1 / sqrt(0.75² +
    // 0.5²) = 1.109. At ten times the cut-off it leaves about a hundredth. The high-pass mirrors
    // this.
    const Case cases[] = {
        {"none", [](SceneObject&) {}, 1, 1},
        {"a low-pass removes the high tone",
         [](SceneObject& o) { o.AddComponent<LowPassFilter>().cutoffFrequency = 400; }, 1.109f, 0.01f},
        {"a high-pass removes the low tone",
         [](SceneObject& o) { o.AddComponent<HighPassFilter>().cutoffFrequency = 2000; }, 0.01f, 1.109f},
        {"both leave little",
         [](SceneObject& o) {
             o.AddComponent<HighPassFilter>().cutoffFrequency = 2000,
             o.AddComponent<LowPassFilter>().cutoffFrequency = 400;
         },
         0.01f, 0.01f},
        {"switched off", [](SceneObject& o) { o.AddComponent<LowPassFilter>().SetEnabled(false); }, 1, 1},
        {"an echo beside its sound",
         [](SceneObject& o) { o.AddComponent<EchoFilter>().delay = 50, o.GetComponent<EchoFilter>()->decayRatio = 0; },
         2, 2},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Mixed world;
        // Each tone has only 0.2, so that both together, even doubled by the echo, stay below full
        // level at 0.8.
        std::vector<float> samples = Tone(200, 1, 0.2f);
        const std::vector<float> high = Tone(4000, 1, 0.2f);
        std::transform(samples.begin(), samples.end(), high.begin(), samples.begin(), std::plus());
        AudioClip clip(samples, 1, SoundRate);
        AudioSource& source = Play(clip, /*loop*/ true);
        c.add(source.Owner());
        // The start is left out because the echo joins 50 milliseconds later. That delay is 10
        // whole waves of 200 Hz and 200 of 4 kHz, so the echo falls in step with its sound and
        // doubles both.
        const Heard heard = world.Listen(1).Part(0.5f, 1);
        EXPECT_NEAR(heard.Level(200) / 0.2f, c.low, 0.02f);
        EXPECT_NEAR(heard.Level(4000) / 0.2f, c.high, 0.02f);
    }
}

// A reverb and an echo are still heard when the sound itself has ended, and die away.
TEST(AudioFilters, RoomsAnswer) {
    struct Case {
        const char* rule;
        std::function<void(SceneObject&)> add;
        // The clip itself lasts 0.1 seconds, which is what remains without a room. The single echo
        // ends near 0.6, half a second after its sound.
        float atLeast, atMost;  // seconds until silence
    };
    const Case cases[] = {
        {"no room", [](SceneObject&) {}, 0.09f, 0.11f},
        {"a bathroom", [](SceneObject& o) { o.AddComponent<ReverbFilter>().preset = ReverbPreset::Bathroom; }, 0.6f,
         1.6f},
        {"own values", [](SceneObject& o) { o.AddComponent<ReverbFilter>().decayTime = 3; }, 1.5f, 3.5f},
        {"preset Off", [](SceneObject& o) { o.AddComponent<ReverbFilter>().preset = ReverbPreset::Off; }, 0.09f, 0.11f},
        {"one echo", [](SceneObject& o) { o.AddComponent<EchoFilter>().decayRatio = 0; }, 0.58f, 0.61f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Mixed world;
        AudioClip clip(Tone(1000, 0.1f), 1, SoundRate);
        AudioSource& source = Play(clip);
        c.add(source.Owner());
        const Heard heard = world.Listen(5);
        EXPECT_FALSE(source.IsPlaying());
        EXPECT_GT(heard.Length(), c.atLeast);
        EXPECT_LT(heard.Length(), c.atMost);
        EXPECT_LT(heard.Peak(), 0.95f);
    }
}

TEST(AudioMixer, ParametersActByName) {
    struct Case {
        const char* name;
        float value;
        // The tone goes in at 0.25. Volumes are in decibels: -20 is a tenth and gives 0.025, 6.02
        // is double and gives 0.5, and -80 is a ten-thousandth, which the tolerance counts as
        // silence. A cut-off at a tenth of the tone leaves a hundredth, 0.0025.
        float frequency, level;  // what is then heard of a tone of 4 kHz
    };
    const Case cases[] = {
        {"MusicVolume", 0, 4000, 0.25f},
        {"MusicVolume", -20, 4000, 0.025f},
        {"MusicVolume", 6.02f, 4000, 0.5f},
        {"MusicVolume", -80, 4000, 0},
        {"LowPassFrequency", 400, 4000, 0.0025f},
        {"LowPassFrequency", 50000, 4000, 0.25f},
        {"Pitch", 0.5f, 2000, 0.25f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name + std::string(" ") + std::to_string(c.value));
        Mixed world;
        AudioMixer mixer;
        AudioGroup music;
        music.mixer = mixer;
        // The group chooses the names its mixer answers to. A name that no group has taken, such
        // as the one tried below, is refused with false.
        music.volumeParameter = "MusicVolume";
        music.lowPassParameter = "LowPassFrequency";
        music.pitchParameter = "Pitch";
        AudioClip tone(Tone(4000, 1, 0.25f), 1, SoundRate);
        AudioSource& source = Play(tone, /*loop*/ true);
        source.group = music;
        world.Run(0.1f);
        const float before = mixer.GetParameter(c.name);
        EXPECT_TRUE(mixer.SetParameter(c.name, c.value));
        EXPECT_EQ(mixer.GetParameter(c.name), c.value);
        EXPECT_FALSE(mixer.SetParameter("SFXLowPassFrequency", 1));
        world.Listen(0.3f);
        const Heard heard = world.Listen(0.2f);
        EXPECT_NEAR(heard.Level(c.frequency), c.level, 0.0005f);
        // The pitch of the group is applied while mixing and is not written into the source.
        EXPECT_EQ(source.pitch, 1);
        // Loading the group again must bring back the value from before SetParameter, so that
        // nothing set in one run stays for the next.
        music.OnLoad();  // a fresh program
        EXPECT_EQ(mixer.GetParameter(c.name), before);
    }
}

// A body that physics has thrown out of the world, or a mistyped value, may silence a sound but never all others.
TEST(AudioMixer, NonsenseStaysWithItsSound) {
    Mixed world;
    AudioGroup group;
    AudioClip tone(Tone(500, 1), 1, SoundRate);
    // A sum with a NaN in it is NaN, so a single sample from one bad source would spoil the whole
    // mix.
    const float nan = std::numeric_limits<float>::quiet_NaN();
    for (const auto& spoil : std::initializer_list<std::function<void(AudioSource&)>>{
             [&](AudioSource& s) {
                 s.isPositioned = true, s.Owner().SetPosition({nan, nan, nan});
             },
             [&](AudioSource& s) { s.volume = nan; }, [&](AudioSource& s) { s.pitch = nan; },
             [&](AudioSource& s) { s.Owner().AddComponent<LowPassFilter>().cutoffFrequency = nan; },
             [&](AudioSource& s) { s.Owner().AddComponent<EchoFilter>().wetMix = nan; }}) {
        AudioSource& spoilt = Play(tone, /*loop*/ true);
        spoilt.group = group;
        spoil(spoilt);
    }
    // The filter of the group carries earlier sound along, so a NaN that got into it would stay.
    // All the sources share this group, the sound one included.
    group.lowPass = 5000;
    Play(tone, /*loop*/ true).group = group;
    world.Listen(0.1f);
    const float level = world.Listen(0.2f).Level(500);
    // Just the level of the one good tone: the five spoilt ones add nothing to it.
    EXPECT_NEAR(level, 0.5f, 0.02f);
}

// More than can be mixed at once: the loudest are heard, the others keep their time and come back where they are.
TEST(AudioMixer, TheLoudestAreHeard) {
    Mixed world;
    AudioClip quiet(Tone(300, 1), 1, SoundRate), loud(Tone(1000, 1), 1, SoundRate);
    std::vector<AudioSource*> crowd;
    for (int i = 0; i < 200; ++i) {
        crowd.push_back(&Play(quiet, /*loop*/ true));
        // Gives each a level of 0.5 * 0.002 = 0.001. They start together and play in step, so the
        // level of the crowd tells how many of them are mixed.
        crowd.back()->volume = 0.002f;
    }
    world.Run(0.5f);
    Play(loud, /*loop*/ true);
    world.Listen(0.1f);
    Heard heard = world.Listen(0.4f);
    EXPECT_NEAR(heard.Level(1000), 0.5f, 0.005f);
    // 63 quiet ones are heard beside the loud one, 64 sounds in all, though it came last and the
    // crowd was already playing.
    EXPECT_NEAR(heard.Level(300), 0.063f, 0.002f);
    for (size_t i = 0; i < crowd.size(); ++i) {
        EXPECT_TRUE(crowd[i]->IsPlaying());
        // One second has passed in a loop of one second, so a position may be 0.01 or 0.99 and be
        // right both times. Half a turn more moves the seam away, and both come close to 0.5.
        EXPECT_NEAR(std::fmod(crowd[i]->PlayPosition() + 0.5f, 1.0f), 0.5f, 0.02f);
        if (i < 190) Destroy(crowd[i]);
    }
    world.Listen(0.1f);
    // The ten that are left find room now and add up to 10 * 0.001.
    EXPECT_NEAR(world.Listen(0.5f).Level(300), 0.01f, 0.0005f);
}

TEST(AudioMixer, TurnsDownWhatWouldBeCutOff) {
    Mixed world;
    AudioClip tone(Tone(200, 1, 0.9f), 1, SoundRate);
    // Together they would reach 4 * 0.9 = 3.6, far above full level.
    for (int i = 0; i < 4; ++i) Play(tone, /*loop*/ true);
    const Heard heard = world.Listen(0.5f);
    EXPECT_LT(heard.Peak(), 0.98f);
    EXPECT_GT(heard.Part(0.2f, 0.5f).Level(200), 0.9f);
    // Cutting the peaks off would flatten the wave and add odd multiples of its frequency, the
    // first at 600 Hz. Turning the whole down doesn't.
    EXPECT_LT(heard.Part(0.2f, 0.5f).Level(600), 0.01f) << "no distortion";
}

// Writes one channel of 16-bit samples and returns the path. Samples must lie between -1 and 1, or
// they don't fit the 16 bits. A file of the same name is overwritten.
std::string WriteWave(const std::string& name, const std::vector<float>& samples) {
    const std::string path = testing::TempDir() + name;
    std::ofstream file(path, std::ios::binary);
    // Writes a value as it lies in memory, so its type decides how many bytes go out. The format
    // wants the lowest byte first, which this gives on a little-endian machine.
    const auto put = [&](auto value) { file.write(reinterpret_cast<const char*>(&value), sizeof value); };
    const auto bytes = static_cast<uint32_t>(2 * samples.size());
    file << "RIFF";
    // The size of all that follows: 4 bytes for "WAVE", 8 + 16 for the format, 8 for the head of
    // the data, then the samples.
    put(36 + bytes);
    file << "WAVEfmt ";
    put(uint32_t{16});
    put(uint16_t{1});  // plain samples
    put(uint16_t{1});  // one channel
    put(uint32_t{SoundRate});
    // Bytes per second, then bytes per sample, then bits per sample.
    put(uint32_t{2 * SoundRate});
    put(uint16_t{2});
    put(uint16_t{16});
    file << "data";
    put(bytes);
    for (const float sample : samples) put(static_cast<int16_t>(sample * 32767));
    return path;
}

// A long recording is read while it plays, round and round; a short one is kept. Nobody should hear which is which.
TEST(AudioClip, FilesLoopWithoutASeam) {
    for (const float seconds : {2.0f, 25.0f}) {
        SCOPED_TRACE(seconds);
        Mixed world;
        // 200 Hz over whole seconds makes whole waves, so the end fits the beginning and a bend at
        // the seam can only come from the playing.
        AudioClip clip(WriteWave("loop.wav", Tone(200, seconds)));
        EXPECT_FLOAT_EQ(clip.Length(), seconds);
        AudioSource& source = Play(clip, /*loop*/ true);
        source.SetPlayPosition(seconds - 0.5f);
        source.pitch = 1.5f;
        // At a pitch of 1.5 one second covers 1.5 of the clip: half a second to the end, then one
        // from the beginning. The tone is heard at 200 * 1.5 = 300 Hz.
        const Heard heard = world.Listen(1);
        EXPECT_NEAR(heard.Part(0.1f, 1).Level(300), 0.5f, 0.005f);
        EXPECT_LT(heard.SharpestBend(), 4 * 0.5f * std::pow(2 * Pi * 300 / SoundRate, 2.0f));
        EXPECT_NEAR(source.PlayPosition(), 1, 0.03f);

        source.SetPlayPosition(seconds - 0.5f);
        source.loop = false;
        // Without the loop the last half second takes 0.5 / 1.5, a third of a second, and then
        // there is silence.
        EXPECT_NEAR(world.Listen(1).Length(), 0.5f / 1.5f, 0.01f);
        EXPECT_FALSE(source.IsPlaying());

        source.Owner().AddComponent<EchoFilter>();
        source.SetPlayPosition(seconds - 0.3f);
        source.Play();
        // The remaining 0.3 seconds of the clip take 0.2 at this pitch, so the source is done by
        // now and only the echo goes on.
        world.Listen(0.25f);
        EXPECT_FALSE(source.IsPlaying()) << "its echo is no part of it";
        EXPECT_GT(world.Listen(1).Peak(), 0.1f);
    }
}

TEST(AudioClip, AFaultyFileIsToldOnceAndSilent) {
    Mixed world;
    const std::string path = testing::TempDir() + "faulty.ogg";
    std::ofstream(path) << "OggS and then nothing of the kind";
    // One exists but holds no music after its first letters, the other doesn't exist at all. Both
    // must behave alike.
    AudioClip faulty(path), missing("nowhere.ogg");
    for (AudioClip* const clip : {&faulty, &missing}) {
        AudioSource& source = Play(*clip, /*loop*/ true);
        EXPECT_EQ(world.Listen(0.1f).Peak(), 0);
        EXPECT_FALSE(source.IsPlaying());
        EXPECT_EQ(clip->Length(), 0);
        // One error for each clip, although the source was asked to loop and would try again and
        // again.
        EXPECT_EQ(world.TakeErrors().size(), 1u);
    }
}

// With a device another thread asks for the sound, when it likes. Only these tests take real time.
TEST(Loudspeakers, TakeSoundsOnTheirOwnThread) {
    // SDL's dummy driver takes the sound without needing a device. It has to be chosen before the
    // world opens one.
    setenv("SDL_AUDIODRIVER", "dummy", /*overwrite*/ 1);
    Headless world(Mixed::WithAudio({.device = true}));
    AudioClip music(WriteWave("music.wav", Tone(100, 21)));
    AudioSource& song = Play(music, /*loop*/ true);
    AudioClip shot(Tone(700, 0.03f), 1, SoundRate);
    for (int frame = 0; frame < 40; ++frame) {
        // Sources that are gone as soon as they have started, while the other thread may be
        // mixing.
        for (int i = 0; i < 5; ++i) Destroy(&Play(shot).Owner());
        AudioSource& source = Play(shot);
        source.Owner().AddComponent<EchoFilter>().delay = 5;
        // Jumps in frames 0, 7, 14 and so on, to 0, 7 or 14 seconds. The last jump, in frame 35,
        // goes to 14.
        if (frame % 7 == 0) song.SetPlayPosition(static_cast<float>(frame % 21));
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        world.Frame();
    }
    // Outlasts the shots of 0.03 seconds, so the song is the only source still playing. It is past
    // 14.05 by then, as more than 0.1 seconds have gone by since its last jump.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    world.Run(0.1f);
    int playing = 0;
    for (const AudioSource* const source : Scenes::FindAll<AudioSource>()) playing += source->IsPlaying();
    EXPECT_EQ(playing, 1);
    EXPECT_GT(song.PlayPosition(), 14.05f);
}

// Each try would cost time, and the system's sound library would complain on the terminal.
TEST(Loudspeakers, AreNotTriedInVain) {
    setenv("SDL_AUDIODRIVER", "alsa", /*overwrite*/ 1);
    setenv("ALSA_CONFIG_PATH", "/dev/null", /*overwrite*/ 1);  // no devices, whatever this machine has
    // The first try may complain, so what it prints is caught and dropped. The test is about the
    // time after it.
    testing::internal::CaptureStderr();
    Headless world(Mixed::WithAudio({.device = true}));
    world.Frame();
    testing::internal::GetCapturedStderr();
    testing::internal::CaptureStderr();
    // Gives the world 2.2 seconds of real time, in which a repeated try would show up as output.
    for (int i = 0; i < 22; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        world.Frame();
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST(Loudspeakers, StandStillWithTheGame) {
    setenv("SDL_AUDIODRIVER", "dummy", /*overwrite*/ 1);
    Headless world(Mixed::WithAudio({.device = true}));
    // Much longer than the wait below, so a low position can't come from a clip that ran out and
    // went back to 0.
    AudioClip clip(Tone(440, 10), 1, SoundRate);
    const AudioSource& source = Play(clip);
    world.Frame(0.001f);
    World::SetPaused(true);
    // Real time passes while the world is paused. If the device had played on, the position would
    // be at least 0.3.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    World::SetPaused(false);
    world.Frame(0.001f);
    EXPECT_LT(source.PlayPosition(), 0.2f);
}

}  // namespace
