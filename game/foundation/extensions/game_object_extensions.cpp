/*
 * Switches and re-layers hierarchies of scene objects, measures the box around them, and ranks
 * components for sorting. The functions keep no state between calls: each one walks the children
 * or components it asks the object for. The two ranking functions work on classes alone, one by a
 * given list and the other by fixed rules.
 */
#include "game/foundation/extensions/game_object_extensions.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "engine/ui/rect_transform.h"
#include "game/foundation/extensions/misc_extensions.h"

namespace game::GameObjectExtensions {

void SetChildrenActive(SceneObject& go, bool active) {
    // GetChildren hands out a copy of the list, so a change to the children during SetActive does
    // not upset the loop.
    for (SceneObject* const child : MiscExtensions::GetChildren(go)) child->SetActive(active);
}

void SetLayerRecursively(SceneObject& go, int layer) {
    go.SetLayer(layer);
    for (SceneObject* const child : go.Children()) SetLayerRecursively(*child, layer);
}

engine::Bounds GetBounds(const SceneObject& go, bool includeColliders) {
    engine::Bounds all;
    const auto add = [&all](const engine::Bounds& one) {
        // The box starts without size at the origin. The first box has to replace it, since
        // encapsulating would stretch the result to the origin.
        if (engine::LengthSquared(all.extents) < 1e-10f)
            all = one;  // what has no size does not count
        else
            all.Encapsulate(one);
    };
    for (const engine::Renderer* const renderer : go.GetComponentsInChildren<engine::Renderer>())
        if (renderer->IsEnabled()) add(renderer->WorldBounds());
    if (includeColliders)
        for (const engine::Collider* const collider : go.GetComponentsInChildren<engine::Collider>())
            if (collider->IsEnabled()) add(collider->GetBounds());
    return all;
}

int GetComponentOrderIndex(const engine::Component& component, const std::vector<const engine::Type*>& componentOrder) {
    const engine::Type& type = component.GetType();
    auto found = std::find(componentOrder.begin(), componentOrder.end(), &type);
    // Base classes count only after the whole list was searched for the exact class. With a base
    // at 0 and its subclass at 1, a component of the subclass gets 1, and one of another subclass
    // gets 0.
    if (found == componentOrder.end())
        found = std::find_if(componentOrder.begin(), componentOrder.end(),
                             [&](const engine::Type* listed) { return type.IsA(*listed); });
    return found == componentOrder.end() ? -1 : static_cast<int>(found - componentOrder.begin());
}

int DefaultComponentComparison(const engine::Component& x, const engine::Component& y) {
    const engine::Type &a = x.GetType(), &b = y.GetType(), &rectangle = engine::TypeOf<engine::RectTransform>();
    if (&a == &rectangle) return 1;
    if (&b == &rectangle) return -1;
    const bool aIsOurs = a.FullName().starts_with("game::"), bIsOurs = b.FullName().starts_with("game::");
    if (aIsOurs != bIsOurs) return aIsOurs ? 1 : -1;
    return a.Name().compare(b.Name());
}

}  // namespace game::GameObjectExtensions
