/*
 * Checks what the manager unlocks for promotions, beaten bosses and won runs, and what of it
 * lasts. The fixture locks all the workers first, and Again() empties the manager's list and fills
 * it from the records, so that an expectation after it rests on what was saved and not on what was
 * still in memory. The last test leaves the bare manager and turns the pages of the window that
 * shows the news.
 */
#include "game/meta/archetypes/unlock_manager.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/meta/archetypes/unlock_screen.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/player_promotion.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::GamePrefs;
using game::OfficeArchitype;
using game::PlayerPromotion;
using game::UnlockManager;

namespace {

class Unlocks : public testing::Test {
protected:
    Unlocks() {
        _game.Frame();
        for (const Ref<OfficeArchitype>& worker : Manager().archetypes()) worker->Lock();  // from an earlier test
        Again();
    }

    static UnlockManager& Manager() { return *UnlockManager::Instance(); }
    // As the next scene finds it.
    static UnlockManager& Again() {
        // The size stays and each entry becomes 0, so a 1 seen afterwards was put there by
        // LoadUnlocks.
        Manager().unlocked.assign(Manager().unlocked.size(), 0);
        Manager().LoadUnlocks();
        return Manager();
    }

    tests::Played _game{"Practice"};
};

TEST_F(Unlocks, ComeWithPromotions) {
    EXPECT_TRUE(Manager().IsUnlocked(0)) << "everybody has a first day";
    EXPECT_FALSE(Manager().CheckIfSomethingNewIsUnlocked());
    PlayerPromotion::overallPromotionLevel = OfficeArchitype::Jogger().promotionLevel;
    EXPECT_TRUE(Manager().CheckIfSomethingNewIsUnlocked());
    EXPECT_FALSE(OfficeArchitype::Jogger().IsUnlocked()) << "asking changes nothing";
    Manager().UnlockArchetypes();
    EXPECT_FALSE(Manager().CheckIfSomethingNewIsUnlocked());
    // The Jogger's level brings the workers 1 and 2, but not yet 3.
    EXPECT_TRUE(Again().IsUnlocked(1) && Again().IsUnlocked(2));
    EXPECT_FALSE(Again().IsUnlocked(3));
    EXPECT_FALSE(Again().IsUnlocked(99));
}

TEST_F(Unlocks, TwoRecordsMendEachOther) {
    // Each record knows something that the other lacks. The worker learns of his unlock from
    // "Unlock 2", while the Handyman's own trophy 2 must not be lowered by the 1 under "Trophy 3".
    GamePrefs::SetInt("Unlock 2", 1);
    GamePrefs::SetInt("Trophy 1", 1);
    GamePrefs::SetInt("Trophy 3", 1);
    OfficeArchitype::Handyman().AwardTrophy(2);
    Again();
    EXPECT_TRUE(OfficeArchitype::Jogger().IsUnlocked());
    EXPECT_EQ(OfficeArchitype::TheTemp().GetTrophy(), 0);
    EXPECT_EQ(OfficeArchitype::Handyman().GetTrophy(), 2);
}

TEST_F(Unlocks, CustomGamesAskForSixBosses) {
    PlayerPromotion::bossesDefeated = 5;
    EXPECT_FALSE(Manager().CheckIfSomethingNewIsUnlocked());
    EXPECT_FALSE(Manager().TryUnlockCustomGame(5));
    PlayerPromotion::bossesDefeated = 6;
    Manager().UnlockArchetypes();  // one of them comes with the bosses too
    // The workers have been taken by now, so only the custom games can still be new.
    EXPECT_TRUE(Manager().CheckIfSomethingNewIsUnlocked());
    EXPECT_TRUE(Manager().TryUnlockCustomGame(6));
    EXPECT_FALSE(Manager().CheckIfSomethingNewIsUnlocked());
    // After a reload 0 bosses are enough, where 5 were too few before.
    EXPECT_TRUE(Again().TryUnlockCustomGame(0)) << "for good";
}

TEST_F(Unlocks, AWonRunIsRemembered) {
    game::GameProgressManager& run = *game::GameProgressManager::Instance();
    run.AddSecondPlayer(nullptr);
    // Both play the same worker, so the one win may change nobody else: TheTemp stays at -1.
    run.SaveArchitype(0, OfficeArchitype::FirstDay());
    run.SaveArchitype(1, OfficeArchitype::FirstDay());
    PlayerPromotion::difficultyLevel = 1;
    Manager().UnlockTrophy();
    game::GamePrefs::SetInt(game::SavedKeys::raiseOwed, 1);  // he may quit in the very moment that he gets it
    Manager().RaiseWage();
    EXPECT_EQ(OfficeArchitype::FirstDay().GetTrophy(), 1);
    EXPECT_EQ(OfficeArchitype::TheTemp().GetTrophy(), -1);
    EXPECT_EQ(Again().trophyUnlock[0], 1);
    EXPECT_EQ(Again().minimumWage, 1);
}

TEST_F(Unlocks, AreShownPageByPage) {
    PlayerPromotion::overallPromotionLevel = OfficeArchitype::Jogger().promotionLevel;
    PlayerPromotion::bossesDefeated = 6;
    SceneObject& canvas = Assets::Get<Template>("Screen Canvas").Copy();
    SceneObject& window = Assets::Get<Template>("New In Your File").Copy(&canvas);
    window.SetActive(true);
    auto& screen = *window.GetComponentInChildren<game::UnlockScreen>();
    _game.Run(0.5f);
    ASSERT_EQ(screen.Owner().ChildCount(), 4u) << "three workers and a company";
    const auto pages = screen.GetComponentsInChildren<game::UnlockArchitypeUI>();
    EXPECT_EQ(pages.at(1)->archetype.Get(), &OfficeArchitype::Jogger());
    EXPECT_TRUE(OfficeArchitype::Jogger().IsUnlocked());
    EXPECT_EQ(PlayerPromotion::bossesDefeated, 0) << "the run is over";
    // A page is 1920 wide, so the third step ends at 3 * -1920 = -5760, the fourth and last page.
    // One more Continue leaves the scene.
    for (const float x : {-1920.0f, -3840.0f, -5760.0f}) {
        screen.Continue();
        _game.Run(0.6f);
        EXPECT_NEAR(screen.Owner().LocalPosition().x, x, 1);
    }
    const std::string before = Scenes::Active()->Name();
    screen.Continue();
    _game.Run(0.1f);
    EXPECT_NE(Scenes::Active()->Name(), before);
}

}  // namespace
