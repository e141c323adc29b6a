// Gives its object a box with round edges that fills the object's scale: however it is stretched, the edges stay round.
// It is built when the object comes to life. The object needs a MeshRenderer.
#pragma once

#include "engine/core/component.h"
#include "engine/render/mesh.h"

namespace game {

class BevelCube : public engine::Component {
    DESIGNED(BevelCube, _bevel, _subdivisions)
public:
    void OnCreate() override;

private:
    void Validate();
    void GenerateCubeMesh();  // with sharp edges
    void GenerateBeveledCubeMesh();

    float _bevel = 0.25f;   // twice the radius; wider than the box it folds the surface
    int _subdivisions = 3;  // along each quarter of a round edge, up to 20
    std::unique_ptr<engine::Mesh> _mesh;
};

}  // namespace game
