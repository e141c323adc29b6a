// What the heroes look like, part by part: the looks themselves, and the places on a model that wear them.
#pragma once

#include "engine/render/mesh_renderer.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/meta/archetypes/office_architype.h"

namespace game {

struct PartInfoItem {  // what is left out stays as the model has it
    DESIGNED(PartInfoItem, mesh, material)
    Ref<Model> mesh;
    Ref<Material> material;
};

struct PartHeroItem {
    DESIGNED(PartHeroItem, head, leftHand, rightHand, leftLeg, rightLeg, body1, body2, body3, materialDefault,
             officeArchitype, pose)
    PartInfoItem head, leftHand, rightHand, leftLeg, rightLeg, body1, body2, body3;  // the body from the hips upwards
    Ref<Material> materialDefault;         // of everything on the model that is tagged "Ignore": his face
    Ref<OfficeArchitype> officeArchitype;  // the first hero's keeps the health that a ride stores
    Ref<CharacterMovementState> pose;      // how he stands where he is shown
};

struct PartInfo {
    DESIGNED(PartInfo, meshRenderer)
    Ref<MeshRenderer> meshRenderer;  // shows the mesh, too
};

struct PartHero {
    DESIGNED(PartHero, head, leftHand, rightHand, leftLeg, rightLeg, body1, body2, body3, cloak, Tie)
    PartInfo head, leftHand, rightHand, leftLeg, rightLeg, body1, body2, body3;
    PartInfo cloak;        // only the second hero wears it
    Ref<SceneObject> Tie;  // only the first one
};

class PartItemManager : public SingletonBehaviour<PartItemManager> {
    DESIGNED(PartItemManager, listPartHeroItem)
public:
    static constexpr int CallOrder = -60;  // before the first hero is dressed

    std::vector<PartHeroItem> listPartHeroItem;  // by hero

    static const PartHeroItem* Find(int hero);  // none: no such hero, or no looks in this scene
};

}  // namespace game
