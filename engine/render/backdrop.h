// Sky and city behind the windows, and beside the tower.
#pragma once

#include <vector>

#include "engine/render/batch.h"
#include "engine/render/environment.h"
#include "engine/render/sight.h"

namespace engine {

class Backdrop {
public:
    // What is seen of it: x and y on the plane of the fight, in z how near it is, from -1 to 1, though all of it lies
    // behind everything else. `view`: what is seen of that plane; `openings`: where the sky is.
    const FlatBatch& Find(const Atmosphere& air, const Sight& sight, Rect view, const std::vector<Rect>& openings);

private:
    struct Corner {
        Vec2 place;
        Vec3 colour;
        float near;  // 0 the sky, 1 the nearest houses
    };
    // The city as one storey shows it, or as it lies beside the tower.
    struct Band {
        float skyX, nearX, foot, size;
        Vec3 tint;
        float behind;
        bool withSun;
    };
    class Chance;
    void Build(const Atmosphere& air);
    void BuildHouses(const Atmosphere& air, Chance& chance);
    void BuildSky(const Atmosphere& air, Chance& chance);
    void BuildSun(const Atmosphere& air);
    void AddField(Vec2 from, Vec2 to, float near, Vec3 low, Vec3 high);
    void Add(const Band& band, const Rect& seen);

    std::vector<Corner> _built;  // four for each field, around its edge
    FlatBatch _seen;
    std::vector<float> _builtFrom, _wanted;
    size_t _sunCorners = 0;  // the last ones
};

}  // namespace engine
