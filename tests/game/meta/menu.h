// The menu as a player finds it, with his profile at hand.
#pragma once

#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

namespace tests {

class Menu : public testing::Test {
public:
    static game::DataManager& Profile() { return *game::DataManager::Instance(); }
    static engine::SceneObject& Find(std::string_view name) { return Played::Find(name); }
    static const std::string& Text(const engine::SceneObject& above, std::string_view path) {
        return above.FindChild(path)->GetComponent<engine::Label>()->Text();
    }

protected:
    Menu() { game.Frame(); }

    void ComeBack() {  // he was somewhere else
        engine::Scenes::Load("MenuSceneQuillmoor");
        game.Run(0.1f);
    }

    Played game{"MenuSceneQuillmoor"};
};

}  // namespace tests
