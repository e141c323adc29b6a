// The soft dark patch under a fighter, fainter the higher he is: it ties him to the floor and shows where he will land.
#pragma once

#include "engine/render/renderer.h"

namespace engine {

class FloorPatch final : public Renderer {
    DESIGNED(FloorPatch, end, width, depth, standing)
public:
    Ref<SceneObject> end;               // the patch reaches towards it when he lies or leans: his head
    float width = 0.42f, depth = 0.4f;  // half of them
    float standing = 0.85f;             // how high this object is while he stands

    Bounds WorldBounds() const override;

private:
    void AddTo(Sight& sight) override;
    float Floor() const;
};

}  // namespace engine
