// How far people get who play well, badly and not at all: a table to balance the tower by. Each has one life and takes
// whatever a promotion offers.
//     LIVES=15 build/play/test_game_fight --gtest_filter=Balance.*
//     PLAYER=Watches SEED=1                only one of the three, from that seed on
//     MINUTES=10                           who lives longer goes home
//     CHAPTER=1                            in prison, 2 in the slum, 3 in the white house
//     TOWERS=1 PLAN=11                     he has finished one, so they hit harder, and owns so many cards of the plan
//     LEVEL=33                             he has got so far already: that many times three floors
//     WORKER="Beef Cake"                   his career began as that one
//     GOAL=40                              and so does who gets that high
//     UPTO=30                              he is healed in time and climbs that high
//     DIARY=1                              a line for each new floor and each time that his health changes
// And how one of them grows who keeps his profile, takes what waits at home and spends it on the cheapest thing:
//     RUNS=40 build/play/test_game_fight --gtest_filter=Balance.RunAfterRun
//     PLAYER=Clumsy SEED=1 MINUTES=10      who plays; who lives longer goes home, and on from there the next time
//     COMEBACKS=1 VIDEOS=1                 how often a run he gets up again; whether his coins are multiplied
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/combat/damage_data.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/enemy_spawner.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/asked.h"
#include "tests/game/app/way_up.h"
#include "tests/game/meta/at_home.h"

using namespace engine;

namespace {

enum class Skill { Hammers, Clumsy, Watches };

class Career : public tests::Played {
public:
    Career(Skill skill, int seed)
        : Played("BuildingScene", {.headless = true}, seed, GoToChapter), _skill(skill) {  // with four moves
        if (const int cards = tests::Asked("PLAN", 0)) OwnCards(static_cast<size_t>(cards));
        Run(3);
        if (tests::IsAsked("DIARY")) NoteFloor();
    }

    std::string killer = "nobody";
    int floor = 1;  // the highest, as it is written on the wall
    float seconds = 0, firstPromotion = 0;
    int goal = tests::Asked("GOAL", 1000);

    bool HasEnough() const { return seconds >= 60 * static_cast<float>(tests::Asked("MINUTES", 10)); }
    void Live() {
        Press({});  // what he still held when the last scene ended
        while (!HasEnough()) {
            if (Time::Scale() < 0.1f) {
                AnswerScreen();
                continue;
            }
            const Ref<game::Unit> hero = game::UnitManager::FindHero();
            if (!hero || !hero->IsAlive()) return;
            const float before = hero->Health()->CurrentHealth();
            const std::string striker = WhoStrikes();
            const std::string held = Plays(*hero);
            const float heldFor = hero->Movement()->CurrentMovementStateTimer();
            Act();
            seconds += FrameTime;
            if (!hero) return;  // the scene has changed
            if (hero->Floor() + 1 > floor) {
                floor = hero->Floor() + 1;
                if (tests::IsAsked("DIARY")) NoteFloor();
            }
            if (firstPromotion == 0 && game::PlayerPromotion::Instance()->promotionLevel > 0) firstPromotion = seconds;
            if (hero->Health()->CurrentHealth() < before) killer = striker;
            if (tests::IsAsked("DIARY") && hero->Health()->CurrentHealth() != before) Note(before, held, heldFor);
            if (const int last = tests::Asked("UPTO", 0)) {
                KeepHeroAlive();
                if (floor > last) return;
            }
            if (floor >= goal) break;
        }
        killer = "nobody";
    }

    void StandAloneOnThirdFloor() {
        Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0, 9, 0});
        Run(1);  // people come when he does
        for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
            if (unit != &Hero()) Destroy(&unit->Owner());
    }

