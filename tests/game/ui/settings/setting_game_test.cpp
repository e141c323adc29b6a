#include "game/ui/settings/setting_game.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/audio/audio_mixer.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "tests/game/app/played.h"

// Also of what plays without the pool, as rain and cars do; and it holds at the next start.
TEST(SettingGame, SoundOffIsSilence) {
    tests::Played game("MenuSceneQuillmoor");
    game.Frame();
    const auto& effects = engine::Assets::Get<engine::AudioGroup>("Effects");
    game::MenuControl::Instance()->SettingOn();
    EXPECT_EQ(effects.Volume(), 0);
    engine::Scenes::Find<game::SettingGame>()->Sound();
    EXPECT_EQ(game::DataManager::Instance()->Sound(), 0);
    EXPECT_EQ(effects.Volume(), engine::AudioGroup::Silence);
    engine::Scenes::Load("BuildingScene");
    game.Run(0.1f);
    EXPECT_EQ(effects.Volume(), engine::AudioGroup::Silence);
}
