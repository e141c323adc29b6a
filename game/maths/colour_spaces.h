// Colours by other measures than red, green and blue. Each type is made from an engine colour and gives one back.
#pragma once

#include <string>

#include "game/maths/math_utils.h"

namespace game {

using engine::Colour;

// Hue as a share of a turn, saturation and value (brightness) from 0 to 1. What changes a colour's mood at play.
class HSVColour {
    DESIGNED(HSVColour, _h, _s, _v, _a)
public:
    HSVColour() = default;
    HSVColour(float hue, float saturation, float value, float alpha = 1) {
        SetH(hue);
        SetS(saturation);
        SetV(value);
        SetA(alpha);
    }
    HSVColour(Colour colour);
    explicit HSVColour(const std::string& hex);  // RRGGBB, with "#" anywhere or nowhere; throws for anything else

    float H() const { return _h; }
    float S() const { return _s; }
    float V() const { return _v; }
    float A() const { return _a; }
    void SetH(float value) { _h = MathUtils::Wrap01(value); }
    void SetS(float value) { _s = engine::Clamp01(value); }
    void SetV(float value) { _v = engine::Clamp01(value); }
    void SetA(float value) { _a = engine::Clamp01(value); }
    void HueShift(float amount) { SetH(_h + amount); }

    Colour ToRGB() const;
    std::string GetHex() const { return engine::ToHex(ToRGB()); }
    std::string ToString() const;

    // The hue goes the shorter way round. Black and grey have none and take the other colour's.
    static HSVColour Lerp(const HSVColour& a, const HSVColour& b, float t);

private:
    float _h = 0, _s = 0, _v = 0, _a = 0;
};

// The tristimulus values of colours on a screen, without its transfer curve. White is 0.9505, 1, 1.089.
class XYZColour {
    DESIGNED(XYZColour, _x, _y, _z, _a)
public:
    XYZColour() = default;
    XYZColour(float x, float y, float z, float a) {
        SetX(x);
        SetY(y);
        SetZ(z);
        SetA(a);
    }
    explicit XYZColour(Colour rgbColour);

    float X() const { return _x; }
    float Y() const { return _y; }
    float Z() const { return _z; }
    float A() const { return _a; }
    void SetX(float value) { _x = engine::Clamp(value, 0.0f, 0.9505f); }
    void SetY(float value) { _y = engine::Clamp01(value); }
    void SetZ(float value) { _z = engine::Clamp(value, 0.0f, 1.089f); }
    void SetA(float value) { _a = engine::Clamp01(value); }

    Colour ToRGB() const;  // white comes back as 0.999, 1, 0.999
    static float Round(float value) { return std::nearbyint(value * 1000) / 1000; }

private:
    float _x = 0, _y = 0, _z = 0, _a = 0;
};

// CIE L*a*b*: equal steps look equally far apart.
class LABColour {
    DESIGNED(LABColour, _l, _a, _b, _alpha)
public:
    static constexpr float CIEXYZ_D65_X = 0.9505f, CIEXYZ_D65_Y = 1, CIEXYZ_D65_Z = 1.089f;  // white
    static constexpr float EPSILON = 0.008856f, KAPPA = 903.3f;

    LABColour() = default;
    LABColour(float l, float a, float b, float alpha) : _l(l), _a(a), _b(b) { SetAlpha(alpha); }
    explicit LABColour(Colour rgbColour);

    float L() const { return _l; }
    float A() const { return _a; }  // green to red
    float B() const { return _b; }  // blue to yellow
    float Alpha() const { return _alpha; }
    void SetL(float value) { _l = engine::Clamp(value, 0.0f, 100.0f); }
    void SetA(float value) { _a = value; }
    void SetB(float value) { _b = value; }
    void SetAlpha(float value) { _alpha = engine::Clamp01(value); }

    Colour ToRGB() const;
    static float Fxyz(float t) { return t > EPSILON ? std::cbrt(t) : 7.787f * t + 16 / 116.0f; }

private:
    float _l = 0, _a = 0, _b = 0, _alpha = 0;
};

// The same by hue in degrees, chroma and lightness: blends that keep their strength on the way.
class HCLColour {
    DESIGNED(HCLColour, _h, _c, _l, _a)
public:
    HCLColour() = default;
    HCLColour(float h, float c, float l, float a) : _h(h), _c(c), _l(l) { SetA(a); }
    HCLColour(Colour rgbColour);

    float H() const { return _h; }
    float C() const { return _c; }
    float L() const { return _l; }
    float A() const { return _a; }
    void SetH(float value) { _h = value; }
    void SetC(float value) { _c = value; }
    void SetL(float value) { _l = value; }
    void SetA(float value) { _a = engine::Clamp01(value); }

    Colour ToRGB() const;
    // The shorter way round; the hue may come out above 360.
    static HCLColour Lerp(const HCLColour& fromColour, const HCLColour& toColour, float t);

private:
    float _h = 0, _c = 0, _l = 0, _a = 0;
};

// Two colours and what lies between them.
class ColourPair {
    DESIGNED(ColourPair, _first, _second)
public:
    ColourPair() = default;
    ColourPair(Colour firstColour, Colour secondColour) : _first(firstColour), _second(secondColour) {}

    Colour First() const { return _first; }
    Colour Second() const { return _second; }
    void SetFirst(Colour value) { _first = value; }
    void SetSecond(Colour value) { _second = value; }

    Colour Lerp(float t) const { return engine::Lerp(_first, _second, t); }
    Colour LerpHSV(float t) const { return HSVColour::Lerp(_first, _second, t).ToRGB(); }
    Colour LerpHCL(float t) const { return HCLColour::Lerp(_first, _second, t).ToRGB(); }

private:
    Colour _first{0, 0, 0, 0}, _second{0, 0, 0, 0};
};

}  // namespace game
