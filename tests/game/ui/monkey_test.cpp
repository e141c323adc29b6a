// Somebody who presses whatever he sees, in the menu and in the tower, and fights in between. Whatever he does, the
// game goes on: no error, and never a screen that nothing leads out of.
//     MONKEY=600 MONKEY_SEED=7 build/play/test_game_fight --gtest_filter=Monkey.*      so many seconds
//     MONKEY_PLAYERS=2 ...                                                             two at one keyboard
//     MONKEY_CHAPTER=3 ...                                                             in the fourth chapter
//     MONKEY_SCENE="Company Editor" ...                                                where he begins, and goes
//     instead of to the menu
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/ui/input_field.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"
#include "tests/asked.h"
#include "tests/game/app/pictures.h"
#include "tests/game/coop/game/two_games.h"
#include "tests/game/customgame/own_folder.h"

using namespace engine;

namespace {

// The hands of the second player, and of the first where each chooses with a cursor of his own.
void Fidget(tests::Played& game) {
    const auto press = [&](std::initializer_list<Key> keys) {
        for (const Key key : keys)
            if (Random::Range(0, 12) == 0) game.Hold(key, Random::Range(0, 3) == 0);
    };
    press({Key::LeftArrow, Key::RightArrow, Key::UpArrow, Key::DownArrow, Key::I, Key::O, Key::Return});
    if (game::PauseMenuContoller::IsOpen()) press({Key::A, Key::D, Key::W, Key::S, Key::Space, Key::E});
}

// Where nobody fights. Most ways out lie to the right.
void Wander(tests::Played& game) {
    for (const Key key : {Key::A, Key::W, Key::S, Key::Space, Key::X})
        if (Random::Range(0, 30) == 0) game.Hold(key, Random::Range(0, 4) == 0);
    if (Random::Range(0, 30) == 0) game.Hold(Key::D, Random::Range(0, 4) > 0);
    game.Frame();
}

void WriteIntoFields() {
    static const std::vector<std::string> words = {"a", "Monkey", " & ", "../", "\u00e9", "7", "<b>", "\""};
    for (InputField* const field : Scenes::FindAll<InputField>())
        if (field->IsEditing())
            Input::FeedText(words[static_cast<size_t>(Random::Range(0, static_cast<int>(words.size())))]);
}

// One that he can play, change and close.
void FoundCompany() {
    game::CustomGameData company;
    company.saveName = "bananas";
    company.playerMoves = {"Punch", "Kick"};
    company.floors = {{{{"BasicEnemy", 2, game::SpawnLocationType::Random}}},
                      {{{"FatEnemy", 1, game::SpawnLocationType::Elevator}}}};
    game::CustomGameManager::SaveCustomGameData(company);
}

class Monkey {
public:
    explicit Monkey(tests::Played& game, std::string home = "Boot") : _game(game), _home(std::move(home)) {}

    // Returns how many seconds of play that took.
    float Act() {
        const float pause = Random::Range(0.05f, 1.5f);
        Press();
        Meddle();
        Wait(pause);
        Judge(pause);
        if (tests::IsAsked("MONKEY") && _played >= _told) {
            std::printf("after %.0f seconds in chapter %d: %ld MB\n", _played,
                        game::GamePrefs::GetInt(game::SavedKeys::currentChap, 0), ResidentMegabytes());
            _told += 300;
        }
        _played += pause;
        return pause;
    }

private:
    static long ResidentMegabytes() {
        long all = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> all >> resident;
        return resident * ::sysconf(_SC_PAGESIZE) >> 20;
    }

    void Press() {
        std::vector<SceneObject*> buttons = tests::WithinReach<Button>();
        if (Time::Scale() > 0 && Random::Range(0, 20) > 0)  // or he would hardly play, and two never for long
            std::erase_if(buttons, [](const SceneObject* button) {
                const std::string& name = button->GetName();
                return name == "Pause" ||
                       (game::P2PMode::Active && (name == "Main Menu" || name == "bt home" || name == "Menu"));
            });
        if (Random::Range(0, 3) > 0) {  // where there is no button he taps into the blue
            const SceneObject* const target =
                buttons.empty() ? nullptr
                                : buttons[static_cast<size_t>(Random::Range(0, static_cast<int>(buttons.size())))];
            std::string path;
            for (const SceneObject* o = target; o; o = o->Parent()) path = o->GetName() + "/" + path;
            _last.push_back(Scenes::Active()->Name() + ": " + path);
            if (tests::IsAsked("MONKEY")) std::printf("press %s\n", _last.back().c_str());
            if (_last.size() > 12) _last.erase(_last.begin());
            Input::FeedMouse(target ? tests::MiddleOf(*target)
                                    : Vec2(Random::Range(0.0f, 1280.0f), Random::Range(0.0f, 720.0f)));
            _game.Frame();
            Input::FeedMouseButton(0, true);
            _game.Frame();
            Input::FeedMouseButton(0, false);
            _game.Frame();
        }
        if (Random::Range(0, 12) == 0) {
            const std::array keys{Key::Escape, Key::Return, Key::Tab, Key::E, Key::X, Key::DownArrow, Key::RightArrow};
            const Key key = keys[static_cast<size_t>(Random::Range(0, std::ssize(keys)))];
            _last.push_back("key " + std::to_string(static_cast<int>(key)));
            _game.Tap(key);
        }
        WriteIntoFields();
        if (_home != "Boot" && Scenes::Active()->Name().starts_with("MenuScene")) Scenes::Load(_home);
    }

