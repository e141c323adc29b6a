/*
 * Checks hex coordinates, the hex grid that stores pointers under them, and the path search. The
 * first two tests compare with results worked out by hand. For the search, Place plays the graph
 * node: it holds its outgoing ways, its estimate and the score the search works with, and the test
 * builds random graphs from it. Each path found is then priced with CostOf and held against a
 * brute-force answer.
 */
#include <gtest/gtest.h>

#include <map>

#include "engine/core/random.h"
#include "game/maths/grid/a_star.h"
#include "game/maths/grid/hex_grid.h"

using namespace game;
using engine::Vec2;

namespace {

TEST(HexCoordinate, Neighbourhood) {
    using H = HexCoordinate;
    // The vectors are compared element by element, so the order counts: x ascending, then y, with
    // the three numbers adding up to 0.
    const std::vector<H> disc = {{-1, 0, 1}, {-1, 1, 0}, {0, -1, 1}, {0, 0, 0}, {0, 1, -1}, {1, -1, 0}, {1, 0, -1}};
    EXPECT_EQ(H::Zero().GetCoordinatesInRadius(1), disc);
    EXPECT_EQ(H::Zero().GetCoordinatesInRadius(2).size(), 19u);
    EXPECT_THROW(H::Zero().GetCoordinatesInRadius(-1), engine::ArgumentOutOfRangeError);
    EXPECT_EQ(H::East().RotatedAround(H::Zero(), 1), H::SouthEast());
    EXPECT_EQ(H::East().RotatedAround(H::Zero(), -1), H::NorthEast());
    EXPECT_EQ(H::East().RotatedAround(H::Zero(), -6), H::East());
    EXPECT_EQ(H(2, -1, -1).DistanceTo({-1, 0, 1}), 3);
    // Division goes number by number and a zero divisor gives 0: 4/0 is 0, 0/2 is 0 and -4/-2 is
    // 2.
    EXPECT_EQ(H(4, 0, -4) / H(0, 2, -2), H(0, 0, 2));
    EXPECT_EQ(H(4, 0, -4) / 0, H::Zero());
    EXPECT_EQ(H(1, 0, -1).ToString(), "(1, 0, -1)");
    EXPECT_THROW(H().GetCoordinateInDirection(static_cast<H::Direction>(6)), engine::Error);
    for (const H cell : H(3, -5, 2).GetCoordinatesInRadius(6))
        for (const Vec2& off : {Vec2(0, 0), Vec2(0.3f, 0.1f), Vec2(-0.3f, -0.1f)})
            EXPECT_EQ(H::FromCartesian(cell.GetCartesian() + off), cell);
}

TEST(HexGrid, RowsOfTwoLengths) {
    int a = 1, b = 2, hidden = 3;
    HexGrid<int*> grid(3, 2);
    const HexCoordinate corner = HexCoordinate::FromCartesian({-2, -0.66f});
    const HexCoordinate last = corner + HexCoordinate(3, -3, 0), second = corner + HexCoordinate::NorthEast();
    grid.SetCell(last, &a);
    grid.SetCell(second, &b);
    EXPECT_EQ(grid.GetCell(last), &a);
    EXPECT_FALSE(grid.IsOnGrid(last + HexCoordinate::East()));
    // This place takes the write and hands the value back, yet reads as nullptr and is missing
    // from Cells(), because its row is the shorter one.
    const HexCoordinate spare = second + HexCoordinate(3, -3, 0);
    EXPECT_EQ(grid.SetCell(spare, &hidden), &hidden);
    EXPECT_EQ(grid.GetCell(spare), nullptr);
    std::vector<int> seen;
    for (const int* const cell : grid.Cells()) seen.push_back(*cell);
    EXPECT_EQ(seen, (std::vector<int>{2, 1}));
    EXPECT_EQ(grid.GetNeighbours(corner).size(), 1u);
    EXPECT_THROW(grid.SetCell(corner + HexCoordinate::West(), &a), engine::IndexOutOfRangeError);
}

// ---- the way through a graph

struct Place final : IAStarNode<Place> {
    Vec2 at;
    std::vector<std::pair<Place*, float>> ways;
    AStarScore<Place> score;
    float daring = 1;  // how much of the straight line it expects: never too much, but not the same everywhere

    std::vector<Place*> GetAStarNeighbours() override {
        std::vector<Place*> neighbours;
        for (const auto& [place, cost] : ways) neighbours.push_back(place);
        return neighbours;
    }
    AStarScore<Place>& GetAStarScore() override { return score; }
    // Ways cost at least the straight line and daring stays within 0 to 1, so the estimate never
    // exceeds the true cost. It can still drop faster than a way costs, so the search may have to
    // take up a place again.
    float GetAStarHeuristic(const Place& destination) const override {
        return engine::Distance(at, destination.at) * daring;
    }
    float GetAStarTraversalCost(const Place& neighbour) const override {
        for (const auto& [place, cost] : ways)
            if (place == &neighbour) return cost;
        return engine::Infinity;
    }
};

float CostOf(const std::vector<Place*>& path) {
    float cost = 0;
    for (size_t i = 1; i < path.size(); ++i) cost += path[i - 1]->GetAStarTraversalCost(*path[i]);
    return cost;
}

TEST(AStar, IsTheCheapestOnRandomGraphs) {
    engine::Random::Seed(11);
    for (int round = 0; round < 3000; ++round) {
        std::vector<Place> places(9);
        for (Place& place : places) {
            place.at = engine::Random::InsideUnitDisc() * 10.0f;
            place.daring = engine::Random::Unit();
        }
        for (Place& from : places)
            for (Place& to : places)
                if (&from != &to && engine::Random::Unit() < 0.3f)
                    from.ways.push_back({&to, engine::Distance(from.at, to.at) * engine::Random::Range(1.0f, 3.0f)});
        // Brute force: as many rounds of the simplest relaxation as there are places.
        std::map<const Place*, float> least;
        for (const Place& place : places) least[&place] = engine::Infinity;
        least[&places[0]] = 0;
        // A cheapest path through nine places has at most eight ways, so nine rounds settle every
        // value; infinity plus a cost stays infinity.
        for (size_t i = 0; i < places.size(); ++i)
            for (const Place& from : places)
                for (const auto& [to, cost] : from.ways) least[to] = std::min(least[to], least[&from] + cost);

        const std::vector<Place*> path = AStar<Place>::FindPath(&places[0], &places[8]);
        ASSERT_EQ(path.empty(), std::isinf(least[&places[8]]));
        if (path.empty()) continue;
        ASSERT_EQ(path.front(), &places[0]);
        ASSERT_EQ(path.back(), &places[8]);
        ASSERT_NEAR(CostOf(path), least[&places[8]], 1e-3f);
    }
    Place alone;
    // Start and destination in one give a path of one place, since an empty path means there is
    // none.
    EXPECT_EQ(AStar<Place>::FindPath(&alone, &alone), std::vector<Place*>{&alone});
    EXPECT_FALSE(AStar<Place>::PathExists(nullptr, &alone));
}

}  // namespace
