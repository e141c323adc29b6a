/*
 * Converts between screen colours and four other measures, and blends in two of them. HSV is
 * computed directly from the channels, while HCL goes through LAB and LAB through XYZ, in both
 * directions. XYZ rounds to three decimals and clamps to the range of screen colours, so a trip
 * through LAB or HCL is close but not exact. Alpha is carried along unchanged by the conversions.
 */
#include "game/maths/colour_spaces.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

// ---- HSV

HSVColour::HSVColour(Colour colour) {
    const float max = std::max({colour.r, colour.g, colour.b});
    const float range = max - std::min({colour.r, colour.g, colour.b});
    // Black and grey skip this and keep hue and saturation 0; the divisions below would have a
    // range of 0.
    if (max > 0 && range > 0) {
        float degrees;
        // The strongest channel picks the base angle, 0, 120 or 240, and the other two move it by
        // up to 60. For 0.5, 1, 0 green leads: (0 - 0.5) * 60 + 120 = 90 degrees.
        if (colour.g == max)
            degrees = (colour.b - colour.r) / range * 60 + 120;
        else if (colour.b != max)
            degrees = (colour.g - colour.b) / range * 60;
        else
            degrees = (colour.r - colour.g) / range * 60 + 240;
        // Only the red case can fall below 0: 1, 0, 0.5 gives -30, which becomes 330. The factor
        // is 1/360, turning degrees into a share of a turn.
        SetH((degrees < 0 ? degrees + 360 : degrees) * 0.0027777778f);
        SetS(range / max);
    }
    SetV(max);
    _a = colour.a;
}

static Colour ColourOfHex(std::string hex) {
    std::erase(hex, '#');
    // Counted without the "#". Digits after the sixth are ignored, so an alpha at the end has no
    // effect.
    if (hex.size() < 6) throw engine::ArgumentOutOfRangeError("length");
    Colour colour;
    if (!engine::ParseColour(hex.substr(0, 6), colour)) throw engine::FormatError("\"" + hex + "\" is no colour");
    return colour;
}
HSVColour::HSVColour(const std::string& hex) : HSVColour(ColourOfHex(hex)) {}

Colour HSVColour::ToRGB() const {
    if (_s == 0) return {_v, _v, _v, _a};
    // In each sixth of the turn one channel is at the value, one at the least and one moves
    // between them. Hue 0.25 at full saturation and value is 90 degrees: red falls to (120 - 90) /
    // 60 = 0.5, green is 1 and blue 0.
    const float degrees = _h * 360, chroma = _v * _s, least = _v - chroma;
    const auto rising = [&](float from) { return least + chroma * (degrees - from) / 60; };
    const auto falling = [&](float to) { return least + chroma * (to - degrees) / 60; };
    // Stays black if no branch takes the hue, as with NaN.
    Colour colour{0, 0, 0, _a};
    if (degrees < 60)
        colour = {_v, rising(0), least, _a};
    else if (degrees < 120)
        colour = {falling(120), _v, least, _a};
    else if (degrees < 180)
        colour = {least, _v, rising(120), _a};
    else if (degrees < 240)
        colour = {least, falling(240), _v, _a};
    else if (degrees < 300)
        colour = {rising(240), least, _v, _a};
    else if (degrees <= 360)
        colour = {_v, least, falling(360), _a};
    return {engine::Clamp01(colour.r), engine::Clamp01(colour.g), engine::Clamp01(colour.b), _a};
}

std::string HSVColour::ToString() const {
    return "H:" + TextOf(_h) + " S:" + TextOf(_s) + " V:" + TextOf(_v);
}

HSVColour HSVColour::Lerp(const HSVColour& a, const HSVColour& b, float t) {
    t = engine::Clamp01(t);
    float hue, saturation;
    // Black has no hue or saturation of its own, so only the brightness fades: halfway from black
    // to pure red is a dark red, not a greyish one.
    if (a._v == 0 || b._v == 0) {
        const HSVColour& coloured = a._v == 0 ? b : a;
        hue = coloured._h;
        saturation = coloured._s;
    } else {
        // The way from a to b, clockwise. From 350 to 10 degrees it is 20, so a quarter of the way
        // is 355; from 10 to 350 it is 340, taken as -20, so a quarter of the way is 5.
        const float way = MathUtils::Wrap((b._h - a._h) * 360, 0.0f, 360.0f);
        hue = a._s == 0   ? b._h
              : b._s == 0 ? a._h
                          : MathUtils::Wrap(a._h * 360 + t * (way > 180 ? way - 360 : way), 0.0f, 360.0f) / 360;
        saturation = engine::Lerp(a._s, b._s, t);
    }
    return {hue, saturation, engine::Lerp(a._v, b._v, t), engine::Lerp(a._a, b._a, t)};
}

