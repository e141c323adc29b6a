// More of ColourExtensions: the colours in which a control shows its states, all five changed alike.
#pragma once

#include "engine/ui/control.h"
#include "game/maths/colour_extensions.h"

namespace game::ColourExtensions {

using engine::ColourBlock;

ColourBlock WithDefaultValues(const ColourBlock& block);  // white, whatever it was
inline ColourBlock Duplicated(const ColourBlock& block) {
    return block;
}
ColourBlock Mulitplied(const ColourBlock& block, Colour colour);
ColourBlock Shifted(const ColourBlock& block, float hueShiftAmount, float saturationShiftAmount,
                    float valueShiftAmount);

}  // namespace game::ColourExtensions
