// Sets of layers, and what the layers in them are called. A layer may be a number or an enumeration's value; 32 and
// more begin again at 0.
#pragma once

#include <ranges>
#include <string>
#include <vector>

#include "engine/core/maths.h"

namespace game::LayerMaskExtensions {

using engine::LayerMask;

std::vector<int> GetLayers(LayerMask layerMask);              // in ascending order, like all of these
std::vector<std::string> GetLayerNames(LayerMask layerMask);  // empty for a layer without a name
std::string LayersToString(LayerMask layerMask);              // "Ground, Player"

template <class Layer>
requires(std::is_integral_v<Layer> || std::is_enum_v<Layer>) LayerMask MaskOf(Layer layer) {
    return {1u << (static_cast<int>(layer) & 31)};
}
template <std::ranges::range Layers>
LayerMask MaskOf(const Layers& layers) {
    LayerMask mask;
    for (const auto layer : layers) mask = mask | MaskOf(layer);
    return mask;
}

inline bool Contains(LayerMask layerMask, int layer) {
    return layerMask.Has(layer & 31);
}
template <class Layers>  // one layer or a list of them
LayerMask With(LayerMask layerMask, const Layers& additionalLayers) {
    return layerMask | MaskOf(additionalLayers);
}
template <class Layers>
LayerMask WithOut(LayerMask layerMask, const Layers& unwantedLayers) {
    return layerMask & ~MaskOf(unwantedLayers);
}
inline LayerMask WithAll(LayerMask) {
    return LayerMask::All();
}
inline LayerMask WithNone(LayerMask) {
    return {};
}

}  // namespace game::LayerMaskExtensions
