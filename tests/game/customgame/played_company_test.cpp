// A game that a player made, played from its lobby to the top.
#include <gtest/gtest.h>

#include "engine/storage/files.h"
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/customgame/custom_game_floor.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/lunch_break_timer.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/story/victory_screen.h"
#include "tests/game/app/played.h"
#include "tests/game/customgame/own_folder.h"

using namespace game;
using engine::Log;

namespace {

// The order of the bases matters: OwnFolder is built first, so its folder is set before the game
// is prepared and saved there, and it is destroyed last, so the folder goes only after Played is
// gone.
class PlayedCompany : OwnFolder, public tests::Played {
public:
    // Takes its game by value and moves it on into the preparation, so the game of the test stays
    // unchanged and may serve for a second company. The file is saved first and then named as the
    // one to load; two seconds pass in the lobby before a test goes on.
    explicit PlayedCompany(CustomGameData game)
        : Played("Company", {.headless = true}, 5, [game = std::move(game)]() mutable {
              game.saveName = "paper & co";
              if (game.playerMoves.empty()) game.playerMoves = {"Punch", "Kick"};
              CustomGameManager::SaveCustomGameData(game);
              CustomGameManager::saveToLoad = game.saveName;
              GamePrefs::SetInt(SavedKeys::keyGame, 0);  // he has played before
              GamePrefs::SetInt(SavedKeys::updateVersion, 1);
              // A level the profile must get back: inside the company CurrentLevel() is 0, after
              // leaving it is 7 again.
              GamePrefs::SetInt(SavedKeys::currentLevel[0], 7);
          }) {
        Run(2);
    }

    CustomGameManager& Game() { return *CustomGameManager::Instance(); }
    FloorHolder& Floor() { return *LevelGenerator::Instance()->GetFloor(Hero().Floor()); }
    static const std::vector<Ref<Unit>>& Heroes() { return UnitManager::Instance()->AllHeroes(); }
    int Others() { return UnitManager::Instance()->NumberOfEnemiesOnFloor(Hero().Floor(), 1, FactionType::Hero); }

    // Reaches just those who are on the hero's floor at this moment. People of a later wave are
    // missed, which is why some tests call it in a loop with Run between the blows.
    void StrikeAll() {
        for (Unit* const enemy : UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            Damage blow(Hero(), 10000, DamageType::Force);
            blow.damagePoint = enemy->Position();
            enemy->Health()->TakeDamage(blow);
        }
    }
    // False when its doors don't open in time.
    bool Ride() {
        const int from = Hero().Floor();
        Elevator& elevator = *Floor().Elevator();
        const float x = elevator.Owner().Position().x;
        // At most 60 steps of a quarter second. In each one, heroes more than 0.8 from the
        // elevator are put back at its x, a second hero included. The height is 4 per floor plus
        // 1, so 9 on floor 2.
        for (float t = 0; t < 15 && Hero().Floor() == from; t += 0.25f) {
            for (const Ref<Unit>& hero : Heroes())
                if (std::fabs(hero->X() - x) > 0.8f)
                    hero->Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 4.0f * from + 1, 0});
            Run(0.25f);
            if (auto* const way = elevator.GetComponentInChildren<ElevatorEnterTrigger>()) way->EnterElevatorNow();
        }
        return Hero().Floor() == from + 1;
    }
};

// For the type "Wait" the count is not people but the seconds of a pause.
CustomWaveData Wave(const std::string& type, int count, SpawnLocationType from = SpawnLocationType::Elevator) {
    return {type, count, from};
}

}  // namespace

