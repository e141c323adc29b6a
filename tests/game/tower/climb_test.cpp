// A run through the real tower: people come and fall, the way up opens, the ride leads on, floors far below go.
#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <set>
#include <sstream>

#include "engine/assets/assets.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/window/screen.h"
#include "game/character/character_physics.h"
#include "game/character/player_input.h"
#include "game/combat/damage.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_list_object.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/ui/settings/graphics_quality.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"
#include "tests/game/tower/bearing.h"

using namespace engine;

namespace {

// Nobody can hurt him, and whoever comes near has a heart attack after a while.
class Climber : public tests::Played {
public:
    using Played::Played;

    static game::LevelGenerator& Tower() { return *game::LevelGenerator::Instance(); }
    int Level() { return game::DataManager::Instance()->CurrentLevel(); }
    int FloorsStanding() {
        int count = 0;
        for (const Ref<game::FloorHolder>& floor : Tower().Floors()) count += floor ? 1 : 0;
        return count;
    }

    // What he does on each floor before people fall by themselves.
    std::function<void(int storey)> onFloor = [this](int) {
        for (float t = 0; t < static_cast<float>(tests::Asked("FIGHT", 0)); t += FrameTime) FightUnhurt();
    };
    std::function<void()> onWatch = [] {};  // after each frame
    void FightUnhurt() {
        if (Time::Scale() < 0.1f) return Answer();
        Hero().Health()->ReceiveHealing(Hero().Health()->maxHealth);
        if (game::Experience::HasInstance()) game::Experience::Instance()->CloseActivePromotionDoors();
        FightOn();
        Watch();
    }

    void AnswerScreens() {
        for (int i = 0; i < 100 && Time::Scale() < 0.1f; ++i) Answer();
    }
    // Two players choose their cards with their keys.
    void Answer() {
        if (!game::PauseMenuContoller::IsOpen() || !game::PauseMenuContoller::SeveralPlay()) return AnswerScreen();
        for (const Key key : {Key::D, Key::RightArrow, Key::Space, Key::I}) {
            Tap(key);
            Run(0.2f);
        }
    }
    static void TellWho(const char* when) {
        std::printf("%s\n", when);
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive()) continue;
            const Ref<game::CharacterMovementState>& state = unit->Movement()->CurrentMovementState();
            std::printf("  %s (%.1f, %.1f) %s\n", unit->Owner().GetName().c_str(), unit->X(), unit->Position().y,
                        state ? state->prefab->GetName().c_str() : "");
        }
    }

    // Through the floors of the level and into the elevator. False when it does not open within two minutes.
    bool ClimbLevel() {
        const int level = Level();
        for (int storey = 3 * level; storey < 3 * level + 3; ++storey) {
            GoTo(storey, 0);
            onFloor(storey);
            if (!Tower().GetFloor(storey)) return IsStuck(storey);
            const game::FloorHolder& floor = *Tower().GetFloor(storey);  // another one when the run began anew
            for (float t = 0; t < 120 && !IsClear(floor); t += 0.5f) StrikeDown(storey);
            if (!IsClear(floor)) return IsStuck(storey);
        }
        game::Elevator& up = *Tower().GetFloor(3 * level + 2)->Elevator();
        for (float t = 0; t < 120 && Level() == level; t += 0.5f) {
            if (t == 60) FetchStragglers(3 * level);
            if (game::Experience::HasInstance()) game::Experience::Instance()->CloseActivePromotionDoors();
            StrikeDown(3 * level + 2);
            if (std::fabs(Hero().Position().x - up.Owner().Position().x) > 0.8f)
                GoTo(3 * level + 2, up.Owner().Position().x);
            if (game::ElevatorEnterTrigger* const way = up.GetComponentInChildren<game::ElevatorEnterTrigger>())
                way->EnterElevatorNow();
        }
        if (Level() != level + 1) return IsStuck(3 * level + 2);
        for (float t = 0; t < 4; t += 0.5f) {
            AnswerScreens();
            RunUnhurt(0.5f);
        }
        return true;
    }

    void RunUnhurt(float seconds) {
        for (float t = 0; t < seconds - FrameTime / 2; t += FrameTime) {
            Hero().Health()->ReceiveHealing(Hero().Health()->maxHealth);
            Frame();
            Watch();
        }
    }

