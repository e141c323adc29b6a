// A typeface by the name that it is installed under, and those that stand in for letters that it lacks.
#pragma once

#include <string>
#include <vector>

#include "engine/core/asset.h"

namespace engine {

class Face;

// One letter of a font. Its measures are shares of the size that it is drawn in, which is `scale` times the font size.
struct Glyph {
    const Face* face = nullptr;  // none: nothing to see
    uint32_t number = 0;         // in the face
    float width = 0;             // to the next letter
    float scale = 1;
};

class Font final : public Asset {
    DESIGNED(Font, face, style, scale, others)
public:
    std::string face;               // "Bebas Neue"
    std::string style = "Regular";  // "Bold"
    float scale = 1;                // of every size asked for: some faces are small for their size
    std::vector<Ref<Font>> others;  // asked in this order for letters that it lacks

    Font() = default;
    explicit Font(std::string file) : _file(std::move(file)) {}  // one that the game brings along

    Glyph Find(char32_t letter) const;  // what no font has: an empty box

    // Shares of the font size.
    float CapitalHeight() const;
    float Ascent() const;  // from the line's foot to its upper edge
    float LineHeight() const;

private:
    const Face& GetFace() const;
    const Glyph* FindOwn(char32_t letter) const;

    std::string _file;
    mutable const Face* _face = nullptr;
    struct Known {
        Glyph glyph;
        bool isAsked = false;
    };
    mutable std::vector<Known> _common;  // the first 256, which are nearly all
};

// From a letter's lowest to its highest point; 0 for spaces.
float Height(const Glyph& glyph);

// How much nearer than usual two letters stand that follow one another; negative when nearer.
float Kerning(const Glyph& first, const Glyph& second);

}  // namespace engine