private:
    void OwnCards(size_t count) {
        Run(0.1f);
        game::DataManager& profile = *game::DataManager::Instance();
        for (size_t i = 0; i < count; ++i) profile.listPassive.at(i).SetStatus(0);
        profile.SetupPassive();
        Scenes::Load("BuildingScene");
        Frame();
    }
    static void GoToChapter() {
        const int chapter = tests::Asked("CHAPTER", 0);
        const int level = tests::Asked("LEVEL", 0);
        const int towers = tests::Asked("TOWERS", 0);
        if (chapter + level + towers == 0 && !tests::IsAsked("WORKER")) return;  // it is his first day
        using game::GamePrefs;
        namespace SavedKeys = game::SavedKeys;
        GamePrefs::SetInt(SavedKeys::keyGame, 0);
        GamePrefs::SetInt(SavedKeys::updateVersion, 1);
        GamePrefs::SetInt(SavedKeys::currentChap, chapter);
        GamePrefs::SetInt(SavedKeys::currentLevel[chapter], level);
        GamePrefs::SetInt(SavedKeys::difficult, towers);
        if (!tests::IsAsked("WORKER")) return;
        GamePrefs::SetString(std::string(SavedKeys::careerWorker) + "0", tests::Asked("WORKER"));
        GamePrefs::SetInt(SavedKeys::skipFightOrRollFirstRun, 1);  // or he would roll his moves away
    }
    static std::string Plays(const game::Unit& unit) {
        const Ref<game::CharacterMovementState>& state = unit.Movement()->CurrentMovementState();
        if (!state) return "nothing";
        // An asset that was removed leaves its copies.
        return state->prefab ? state->prefab->GetName() : state->GetName();
    }
    static bool Strikes(const game::Unit& unit) {
        const Ref<game::CharacterMovementState>& state = unit.Movement()->CurrentMovementState();
        return state && state->damageData && !state->canInterrupt;
    }
    std::string WhoStrikes() {
        const game::Unit* striker = nullptr;
        for (const game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false))
            if (Strikes(*enemy) && (!striker || Distance(*enemy) < Distance(*striker))) striker = enemy;
        if (!striker) return "something";
        return striker->Owner().GetName() + ", " + Plays(*striker);
    }
    // What he has come with.
    void NoteFloor() {
        const game::FloorHolder* const room = game::LevelGenerator::Instance()->GetFloor(Hero().Floor());
        std::printf("diary reaches %d, %s, second %.0f health %.1f of %.0f knocked out %d promoted %d moves", floor,
                    room ? room->Owner().GetName().c_str() : "the street", seconds, Hero().Health()->CurrentHealth(),
                    Hero().Health()->maxHealth, game::DataManager::Instance()->EnemiesKilled(),
                    game::PlayerPromotion::Instance()->promotionLevel);
        for (const Ref<game::MoveObject>& move : game::MoveManager::Instance()->GetMoveList(0)->moves)
            std::printf(" [%s]", move->characterMovementState->Name().c_str());
        for (const auto& [player, cards] : game::PassiveManager::Instance()->activePassiveDictionary)
            for (const Ref<game::PassiveCards>& card : cards) std::printf(" (%s)", card->Name().c_str());
        std::printf("\n");
    }
    // What has just changed his health: whose blow, since when and from how far, what held him, how many were near.
    void Note(float before, const std::string& held, float heldFor) {
        const game::Unit* striker = nullptr;
        int here = 0, near = 0;
        for (const game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            ++here;
            near += Distance(*enemy) < 2;
            if (Strikes(*enemy) && (!striker || Distance(*enemy) < Distance(*striker))) striker = enemy;
        }
        std::printf(
            "diary floor %d health %.1f to %.1f second %.1f blow %s since %.2f from %.1f holds %s since %.2f "
            "x %.1f here %d near %d\n",
            Hero().Floor() + 1, before, Hero().Health()->CurrentHealth(), seconds, killer.c_str(),
            striker ? striker->Movement()->CurrentMovementStateTimer() : 0, striker ? striker->X() - Hero().X() : 0,
            held.c_str(), heldFor, Hero().X(), here, near);
    }
    float Distance(const game::Unit& unit) { return std::fabs(unit.X() - Hero().X()); }

    void Act() {
        const game::Unit* const enemy = game::UnitManager::Instance()->FindNearestEnemyUnit(Hero(), 0, Hero().Floor());
        if (!enemy || Hero().Movement()->IsClimbingLadder()) return GoOn();
        _way.idle = 0;
        if (_skill == Skill::Clumsy) return FightOn();
        if (const game::Unit* const threat = _skill == Skill::Watches ? Threat() : nullptr) return Evade(*threat);
        _away = 0;
        Press(tests::WayUp::Strike(Hero(), *enemy));
    }
    // Who winds up near him, once he has had the time to see it, and until the blow has gone past.
    const game::Unit* Threat() {
        const game::Unit* nearest = nullptr;
        for (const game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            const float time = enemy->Movement()->CurrentMovementStateTimer();
            if (Strikes(*enemy) && time > 0.25f && time < 1.05f && Distance(*enemy) < 3.5f &&
                (!nearest || Distance(*enemy) < Distance(*nearest)))
                nearest = enemy;
        }
        return nearest;
    }
    // Away to the side that he has chosen: back, or past him when a wall is behind. He jumps over whoever stands in the
    // way there. Far enough away he waits until the blow has gone past.
    void Evade(const game::Unit& threat) {
        if (_away == 0) {
            _away = Hero().X() < threat.X() ? -1 : 1;
            if (Hero().X() * static_cast<float>(_away) > 6) _away = -_away;
        }
        if (Distance(threat) > 2.3f) return Press({});
        bool isWayBlocked = false;
        for (const game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            const float way = (enemy->X() - Hero().X()) * static_cast<float>(_away);
            if (way > 0 && way < 1.5f) isWayBlocked = true;
        }
        Press({.side = _away, .jumps = isWayBlocked});
    }

    // Somebody keeps him waiting.
    void TellWho() {
        std::printf("  waits on floor %d\n", Hero().Floor() + 1);
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive()) continue;
            std::printf("  %s at %.1f %.1f plays %s\n", unit->Owner().GetName().c_str(), unit->X(), unit->Position().y,
                        Plays(*unit).c_str());
        }
    }
    void GoOn() {
        const float before = _way.idle;
        const tests::Steering on = _way.Next(Hero());
        if (before < 15 && _way.idle >= 15) TellWho();
        if (_way.idle > 60) {
            problems.push_back("lost his way");
            seconds = 1e6f;
        }
        Press(on);
    }
    void Press(const tests::Steering& way) {
        Hold(Key::A, way.side < 0);
        Hold(Key::D, way.side > 0);
        Hold(Key::W, way.up > 0 || way.jumps);
        Hold(Key::S, way.up < 0);
        Hold(Key::Space, way.strikes);
        Hold(Key::E, way.uses);
        Frame();
    }

    tests::WayUp _way;
    const Skill _skill;
    int _away = 0;  // where he evades a blow to; 0: there is none
};