private:
    std::map<std::string, float> _lost;  // for how long

    bool IsStuck(int storey) {
        const game::FloorHolder* const floor = Tower().GetFloor(storey);  // none when the run has ended meanwhile
        std::string report = "stuck on floor " + std::to_string(storey) + " " +
                             (floor ? floor->Owner().GetName() : "") + ", time " + std::to_string(Time::Scale());
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit && unit->IsAlive())
                report += "; " + unit->Owner().GetName() + " at " + std::to_string(unit->X()) + " " +
                          std::to_string(unit->Position().y);
        problems.push_back(report);
        ADD_FAILURE() << report;
        return false;
    }
    // Who has left the tower can't be fought, and would keep the way up shut.
    void Watch() {
        onWatch();
        std::map<std::string, float> lost;
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive() || !unit->Movement()->IsEnabled()) continue;  // window cleaners wait outside
            const Vec3 at = unit->Position();
            const game::FloorHolder* const floor = Tower().GetFloor(unit->Floor());
            if (std::fabs(at.x) < 8 && std::fabs(at.z) < 6 && floor && at.y > floor->Base() - 0.5f) continue;
            std::string who = unit->Owner().GetName() + " " + std::to_string(reinterpret_cast<uintptr_t>(unit.Get()));
            const float before = _lost.contains(who) ? _lost[who] : 0;
            if (before < 3 && before + FrameTime >= 3)
                problems.push_back("lost: " + who + " at " + std::to_string(at.x) + " " + std::to_string(at.y) + " " +
                                   std::to_string(at.z) + " floor " + std::to_string(unit->Floor()));
            lost[who] = before + FrameTime;
        }
        _lost = std::move(lost);
    }
    void GoTo(int storey, float x) {
        for (const Key key : {Key::A, Key::D, Key::W, Key::S, Key::Space}) Hold(key, false);
        for (const Ref<game::Unit>& player : game::PlayerManager::Instance()->players)
            player->Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 4 * static_cast<float>(storey) + 1, 0});
        RunUnhurt(0.5f);
    }
    static bool IsClear(const game::FloorHolder& floor) {
        return floor.HaveAllDelayedEnemiesSpawned() && game::UnitManager::Instance()->NumberOfOthersOnFloor(
                                                           floor.FloorNumber(), 1, game::FactionType::Hero) == 0;
    }
    // Some never came up to him. The way up waits for them.
    void FetchStragglers(int lowest) {
        for (int storey = lowest; storey < lowest + 3; ++storey) {
            if (IsClear(*Tower().GetFloor(storey))) continue;
            TellWho("stragglers");
            for (int i = 0; i < 20 && !IsClear(*Tower().GetFloor(storey)); ++i) StrikeDown(storey);
        }
    }
    void StrikeDown(int storey) {
        AnswerScreens();
        if (Hero().Floor() != storey) GoTo(storey, 0);  // he has fallen, or climbed on
        for (game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            game::Damage blow(Hero(), 10000, game::DamageType::Force);
            blow.damagePoint = enemy->Position();
            enemy->Health()->TakeDamage(blow);
        }
        RunUnhurt(0.5f);
    }
};

}  // namespace

// A profile that has been played with: nobody asks him for his moves, or for stars.
static void HaveClimbed(int chapter, int levels) {
    game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);
    game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
    game::GamePrefs::SetInt(game::SavedKeys::roll, 1);
    game::GamePrefs::SetInt(game::SavedKeys::rate, 5);
    game::GamePrefs::SetInt(game::SavedKeys::currentChap, chapter);
    game::GamePrefs::SetInt(game::SavedKeys::currentLevel[chapter], levels);
    game::GamePrefs::SetInt(game::SavedKeys::difficulty, tests::Asked("SALARY", 0));
    if (tests::IsAsked("QUALITY")) game::GraphicsQuality::SetSetting(tests::Asked("QUALITY", 0));
}

