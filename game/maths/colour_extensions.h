// Colours with one thing changed. WithAlpha and WithValue can be called without the namespace.
#pragma once

#include "game/maths/colour_spaces.h"

namespace game {
namespace ColourExtensions {

inline Colour WithAlpha(Colour c, float alpha) {
    return {c.r, c.g, c.b, alpha};
}
inline Colour WithRed(Colour c, float red) {
    return {red, c.g, c.b, c.a};
}
inline Colour WithGreen(Colour c, float green) {
    return {c.r, green, c.b, c.a};
}
inline Colour WithBlue(Colour c, float blue) {
    return {c.r, c.g, blue, c.a};
}

Colour WithHue(Colour c, float hue);  // a share of a turn
Colour WithSaturation(Colour c, float saturation);
Colour WithValue(Colour c, float value);  // brightness
Colour WithHueShift(Colour c, float hueShiftAmount);
Colour WithSaturationShift(Colour c, float saturationShiftAmount);
Colour WithValueShift(Colour c, float valueShiftAmount);
Colour WithHSVShift(Colour c, float hueShiftAmount, float saturationShiftAmount, float valueShiftAmount);

inline float GetHue(Colour c) {
    return HSVColour(c).H();
}
inline float GetSaturation(Colour c) {
    return HSVColour(c).S();
}
inline float GetValue(Colour c) {
    return HSVColour(c).V();
}
inline float GetLuminance(Colour c) {  // how bright it seems
    return std::sqrt(0.241f * c.r * c.r + 0.691f * c.g * c.g + 0.068f * c.b * c.b);
}
inline Colour Inverted(Colour c, bool invertAlpha) {
    return {1 - c.r, 1 - c.g, 1 - c.b, invertAlpha ? 1 - c.a : c.a};
}

inline HSVColour ToHSV(Colour colour) {
    return HSVColour(colour);
}
inline HCLColour ToHCL(Colour colour) {
    return HCLColour(colour);
}
inline XYZColour ToXYZ(Colour colour) {
    return XYZColour(colour);
}
inline LABColour ToLAB(Colour colour) {
    return LABColour(colour);
}
inline std::string ToHex(Colour colour) {  // RRGGBBAA
    return engine::ToHex(colour);
}
int ToInt(Colour colour);  // a byte a channel, red in the lowest: the other way round than ToHex

}  // namespace ColourExtensions

using ColourExtensions::WithAlpha;
using ColourExtensions::WithValue;

}  // namespace game
