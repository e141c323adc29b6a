// When presents come, where, and what the heroes find in them.
#include "game/combat/presents/present_spawner.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/combat/presents/bonus_present.h"
#include "game/combat/presents/bonus_present_spawn_point.h"
#include "game/combat/presents/delayed_spawn_present.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// Plays the building scene and takes away whatever presents it brought along, so that each test
// begins with none and can put down to its own steps what it finds.
class Presents : public testing::Test {
protected:
    Presents() {
        _game.Run(2);
        // Some floors give one of their own after a while.
        for (game::DelayedSpawnPresent* const timed : Scenes::FindAll<game::DelayedSpawnPresent>()) Destroy(timed);
        // Has to follow the two seconds above, since presents that came in that time would
        // otherwise be counted by the tests.
        Clear();
    }

    static game::PresentSpawner& Spawner() { return *game::PresentSpawner::Instance(); }
    // Not what somebody has dropped, such as a lucky bullet.
    static std::vector<game::BonusPresent*> Lying() {
        std::vector<game::BonusPresent*> lying = Scenes::FindAll<game::BonusPresent>();
        // The space belongs to the ending: "Health Present" stays in the list, while a name
        // without that last word is dropped.
        std::erase_if(lying,
                      [](const game::BonusPresent* bonus) { return !bonus->Owner().GetName().ends_with(" Present"); });
        return lying;
    }
    void Clear() {
        // The owner is destroyed and not just the component, so the whole present goes. A frame
        // then passes before anybody counts again.
        for (game::BonusPresent* const present : Lying()) Destroy(&present->Owner());
        _game.Frame();
    }
    // How often each present comes out of many draws.
    static std::map<std::string, int> Draw(const game::FloorHolder* floor) {
        std::map<std::string, int> drawn;
        for (int i = 0; i < 1000; ++i) {
            // Only chooses and puts nothing into the scene. An empty choice is counted as "none",
            // so the numbers add up to 1000 whatever happens.
            const Ref<Template> present = Spawner().ChoosePresent(floor);
            ++drawn[present ? present->GetName() : "none"];
        }
        return drawn;
    }

    tests::Played _game{"BuildingScene"};
};

}  // namespace

TEST_F(Presents, ComeAfterCertainPromotionDoors) {
    std::vector<int> giving;
    for (int door = 1; door <= 16; ++door) {
        // The door level is set directly, without a promotion; the spawner gets a tenth of a
        // second to react to it.
        game::PlayerPromotion::Instance()->promotionDoorLevel = door;
        _game.Run(0.1f);
        if (!Lying().empty()) giving.push_back(door);
        EXPECT_LE(Lying().size(), 1u);
        // Without this a present from one door would still lie there at the next, and doors that
        // give nothing would be listed too.
        Clear();
    }
    // The odd doors up to 15, and besides them 10 and 16.
    EXPECT_EQ(giving, (std::vector{1, 3, 5, 7, 9, 10, 11, 13, 15, 16}));

    game::DataManager::Instance()->scrounger = true;
    game::PlayerPromotion::Instance()->promotionDoorLevel = 17;
    _game.Run(0.1f);
    // Kept before time goes on, because the second present arrives within the next two seconds and
    // would hide how many came at first.
    const size_t atOnce = Lying().size();
    _game.Run(2);
    EXPECT_EQ(atOnce, 1u);
    EXPECT_EQ(Lying().size(), 2u) << "a scrounger finds another one";
}

TEST_F(Presents, LieOnTheWayUpFarFromTheHero) {
    std::vector<Vec3> places;
    for (int i = 0; i < 3; ++i) {
        Spawner().SpawnPresent(nullptr, /*forceHealth*/ true);
        const Vec3 place = Lying().front()->Owner().Position();
        EXPECT_EQ(place.z, 0);
        // A floor is 4 high: a hero on floor 1 must find it at a height of 4 or more, never below
        // him.
        EXPECT_GE(place.y, 4 * _game.Hero().Floor());
        EXPECT_LT(place.y, 12) << "behind the elevator";
        // Sideways distance and height are added up: a present 1 beside him passes only when it
        // lies higher than 2.
        EXPECT_GT(std::fabs(place.x - _game.Hero().Position().x) + place.y, 3);
        places.push_back(place);
        // Lets front() be the new present in the next round and not the one before.
        Clear();
    }
    EXPECT_NE(places[0], places[1]) << "never twice in the same place";
}

