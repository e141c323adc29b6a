// A fight for the ears: a WAV file, and on the terminal how loud each half second was and what began in it. Decibels
// below the loudest that a device can play: music is at about -30, a fight at -25 to -18.
//     HEAR=/tmp/fight.wav build/play/test_game_app --gtest_filter=Listen.*
//     HEAR_CHAPTER=2 HEAR_LEVEL=9 HEAR_SECONDS=60 HEAR_SEED=7    another place in the tower, longer, another fight
//     HEAR_SCENE=MenuSceneQuillmoor                              another scene: nobody fights there
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "engine/audio/audio.h"
#include "game/save/data_manager.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"

namespace {

constexpr int Rate = 48000, Channels = 2;

void WriteWav(const std::string& path, const std::vector<float>& sound) {
    std::ofstream file(path, std::ios::binary);
    const auto write = [&](auto value) { file.write(reinterpret_cast<const char*>(&value), sizeof value); };
    const auto size = static_cast<uint32_t>(sound.size() * sizeof(int16_t));
    file << "RIFF", write(size + 36), file << "WAVEfmt ", write(uint32_t{16}), write(uint16_t{1});
    write(uint16_t{Channels}), write(uint32_t{Rate}), write(uint32_t{Rate * Channels * sizeof(int16_t)});
    write(uint16_t{Channels * sizeof(int16_t)}), write(uint16_t{8 * sizeof(int16_t)}), file << "data", write(size);
    for (const float sample : sound) write(static_cast<int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767));
}

float Decibels(float amplitude) {
    return 20 * std::log10(std::max(amplitude, 1e-6f));
}

}  // namespace

TEST(Listen, ToAFight) {
    const std::string path = tests::Asked("HEAR");
    if (path.empty()) GTEST_SKIP() << "set HEAR to a file";
    std::vector<float> heard;
    std::unique_ptr<engine::System> ears;  // in place of the program's own, which is deaf without loudspeakers
    const std::string scene = tests::Asked("HEAR_SCENE", "BuildingScene");
    tests::Played game(scene, {.headless = true}, tests::Asked("HEAR_SEED", 5),
                       [&] { ears = engine::MakeAudio({.device = false, .memory = &heard}); });
    if (scene == "BuildingScene") {
        game.Frame();
        game::DataManager::Instance()->SetCurrentChap(tests::Asked("HEAR_CHAPTER", 0));
        game::DataManager::Instance()->SetItemUnstoppableUnlocked(1);  // the first one stops the time
        game::DataManager::Instance()->SetCurrentLevel(tests::Asked("HEAR_LEVEL", 0));
        engine::Scenes::Load(scene);
        game.Frame();
    }

    std::map<const engine::AudioSource*, float> playing;
    size_t measured = 0;
    for (float time = 0; time < tests::Asked("HEAR_SECONDS", 30.0f); time += 0.5f) {
        std::set<std::string> begun;
        for (int frame = 0; frame < 30; ++frame) {
            ears->ReadDevices();
            if (scene == "BuildingScene") {
                game.FightOn();
                game.KeepHeroAlive();
            } else {
                game.Frame();
            }
            ears->Sound();
            for (const engine::AudioSource* const source : engine::Scenes::FindAll<engine::AudioSource>()) {
                const float position = source->IsPlaying() ? source->PlayPosition() : -1;
                const auto [before, isNew] = playing.try_emplace(source, -1.0f);
                if (position >= 0 && (before->second < 0 || (position < before->second && !source->loop)))
                    begun.insert(source->clip->Name());
                before->second = position;
            }
        }
        float sum = 0, peak = 0;
        for (size_t i = measured; i < heard.size(); ++i) {
            sum += heard[i] * heard[i];
            peak = std::max(peak, std::fabs(heard[i]));
        }
        std::printf("%5.1f s %6.1f dB, peak %6.1f ", time,
                    Decibels(std::sqrt(sum / static_cast<float>(std::max<size_t>(heard.size() - measured, 1)))),
                    Decibels(peak));
        for (const std::string& clip : begun) std::printf(" %s", clip.c_str());
        std::printf("\n");
        measured = heard.size();
    }
    WriteWav(path, heard);
}
