/*
 * Puts two copies of one zone template beside a scene manager and checks that the zone around the
 * hero shows its occupied heading and its use text, while the other shows only the plain heading.
 * The manager's current mode has to be the component of the zone he stands in. Zones notice him
 * while the game runs, so a short run comes before each round of checks, and a teleport then swaps
 * their roles.
 */
#include "game/ui/story/mode_select.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/ui/story/game_mode_scene_manager.h"
#include "tests/game/app/duel.h"

using namespace engine;

// Two zones of a hub in the office: the hero stands in the first, and the second is locked.
TEST(ModeSelect, LightsUpForWhoStandsInIt) {
    tests::Duel room;
    const AddedAssets assets(R"({ "type": "Template", "name": "Zone",
        "components": { "BoxCollider": { "isTrigger": true, "size": [2, 4, 2] },
            "ModeSelect": { "_headingObjects": ["Open", "Open Occupied", "Locked", "Locked Occupied"], "_useText": "Use",
                            "_nextScene": [{ "_sceneName": "Practice" }] } },
        "children": [{ "name": "Open" }, { "name": "Open Occupied" }, { "name": "Locked" }, { "name": "Locked Occupied" }, { "name": "Use" }] })",
                             "Zone.json");
    auto& hub = SceneObject::Create("Hub").AddComponent<game::GameModeSceneManager>();
    const auto make = [&](float x) -> SceneObject& {
        return Assets::Get<Template>("Zone").Copy(Placement{.position = {x, 0, 0}});
    };
    // The zones are 5 apart and their boxes only 2 wide, so he can't stand in both.
    SceneObject &here = make(room.Hero().X()), &there = make(room.Hero().X() + 5);
    // Joins the names of the active children in the template's order, so one string tells what is
    // lit and also that nothing else is.
    const auto shown = [](const SceneObject& zone) {
        std::string names;
        for (const SceneObject* const one : zone.Children())
            if (one->IsActive()) names += one->GetName() + " ";
        return names;
    };
    room.Run(0.2f);
    EXPECT_EQ(shown(here), "Open Occupied Use ");
    EXPECT_EQ(shown(there), "Open ");
    EXPECT_EQ(hub.currentMode.Get(), here.GetComponent<game::ModeSelect>());
    EXPECT_EQ(hub.currentMode->NextScene().SceneName(), "Practice");
    room.Hero().Movement()->CharacterPhysics()->TeleportPosition({5, 0, 0});
    room.Run(0.2f);
    EXPECT_EQ(shown(here), "Open ");
    EXPECT_EQ(shown(there), "Open Occupied Use ");
}
