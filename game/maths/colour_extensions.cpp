/*
 * Changes hue, saturation and value by a trip through HSVColour, whose setters wrap the hue and
 * clamp the other two. The block functions run one change over the five state colours of a
 * control, and Shifted joins both by running WithHSVShift on each. Inputs come by value or const
 * reference, so the caller's colours stay as they were.
 */
#include "game/maths/colour_extensions.h"

#include "game/maths/colour_extensions_controls.h"

namespace game::ColourExtensions {

// Takes the alpha from the input again at the end, so a change can only affect red, green and
// blue. Those come back within 0 to 1, even if a channel was brighter before.
template <class Change>
static Colour ThroughHSV(Colour c, Change&& change) {
    HSVColour hsv(c);
    change(hsv);
    return WithAlpha(hsv.ToRGB(), c.a);
}

Colour WithHue(Colour c, float hue) {
    // Black, white and grey look the same afterwards, since ToRGB ignores the hue at saturation 0.
    return ThroughHSV(c, [=](HSVColour& hsv) { hsv.SetH(hue); });
}
Colour WithSaturation(Colour c, float saturation) {
    return ThroughHSV(c, [=](HSVColour& hsv) { hsv.SetS(saturation); });
}
Colour WithValue(Colour c, float value) {
    return ThroughHSV(c, [=](HSVColour& hsv) { hsv.SetV(value); });
}
Colour WithHueShift(Colour c, float hueShiftAmount) {
    return ThroughHSV(c, [=](HSVColour& hsv) { hsv.SetH(hsv.H() + hueShiftAmount); });
}
Colour WithSaturationShift(Colour c, float saturationShiftAmount) {
    // Grey has hue 0, so raising its saturation tints it red: 0.5 grey shifted by 0.5 gives 0.5,
    // 0.25, 0.25.
    return ThroughHSV(c, [=](HSVColour& hsv) { hsv.SetS(hsv.S() + saturationShiftAmount); });
}
Colour WithValueShift(Colour c, float valueShiftAmount) {
    return ThroughHSV(c, [=](HSVColour& hsv) { hsv.SetV(hsv.V() + valueShiftAmount); });
}
Colour WithHSVShift(Colour c, float hueShiftAmount, float saturationShiftAmount, float valueShiftAmount) {
    return ThroughHSV(c, [=](HSVColour& hsv) {
        hsv.SetH(hsv.H() + hueShiftAmount);
        hsv.SetS(hsv.S() + saturationShiftAmount);
        hsv.SetV(hsv.V() + valueShiftAmount);
    });
}

int ToInt(Colour colour) {
    uint32_t bits = 0;
    // The first channel is pushed up furthest, so alpha ends in the top byte. Opaque red is
    // 0xFF0000FF, which is negative as an int.
    for (const float channel : {colour.a, colour.b, colour.g, colour.r})
        bits = bits << 8 | static_cast<uint32_t>(engine::RoundToInt(engine::Clamp01(channel) * 255));
    return static_cast<int>(bits);
}

template <class Change>
static ColourBlock EachChanged(ColourBlock block, Change&& change) {
    // The pointers lead into the by-value copy, which keeps its other settings and is returned.
    for (Colour* const colour : {&block.normalColour, &block.highlightedColour, &block.pressedColour,
                                 &block.selectedColour, &block.disabledColour})
        *colour = change(*colour);
    return block;
}

ColourBlock WithDefaultValues(const ColourBlock&) {
    // Starts from a new block, so settings other than the colours are the defaults too, not those
    // of the argument.
    return EachChanged({}, [](Colour) { return Colour{1, 1, 1, 1}; });
}
ColourBlock Mulitplied(const ColourBlock& block, Colour colour) {
    return EachChanged(block, [colour](Colour c) { return c * colour; });
}
ColourBlock Shifted(const ColourBlock& block, float hueShiftAmount, float saturationShiftAmount,
                    float valueShiftAmount) {
    return EachChanged(
        block, [&](Colour c) { return WithHSVShift(c, hueShiftAmount, saturationShiftAmount, valueShiftAmount); });
}

}  // namespace game::ColourExtensions
