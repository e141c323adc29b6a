#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/animation/animation_clip.h"
#include "engine/assets/assets.h"
#include "game/foundation/scriptable_enum.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/floor_info.h"
#include "tests/game/app/played.h"

// Everything below assets/ is read with all of the game's types; what is wrong ends the program with a list of it.
TEST(Data, AllOfItLoadsAndEverySceneOpens) {
    tests::Played game("Boot");
    const std::vector<engine::SceneSource>& scenes = engine::Scenes::List();
    ASSERT_GE(scenes.size(), 3u);
    for (size_t i = 0; i < scenes.size(); ++i) {
        SCOPED_TRACE(scenes[i].name);
        engine::Scenes::Load(static_cast<int>(i));
        game.Run(1);
        EXPECT_EQ(engine::Scenes::Active()->Name(), scenes[i].name);
    }
    std::erase(game.problems, "No save name specified. Nothing to load. I have no purpose.");  // nobody's company
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// Two of one name or GUID would stand in for each other, and of two devices each might take another one.
TEST(Data, EnumerationValuesAreToldApart) {
    tests::Played game("Boot");
    std::set<std::string> guids;
    for (const engine::Type* const type : game::ScriptableEnum::GetAllTypes())
        for (const game::ScriptableEnum* const value : game::ScriptableEnum::GetValues(*type)) {
            const bool isNew = guids.insert(value->GUID()).second;
            EXPECT_TRUE(isNew || &value->GetType() != type) << value->GUID();  // it counts for its base classes too
        }
    EXPECT_FALSE(guids.empty());
    EXPECT_FALSE(guids.contains(""));
    EXPECT_EQ(game.problems, std::vector<std::string>()) << "two of one name";
}

// Two cards with one picture would be mistaken for each other. Only a move and its better version ("Shout +") share
// one.
TEST(Data, EveryMoveThatCanBeLearntHasAPictureOfItsOwn) {
    tests::Played game("Boot");
    std::map<const engine::Picture*, std::string> moves;
    for (const auto* const move : engine::Assets::All<game::CharacterMovementState>()) {
        if (move->moveName.empty()) continue;
        const engine::Picture* const icon = move->iconNew();
        ASSERT_TRUE(icon) << move->Name();
        const std::string name = move->moveName.substr(0, move->moveName.find(" +"));
        EXPECT_EQ(moves.try_emplace(icon, name).first->second, name);
        EXPECT_FALSE(move->moveDescription.empty()) << move->Name();
    }
    EXPECT_GE(moves.size(), 21u);
}

// There a full bar would be a new door with everybody who falls, and bring a present each time.
TEST(Data, ARoomWithoutAPromotionDoorPromisesNone) {
    tests::Played game("Boot");
    std::set<std::string> without;
    for (const auto* const floor : engine::Assets::All<game::FloorInfo>())
        for (const game::Templates* const rooms :
             {&floor->floorPrefabs, &floor->floorPrefabsEscape, &floor->floorPrefabsChap3, &floor->floorPrefabsChap4})
            for (const engine::Ref<engine::Template>& room : *rooms) {
                const engine::SceneObject& root = room->Root();
                if (!root.GetComponentsInChildren<game::PromotionDoor>(/*includeInactive*/ true).empty()) continue;
                without.insert(room->Name());
                EXPECT_FALSE(root.GetComponent<game::FloorHolder>()->CanRevealPromotionDoor()) << room->Name();
            }
    EXPECT_TRUE(without.contains("Prison Yard"));
}

// On the first floors one learns that the red sign leaves half a second to step back. It must do so all the way up.
TEST(Data, WhoeverStrikesSaysSoInTime) {
    tests::Played game("Boot");
    std::set<std::string> announced;
    for (const auto* const clip : engine::Assets::All<engine::AnimationClip>()) {
        float sign = -1;
        for (const engine::ClipEvent& event : clip->events) {
            const std::string& call = event.call.Operation();
            if (call == "SpawnObjectAtHands") sign = event.time;
            if (sign < 0 || !(call.starts_with("Enable") || call == "FireWeapon")) continue;
            EXPECT_GE(event.time - sign, 0.4f) << clip->Name();
            announced.insert(clip->Name());
            break;
        }
    }
    EXPECT_TRUE(announced.contains("AxeChop"));
}