// The same player, run after run.
class Growth {
public:
    Growth(Skill skill, int seed) : _game(skill, seed) {}

    void Play(int runs) {
        constexpr int runsADay = 3;
        for (int run = 1; run <= runs; ++run) {
            const int coins = Profile().Coin();
            Climb();
            const int found = Profile().Coin() - coins;
            GoHome();
            const int multiplied = Profile().Coin() - coins - found;
            if (!_home) _home = std::make_unique<tests::AtHome>(_game);
            if (run % runsADay == 1) {
                _home->TakeGift();
                _home->TakeWages();
            }
            Spend();
            Tell(run, (run - 1) / runsADay + 1, found, multiplied);
            if (run % runsADay == 0) _home->Sleep();
            if (run < runs) GoUp();
        }
        std::printf("at most %d runs without anything new, up to run %d\n", _longestWait, _endOfLongestWait);
    }

private:
    static game::DataManager& Profile() { return *game::DataManager::Instance(); }
    static bool IsInTower() { return Profile().currentScence == game::CurrentScence::GamePlay; }

    // Until he has fallen for good, has enough for today, or is through.
    void Climb() {
        _game.floor = 1;
        _game.seconds = 0;
        for (int comebacks = tests::Asked("COMEBACKS", 1); IsInTower() && !_game.HasEnough();) {
            _game.Live();
            const game::Unit* const hero = game::UnitManager::FindHero();
            if (!hero || hero->IsAlive()) {  // between two scenes
                _game.Frame();
                continue;
            }
            _game.Run(4);
            if (comebacks-- <= 0) return;
            if (game::GameOverUI* const screen = game::GameOverUI::Find()) screen->Continue();
        }
    }
    void GoHome() {
        if (game::GameOverUI* const screen = game::GameOverUI::Find()) {  // else the ending takes him home
            screen->GameDie();                                            // unless he lives
            if (tests::Asked("VIDEOS", 1)) screen->X2Reward();
            screen->Home();
        }
        Expect("the menu", [] { return game::MenuControl::Find() && !IsInTower(); });
    }
    void GoUp() {
        game::MenuControl::Instance()->TapToPlay();
        Expect("the tower", [] { return IsInTower() && game::UnitManager::FindHero(); });
        _game.Run(3);
    }
    template <class Condition>
    void Expect(const char* what, Condition isThere) {
        for (int i = 0; i < 60 && !isThere(); ++i) _game.Run(0.5f);
        ASSERT_TRUE(isThere()) << what;
    }

