// The scene's map for those who look for a way, and how they ask. A way comes some frames later, on the main thread.
#pragma once

#include <functional>
#include <memory>

#include "engine/core/component.h"
#include "engine/core/system.h"
#include "engine/paths/path_graph.h"

namespace engine {

// For components that figures can climb on. Ways lead along those that are active when the map is scanned.
class Climbable {
public:
    virtual PathLadder GetPathLadder() const = 0;  // from the floor at its foot to the floor that it leads to

protected:
    ~Climbable() = default;
};

class PathGrid final : public Component, private PathTerrain {
    DESIGNED(PathGrid, left, right, centreHeight, depth, floors, thinFloors)
public:
    // Ways end here. All of these count from the next scan on.
    float left = -100, right = 100;
    float centreHeight = 0;
    float depth = 200;                    // above and below its centre
    LayerMask floors = LayerMask::All();  // what one stands on; as walls they stop everybody
    LayerMask thinFloors;                 // one can drop through these, and they are no walls

    static PathGrid* Active();  // none in a scene without one

    // Says that floors, walls or ladders have changed. Costs next to nothing: only where somebody walks is looked at.
    void Scan();

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Paths;
    std::optional<Floor> FloorBelow(float x, float from, float to) const override;
    bool IsBlocked(Vec2 from, Vec2 to) const override;

    PathGraph _graph;
    bool _isScanned = false;
};

// The points stand about one unit apart, half a unit above the floor, at depth 0; the first one where the way begins.
struct Path {
    bool error = false;  // there is no way
    std::vector<Vec3> points;
};

// Asks for one walker, one way at a time.
class PathSeeker final : public Component {
public:
    using Answer = std::function<void(std::shared_ptr<const Path>)>;
    void StartPath(Vec3 from, Vec3 to, Answer answer);  // in place of one that is not answered yet
    bool IsDone() const { return !_answer; }

private:
    friend class Paths;
    Vec3 _from = Zero, _to = Zero;
    Answer _answer;
};

void ListPathTypes(Types& types);
std::unique_ptr<System> MakePaths();

}  // namespace engine
