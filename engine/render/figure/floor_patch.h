// The soft dark patch under a fighter, fainter the higher he is: it ties him to the floor and shows where he will land.
// A small one under each foot fades at once, so that one sees which foot he stands on.
#pragma once

#include "engine/render/renderer.h"

namespace engine {

class FloorPatch final : public Renderer {
    DESIGNED(FloorPatch, end, width, depth, standing, fading)
public:
    Ref<SceneObject> end;               // the patch reaches towards it when he lies or leans: his head
    float width = 0.42f, depth = 0.4f;  // half of them
    float standing = 0.85f;             // how high this object is while he stands
    float fading = 0.9f;                // how much fainter it is for each unit that he is higher

    Bounds WorldBounds() const override;

private:
    void AddTo(Sight& sight) override;
    float Floor() const;
};

}  // namespace engine
