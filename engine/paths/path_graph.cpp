/*
 * Finds ways with an A* search over a graph that grows as it is searched. Reset puts in only the
 * ladders; Find picks the nodes nearest to both ends, and Explore asks the terrain for a node's
 * links when the search settles it. Nodes and links stay for later searches, so changed terrain
 * shows only after another Reset. Nodes are named by index, since the vector may move them when it
 * grows.
 */
#include "engine/paths/path_graph.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float StepHeight = 0.6f;   // taken in walking
constexpr float JumpHeight = 1.5f;   // a figure gets up there from standing
constexpr float DeepestDrop = 8.5f;  // two storeys; nobody jumps further for a fight
constexpr float HeadHeight = 1.3f;   // above the floor; must be free too
constexpr float Reach = 0.6f;        // from a floor to a point of a ladder

// What a unit of each costs, a step to the side being 1.
constexpr float DropCost = 0.5f;
constexpr float LadderCost = 1.5f;
constexpr float JumpCost = 2;
constexpr float LeapCost = 4;  // all in all

float Steps(Vec2 a, Vec2 b) {
    return std::fabs(a.x - b.x) + std::fabs(a.y - b.y);
}

}  // namespace

// The terrain is kept by pointer and must outlive the searches. Ladders go in before any floor,
// because the loops over them stop at the first node without one.
void PathGraph::Reset(const PathTerrain& terrain, std::vector<PathLadder> ladders, Area area) {
    _terrain = &terrain;
    _ladders = std::move(ladders);
    _area = area;
    _nodes.clear();
    _links.clear();
    _standing.clear();
    for (size_t i = 0; i < _ladders.size(); ++i) AddLadder(static_cast<int>(i));
}

void PathGraph::AddLadder(int ladder) {
    const PathLadder& l = _ladders[static_cast<size_t>(ladder)];
    // Divides the ladder evenly so that both ends get a point. From 0 to 3.4 it makes 3 steps of
    // about 1.13, with points at 0.5, 1.63, 2.77 and 3.9.
    const int steps = std::max(RoundToInt((l.top - l.bottom) / Spacing), 1);
    const float height = (l.top - l.bottom) / static_cast<float>(steps);
    for (int i = 0; i <= steps; ++i) {
        const int node = static_cast<int>(_nodes.size());
        _nodes.push_back({.place = {l.x, l.bottom + PointHeight + height * static_cast<float>(i)}, .ladder = ladder});
        if (i == 0) continue;
        AddLink(node - 1, node, height * LadderCost);
        AddLink(node, node - 1, height * LadderCost);
    }
}

// Links go one way and hang in a list from their node. None is passed over, so callers can hand in
// whatever Standing returns.
void PathGraph::AddLink(int from, int to, float cost) {
    if (to == None) return;
    Node& node = _nodes[static_cast<size_t>(from)];
    _links.push_back({to, cost, node.firstLink});
    node.firstLink = static_cast<int>(_links.size()) - 1;
}

// The point above a floor; none outside the area.
int PathGraph::Standing(int column, const PathTerrain::Floor& floor) {
    const Vec2 place(static_cast<float>(column) * Spacing, floor.height + PointHeight);
    if (place.x < _area.left || place.x > _area.right || place.y < _area.low || place.y > _area.high) return None;
    // Column in the upper half, height in eighths in the lower. Floors at 2.0 and 2.05 both give
    // 16 and share one node, which keeps the height seen first. The unsigned cast keeps a negative
    // height out of the column's bits.
    const int64_t key = static_cast<int64_t>(column) << 32 ^ static_cast<uint32_t>(RoundToInt(floor.height * 8));
    const auto [found, isNew] = _standing.emplace(key, static_cast<int>(_nodes.size()));
    if (isNew) _nodes.push_back({.place = place, .isThin = floor.isThin});
    return found->second;
}