    void Spend() {
        const int chapter = Profile().CurrentChap();
        if (!game::ChapterBuild::IsBuildEnabled()) Visit(0);  // the last chapter has no office to furnish
        _home->TakeStars();
        _home->MeetHeroes();
        _home->TakeMissions();
        _home->Build();
        while (_home->Learn() || _home->Furnish()) {
        }
        _home->TakeMissions();
        if (Profile().CurrentChap() != chapter) Visit(chapter);
    }
    void Visit(int chapter) {  // with the menu's button
        Profile().SetCurrentChap(chapter);
        _home->ComeBack();
    }

    // ---- what has come of it

    static std::set<std::string> Unlocked() {
        std::set<std::string> all;
        for (const auto& archetype : game::OfficeArchitype::AllOfficeArchitypes())
            if (archetype->IsUnlocked()) all.insert(archetype->Name());
        for (const game::HeroData& hero : Profile().listHeroData)
            if (hero.Status() == 1) all.insert("hero " + hero.icon->Name());
        all.insert("chapter " + std::to_string(Profile().Difficult() + 1));
        return all;
    }
    static int Missions() {
        int done = 0;
        for (const game::MissionData& mission : Profile().listMissionData) done += mission.Index();
        return done;
    }
    void Tell(int run, int day, int found, int multiplied) {
        std::printf("run %2d day %2d  floor %3d, best %3d, in %4.0f s%s  level %2d | found %d, multiplied %d", run, day,
                    _game.floor, Profile().HighLestFloorHero(), _game.seconds, _game.HasEnough() ? ", goes on" : "",
                    Profile().LevelUpgradePassive(), found, multiplied);
        std::string bought;
        for (const tests::AtHome::Entry& entry : _home->book) {
            if (entry.gain.coins < 0)
                bought += " " + entry.what + " " + std::to_string(-entry.gain.coins) + ",";
            else if (entry.gain.coins > 0)
                std::printf(", %s %d", entry.what.c_str(), entry.gain.coins);
            if (entry.gain.hammers > 0) std::printf(", %s %d hammers", entry.what.c_str(), entry.gain.hammers);
        }
        std::string unlocked;
        const std::set<std::string> all = Unlocked();
        for (const std::string& each : all)
            if (!_unlocked.contains(each)) unlocked += " " + each + ",";
        const int missions = Missions();
        std::printf(" | missions %d | bought%s | new%s | left %d coins, %d hammers\n", missions - _missions,
                    bought.c_str(), unlocked.c_str(), Profile().Coin(), Profile().NumHammer());
        std::fflush(stdout);
        _wait = missions == _missions && bought.empty() && unlocked.empty() ? _wait + 1 : 0;
        if (_wait > _longestWait) {
            _longestWait = _wait;
            _endOfLongestWait = run;
        }
        _unlocked = all;
        _missions = missions;
        _home->book.clear();
    }

