// How far people get who play well, badly and not at all: a table to balance the tower by. Each has one life and takes
// whatever a promotion offers.
//     LIVES=15 build/play/test_game_fight --gtest_filter=Balance.*
//     PLAYER=Watches SEED=1                only one of the three, from that seed on
//     MINUTES=10                           who lives longer goes home
//     HOME=40                              and so does who gets that high
//     UPTO=30                              he is healed in time and climbs that high
//     DIARY=1                              a line for each new floor and each time that his health changes
#include <gtest/gtest.h>

#include <algorithm>

#include "game/combat/damage_data.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/props/ladder.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

enum class Skill { Hammers, Clumsy, Watches };

class Career : public tests::Played {
public:
    Career(Skill skill, int seed)
        : Played("BuildingScene", {.headless = true}, seed), _skill(skill) {  // his first day, with four moves
        Run(3);
        if (tests::IsAsked("DIARY")) NoteFloor();
    }

    std::string killer = "nobody";
    int floor = 1;  // the highest, as it is written on the wall
    float seconds = 0, firstPromotion = 0, idle = 0;

    void Live() {
        while (seconds < 60 * static_cast<float>(tests::Asked("MINUTES", 10))) {
            if (Time::Scale() < 0.1f) {
                AnswerScreen();
                continue;
            }
            const game::Unit* const hero = game::UnitManager::Instance()->GetHero();
            if (!hero || !hero->IsAlive()) return;
            const float before = hero->Health()->CurrentHealth();
            const std::string striker = WhoStrikes();
            const std::string held = Plays(*hero);
            const float heldFor = hero->Movement()->CurrentMovementStateTimer();
            Act();
            seconds += FrameTime;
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
            if (floor >= tests::Asked("HOME", 1000)) break;
        }
        killer = "nobody";
    }

private:
    static std::string Plays(const game::Unit& unit) {
        const Ref<game::CharacterMovementState>& state = unit.Movement()->CurrentMovementState();
        if (!state) return "nothing";
        return state->prefab ? state->prefab->GetName() : state->GetName();  // an asset that was removed leaves its copies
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
        std::printf("diary reaches %d second %.0f health %.1f of %.0f knocked out %d promoted %d moves", floor, seconds,
                    Hero().Health()->CurrentHealth(), Hero().Health()->maxHealth,
                    game::DataManager::Instance()->EnemiesKilled(),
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
        idle = 0;
        if (_skill == Skill::Clumsy) return FightOn();
        if (const game::Unit* const threat = _skill == Skill::Watches ? Threat() : nullptr) return Evade(*threat);
        _away = 0;
        const float way = enemy->X() - Hero().X();
        const bool isNear = std::fabs(way) < 1.1f;
        const bool looksAway = Hero().Movement()->FacingDirection() * way < 0;
        Press(isNear && !looksAway ? 0 : way < 0 ? -1 : 1, 0, isNear && Time::Frame() % 12 < 4);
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
    // Away to the side that he has chosen: back, or past him when a wall is behind. He jumps over whoever stands in the way
    // there. Far enough away he waits until the blow has gone past.
    void Evade(const game::Unit& threat) {
        if (_away == 0) {
            _away = Hero().X() < threat.X() ? -1 : 1;
            if (Hero().X() * static_cast<float>(_away) > 6) _away = -_away;
        }
        if (Distance(threat) > 2.3f) return Press(0);
        int isWayBlocked = 0;
        for (const game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&Hero(), false)) {
            const float way = (enemy->X() - Hero().X()) * static_cast<float>(_away);
            if (way > 0 && way < 1.5f) isWayBlocked = 1;
        }
        Press(_away, isWayBlocked);
    }

    // Somebody keeps him waiting.
    void TellWho() {
        std::printf("  waits on floor %d\n", Hero().Floor() + 1);
        for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->IsAlive()) continue;
            std::printf("  %s at %.1f %.1f plays %s\n", unit->Owner().GetName().c_str(), unit->X(),
                        unit->Position().y, Plays(*unit).c_str());
        }
    }
    // Nobody is left here: to the open door, up the ladder, or into the elevator.
    void GoOn() {
        const float before = idle;
        idle += FrameTime;
        if (before < 15 && idle >= 15) TellWho();
        if (idle > 60) {
            problems.push_back("lost his way");
            seconds = 1e6f;
        }
        const float height = Hero().Position().y;
        const bool isWayShut = idle > 8 && HasLeftSomething();  // then he goes back for it
        for (const game::PromotionDoor* const door : Scenes::FindAll<game::PromotionDoor>())
            if (door->IsOpen() && std::fabs(door->Owner().Position().y + 1 - height) < 2)
                return WalkTo(door->Owner().Position().x);
        for (game::ElevatorEnterTrigger* const car : Scenes::FindAll<game::ElevatorEnterTrigger>())
            if (car->Owner().IsActiveInHierarchy() && std::fabs(car->Owner().Position().y - height) < 2) {
                Hold(Key::E, Time::Frame() % 20 < 3);
                return WalkTo(car->Owner().Position().x);
            }
        const float feet = height - 0.8f;
        for (const game::Ladder* const ladder : Scenes::FindAll<game::Ladder>()) {
            const PathLadder way = ladder->GetPathLadder();
            const bool isOnIt = Hero().Movement()->IsClimbingLadder() && std::fabs(way.x - Hero().X()) < 0.5f;
            const float least = isWayShut && !isOnIt ? way.bottom + 0.5f : way.bottom - 0.5f;
            if (!ladder->Owner().IsActiveInHierarchy() || feet < least || feet > way.top + (isWayShut ? 1 : -0.5f))
                continue;
            const bool isThere = std::fabs(way.x - Hero().X()) < 0.25f || Hero().Movement()->IsClimbingLadder();
            return isThere ? Press(0, isWayShut ? -1 : 1) : WalkTo(way.x);
        }
        Press(0);
    }
    // Somebody to fight or an open promotion, on the floors of this level below him: both keep the way up shut.
    bool HasLeftSomething() {
        const int top = Hero().Floor();
        for (const game::PromotionDoor* const door : Scenes::FindAll<game::PromotionDoor>())
            if (door->IsOpen() && door->Owner().Position().y < Hero().Position().y - 2) return true;
        return game::UnitManager::Instance()->NumberOfEnemiesOnFloor(top - top % 3, top % 3 + 1,
                                                                     game::FactionType::Hero) > 0;
    }
    void WalkTo(float x) {
        const float way = x - Hero().X();
        const bool isStuck = std::fabs(way) > 0.5f && std::fabs(Hero().Movement()->Torso()->Velocity().x) < 0.3f;
        Press(std::fabs(way) < 0.15f ? 0 : way < 0 ? -1 : 1, 0, isStuck && Time::Frame() % 30 < 4);
    }
    void Press(int side, int up = 0, bool strikes = false) {
        Hold(Key::A, side < 0);
        Hold(Key::D, side > 0);
        Hold(Key::W, up > 0);
        Hold(Key::S, up < 0);
        Hold(Key::Space, strikes);
        Frame();
    }

    const Skill _skill;
    int _away = 0;  // where he evades a blow to; 0: there is none
};

}  // namespace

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