// One room for the second floor of a level, until this goes: the next program in the process has the same assets.
class SecondFloor {
public:
    void Make(const std::string& room, int level = 0) {
        _floor = &Assets::Get<game::FloorInfo>("Floor " + std::to_string(3 * level + 2));
        for (game::Templates* const rooms : Lists()) {
            _before.push_back(*rooms);
            rooms->assign(6, &Assets::Get<Template>(room));
        }
    }
    ~SecondFloor() {
        for (size_t i = 0; i < _before.size(); ++i) *Lists()[i] = _before[i];
    }

private:
    std::array<game::Templates*, 4> Lists() const {
        return {&_floor->floorPrefabs, &_floor->floorPrefabsEscape, &_floor->floorPrefabsChap3,
                &_floor->floorPrefabsChap4};
    }
    game::FloorInfo* _floor = nullptr;
    std::vector<game::Templates> _before;
};

// LEVELS=35 climbs a whole chapter; CHAPTER (0 to 3), SEED and FROM (a level) choose which, and how; SALARY (0 to 2)
// how hard it is. With FIGHT=10 he fights for 10 seconds on each floor before people fall by themselves; BEARING=1
// tells how people stand there. DRAWN=1 also draws it, hidden, at the graphics level QUALITY (0 to 2).
TEST(Climb, LevelByLevelUpTheTower) {
    const int from = tests::Asked("FROM", 0), levels = tests::Asked("LEVELS", 3);
    const bool isDrawn = tests::IsAsked("DRAWN");
    Climber game("BuildingScene", {.headless = !isDrawn, .screenshot = isDrawn ? "hidden" : ""},
                 tests::Asked("SEED", 5), [=] { HaveClimbed(tests::Asked("CHAPTER", 0), from); });
    if (isDrawn) Screen::SetSize({1280, 720});
    game.Run(3);
    tests::Bearing bearing;
    if (tests::IsAsked("BEARING"))
        game.onWatch = [&] {
            const int floor = game.Hero().Floor();
            bearing.Note(game.Hero(),
                         std::to_string(floor) + " " + Climber::Tower().GetFloor(floor)->Owner().GetName());
        };
    for (int level = from; level < levels; ++level) {
        SCOPED_TRACE("level " + std::to_string(level));
        EXPECT_LE(game.FloorsStanding(), 7);
        ASSERT_TRUE(game.ClimbLevel());
        if (level + 1 < game::DataManager::Instance()->CountFloor) {
            EXPECT_EQ(game.Hero().Floor(), 3 * (level + 1));
        }
        // He left a door behind, or stood in somebody's way out of an elevator: the game says so and goes on.
        std::erase_if(game.problems, [](const std::string& text) {
            return text.starts_with("Promotion door inaccessible") || text.starts_with("How did this take this long?");
        });
        EXPECT_EQ(game.problems, std::vector<std::string>());
        game.problems.clear();
    }
    if (tests::IsAsked("BEARING")) bearing.Tell();
}

// Some stood there on stiff legs for good, and the way up stayed shut for them.
TEST(Climb, WhoWaitsUpstairsComesDown) {
    for (const int seed : {2, 3}) {
        SCOPED_TRACE(seed);
        tests::Played game("BuildingScene", {.headless = true}, seed);
        const auto fight = [&](float seconds) {
            for (float t = 0; t < seconds; t += Climber::FrameTime) {
                game.FightOn();
                game.KeepHeroAlive();
            }
        };
        fight(12);
        std::map<const game::Unit*, float> places;
        for (const game::Unit* const unit :
             game::UnitManager::Instance()->GetAllEnemiesOnFloor(1, game::FactionType::Hero, false))
            places[unit] = unit->X();
        fight(4);
        for (const game::Unit* const unit :
             game::UnitManager::Instance()->GetAllEnemiesOnFloor(1, game::FactionType::Hero, false))
            if (places.contains(unit) && !unit->IsBusyWorking()) {
                EXPECT_GT(std::fabs(unit->X() - places[unit]), 0.1f);
            }
    }
}