TEST(PlayedCompany, LeadsFromItsLobbyToVictory) {
    CustomGameData game;
    // floors[0] is the first floor above the lobby, so these two entries make three floors in
    // LevelGenerator. On the first, two people come, a pause of 4 seconds follows, and then one
    // more enters by the window.
    game.floors = {{{Wave("BasicEnemy", 2), Wave("Wait", 4), Wave("AxeEnemy", 1, SpawnLocationType::RightWindow)}},
                   {{Wave("BasicEnemy", 1, SpawnLocationType::WaitingOnFloor)}}};
    PlayedCompany company(game);
    EXPECT_EQ(company.Hero().Floor(), 0);
    EXPECT_EQ(company.Others(), 0);
    EXPECT_EQ(GameProgressManager::CurrentGameState()->playerList[0].movesList.size(), 2u);
    ASSERT_TRUE(company.Ride());
    EXPECT_FALSE(company.Game().IsCurrentFloorComplete());
    // People take about 3 seconds to come in, as SendsItsWavesAfterTheirPauses measures, and the
    // pause adds 4. The third is due at about 7, so after 6 there are still two and the timer's
    // panel shows.
    company.Run(6);
    EXPECT_EQ(company.Others(), 2);
    EXPECT_TRUE(LunchBreakTimer::Instance()->Owner().FindChild("Panel")->IsActive());
    company.StrikeAll();
    company.Run(0.5f);
    EXPECT_FALSE(company.Game().IsCurrentFloorComplete()) << "one more is to come";
    // Up to 20 seconds with a blow after each half second, because the one with the axe arrives
    // only during the loop.
    for (int i = 0; i < 40 && !company.Game().IsCurrentFloorComplete(); ++i) {
        company.Run(0.5f);
        company.StrikeAll();
    }
    EXPECT_FALSE(LunchBreakTimer::Instance()->Owner().FindChild("Panel")->IsActive());

    ASSERT_TRUE(company.Ride());
    company.Run(0.5f);
    EXPECT_EQ(company.Others(), 1) << "he was there already";
    EXPECT_FALSE(VictoryScreen::Instance()->HasWon());
    company.Run(2);
    company.StrikeAll();
    company.Run(2);
    EXPECT_TRUE(VictoryScreen::Instance()->HasWon());
    EXPECT_EQ(LevelGenerator::Instance()->Floors().size(), 3u);
    company.Tap(engine::Key::D);  // whoever plays with keys sees what is selected
    company.Run(14);
    ASSERT_TRUE(engine::EventSystem::Selected());
    EXPECT_EQ(engine::EventSystem::Selected()->GetName(), "Again") << "what most want comes first";
    for (const std::string& problem : company.problems) ADD_FAILURE() << problem;
}

TEST(PlayedCompany, IsWonOnceItsHeroIsUpAndHasChosen) {
    // Both cases bring the floor to its end while something else holds the screen: the fallen
    // hero's offer to go on, or the choice of a card. Victory has to wait until that is settled.
    for (const bool falls : {true, false}) {
        SCOPED_TRACE(falls ? "he falls together with the last of them" : "he chooses a card as the last of them falls");
        CustomGameData game;
        game.floors = {{{Wave("BasicEnemy", 1)}}};
        PlayedCompany company(game);
        // Exactly the price of one revival, for ContinueCoin() below.
        DataManager::Instance()->SetCoin(GameOverUI::RevivalPrice);
        ASSERT_TRUE(company.Ride());
        company.Run(6);
        const auto end = std::make_unique<Damage>(company.Hero(), 10000.0f, DamageType::OutOfBounds);
        // Has to come before StrikeAll(), so that he is already down or choosing when the last
        // enemy falls.
        falls ? company.Hero().Health()->TakeDamage(*end) : Experience::Instance()->ReceivePromotion(true);
        company.StrikeAll();
        company.Run(3);
        EXPECT_FALSE(VictoryScreen::Instance()->HasWon()) << "two screens would lie on one another";
        if (falls)
            GameOverUI::Instance()->ContinueCoin();
        else
            EventSystem::Click(*company.Shown("No"));
        company.Run(2);
        EXPECT_TRUE(VictoryScreen::Instance()->HasWon());
    }
}

TEST(PlayedCompany, GoesOnForWhoIsLeftOfTwo) {
    CustomGameData game;
    game.floors.assign(2, {{Wave("BasicEnemy", 1)}});
    PlayedCompany company(game);
    GameProgressManager::Instance()->AddSecondPlayer(nullptr);
    engine::Scenes::Load("Company");
    company.Run(2);
    ASSERT_EQ(company.Heroes().size(), 2u);
    ASSERT_TRUE(company.Ride());
    company.Hero().Health()->TakeDamage(*std::make_unique<Damage>(company.Hero(), 10000.0f, DamageType::OutOfBounds));
    for (int floor = 1; floor <= 2; ++floor) {
        SCOPED_TRACE(floor);
        EXPECT_FALSE(company.Game().IsCurrentFloorComplete());
        for (int i = 0; i < 30 && !company.Game().IsCurrentFloorComplete(); ++i) {
            company.Run(0.5f);
            company.StrikeAll();
        }
        // No ride from floor 2, which is the top: the left side of the || is true there, so Ride()
        // isn't called.
        ASSERT_TRUE(floor == 2 || company.Ride());
    }
    EXPECT_TRUE(VictoryScreen::Instance()->HasWon());
    ASSERT_EQ(company.Heroes().size(), 2u) << "he came back with the ride";
    for (const Ref<Unit>& hero : company.Heroes()) {
        hero->Health()->TakeDamage(*std::make_unique<Damage>(*hero, 10000.0f, DamageType::Force));
        EXPECT_TRUE(hero->IsAlive()) << "nobody takes the victory from them";
    }
    for (const std::string& problem : company.problems) ADD_FAILURE() << problem;
}

