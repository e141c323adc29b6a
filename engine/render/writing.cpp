/*
 * Lays a text out on one line and appends to a batch a rectangle for each letter that the atlas
 * knows. The layout gives the places, the atlas the ink and its part of the picture, and `place`
 * moves both into the world.
 */
#include "engine/render/writing.h"

#include "engine/render/picture.h"
#include "engine/text/letter_atlas.h"
#include "engine/text/text_layout.h"

namespace engine {

void Write(FlatBatch& batch, std::string_view text, const Writing& how, const Mat4& place) {
    if (!how.font) return;
    TextSetting setting;
    setting.font = how.font;
    // A font with capitals 0.7 high and `tall` 0.1 give a size of about 0.143.
    setting.size = how.tall / how.font->CapitalHeight();
    setting.wraps = false;
    setting.markup = false;
    TextLayout layout;
    layout.Set(text, setting, {});
    const uint32_t colour = AsBytes(how.colour), border = AsBytes(how.border);
    batch.kind = FlatBatch::Kind::Text;
    for (const TextLayout::Letter& letter : layout.Letters()) {
        const LetterAtlas::Ink* const found = LetterAtlas::Find(letter.glyph, letter.isBold);
        if (!found) continue;
        const LetterAtlas::Ink ink = found->For(batch.outlineWidth);
        const uint32_t first = static_cast<uint32_t>(batch.vertices.size());
        for (const auto& [x, y] : {std::pair{0.0f, 0.0f}, {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}}) {
            const Vec2 at =
                letter.at + Vec2(ink.place.x + x * ink.place.width, ink.place.y + y * ink.place.height) * letter.size;
            // Turned over: the lower corners take the far edge of the part.
            const Vec2 spot(ink.part.x + x * ink.part.width, ink.part.y + (1 - y) * ink.part.height);
            batch.vertices.push_back({TransformPoint(place, Vec3(at, 0)), spot, colour, border});
        }
        // With `first` 8: 8, 9, 10 and 8, 10, 11.
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) batch.indices.push_back(first + corner);
    }
    batch.picture = &LetterAtlas::AsPicture<Picture>();
}

}  // namespace engine