TEST_F(Presents, HelpAgainstABossWhoIsHalfBeaten) {
    const game::Unit& boss =
        *Assets::Get<Template>("ManagerBoss").Copy(Placement{.position = {2, 0, 0}}).GetComponent<game::Unit>();
    _game.Run(0.5f);
    // At full health the boss brings no present, so the one found below must come from his loss.
    ASSERT_TRUE(Lying().empty());
    // Below half: of 100 he would keep 40.
    boss.Health()->SetCurrentHealth(boss.Health()->maxHealth * 0.4f);
    _game.Run(0.1f);
    ASSERT_EQ(Lying().size(), 1u);
    EXPECT_LT(Lying().front()->Owner().Position().y, 4) << "on another floor";
}

TEST_F(Presents, HoldWhatIsNeeded) {
    game::FloorHolder& floor = *game::LevelGenerator::Instance()->GetFloor(0);
    // Nothing is lacking yet, so each draw is a promotion. That all 1000 agree also shows that
    // choosing alone does not use it up.
    EXPECT_EQ(Draw(&floor), (std::map<std::string, int>{{"Promotion Present", 1000}}));

    game::MoveObject& move = *game::MoveManager::Instance()->moveLists.at(0)->moves.at(0);
    // Both needs are made at once, 2 of 10 shots and 1 health, so that their weights compete with
    // the promotion's in the same draw.
    move.maxAmmo = 10;
    move.currentAmmo = 2;
    _game.Hero().Health()->SetCurrentHealth(1);
    // The weights add up to 1.75, so a promotion is expected 1000 * 0.25 / 1.75 = 143 times,
    // health 286 times and ammunition 571 times.
    auto drawn = Draw(&floor);  // 0.25, 0.5 and 1
    EXPECT_NEAR(drawn["Promotion Present"], 143, 40);
    EXPECT_NEAR(drawn["Health Present"], 286, 50);
    EXPECT_NEAR(drawn["Ammunition Present"], 571, 50);

    move.currentAmmo = 10;
    _game.Hero().Health()->ReceiveHealing(1000);
    // Really spawning it, unlike drawing, counts as having given it: from here on a promotion
    // comes up in about one draw of ten.
    Spawner().SpawnPresent(nullptr, /*forceHealth*/ false);  // the promotion
    drawn = Draw(&floor);
    EXPECT_NEAR(drawn["Trap Present"], 600, 50);
    EXPECT_NEAR(drawn["Experience Present"], 300, 50);
    EXPECT_NEAR(drawn["Promotion Present"], 100, 40);

    auto& custom = SceneObject::Create("Custom game").AddComponent<game::CustomGameManager>();
    custom.loadedGame.promotionType = game::CustomGamePromotionType::Floor;
    // In a custom game that promotes by floor, presents leave promotions out altogether.
    EXPECT_EQ(Draw(nullptr), (std::map<std::string, int>{{"Experience Present", 1000}}));
}

TEST_F(Presents, EndAFloorOfAPlayersGame) {
    auto* const point = Scenes::Find<game::BonusPresentSpawnPoint>();
    game::MoveObject& move = *game::MoveManager::Instance()->moveLists.at(0)->moves.at(0);
    move.maxAmmo = 10;
    // Each call first undoes the one before: old presents go, health is filled up and the
    // ammunition is set anew. The cases can therefore stand in any order; an empty name means that
    // nothing came.
    const auto found = [&](int floor, bool isHurt, bool needsAmmo) -> std::string {
        Clear();
        _game.Hero().Health()->ReceiveHealing(1000);
        if (isHurt) _game.Hero().Health()->SetCurrentHealth(1);
        move.currentAmmo = needsAmmo ? 0 : 10;
        Spawner().SpawnPresentAtEndOfFloor(point, floor);
        return Lying().empty() ? "" : Lying().front()->Owner().GetName();
    };
    // Health goes before ammunition when he lacks both. Floors 4 and 0 give nothing, however badly
    // he is hurt.
    EXPECT_EQ(found(3, true, true), "Health Present");
    EXPECT_EQ(found(3, false, true), "Ammunition Present");
    EXPECT_EQ(found(4, true, false), "");
    EXPECT_EQ(found(0, true, true), "");
}
