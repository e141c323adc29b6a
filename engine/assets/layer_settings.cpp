/*
 * Reads one layer's row from designer data and answers questions by scanning the rows, so these
 * may come in any order and a layer may have none.
 */
#include "engine/assets/layer_settings.h"

namespace engine {

void ReadValue(const Data& data, LayerSettings::Layer& value) {
    data.ReadRecord(FieldsOf<LayerSettings::Layer>(), &value, {"layer"});
    if (const auto layer = data.Find("layer")) value.layer = static_cast<int>(layer->Integer(0, 0, 31));
}

std::string LayerSettings::NameOf(int layer) const {
    for (const Layer& each : layers)
        if (each.layer == layer) return each.name;
    return "";
}

LayerMask LayerSettings::CollidesWith(int layer) const {
    LayerMask with;
    for (const Layer& each : layers) {
        if (each.layer == layer) with = with | each.collidesWith;
        // A row 3 that names layer 5 puts 3 into CollidesWith(5), even when row 5 doesn't name 3.
        if (each.collidesWith.Has(layer)) with = with | LayerMask::Of(each.layer);
    }
    return with;
}

}  // namespace engine
