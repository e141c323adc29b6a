/*
 * Finds the glyph for a letter in a font's own face, then in the fonts that stand in for it. The
 * face is opened when it is first needed and then kept, so names changed later have no effect.
 * Letters below 256 are remembered, even those that are lacking.
 */
#include "engine/text/font.h"

#include "engine/text/face.h"

namespace engine {

const Face& Font::GetFace() const {
    if (!_face) _face = _file.empty() ? &Face::Find(face, style) : &Face::Open(_file);
    return *_face;
}

const Glyph* Font::FindOwn(char32_t letter) const {
    // Shared by all fonts for letters from 256 on: the result holds until the next such question,
    // so Find copies it at once.
    static Glyph uncommon;
    if (letter >= _common.size() && letter < 256) _common.resize(256);
    Known* const known = letter < _common.size() ? &_common[letter] : nullptr;
    Glyph& glyph = known ? known->glyph : uncommon;
    if (!known || !known->isAsked) {
        const Face& face = GetFace();
        glyph = {.face = &face, .number = face.Number(letter), .scale = scale};
        if (glyph.number != 0) glyph.width = face.Width(glyph.number);
        if (known) known->isAsked = true;
    }
    return glyph.number != 0 ? &glyph : nullptr;
}

Glyph Font::Find(char32_t letter) const {
    if (const Glyph* const own = FindOwn(letter)) return *own;
    // Asks for their own letters only, so fonts that name each other cannot loop.
    for (const Ref<Font>& other : others)
        if (const Glyph* const found = other ? other->FindOwn(letter) : nullptr) return *found;
    return {&GetFace(), 0, GetFace().Width(0), scale};
}

float Font::CapitalHeight() const {
    return GetFace().capitalHeight * scale;
}
float Font::Ascent() const {
    return GetFace().ascent * scale;
}
float Font::LineHeight() const {
    return GetFace().lineHeight * scale;
}

float Height(const Glyph& glyph) {
    return glyph.face ? glyph.face->Height(glyph.number) : 0;
}

float Kerning(const Glyph& first, const Glyph& second) {
    // Kerning pairs belong to one file. A line break has no face and ends here too.
    if (!first.face || first.face != second.face) return 0;
    return first.face->Kerning(first.number, second.number);
}

}  // namespace engine