    Career _game;
    std::unique_ptr<tests::AtHome> _home;
    std::set<std::string> _unlocked = Unlocked();
    int _missions = 0;
    int _wait = 0, _longestWait = 0, _endOfLongestWait = 0;
};

}  // namespace

// Bystanders whom he called for help keep the elevator shut as well, also from the floor where he left them. He must
// get rid of them with whatever he has: of some workers' moves only a slap or a jab is left when all others are used
// up.
TEST(Balance, GoesOnWhenOnlyHelpersAreLeft) {
    for (const char* const onlyMove : {"", "Slap", "Punch"})
        for (const int storey : {2, 0})
            for (const int seed : {1, 2, 3}) {
                SCOPED_TRACE(std::string(onlyMove) + " storey " + std::to_string(storey) + ", seed " +
                             std::to_string(seed));
                Career career(Skill::Clumsy, seed);
                career.StandAloneOnThirdFloor();
                if (*onlyMove)
                    for (const Ref<game::MoveObject>& move : game::MoveManager::Instance()->GetMoveList(0)->moves)
                        move->Swap(Assets::Get<game::CharacterMovementState>(onlyMove));
                game::EnemySpawner::Instance()->SpawnNeutralWave(*game::LevelGenerator::Instance()->GetFloor(storey),
                                                                 2);
                career.Run(4);
                EXPECT_EQ(game::UnitManager::Instance()->CountAliveOnFloor(storey, game::FactionType::Neutral), 2);
                career.goal = 4;
                career.Live();
                EXPECT_EQ(career.floor, 4) << "after " << career.seconds << " s";
                EXPECT_LT(career.seconds, 90);
            }
}

TEST(Balance, RunAfterRun) {
    const int runs = tests::Asked("RUNS", 0);
    if (runs == 0) GTEST_SKIP() << "set RUNS to how often he goes up";
    const std::string player = tests::Asked("PLAYER", "Clumsy");
    const Skill skill = player == "Hammers" ? Skill::Hammers : player == "Watches" ? Skill::Watches : Skill::Clumsy;
    Growth(skill, tests::Asked("SEED", 1)).Play(runs);
}

TEST(Balance, TableOfLives) {
    const int lives = tests::Asked("LIVES", 0);
    if (lives == 0) GTEST_SKIP() << "set LIVES to how often each player may try";
    const std::pair<const char*, Skill> players[] = {
        {"Hammers", Skill::Hammers}, {"Clumsy", Skill::Clumsy}, {"Watches", Skill::Watches}};
    for (const auto& [name, skill] : players) {
        if (tests::Asked("PLAYER", name) != name) continue;
        std::vector<int> floors;
        for (int seed = tests::Asked("SEED", 1), last = seed + lives; seed < last; ++seed) {
            Career career(skill, seed);
            career.Live();
            std::printf("%-8s seed %2d  floor %3d  after %3.0f s  promoted after %3.0f s  killed by %s\n", name, seed,
                        career.floor, career.seconds, career.firstPromotion, career.killer.c_str());
            if (std::count(career.problems.begin(), career.problems.end(), "lost his way"))
                std::printf("  lost his way at %.1f\n", career.Hero().X());
            std::fflush(stdout);
            floors.push_back(career.floor);
        }
        std::sort(floors.begin(), floors.end());
        std::printf("%-8s floors %d to %d, middle %d\n", name, floors.front(), floors.back(),
                    floors[floors.size() / 2]);
    }
}
