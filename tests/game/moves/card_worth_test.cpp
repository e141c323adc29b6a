// What a card is worth in fight after fight: how many he knocks out a minute, and what each of them costs him in
// health, once the move has joined the four that he starts with, and when he has nothing else.
//     CARDS=1 build/play/test_game_fight --gtest_filter=CardWorth.*     all moves that promotions can offer
//     CARDS="Uppercut,Pistol" MINUTES=8 SEED=3                         only these; more minutes are less luck
//     CARDS_ALONE=1                                                    with nothing else as well
//     CROWD=6                                                          that many in each fight, not three
//     WITH="Pistol,Minigun,Punch"                                      what he has besides, as Reload needs
#include <gtest/gtest.h>

#include <deque>
#include <sstream>

#include "game/combat/combo_manager.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/progression/move_list_object.h"
#include "tests/asked.h"
#include "tests/game/app/brawl.h"

using namespace engine;

namespace {

using Moves = std::vector<std::string>;

struct Shift {
    float knockOuts = 0, cost = 0;  // a minute; health for each
    // Of the last move, each time he plays it.
    float seconds = 0, wounds = 0;
    float lostCombos = 0;
};

// Blows go over those who lie. Turned colleagues are struck when nobody else is left.
const game::Unit* NearestStanding(const game::Unit& hero) {
    const game::Unit* nearest = nullptr;
    const auto apart = [&](const game::Unit& enemy) {
        return std::fabs(enemy.X() - hero.X()) + (enemy.Position().y < 0.55f ? 100.0f : 0.0f);
    };
    const game::UnitManager& units = *game::UnitManager::Instance();
    const bool isHelped = units.CountAliveOnFloor(hero.Floor(), game::FactionType::Enemy) > 0;
    for (const Ref<game::Unit>& other : units.allUnits)
        if (other->IsAlive() && other->Faction() != game::FactionType::Hero &&
            (!isHelped || other->Faction() == game::FactionType::Enemy) &&
            (!nearest || apart(*other) < apart(*nearest)))
            nearest = other.Get();
    return nearest && apart(*nearest) < 100 ? nearest : nullptr;
}

// He hammers the key at the nearest of them. When all are down, turned colleagues too, the next ones come. Ammunition
// is found as in the tower, where every other present holds some.
Shift Work(const Moves& moves, int seed) {
    tests::Brawl game(seed);
    game.Refill(0);
    game::Unit& hero = game.Hero();
    auto& list = *hero.GetComponent<game::MoveListObject>();
    while (list.MovesCount() > 0) list.RemoveMoveAt(0);
    for (const std::string& move : moves) list.AddMove(Assets::Get<game::CharacterMovementState>(move));
    hero.Health()->maxHealth = 1000;
    const float minutes = tests::Asked("MINUTES", 4.0f);
    const int crowd = tests::Asked("CROWD", 3);
    constexpr int peopleToAmmunition = 40;
    Shift shift;
    int standing = 0, combo = 0, plays = 0, sinceAmmunition = 0;
    std::deque<int> played(14, -1);  // a combo ends 0.22 s after the miss
    const int last = list.MovesCount() - 1;
    for (float time = 0; time < 60 * minutes; time += tests::Played::FrameTime) {
        const int left = tests::Brawl::Enemies(), fallen = std::max(0, standing - left);
        standing = left;
        shift.knockOuts += static_cast<float>(fallen);
        sinceAmmunition += fallen;
        if (left == 0) game.Refill(crowd);  // who has just come counts from the next frame on
        if (sinceAmmunition >= peopleToAmmunition) {
            sinceAmmunition = 0;
            for (const Ref<game::MoveObject>& move : list.moves) move->Reload();
        }
        hero.Health()->SetCurrentHealth(500);
        const game::Unit* const enemy = NearestStanding(hero);
        const float way = enemy ? enemy->X() - hero.X() : 0;
        const bool isNear = enemy && std::fabs(way) < 1.1f;
        const bool walks = enemy && (!isNear || hero.Movement()->FacingDirection() * way < 0);
        game.Hold(Key::A, walks && way < 0);
        game.Hold(Key::D, walks && way > 0);
        game.Hold(Key::Space, isNear && Time::Frame() % 12 < 4);
        game.Frame();
        const float wound = 500 - hero.Health()->CurrentHealth();
        shift.cost += wound;

        const int move = hero.Movement()->CurrentMovementStateComboIndex();
        if (move == last) {
            plays += played.back() != last;
            shift.seconds += tests::Played::FrameTime;
            shift.wounds += wound;
        }
        const int now = game::ComboManager::Instance()->Counter(0)->CurrentCombo();
        if (now < combo && played.front() == last) ++shift.lostCombos;
        combo = now;
        played.push_back(move);
        played.pop_front();
    }
    for (float* const sum : {&shift.seconds, &shift.wounds, &shift.lostCombos})
        *sum /= static_cast<float>(std::max(1, plays));
    shift.cost /= std::max(1.0f, shift.knockOuts);
    shift.knockOuts /= minutes;
    return shift;
}

Moves OnCards() {
    Moves moves;
    for (const game::OfficeArchitype* const worker : Assets::All<game::OfficeArchitype>())
        for (const auto* const offered : {&worker->startingMoves, &worker->commonMoves})
            for (const Ref<game::CharacterMovementState>& move : *offered)
                if (std::find(moves.begin(), moves.end(), move->Name()) == moves.end()) moves.push_back(move->Name());
    return moves;
}

void Print(const std::string& name, const Moves& moves) {
    const Shift shift = Work(moves, tests::Asked("SEED", 1));
    std::printf(
        "%-24s%5.1f knock-outs a minute, each costs %5.2f; takes %4.2f s, loses %5.2f, ends %3.0f%% of combos\n",
        name.c_str(), shift.knockOuts, shift.cost, shift.seconds, shift.wounds, 100 * shift.lostCombos);
    std::fflush(stdout);
}

Moves Listed(const std::string& wanted) {
    Moves moves;
    std::istringstream names(wanted);
    for (std::string name; std::getline(names, name, ',');) moves.push_back(name);
    return moves;
}

}  // namespace

TEST(CardWorth, Table) {
    const std::string wanted = tests::Asked("CARDS");
    if (wanted.empty()) GTEST_SKIP() << "set CARDS";
    Moves cards = Listed(wanted);
    if (cards == Moves{"1"}) {
        const tests::Played game("Practice");
        cards = OnCards();
    }
    const Moves first = Listed(tests::Asked("WITH", "Punch,Kick,Uppercut,Head Butt"));
    Print("-", first);
    for (const std::string& card : cards) {
        Moves moves = first;
        moves.push_back(card);
        Print(card, moves);
        if (tests::IsAsked("CARDS_ALONE")) Print("only " + card, {card});
    }
}
