// A font file: measures and outlines of its letters, as shares of the font size. For this folder only.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/maths.h"

namespace engine {

struct OutlineStroke {
    Vec2 from, to;
};

class Face {
public:
    static const Face& Open(const std::string& file, int index = 0);  // each file once; throws when it is no font
    // By the names that it is installed under. When it is not there, one error and the nearest that there is.
    static const Face& Find(const std::string& family, const std::string& style);
    ~Face();
    Face(const Face&) = delete;

    float capitalHeight, ascent, lineHeight;

    uint32_t Number(char32_t letter) const;  // 0 when it lacks the letter
    float Width(uint32_t glyph) const;
    float Height(uint32_t glyph) const;  // from its lowest to its highest point
    float Kerning(uint32_t first, uint32_t second) const;
    std::vector<OutlineStroke> Outline(uint32_t glyph, bool isBold) const;  // curves as short lines

private:
    Face(const std::string& file, int index);
    struct Handle;
    Handle* _handle;
    mutable std::unordered_map<uint64_t, float> _kerning;
};

}  // namespace engine
