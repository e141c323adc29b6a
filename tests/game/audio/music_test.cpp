/*
 * Checks the music of the game against simulated time: how it changes with the floor, the time
 * scale, a victory and a new scene, and how a button mutes it and keeps that in the settings. A
 * fixture starts the music manager, and the tests compare a text of playing clips with their
 * volumes, often with the position in the clip too. The last two tests turn to the real assets:
 * one looks for banks and clips that nothing refers to, the other mixes to memory and measures
 * blows against the music.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "engine/core/time.h"
#include "engine/storage/settings.h"
#include "game/audio/ambience_sound_bank.h"
#include "game/audio/blend_sound_bank.h"
#include "game/audio/disable_sound.h"
#include "game/audio/extra_music.h"
#include "game/audio/music_manager.h"
#include "game/audio/sequence_sound_bank.h"
#include "tests/engine/audio/mixed.h"
#include "tests/game/audio/sounds.h"

using namespace game;
using tests::Add;
using tests::Sounds;

namespace {

// The scenes add nothing of their own; the second is there so that a test can load it and see what
// the music does.
const std::vector<SceneSource> scenes = {{"Menu", [] {}}, {"Tower", [] {}}};

class Music : public Sounds {
public:
    // The assets must be loaded before the template can be copied. The frame at the end lets the
    // managers start, so each test begins with music that already plays.
    Music() : Sounds(scenes) {
        LoadAssets();
        for (int i = 0; i < 2; ++i) Assets::Get<Template>("Music Manager").Copy();  // one in each scene: only one plays
        Frame();
    }

    // The clips that play, each with its volume in percent of the music's.
    static std::string Heard() {
        // The full volume of the music is 0.16, which is shown as 100: a source at 0.08 gives 50
        // and one at 0.4 gives 250.
        std::string heard;
        for (const AudioSource* const source : Scenes::FindAll<AudioSource>())
            if (source->IsPlaying())
                heard += (heard.empty() ? "" : ", ") + source->clip->Name() + " " +
                         std::to_string(RoundToInt(source->volume * 100 / 0.16f));
        return heard;
    }
    static float Position() { return MusicManager::Instance()->GetComponent<AudioSource>()->PlayPosition(); }
    static Ref<AudioClip> Clip(const char* name) { return Assets::Get<AudioClip>(name); }
};

TEST(MusicManager, ChangesWithTheFloor) {
    Music world;
    // The last number is the length of the change in seconds: 2 gives the half and half after one
    // second, 0 changes at once.
    const FloorMusic office = {Music::Clip("music/office")}, slum = {Music::Clip("music/slum"), nullptr, nullptr, 2},
                     prison = {Music::Clip("music/prison"), nullptr, Music::Clip("boss_defeated"), 0}, silent;
    EXPECT_EQ(Music::Heard(), "office 100");
    world.Run(45);
    const auto goTo = [&](const FloorMusic* floor, float seconds) {  // the tower tells it every frame
        for (float t = 0; t < seconds; t += 0.01f) {
            MusicManager::Instance()->CheckForMusicTransition(floor);
            world.Frame();
        }
    };
    // The music that already plays, a floor without clips and no floor at all must each leave
    // everything as it is.
    for (const FloorMusic* const same : {&office, &silent, static_cast<const FloorMusic*>(nullptr)}) goTo(same, 0.1f);
    EXPECT_EQ(Music::Heard(), "office 100");
    goTo(&slum, 1);
    EXPECT_EQ(Music::Heard(), "office 50, slum 50");
    goTo(&slum, 1.1f);
    EXPECT_EQ(Music::Heard(), "slum 100");
    // 45 seconds, three times 0.1 and the 2.1 of the change make 47.4.
    EXPECT_NEAR(Music::Position(), 0.4f + 47, 0.1f) << "it went on from where the other one was";
    goTo(&prison, 0.05f);
    EXPECT_EQ(Music::Heard(), "prison 100, boss_defeated 250") << "at once, with its signal";
    // The prison loop is 43.64 seconds long, so 47.45 lies beyond its end and wraps to 3.81.
    EXPECT_NEAR(Music::Position(), 47.45f - 43.64f, 0.1f) << "a shorter loop: at the same point of it";
}

// Time has to stand still for a while before the menu version comes: 0.06 seconds are too short,
// 0.26 are enough. Going back needs no such wait. The position runs on through both changes and
// while the scale is 0, from 10 to 10.26 and 10.36.
TEST(MusicManager, TurnsIntoItsMenuVersion) {
    Music world;
    world.Run(10);
    Time::SetScale(0);
    world.Run(0.06f);
    EXPECT_EQ(Music::Heard(), "office 100") << "a hard hit stops time, but that is no menu";
    world.Run(0.2f);
    EXPECT_EQ(Music::Heard(), "office_menu 100");
    EXPECT_NEAR(Music::Position(), 10.26f, 0.03f);
    Time::SetScale(0.3f);
    world.Run(0.1f);
    EXPECT_EQ(Music::Heard(), "office 100");
    EXPECT_NEAR(Music::Position(), 10.36f, 0.03f);
}

TEST(MusicManager, AVictoryEndsTheRunsMusic) {
    Music world;
    MusicManager& music = *MusicManager::Instance();
    const FloorMusic slum = {Music::Clip("music/slum")};
    music.FadeOut();
    world.Run(1);
    // Offered in the middle of the fade, the floor's music must be ignored, or it would start
    // again over the end of the run. The same is tried below during the victory.
    music.CheckForMusicTransition(&slum);
    EXPECT_EQ(Music::Heard(), "office 50");
    // The fade takes two seconds unless told otherwise. A source that has reached 0 still plays,
    // which is why it is listed.
    world.Run(2);
    EXPECT_EQ(Music::Heard(), "office 0");
    music.FadeIn();
    world.Run(1);
    EXPECT_EQ(Music::Heard(), "office 50");
    music.FadeOut();
    world.Run(1);
    music.FadeInVictory(Music::Clip("music/victory"), Music::Clip("music/victory"));
    world.Run(1);
    music.CheckForMusicTransition(&slum);
    world.Run(10);
    EXPECT_EQ(Music::Heard(), "victory 100");
    world.Run(20);
    EXPECT_EQ(Music::Heard(), "") << "once";
    // Started just before the change of scene, this must neither carry on into the next one nor
    // keep its music away.
    music.FadeInVictory(Music::Clip("music/victory"), nullptr);
    Scenes::Load(1);
    world.Run(0.1f);
    EXPECT_EQ(Music::Heard(), "office 100") << "the next scene has music again";
}

TEST(MusicManager, ComesBackGentlyInTheNextScene) {
    Music world;
    // Faded out in one second, the music begins the next scene from silence and is at half after
    // another second. After a victory, as in the test above, it is back at full volume almost at
    // once.
    MusicManager::Instance()->FadeOut(1);
    world.Run(1.1f);
    EXPECT_EQ(Music::Heard(), "office 0");
    Scenes::Load(1);
    world.Frame();
    world.Run(1);
    EXPECT_EQ(Music::Heard(), "office 50");
}

TEST(DisableSound, MutesAndRemembers) {
    Music world;
    // Values kept from an earlier test would otherwise mute the first button as it starts.
    Settings::DeleteAll();
    AudioMixer& mixer = Assets::Get<AudioMixer>("Game Mixer");
    const AddedAssets added(R"({ "type": "Template", "components": { "DisableSound": { "_musicMixer": "Music" } } })",
                            "button.json");
    const auto makeButton = [&]() -> DisableSound& {
        SceneObject& object = Assets::Get<Template>("button").Copy();
        // The button applies the stored volume when it starts, which needs this frame.
        world.Frame();
        return *object.GetComponent<DisableSound>();
    };
    DisableSound& first = makeButton();
    // Merely having a button must not write a setting; only using it does.
    EXPECT_FALSE(Settings::HasKey("Settings_musicVolume"));
    first.ToggleSound();
    EXPECT_EQ(mixer.GetParameter("MusicVolume"), -80);
    EXPECT_EQ(Settings::GetFloat("Settings_musicVolume"), -80);
    Destroy(&first.Owner());
    world.Frame();
    mixer.SetParameter("MusicVolume", 0);  // as after a new start of the game
    DisableSound& second = makeButton();
    // The mixer was set to 0 by hand, so the -80 can only come from the setting that the first
    // button stored.
    EXPECT_EQ(mixer.GetParameter("MusicVolume"), -80);
    DisableSound::Unmute(mixer);
    EXPECT_EQ(mixer.GetParameter("MusicVolume"), 3) << "the settings turned the music on";
    // Muted behind the button's back: the next toggle has to turn the sound on, and to store that
    // as well.
    mixer.SetParameter("MusicVolume", -80);
    second.ToggleSound();
    EXPECT_EQ(mixer.GetParameter("MusicVolume"), 3);
    EXPECT_EQ(Settings::GetFloat("Settings_musicVolume"), 3);
}

TEST(ExtraMusic, FollowsTheTimeScale) {
    Music world;
    const AddedAssets added(
        R"({ "type": "Template", "components": { "AudioSource": { "volume": 0.7, "loop": true },
             "ExtraMusic": { "_musicClip": "music/slum", "_musicMenuClip": "music/slum_menu" } } })",
        "extra.json");
    const AudioSource& source = *Assets::Get<Template>("extra").Copy().GetComponent<AudioSource>();
    world.Run(5);
    EXPECT_EQ(source.clip->Name(), "slum");
    // The limit lies between 0.2, which brings the menu version, and 0.3, which ends it. The
    // change comes within 0.05 seconds and keeps the position.
    Time::SetScale(0.2f);
    world.Run(0.05f);
    EXPECT_EQ(source.clip->Name(), "slum_menu");
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.PlayPosition(), 5.05f, 0.03f);
    Time::SetScale(0.3f);
    world.Run(0.05f);
    EXPECT_EQ(source.clip->Name(), "slum");
}

// ---- the designer data itself

// All that designer data says: no keys, and of paths also the last part.
static std::set<std::string> NamesInData() {
    std::set<std::string> names;
    // The second group is a colon after the closing quote. Where it matched, the text is a key and
    // is skipped below.
    const std::regex text("\"([^\"]*)\"(\\s*:)?");
    // The path is relative, so the tests have to run from the directory that holds the assets;
    // elsewhere the iterator throws.
    for (const auto& file : std::filesystem::recursive_directory_iterator("assets")) {
        if (file.path().extension() != ".json") continue;
        std::ifstream stream(file.path());
        const std::string data(std::istreambuf_iterator<char>(stream), {});
        for (std::sregex_iterator found(data.begin(), data.end(), text), end; found != end; ++found) {
            if ((*found)[2].matched) continue;
            const std::string name = found->str(1);
            names.insert(name);
            // "music/slum" is entered as "slum" too. Without a slash, rfind gives npos, and adding
            // 1 wraps it to 0: the whole name again, which a set takes without harm.
            names.insert(name.substr(name.rfind('/') + 1));
        }
    }
    return names;
}

TEST(SoundAssets, EverySoundIsPlayedBySomebody) {
    Sounds world;
    world.LoadAssets();
    std::set<std::string> names = NamesInData();
    names.insert("Confetti");  // code names it
    std::set<const AudioClip*> banked;
    int banks = 0;
    for (const SingleSoundBank* const bank : Assets::All<SingleSoundBank>()) {
        // Banks with these endings are bases and must have no clips, while all others need at
        // least one. A new bank whose name happens to end like this would fail here.
        const bool isBase =
            bank->Name().ends_with(" Sound") || bank->Name().ends_with(" Loop") || bank->Name().ends_with(" Impact");
        EXPECT_EQ(bank->AudioClips().empty(), isBase) << bank->Name();
        EXPECT_TRUE(names.contains(bank->Name())) << bank->Name() << " is played by nobody";
        banks += !isBase;
        for (const Ref<AudioClip>& clip : bank->AudioClips()) banked.insert(clip.Get());
    }
    // Guards against an empty or half-loaded list, for which the loop above would pass without
    // checking much.
    EXPECT_GT(banks, 200);
    for (const AudioClip* const clip : Assets::All<AudioClip>()) {
        EXPECT_GT(clip->Length(), 0.04f) << clip->Name();
        // A clip is in use if a bank holds it or if data names it directly, as it does with music.
        EXPECT_TRUE(banked.contains(clip) || names.contains(clip->Name())) << clip->Name() << " is played by nobody";
    }
    // A bank that sets nothing itself must still get its mixer group and its range from the
    // default values.
    EffectSoundBank fresh;
    fresh.ApplyDefaultValues();
    const EffectSoundInstance& sound = fresh.Fetch(*Sounds::Pool());
    EXPECT_EQ(sound.MixerGroup()->Name(), "Effects");
    EXPECT_EQ(sound.RolloffDistance().Max(), 10);
    // Generic because the three lists hold pointers to different types.
    const auto check = [&](const auto& severalTogether) {
        for (auto* const bank : severalTogether) {
            EXPECT_TRUE(bank->IsPlayable()) << bank->Name();
            EXPECT_TRUE(names.contains(bank->Name())) << bank->Name() << " is played by nobody";
        }
    };
    check(Assets::All<AmbienceSoundBank>());
    check(Assets::All<BlendSoundBank>());
    check(Assets::All<SequenceSoundBank>());
}

// As they are played, with all volumes on the way. A file that is swapped for a much quieter one is found here.
TEST(SoundAssets, ABlowIsHeardOverAllMusic) {
    std::vector<float> samples;
    Sounds world(scenes, {.memory = &samples});
    world.LoadAssets();
    // Clears the samples first, so the result covers only the given seconds and nothing that was
    // heard before.
    const auto listen = [&](float seconds) {
        samples.clear();
        world.Run(seconds);
        return 20 * std::log10(tests::Heard{samples}.Loudness());  // decibels
    };
    const AudioSource& music = *Assets::Get<Template>("Music Manager").Root().GetComponent<AudioSource>();
    AudioSource& player = Add<AudioSource>();
    // Volume and group are taken from the music manager's template, so the pieces are measured as
    // loud as the game plays them.
    player.volume = music.volume;
    player.group = music.group;
    float loudest = -100;
    for (const char* const clip : {"boss", "office", "prison", "slum", "white_house"}) {
        player.clip = Assets::Get<AudioClip>("music/" + std::string(clip));
        player.SetPlayPosition(10);
        player.Play();
        loudest = std::max(loudest, listen(5));
        player.Stop();
    }
    // With silent music every blow would pass the comparison below.
    EXPECT_GT(loudest, -35) << "but there is music";
    for (const char* const blow : {"Punch", "PunchHard", "Kick", "Slap", "HeadButt"}) {
        // A second for the blow before to die away, so that it does not add to the next one.
        listen(1);
        EXPECT_TRUE(EffectSoundBankExtenstions::Play(Assets::Get<EffectSoundBank>(blow)));
        // 6 decibels are about twice the amplitude, measured against the loudest of the five
        // pieces.
        EXPECT_GT(listen(0.12f), loudest + 6) << blow;
    }
}

}  // namespace
