// Where figures can go on the fighting plane: along floors, over steps, through gaps and thin platforms downwards, and
// on ladders. Nothing is worked out before a search asks for it, so a new tower costs nothing until somebody walks
// there.
#pragma once

#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/core/maths.h"

namespace engine {

// What a graph wants to know of the world.
class PathTerrain {
public:
    struct Floor {
        float height;
        bool isThin;  // one can drop through it, and jump up through it
    };
    // The highest floor at x that lies between two heights.
    virtual std::optional<Floor> FloorBelow(float x, float from, float to) const = 0;
    // Something solid stands between two points.
    virtual bool IsBlocked(Vec2 from, Vec2 to) const = 0;

protected:
    ~PathTerrain() = default;
};

struct PathLadder {
    float x, bottom, top;
};

class PathGraph {
public:
    static constexpr float Spacing = 1;         // between two way points
    static constexpr float PointHeight = 0.5f;  // of a way point above the floor

    struct Area {
        float left, right, low, high;
    };
    void Reset(const PathTerrain& terrain, std::vector<PathLadder> ladders, Area area);

    // Way points from one place to another, the first one where it starts. False when there is no way.
    bool Find(Vec2 from, Vec2 to, std::vector<Vec3>& points);

private:
    static constexpr int None = -1;
    struct Node {
        Vec2 place;
        int ladder = None;  // of a point on one
        bool isThin = false;
        bool isExplored = false;
        int firstLink = None;
        // of the search that reached it last
        uint32_t search = 0;
        bool isDone = false;
        float cost = 0;
        int from = None;
    };
    struct Link {
        int to;
        float cost;
        int next;
    };
    struct Open {
        float estimate;
        int node;
        bool operator<(const Open& o) const { return estimate > o.estimate; }  // the cheapest on top of the heap
    };

    void AddLadder(int ladder);
    int Standing(int column, const PathTerrain::Floor& floor);
    int NearestTo(Vec2 place);
    void Explore(int node);
    void ExploreSide(int node, int side);
    void ExploreLadder(int node);
    void AddLink(int from, int to, float cost);

    const PathTerrain* _terrain = nullptr;
    std::vector<PathLadder> _ladders;
    Area _area{0, 0, 0, 0};
    std::vector<Node> _nodes;
    std::vector<Link> _links;
    std::unordered_map<int64_t, int> _standing;  // by column and height
    std::vector<Open> _open;
    uint32_t _search = 0;
};

}  // namespace engine