// ---- XYZ

XYZColour::XYZColour(Colour rgbColour)
    : _x(Round(0.4124f * rgbColour.r + 0.3576f * rgbColour.g + 0.1805f * rgbColour.b)),
      _y(Round(0.2126f * rgbColour.r + 0.7152f * rgbColour.g + 0.0722f * rgbColour.b)),
      _z(Round(0.0193f * rgbColour.r + 0.1192f * rgbColour.g + 0.95f * rgbColour.b)),
      _a(rgbColour.a) {}

Colour XYZColour::ToRGB() const {
    // These factors undo those of the constructor, so both sets must change together.
    return {engine::Clamp01(Round(3.2406f * _x - 1.5372f * _y - 0.4986f * _z)),
            engine::Clamp01(Round(-0.9689f * _x + 1.8758f * _y + 0.0415f * _z)),
            engine::Clamp01(Round(0.0557f * _x - 0.204f * _y + 1.057f * _z)), _a};
}

// ---- LAB

LABColour::LABColour(Colour rgbColour) : _alpha(rgbColour.a) {
    const XYZColour xyz(rgbColour);
    // Measured against white, so white has 1 for all three, which gives lightness 100 and no a or
    // b.
    const float x = Fxyz(xyz.X() / CIEXYZ_D65_X), y = Fxyz(xyz.Y() / CIEXYZ_D65_Y), z = Fxyz(xyz.Z() / CIEXYZ_D65_Z);
    _l = 116 * y - 16;
    _a = 500 * (x - y);
    _b = 200 * (y - z);
}

Colour LABColour::ToRGB() const {
    const float y = (_l + 16) / 116, x = y + _a / 500, z = y - _b / 200;
    // Undoes Fxyz, with the cube above EPSILON and the straight line below it: 0.5 goes back to
    // 0.125, and 16/116 to 0.
    const auto back = [](float f) { return f * f * f > EPSILON ? f * f * f : (f - 16 / 116.0f) / 7.787f; };
    // Y is chosen by lightness, with the border near 8: at 50, y is 66 / 116 = 0.569 and its cube
    // 0.184. The XYZColour constructor then clamps what lies beyond white.
    return XYZColour(CIEXYZ_D65_X * back(x), _l > KAPPA * EPSILON ? y * y * y : _l / KAPPA, CIEXYZ_D65_Z * back(z),
                     _alpha)
        .ToRGB();
}

// ---- HCL

HCLColour::HCLColour(Colour rgbColour) : _a(rgbColour.a) {
    const LABColour lab(rgbColour);
    // atan2 answers from -180 to 180, so -90 is stored as 270.
    const float degrees = std::atan2(lab.B(), lab.A()) * engine::RadToDeg;
    _h = degrees < 0 ? degrees + 360 : degrees;
    _c = std::sqrt(lab.A() * lab.A() + lab.B() * lab.B());
    _l = lab.L();
}

Colour HCLColour::ToRGB() const {
    const float radians = _h * engine::DegToRad;
    // Sine and cosine repeat, so a hue above 360 out of Lerp needs no wrapping first.
    return LABColour(_l, std::cos(radians) * _c, std::sin(radians) * _c, _a).ToRGB();
}

HCLColour HCLColour::Lerp(const HCLColour& fromColour, const HCLColour& toColour, float t) {
    float start = fromColour._h, end = toColour._h;
    // Lifts the smaller hue by a turn: 350 to 10 becomes 350 to 370, with 360 halfway. This
    // expects both hues within one turn, as the constructor from a colour leaves them.
    if (std::fabs(end - start) > 180) (end > start ? start : end) += 360;
    return {engine::Lerp(start, end, t), engine::Lerp(fromColour._c, toColour._c, t),
            engine::Lerp(fromColour._l, toColour._l, t), engine::Lerp(fromColour._a, toColour._a, t)};
}

}  // namespace game