    static bool IsPair() {  // at one keyboard: he may have chosen so himself
        return !game::P2PMode::Active && game::PauseMenuContoller::SeveralPlay();
    }
    static game::Unit* Hero() { return tests::Played::IsRun() ? game::UnitManager::FindHero() : nullptr; }

    void Meddle() {  // what takes long to come about by fighting
        game::Unit* const hero = Hero();
        if (!hero || !hero->IsAlive() || Time::Scale() < 0.5f) return;  // one screen at a time
        if (Random::Range(0, 8) == 0) {
            game::PlayerPromotion::Instance()->promotionLevel = Random::Range(0, 30);
            game::Experience::Instance()->ReceivePromotion(true);
        } else if (Random::Range(0, game::P2PMode::Active ? 60 : 12) == 0) {  // the run of two ends when both lie
            game::Damage blow(*hero, 10000, game::DamageType::Force);
            blow.damagePoint = hero->Position();
            hero->Health()->TakeDamage(blow);
        }
    }

    void Wait(float seconds) {
        for (float t = 0; t < seconds; t += tests::Played::FrameTime) {
            if (IsPair()) Fidget(_game);
            const bool isChoosing = IsPair() && game::PauseMenuContoller::IsOpen();
            if (Hero() && !isChoosing)
                _game.FightOn();
            else if (!tests::Played::IsRun())
                Wander(_game);
            else
                _game.Frame();
        }
    }

    void Judge(float seconds) {
        _waiting = Time::Scale() < 0.05f || (IsPair() && game::PauseMenuContoller::IsOpen()) ? _waiting + seconds : 0;
        _still = Time::Scale() < 0.05f && tests::WithinReach<Button>().empty() ? _still + seconds : 0;
        std::string story;
        for (const std::string& press : _last) story += "\n  " + press;
        EXPECT_LT(_still, 12) << "stuck after" << story;
        EXPECT_LT(_waiting, 180) << "nothing he presses lets the game go on after" << story;
        for (const std::string& problem : _game.TakeProblems()) ADD_FAILURE() << problem << story;
    }

    tests::Played& _game;
    const std::string _home;
    std::vector<std::string> _last;
    float _played = 0, _told = 0;
    float _still = 0;    // seconds with slow time and nothing to press
    float _waiting = 0;  // seconds that the game has waited for him
};

}  // namespace

TEST(Monkey, NeverGetsStuck) {
    const std::string home = tests::Asked("MONKEY_SCENE", "Boot");
    const OwnFolder files;
    tests::Played game(home, {.headless = true}, tests::Asked("MONKEY_SEED", 5), [] {
        FoundCompany();
        if (!tests::IsAsked("MONKEY_CHAPTER")) return;  // his first start
        game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);
        game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
        game::GamePrefs::SetInt(game::SavedKeys::currentChap, tests::Asked("MONKEY_CHAPTER", 0));
    });
    game.Frame();
    game::GamePrefs::SetInt(game::SavedKeys::unlockedCustomGame, 1);  // he has beaten many bosses
    const bool isPair = tests::Asked("MONKEY_PLAYERS", 1) > 1;
    if (isPair) game.Run(4);
    Monkey monkey(game, home);
    for (float t = 0; t < tests::Asked("MONKEY", 20.0f) && !HasFailure(); t += monkey.Act()) {
        const bool isInMenu = Scenes::Active()->Name().starts_with("MenuScene");
        if (!isPair || (t > 0 && (!isInMenu || Random::Range(0, 30) > 0))) continue;
        if (game::GameProgressManager::CurrentGameState()->NumPlayers() < 2)
            game::GameProgressManager::Instance()->AddSecondPlayer(nullptr);
        Scenes::Load("BuildingScene");
    }
}

// One at each of two devices. When either leaves the run, or it ends, they begin another.
TEST(Monkey, NeverGetsStuckWithAnother) {
    const float seconds = tests::Asked("MONKEY", 20.0f);
    int seed = 1000 * tests::Asked("MONKEY_SEED", 5);
    for (float played = 0; played < seconds && !HasFailure(); seed += 2) {
        SCOPED_TRACE(seed);
        const auto play = [&](tests::PlayedTogether& game) {
            Random::Seed(seed + (game::P2PMode::IsHost ? 0 : 1));
            Monkey monkey(game);
            while (game::P2PMode::Active && played < seconds && !HasFailure()) played += monkey.Act();
        };
        tests::PlayTwoGames(play, play, {.delayFrames = 6, .lateShare = 0.05f});
    }
}
