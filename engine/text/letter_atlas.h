// All letters that were ever drawn, in one picture. It holds how far each pixel is from the letter's edge, so that one
// drawing of a letter serves every size and every border.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

#include "engine/text/font.h"

namespace engine {

class LetterAtlas {
public:
    static constexpr int Size = 2048;  // pixels, both ways
    // The widest border, as a share of the font size: where a distance of 0 lies. The edge itself is at 0.5.
    static constexpr float Reach = 0.15625f;

    struct Ink {
        Rect place;  // round the letter with room for its border, from where it stands on the line; shares of the size
        Rect part;   // of the picture, from its upper left corner, 0 to 1
        Ink For(float border) const;  // only what shows with a border so wide, 0 to 0.5: fewer pixels to draw
    };
    static const Ink* Find(const Glyph& glyph, bool isBold = false);  // none for a space

    // When it is full it begins anew: what was made of letters before must be made again.
    static int Generation();

    // As a picture of the renderer, which is built on this folder. Ask for it whenever letters are drawn: that brings
    // it up to date.
    template <class Picture>
    static const Picture& AsPicture() {
        static Picture& picture = *new Picture(Vec2Int(Size, Size), Picture::Kind::Distance);
        HandOver([](Vec2Int at, Vec2Int size, std::span<const uint8_t> rows) { picture.Change(at, size, rows); });
        return picture;
    }

private:
    static void HandOver(const std::function<void(Vec2Int at, Vec2Int size, std::span<const uint8_t> rows)>& draw);
};

}  // namespace engine
