/*
 * Turns a set of layers into numbers, then names, then one text, each function building on the one
 * before.
 */
#include "game/maths/layer_mask_extensions.h"

#include "engine/assets/assets.h"
#include "engine/assets/layer_settings.h"
#include "game/foundation/extensions/string_utils.h"

namespace game::LayerMaskExtensions {

std::vector<int> GetLayers(LayerMask layerMask) {
    std::vector<int> layers;
    // Going up from bit 0 is what puts the results in ascending order.
    for (int layer = 0; layer < 32; ++layer)
        if (layerMask.Has(layer)) layers.push_back(layer);
    return layers;
}

std::vector<std::string> GetLayerNames(LayerMask layerMask) {
    const std::vector<engine::LayerSettings*> settings = engine::Assets::All<engine::LayerSettings>();
    std::vector<std::string> names;
    // Without settings each layer still gets an entry, so names and GetLayers match place by
    // place.
    for (const int layer : GetLayers(layerMask))
        names.push_back(settings.empty() ? "" : settings.front()->NameOf(layer));
    return names;
}

std::string LayersToString(LayerMask layerMask) {
    return StringUtils::Join(/*oneLine*/ true, GetLayerNames(layerMask));
}

}  // namespace game::LayerMaskExtensions
