/*
 * Answers questions for ways, a few in each tick. Seekers wait in one shared queue; Paths takes
 * them from the front, has the active grid scan itself if it never did, searches its graph and
 * calls back with a path or an error. The grid is also the graph's terrain and answers it with
 * raycasts that pass through whatever belongs to a RigidBody.
 */
#include "engine/paths/path_grid.h"

#include <deque>

#include "engine/core/scenes.h"
#include "engine/core/world.h"
#include "engine/physics/physics.h"

namespace engine {

namespace {

constexpr int AnswersAFrame = 8;  // so that a crowd that wakes up at once costs no frame

Ref<PathGrid> active;
std::deque<Ref<PathSeeker>> waiting;

}  // namespace

// ---- the map

PathGrid* PathGrid::Active() {
    return active.Get();
}

void PathGrid::OnEnable() {
    active = *this;
}
void PathGrid::OnDisable() {
    // Another grid may have been enabled meanwhile and must stay the active one.
    if (active == this) active = nullptr;
}

void PathGrid::Scan() {
    _isScanned = true;
    std::vector<PathLadder> ladders;
    for (const Climbable* const climbable : Scenes::FindAll<Climbable>()) ladders.push_back(climbable->GetPathLadder());
    _graph.Reset(*this, std::move(ladders), {left, right, centreHeight - depth, centreHeight + depth});
}

std::optional<PathTerrain::Floor> PathGrid::FloorBelow(float x, float from, float to) const {
    while (from > to) {
        const RayHit hit = Physics::Raycast({x, from, 0}, -Up, from - to, floors | thinFloors);
        if (!hit) break;
        if (!hit.collider->Body()) return Floor{hit.point.y, thinFloors.Has(hit.collider->Owner().Layer())};
        from = hit.point.y - 0.01f;  // a crate is no floor: it may be gone soon
    }
    return std::nullopt;
}

bool PathGrid::IsBlocked(Vec2 from, Vec2 to) const {
    const float distance = Distance(from, to);
    const Vec3 direction(Normalized(to - from), 0);
    for (float gone = 0; gone < distance;) {
        const RayHit hit =
            Physics::Raycast(Vec3(from, 0) + direction * gone, direction, distance - gone, floors & ~thinFloors);
        if (!hit) return false;
        if (!hit.collider->Body()) return true;
        gone += hit.distance + 0.01f;
    }
    return false;
}

// ---- questions and answers

void PathSeeker::StartPath(Vec3 from, Vec3 to, Answer answer) {
    // Has to come before the new answer is stored. A seeker that still waits keeps its place in
    // the queue, and its earlier answer is never called.
    if (IsDone()) waiting.emplace_back(*this);
    _from = from;
    _to = to;
    _answer = std::move(answer);
}

class Paths final : public System {
public:
    // The queue outlives the system, so questions left from an earlier one are dropped.
    Paths() { waiting.clear(); }

    void Tick() override {
        for (int i = 0; i < AnswersAFrame && !waiting.empty();) {
            const Ref<PathSeeker> seeker = std::move(waiting.front());
            waiting.pop_front();
            // Seekers that are gone use up none of the eight turns.
            if (!seeker || seeker->IsDying()) continue;
            ++i;
            Guarded(seeker.Get(), [&] { AnswerTo(*seeker); });
        }
    }

private:
    static void AnswerTo(PathSeeker& seeker) {
        const auto path = std::make_shared<Path>();
        PathGrid* const grid = PathGrid::Active();
        if (grid && !grid->_isScanned) grid->Scan();
        path->error = !grid || !grid->_graph.Find(Vec2(seeker._from), Vec2(seeker._to), path->points);
        // Emptied before the call, so that a StartPath from within finds IsDone true and queues
        // up, and its new answer is not wiped out afterwards.
        const PathSeeker::Answer answer = std::exchange(seeker._answer, nullptr);  // it may ask again at once
        answer(path);
    }
};

std::unique_ptr<System> MakePaths() {
    return std::make_unique<Paths>();
}

void ListPathTypes(Types& types) {
    types.Add<PathGrid>();
    types.Add<PathSeeker>();
}

}  // namespace engine