// To the other side and back, and up the ladder, past whatever stands there. ROOMS=1 tries every room of the tower.
TEST(Climb, EnemiesGetThroughTheRoom) {
    std::set<std::string> rooms{"Office Meeting Room"};
    if (tests::IsAsked("ROOMS")) {
        tests::Played game("Practice");
        for (const game::FloorInfo* const floor : Assets::All<game::FloorInfo>())
            for (const game::Templates* const some : {&floor->floorPrefabs, &floor->floorPrefabsEscape,
                                                      &floor->floorPrefabsChap3, &floor->floorPrefabsChap4})
                for (const Ref<Template>& room : *some) rooms.insert(room->Name());
    }
    const struct {
        const char* way;
        float from, to;
        int storeys;
    } ways[] = {{"left", 6.4f, -6.4f, 0}, {"right", -6, 6.4f, 0}, {"up", 5, -2, 1}};
    for (const std::string& room : rooms)
        for (const auto& [way, from, to, storeys] : ways) {
            SCOPED_TRACE(room + " " + way);
            SecondFloor second;
            Climber game("BuildingScene", {.headless = true}, 5, [&] {
                HaveClimbed(0, 0);
                second.Make(room);
            });
            game.Run(3);
            for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
                if (unit != &game.Hero()) Destroy(&unit->Owner());
            game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(
                {to, 4.9f + 4 * static_cast<float>(storeys), 0});
            game.Frame();
            game::Unit& enemy = *Assets::Get<Template>("BasicEnemy")
                                     .Copy(Placement{.position = {from, 4, 0}})
                                     .GetComponent<game::Unit>();
            float seconds = 0;
            for (; seconds < 14 && Distance(enemy.Position(), game.Hero().Position()) > 2; seconds += 0.1f)
                game.RunUnhurt(0.1f);
            EXPECT_LT(seconds, 12) << "he came to " << enemy.X() << " " << enemy.Position().y << ", the hero stands at "
                                   << game.Hero().X() << " " << game.Hero().Position().y;
            if (tests::IsAsked("ROOMS")) std::printf("%s %s %.1f\n", room.c_str(), way, seconds);
        }
}