// Where a figure at a place belongs, be it standing, jumping, falling or climbing.
int PathGraph::NearestTo(Vec2 place) {
    int nearest = None;
    float least = Infinity;
    const auto consider = [&](int node, float distance) {
        if (node == None || distance >= least) return;
        nearest = node;
        least = distance;
    };
    // Height above a floor counts half: at (2.3, 4) over a floor at 0, column 2 scores 0.3 + 2 =
    // 2.3, and a ladder point half a unit away wins with 0.5.
    const int middle = RoundToInt(place.x / Spacing);
    for (const int column : {middle, middle - 1, middle + 1}) {
        const float x = static_cast<float>(column) * Spacing;
        const auto floor = _terrain->FloorBelow(x, place.y + 0.2f, _area.low);
        if (!floor || _terrain->IsBlocked(place, {x, place.y})) continue;
        consider(Standing(column, *floor), std::fabs(place.x - x) + (place.y - floor->height) / 2);
    }
    for (size_t i = 0; i < _nodes.size() && _nodes[i].ladder != None; ++i)  // they come first
        if (Distance(_nodes[i].place, place) < Reach) consider(static_cast<int>(i), Distance(_nodes[i].place, place));
    return nearest;
}

void PathGraph::Explore(int node) {
    if (_nodes[static_cast<size_t>(node)].isExplored) return;
    _nodes[static_cast<size_t>(node)].isExplored = true;
    // A copy, because Standing may add nodes and move the others.
    const Node at = _nodes[static_cast<size_t>(node)];
    if (at.ladder != None) return ExploreLadder(node);
    ExploreSide(node, -1);
    ExploreSide(node, 1);
    if (at.isThin) {
        const float floor = at.place.y - PointHeight;
        // Starts a little lower so as not to find the platform itself again. Dropping from 4 to 0
        // costs 1 + 4 * 0.5 = 3.
        if (const auto below = _terrain->FloorBelow(at.place.x, floor - 0.1f, floor - DeepestDrop))
            AddLink(node, Standing(RoundToInt(at.place.x / Spacing), *below), 1 + (floor - below->height) * DropCost);
    }
    for (size_t i = 0; i < _nodes.size() && _nodes[i].ladder != None; ++i)
        if (Distance(_nodes[i].place, at.place) <= Reach)
            AddLink(node, static_cast<int>(i), Steps(_nodes[i].place, at.place));
}

void PathGraph::ExploreSide(int node, int side) {
    const Vec2 at = _nodes[static_cast<size_t>(node)].place;
    const float feet = at.y - PointHeight;
    const int column = RoundToInt(at.x / Spacing) + side;
    const auto isFree = [&](int towards, float floor) {  // to go across above this height
        const float x = static_cast<float>(towards) * Spacing;
        return !_terrain->IsBlocked({at.x, floor + PointHeight}, {x, floor + PointHeight}) &&
               !_terrain->IsBlocked({at.x, floor + HeadHeight}, {x, floor + HeadHeight});
    };
    const auto floorAt = [&](int where, float above, float below) {
        return _terrain->FloorBelow(static_cast<float>(where) * Spacing, feet + above, feet - below);
    };
    auto floor = floorAt(column, JumpHeight, DeepestDrop);
    // A ledge too high for a step takes a jump: straight up with room for the head, then across. A
    // rise of 1.2 costs 1 + 1.2 * 2 = 3.4.
    if (floor && floor->height > feet + StepHeight) {
        if (!_terrain->IsBlocked(at, {at.x, floor->height + HeadHeight}) && isFree(column, floor->height))
            AddLink(node, Standing(column, *floor), 1 + (floor->height - feet) * JumpCost);
        // Looks again from step height, since a way may go on beneath the ledge.
        floor = floorAt(column, StepHeight, DeepestDrop);
    }
    // Crosses at the height of the upper floor: a drop goes out level first, then down.
    if (floor && isFree(column, std::max(feet, floor->height)))
        AddLink(node, Standing(column, *floor), 1 + std::fabs(floor->height - feet) * DropCost);
    // With a floor about level next door there is no hole to leap. A deeper one still counts as a
    // hole, so a node can get both the drop and the leap.
    if (floor && floor->height > feet - StepHeight) return;
    // A hole of one step, as ladders need them: whoever runs is across before he falls.
    const auto beyond = floorAt(column + side, StepHeight, StepHeight);
    if (beyond && isFree(column + side, feet)) AddLink(node, Standing(column + side, *beyond), LeapCost);
}

