// A headless program with sound banks, and clips of a known length for them.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/audio/audio.h"
#include "engine/audio/audio_source.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/impact_sound_bank_extenstions.h"
#include "game/audio/impact_sound_instance.h"
#include "game/audio/runtime_sound_pool.h"
#include "game/audio/types.h"
#include "tests/headless.h"

namespace tests {

class Sounds : public Headless {
public:
    explicit Sounds(std::vector<engine::SceneSource> scenes = {{"Test", [] {}}},
                    engine::AudioOutput output = {.device = false})
        : Headless(Program(output), std::move(scenes)) {}

    // Clips of one second, named A, B and so on; a dot is an unset entry.
    static std::vector<engine::Ref<engine::AudioClip>> Clips(const std::string& names) {
        std::vector<engine::Ref<engine::AudioClip>> clips;
        for (const char name : names) clips.push_back(name == '.' ? nullptr : &Clip(std::string(1, name), 1));
        return clips;
    }
    static engine::AudioClip& Clip(const std::string& name, float seconds) {
        static std::vector<std::unique_ptr<engine::AudioClip>> clips;  // like every asset they live on
        const std::vector<float> samples(static_cast<size_t>(seconds * 1000));
        clips.push_back(std::make_unique<engine::AudioClip>(samples, 1, 1000));
        clips.back()->SetName(name);
        return *clips.back();
    }

    // The game's own sounds, music and banks. Other folders of assets/ need types that this program doesn't know.
    static void LoadAssets() {
        namespace fs = std::filesystem;
        static const struct Copy {
            fs::path folder = fs::path(testing::TempDir()) / ("audio assets " + std::to_string(getpid()));
            Copy() {
                fs::create_directories(folder);
                for (const char* const part : {"banks", "music", "sound"})
                    fs::copy(fs::path("assets") / part, folder / part, fs::copy_options::recursive);
            }
            ~Copy() { fs::remove_all(folder); }
        } copy;
        for (const std::string& problem : engine::Assets::Load(copy.folder.string())) ADD_FAILURE() << problem;
    }

    // A bank as a designer would write it, with one clip of a second.
    template <class Bank = game::EffectSoundBank>
    Bank& Make(const std::string& fields = "") {
        const std::string name = "Bank " + std::to_string(_assets.size());
        const std::string type(engine::TypeOf<Bank>().Name());
        _assets.push_back(std::make_unique<engine::AddedAssets>("{ \"family\": \"" + type + "\", \"entries\": { \"" +
                                                                name + "\": { " + fields + " } } }"));
        Bank& bank = engine::Assets::Get<Bank>(name);
        if constexpr (std::is_base_of_v<game::SingleSoundBank, Bank>) bank.SetClips(Clips("A"));
        return bank;
    }

    static engine::Ref<game::RuntimeSoundPool> Pool() { return game::RuntimeSoundPool::Instance(); }

private:
    static engine::Program Program(engine::AudioOutput output) {
        engine::Program program;
        program.types = {engine::ListAudioTypes, game::ListAudioTypes};
        program.systems.push_back([=] { return engine::MakeAudio(output); });
        return program;
    }

    std::vector<std::unique_ptr<engine::AddedAssets>> _assets;
};

}  // namespace tests
