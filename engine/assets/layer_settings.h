// The names of the 32 layers, and which of them collide. Designer data may name a layer instead of giving its number.
#pragma once

#include "engine/core/asset.h"

namespace engine {

class LayerSettings : public Asset {
    DESIGNED(LayerSettings, layers)
public:
    struct Layer {
        DESIGNED(Layer, name, collidesWith)
        int layer = 0;  // 0 to 31
        std::string name;
        LayerMask collidesWith;
    };
    std::vector<Layer> layers;  // those that have a name

    std::string NameOf(int layer) const;      // empty when it has none
    LayerMask CollidesWith(int layer) const;  // a pair named in either row collides
};

void ReadValue(const Data& data, LayerSettings::Layer& value);

}  // namespace engine