void PathGraph::ExploreLadder(int node) {
    const Vec2 at = _nodes[static_cast<size_t>(node)].place;
    // Columns within one unit: 4 and 5 for a ladder at 4.3, but 3, 4 and 5 for one at 4.
    const int first = RoundToInt(std::ceil(at.x / Spacing - 1)), last = FloorToInt(at.x / Spacing + 1);
    for (int column = first; column <= last; ++column) {  // one may stand in the hole for the ladder
        const float x = static_cast<float>(column) * Spacing;
        const float feet = at.y - PointHeight;
        const auto floor = _terrain->FloorBelow(x, feet + Reach, feet - Reach);
        if (floor && !_terrain->IsBlocked(at, {x, at.y}))
            AddLink(node, Standing(column, *floor), Steps(at, {x, floor->height + PointHeight}));
    }
}

bool PathGraph::Find(Vec2 from, Vec2 to, std::vector<Vec3>& points) {
    points.clear();
    if (!_terrain) return false;
    const int start = NearestTo(from), goal = NearestTo(to);
    if (start == None || goal == None) return false;
    const auto node = [this](int i) -> Node& { return _nodes[static_cast<size_t>(i)]; };

    ++_search;
    _open.clear();
    const auto reach = [&](int i, int before, float cost) {
        Node& reached = node(i);
        // What earlier searches left in a node does not count, which saves clearing them all.
        if (reached.search == _search && (reached.isDone || reached.cost <= cost)) return;
        reached.search = _search;
        reached.isDone = false;
        reached.cost = cost;
        reached.from = before;
        // Height is counted at the cheapest rate, that of a drop, so that the guess stays low
        // whether the way leads up or down.
        const Vec2 left = glm::abs(node(goal).place - reached.place);
        _open.push_back({cost + left.x + left.y * DropCost, i});
        std::push_heap(_open.begin(), _open.end());
    };
    reach(start, None, 0);
    while (!_open.empty()) {
        std::pop_heap(_open.begin(), _open.end());
        const int nearest = _open.back().node;
        _open.pop_back();
        // The goal counts only once it is taken from the heap; when it is first reached, a cheaper
        // way may still turn up.
        if (nearest == goal) break;
        // A node is pushed again for each cheaper way to it; its older entries end here.
        if (node(nearest).isDone) continue;
        node(nearest).isDone = true;
        Explore(nearest);
        for (int link = node(nearest).firstLink; link != None; link = _links[static_cast<size_t>(link)].next) {
            const Link& l = _links[static_cast<size_t>(link)];
            reach(l.to, nearest, node(nearest).cost + l.cost);
        }
    }
    if (node(goal).search != _search) return false;

    for (int i = goal; i != None; i = node(i).from) {
        const Vec2 place = node(i).place;
        points.push_back(Vec3(place, 0));
        if (node(i).from == None) break;
        // What is more than a step gets points on its way: a drop straight above its end, a jump above its start.
        const Vec2 before = node(node(i).from).place;
        const float x = before.y > place.y ? place.x : before.x;
        if (std::fabs(before.x - place.x) > 1.5f * Spacing) points.emplace_back((before + place) * 0.5f, 0);
        // A drop from (2, 5.5) to (3, 1.5) gets 4 - 1 = 3 points between, at x = 3 and heights
        // 2.5, 3.5 and 4.5.
        const int steps = RoundToInt(std::fabs(before.y - place.y) / Spacing) - 1;
        const float direction = before.y > place.y ? 1.0f : -1.0f;
        for (int step = 1; step <= steps; ++step)
            points.emplace_back(x, place.y + direction * static_cast<float>(step) * Spacing, 0);
    }
    std::reverse(points.begin(), points.end());
    return true;
}

}  // namespace engine