// The second one dies on the way: the first rides alone, and finds him at the next elevator.
TEST(Climb, TwoPlayersRideTogether) {
    Climber game("BuildingScene");
    game.Run(0.5f);
    game::GameProgressManager::Instance()->AddSecondPlayer(&game::OfficeArchitype::TheTemp());
    Scenes::Load("BuildingScene");
    game.Run(2);  // before anybody pushes them together
    const auto& players = game::PlayerManager::Instance()->players;
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(players[1]->PlayerInput()->_playerNumber, 1);
    EXPECT_GT(std::fabs(players[1]->X() - players[0]->X()), 0.2f) << "not within one another";
    EXPECT_GT(players[1]->Movement()->MoveList()->MovesCount(), 0);

    game::Damage blow(game.Hero(), 10000, game::DamageType::Force);
    blow.damagePoint = players[1]->Position();
    players[1]->Health()->TakeDamage(blow);
    game.Run(0.1f);
    ASSERT_EQ(players.size(), 1u);
    ASSERT_TRUE(game.ClimbLevel());
    ASSERT_EQ(players.size(), 2u);
    EXPECT_TRUE(players[1]->IsAlive());
    EXPECT_EQ(players[1]->PlayerInput()->_playerNumber, 1);
    EXPECT_EQ(players[1]->Floor(), 3);
    ASSERT_TRUE(game.ClimbLevel());
    ASSERT_EQ(players.size(), 2u);
    EXPECT_EQ(players[0]->Floor(), 6);
    EXPECT_EQ(players[1]->Floor(), 6) << "they ride together";
    std::erase(game.problems, "There is no health bar for player 1");  // the scene's screens are for one
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

// Pictures of every floor, to look at: FILM=/tmp/film CHAPTER=1 FROM=4 LEVELS=6 build/play/test_game_fight
// --gtest_filter=Climb.Film. SHOTS is how many a floor, EVERY the hundredths of a second between two, STILL=1 lets him
// only stand there, RIDES=1 shows the ways from level to level in place of the fights. ROOM=Squat makes the second
// floor that room, and films only it. MOVES="Hammer,Minigun" is all that he can do.
TEST(Climb, Film) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    std::filesystem::create_directories(folder);
    const int from = tests::Asked("FROM", 0);
    const std::string room = tests::Asked("ROOM");
    SecondFloor second;
    Climber game("BuildingScene", {.screenshot = "hidden"}, tests::Asked("SEED", 5), [&, from] {
        HaveClimbed(tests::Asked("CHAPTER", 0), from);
        if (!room.empty()) second.Make(room, from);
    });
    Screen::SetSize({tests::Asked("WIDTH", 960), tests::Asked("HEIGHT", 540)});
    if (tests::Asked("PLAYERS", 1) == 2) {
        game.Run(0.5f);
        game::GameProgressManager::Instance()->AddSecondPlayer(&game::OfficeArchitype::TheTemp());
        Scenes::Load("BuildingScene");
        game.Run(0.1f);
    }
    const auto eye = [] { return game::CameraManager::Instance()->MainCamera(); };
    const int frames = tests::Asked("EVERY", 50) * 60 / 100;
    game.onFloor = [&](int storey) {
        if (!room.empty() && storey != 3 * from + 1) return;
        for (int shot = 0; shot < tests::Asked("SHOTS", 12); ++shot) {
            for (int i = 0; i < frames; ++i) {
                eye()->SetEnabled(i >= frames - 20);  // what nobody looks at is not drawn, but light takes a moment
                tests::Asked("STILL", 0) ? game.RunUnhurt(Climber::FrameTime) : game.FightUnhurt();
            }
            char number[32];
            std::snprintf(number, sizeof number, "/%03d-%02d ", storey, shot);
            const std::string name = number + Climber::Tower().GetFloor(storey)->Owner().GetName();
            Graphics::SaveCapture(folder + name + ".png");
            if (tests::Asked("WHO", 0)) {
                const Vec3 hero = eye()->WorldToScreen(game.Hero().Position());
                std::printf("hero at %.0f %.0f on ", hero.x, static_cast<float>(Screen::Size().y) - hero.y);
                game.TellWho(name.c_str());
            }
        }
        eye()->SetEnabled(false);
    };
    int shots = 0;
    if (tests::Asked("RIDES", 0)) {
        game.onFloor = [&](int storey) { eye()->SetEnabled(storey % 3 == 2); };
        game.onWatch = [&] {
            if (eye()->IsEnabled() && Time::Frame() % frames == 0)
                Graphics::SaveCapture(folder + std::string("/ride ") + std::to_string(1000 + shots++) + ".png");
        };
    }
    eye()->SetEnabled(false);
    game.Run(3);
    if (std::istringstream wanted(tests::Asked("MOVES")); !wanted.str().empty()) {
        auto& list = *game.Hero().Movement()->MoveList();
        while (list.MovesCount() > 0) list.RemoveMoveAt(0);
        for (std::string move; std::getline(wanted, move, ',');)
            list.AddMove(Assets::Get<game::CharacterMovementState>(move));
    }
    for (int level = from; level < tests::Asked("LEVELS", 1); ++level) ASSERT_TRUE(game.ClimbLevel());
}