TEST(PlayedCompany, SendsItsWavesAfterTheirPauses) {
    const CustomWaveData one = Wave("BasicEnemy", 1, SpawnLocationType::LeftWindow),
                         other = Wave("BasicEnemy", 1, SpawnLocationType::RightWindow);
    struct Case {
        const char* rule;
        std::vector<CustomWaveData> waves;
        int people;
        float after;  // seconds from the hero's arrival until all are there
    };
    // An arrival through a window takes about 3 seconds. A pause of 5 before the second one gives
    // 3 + 5 = 8. Pauses in a row don't add up: of 9 and 5 the 5 holds, which gives 8 again and not
    // 17. Unknown types and a count of 0 add neither people nor time.
    const Case cases[] = {
        {"without a pause they come together", {one, other}, 2, 3},
        {"a pause holds up whoever is behind it", {one, Wave("Wait", 5), other}, 2, 8},
        {"of two pauses the second counts", {one, Wave("Wait", 9), Wave("Wait", 5), other}, 2, 8},
        {"nobody comes for what means nobody", {Wave("Nobody", 3), Wave("BasicEnemy", 0), one}, 1, 3},
        {"only a pause is no work", {Wave("Wait", 60)}, 0, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        CustomGameData game;
        // The empty second floor keeps the tested one from being the top, so completing it isn't
        // yet the victory.
        game.floors = {{c.waves}, {}};
        PlayedCompany company(game);
        ASSERT_TRUE(company.Ride());
        float time = 0;
        // Measures in steps of a tenth when the last one shows up. Without people to wait for, the
        // loop doesn't run and the time stays 0; if somebody never comes, it ends near 12, which
        // is beyond 8 + 0.8 and fails.
        for (; time < 12 && company.Others() < c.people; time += 0.1f) company.Run(0.1f);
        EXPECT_NEAR(time, c.after, 0.8f);
        if (c.people > 0) continue;
        company.Run(0.2f);
        EXPECT_TRUE(company.Game().IsCurrentFloorComplete());
    }
}

// Each of its rooms has windows on both sides, and nothing stands in the way.
TEST(PlayedCompany, LetsPeopleInThroughAllWindows) {
    CustomGameData game;
    game.promotionType = CustomGamePromotionType::Floor;
    game.promotionsPerFloor = 0;
    game.floors.assign(6, {{Wave("BasicEnemy", 2, SpawnLocationType::LeftWindow), Wave("Wait", 3),
                            Wave("NinjaEnemy", 2, SpawnLocationType::RightWindow)}});
    PlayedCompany company(game);
    for (int floor = 1; floor <= 6; ++floor) {
        SCOPED_TRACE(company.Floor().Owner().GetName());
        ASSERT_TRUE(company.Ride());
        // He stands among four enemies for ten seconds without striking, and has to be alive for
        // the next ride.
        company.Hero().Health()->SetInvulnerable(1000);
        // Long enough for the second pair too, due at about 3 + 3 = 6 seconds; 2 + 2 then makes
        // the 4 below.
        company.Run(10);
        EXPECT_EQ(company.Others(), 4);
        for (const Unit* const enemy : UnitManager::Instance()->GetAllEnemiesOnFloor(&company.Hero(), false)) {
            // Within 8 of the middle they count as inside, and a z near 0 means they have reached
            // the plane on which Ride() places the heroes.
            EXPECT_LT(std::fabs(enemy->X()), 8);
            EXPECT_LT(std::fabs(enemy->Position().z), 1) << "still on his way in at " << enemy->X();
        }
        company.StrikeAll();
        company.Run(1);
        EXPECT_TRUE(company.Game().IsCurrentFloorComplete());
    }
}

TEST(PlayedCompany, EmploysEverybodyWhoCanBePicked) {
    CustomGameData game;
    game.promotionType = CustomGamePromotionType::Floor;
    game.promotionsPerFloor = 0;
    std::vector<std::string> staff;
    // Each type gets a floor of its own with one who comes by the elevator and one who waits
    // there, so staff[i] is met on floor i + 1.
    for (const char* const type :
         {"BasicEnemy", "AxeEnemy", "RangedEnemy", "MachineGunEnemy", "NinjaEnemy", "BigGuyEnemy", "FatEnemy",
          "EgoEnemy", "ManagerBoss", "JanitorBoss", "SecurityGuardBoss", "HugeSecurityGuardBoss", "SmallSwoleBoss",
          "FatBoss", "NinjaBoss", "HugeBoss"}) {
        staff.emplace_back(type);
        game.floors.push_back({{Wave(type, 1), Wave(type, 1, SpawnLocationType::WaitingOnFloor)}});
    }
    game.floors.emplace_back();
    PlayedCompany company(game);
    for (const std::string& type : staff) {
        SCOPED_TRACE(type);
        ASSERT_TRUE(company.Ride());
        company.Hero().Health()->SetInvulnerable(1000);
        company.Run(7);
        EXPECT_GE(company.Others(), 1);  // some shoot their colleague
        for (int i = 0; i < 30 && !company.Game().IsCurrentFloorComplete(); ++i) {
            company.StrikeAll();
            company.Run(0.5f);
        }
        EXPECT_TRUE(company.Game().IsCurrentFloorComplete());
    }
}

TEST(PlayedCompany, LeavesTheProfileAsItWas) {
    CustomGameData game;
    game.floors.resize(2);
    PlayedCompany company(game);
    EXPECT_EQ(DataManager::Instance()->CurrentLevel(), 0);
    ASSERT_TRUE(company.Ride());
    PlayerPromotion::overallPromotionLevel = OfficeArchitype::Jogger().promotionLevel;
    UnlockManager::Instance()->UnlockArchetypes();
    EXPECT_TRUE(OfficeArchitype::Jogger().IsUnlocked());
    DataManager::Instance()->SetMusic(1);
    const int coins = DataManager::Instance()->Coin();
    PassiveManager::Instance()->AddCoin(500);
    EXPECT_EQ(DataManager::Instance()->Coin(), coins + 500) << "they count while he is there";
    // Leaving for another scene is what ends the sandbox. The music setting changed inside is
    // kept; unlocks, promotion level, coins and current level go back to what they were.
    engine::Scenes::Load("Practice");
    company.Run(0.1f);
    EXPECT_EQ(DataManager::Instance()->Music(), 1) << "a setting is none of the company's business";
    EXPECT_FALSE(OfficeArchitype::Jogger().IsUnlocked());
    EXPECT_EQ(PlayerPromotion::overallPromotionLevel, 0);
    EXPECT_FALSE(GamePrefs::IsSandboxed());
    EXPECT_EQ(DataManager::Instance()->Coin(), coins);
    EXPECT_EQ(DataManager::Instance()->CurrentLevel(), 7);
    EXPECT_EQ(DataManager::Instance()->RecordLevel(), 0);
}

TEST(PlayedCompany, GivesItsHeroWhatHisHabitsPromise) {
    CustomGameData game;
    game.floors.resize(1);
    // The temporary company is gone at the end of this statement, folder included, before the
    // second one is built. It got a copy of the game, which has no passives yet, so this is the
    // health to compare with.
    const float usual = PlayedCompany(game).Hero().Health()->maxHealth;
    game.playerPassives = {"Dental Plan", "Company Gym"};
    PlayedCompany company(game);
    EXPECT_FLOAT_EQ(company.Hero().Health()->maxHealth, usual + 4 + 7);
    EXPECT_FLOAT_EQ(company.Hero().Health()->CurrentHealth(), usual + 4 + 7);
}

TEST(PlayedCompany, BeginsAnewForAllWhoHaveFallen) {
    for (const size_t players : {1u, 2u}) {
        SCOPED_TRACE(players);
        CustomGameData game;
        game.floors.resize(2);
        PlayedCompany company(game);
        if (players == 2) {
            GameProgressManager::Instance()->AddSecondPlayer(nullptr);
            engine::Scenes::Load("Company");
            company.Run(2);
        }
        ASSERT_TRUE(company.Ride());
        // Goes through a copy, because the manager's list may change while its heroes fall.
        for (const Ref<Unit>& hero : std::vector(company.Heroes()))
            hero->Health()->TakeDamage(*std::make_unique<Damage>(*hero, 10000.0f, DamageType::OutOfBounds));
        company.Run(12);
        ASSERT_TRUE(company.Shown("BT play again"));
        EventSystem::Click(*company.Shown("BT play again"));
        company.Run(2);
        // A new beginning loads the same file, returns to the lobby with as many heroes, runs at
        // normal speed and doesn't add the moves a second time.
        EXPECT_EQ(company.Game().LoadedGame().saveName, "paper & co");
        EXPECT_EQ(company.Hero().Floor(), 0);
        EXPECT_EQ(company.Heroes().size(), players);
        EXPECT_EQ(engine::Time::Scale(), 1);
        EXPECT_EQ(GameProgressManager::CurrentGameState()->playerList[0].movesList.size(), 2u);

        company.Tap(engine::Key::Escape);
        company.Run(0.5f);
        ASSERT_TRUE(company.Shown("Company"));
        EventSystem::Click(*company.Shown("Company"));
        company.Run(0.5f);
        EXPECT_EQ(engine::Scenes::Active()->Name(), "Company Editor");
    }
}

// He has renamed its file while he played it. In a lobby that led nowhere, the next fall would have ended his career.
TEST(PlayedCompany, LeadsBackToTheOthersWhenItIsGone) {
    CustomGameData game;
    game.floors.resize(1);
    PlayedCompany company(game);
    CustomGameManager::DeleteCustomGame("paper & co");
    // The scene finds no file under the name in saveToLoad, so it hands over to the editor and
    // ends the sandbox, which brings the saved level 7 back.
    engine::Scenes::Load("Company");
    company.Run(0.5f);
    EXPECT_EQ(engine::Scenes::Active()->Name(), "Company Editor");
    EXPECT_FALSE(GamePrefs::IsSandboxed());
    EXPECT_EQ(DataManager::Instance()->CurrentLevel(), 7);
}

// His file asks for more than there are places. Presents vanish after a while, and nobody knew that theirs were free.
TEST(PlayedCompany, GoesOnForWhoLeavesHisPromotions) {
    CustomGameData game;
    game.promotionType = CustomGamePromotionType::Floor;
    game.promotionsPerFloor = 5;
    game.floors.resize(2);
    PlayedCompany company(game);
    ASSERT_TRUE(company.Ride());
    // Five are owed but not all find a place at once. Each round gives presents 30 seconds to
    // vanish and then closes the open doors, so the rest can follow; four rounds, 120 seconds,
    // have to be enough.
    for (int i = 0; i < 4 && !company.Game().HasFinishedGivingPromotions(); ++i) {
        company.Run(30);
        Experience::Instance()->CloseActivePromotionDoors();
    }
    EXPECT_TRUE(company.Game().HasFinishedGivingPromotions());
}

TEST(PlayedCompany, PromotesByFloorsWhenItIsToldTo) {
    struct Case {
        const char* rule;
        CustomGamePromotionType type;
        float perFloor;
        int doors;
    };
    // Half a promotion per floor gives no door on the first floor, as the half is kept until it
    // makes a whole one. 1e30 is far beyond an int and has to be cut to 100.
    for (const Case& c : {Case{"by experience", CustomGamePromotionType::Experience, 1, 0},
                          Case{"a part of one is kept", CustomGamePromotionType::Floor, 0.5f, 0},
                          Case{"one a floor", CustomGamePromotionType::Floor, 1, 1},
                          Case{"never without end", CustomGamePromotionType::Floor, 1e30f, 100}}) {
        SCOPED_TRACE(c.rule);
        CustomGameData game;
        game.promotionType = c.type;
        game.promotionsPerFloor = c.perFloor;
        game.floors.resize(2);
        PlayedCompany company(game);
        const int before = PlayerPromotion::Instance()->promotionDoorLevel;
        ASSERT_TRUE(company.Ride());
        company.Run(2.5f);
        // One door is handed out within the 2.5 seconds; of 100, some still wait for a place.
        EXPECT_EQ(company.Game().HasFinishedGivingPromotions(), c.doors <= 1);
        EXPECT_EQ(PlayerPromotion::Instance()->promotionDoorLevel - before, c.doors);
        EXPECT_EQ(Experience::Instance()->AnyPromotionDoorsActive(), c.doors > 0);
    }
}
