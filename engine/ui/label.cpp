/*
 * Sets a text into letters and draws them as boxes with parts of the letter atlas. Setters that
 * alter the layout go through Changed, which drops the kept layout and fits the rectangle; those
 * that alter only the look ask for a new drawing. GetLayout does the setting when someone needs
 * it, and Draw, the measurements and the input field's caret all read from it. Fit measures in a
 * separate layout, so that it can size the rectangle before the text is set into it.
 */
#include "engine/ui/label.h"

#include "engine/assets/assets.h"
#include "engine/render/picture.h"
#include "engine/text/letter_atlas.h"

namespace engine {

static const Font* FirstFont() {
    static const Font* first = nullptr;  // assets stay
    // Only a font that was found is remembered; while there is none, each call looks again.
    if (!first)
        for (const Font* const font : Assets::All<Font>()) return first = font;
    return first;
}

// ---- what it is told

void Label::Changed() {
    // Both are cleared before Fit, which would otherwise return early when the rectangle still has
    // the size it was last fitted to.
    _isLaidOut = _isFitted = false;
    Redraw();
    Fit();
}

// An equal value does nothing, so callers may set the same one every frame without a new layout.
template <class T>
void Label::Set(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    Changed();
}

void Label::SetText(std::string value) {
    Set(text, std::move(value));
}
void Label::SetFont(Ref<Font> value) {
    Set(font, value);
}
void Label::SetFontSize(float value) {
    Set(autoSize, Vec2(0));
    Set(size, value);
}
void Label::SetAutoSize(float smallest, float largest) {
    Set(autoSize, Vec2(smallest, largest));
}
void Label::SetStyle(TextStyle value) {
    Set(style, value);
}
void Label::SetAlign(TextAlign across, TextPlace upright) {
    Set(align, across);
    Set(place, upright);
}
void Label::SetWraps(bool value) {
    Set(wraps, value);
}
void Label::SetLineSpacing(float value) {
    Set(lineSpacing, value);
}
void Label::SetMarkup(bool value) {
    Set(markup, value);
}
void Label::SetFits(Fits value) {
    Set(fits, value);
}

// Neither the outline nor the softness moves a letter, so the layout is kept.
void Label::SetOutline(float width, Colour value) {
    if (width == outline && value == outlineColour) return;
    outline = width;
    outlineColour = value;
    Redraw();
}
void Label::SetSoftness(float value) {
    if (value == softness) return;
    softness = value;
    Redraw();
}
void Label::SetVisibleLetters(int count) {
    if (count == _visibleLetters) return;
    _visibleLetters = count;
    Redraw();
}

// ---- setting it

TextSetting Label::Setting() const {
    // Sizes are multiplied by this here and FontSize divides by it again: a size of 12 with a unit
    // of 2 is set as 24 and reported as 12.
    const float unit = UnitOfSize();
    return {.font = font ? font.Get() : FirstFont(),
            .size = size * unit,
            .autoSize = autoSize * unit,
            .style = style,
            .align = align,
            .place = place,
            .wraps = wraps,
            .lineSpacing = lineSpacing,
            .letterSpacing = letterSpacing,
            .markup = markup};
}

const TextLayout& Label::GetLayout() const {
    const Rect rect = GetRect().LocalRect();
    // The rectangle may change without a word to the label, so it is compared at each call. The
    // reference returned is to the one kept layout, whose letters are replaced when it is set
    // again.
    if (!_isLaidOut || rect != _layoutFor) {
        _layout.Set(text, Setting(), rect);
        _layoutFor = rect;
        _isLaidOut = true;
    }
    return _layout;
}

float Label::FontSize() const {
    return GetLayout().FontSize() / UnitOfSize();
}
int Label::LetterCount() const {
    return static_cast<int>(GetLayout().Letters().size());
}
Vec2 Label::WrittenSize() const {
    return GetLayout().Size();
}
Rect Label::WrittenRect() const {
    return GetLayout().Bounds();
}

Vec2 Label::PreferredSize(float widest) const {
    static TextLayout layout;
    layout.Set(text, Setting(), {0, 0, widest, 0});
    return layout.Size();
}

// ---- a rectangle that follows the text

std::vector<Label*>& Label::Fitting() {
    static std::vector<Label*> fitting;
    return fitting;
}

void Label::OnMade(const Component* original) {
    // Has to come first: it finds the rectangle that Fit works on.
    FlatGraphic::OnMade(original);
    Fit();
}
void Label::OnEnable() {
    Fitting().push_back(this);
}
void Label::OnDisable() {
    std::erase(Fitting(), this);
}

void Label::Fit() {
    if (fits == Fits::Nothing || Owner().IsTemplate()) return;
    RectTransform& rect = GetRect();
    Vec2 now = rect.Size();
    // A size that something else has changed since differs from the one remembered, and is fitted
    // again.
    if (_isFitted && now == _fittedTo) return;
    if (fits != Fits::Height) now.x = PreferredSize().x;
    // The width is settled first, because the height of a text that wraps depends on it.
    if (fits != Fits::Width) now.y = PreferredSize(now.x).y;
    if (now != rect.Size()) rect.SetSize(now);
    _isFitted = true;
    _fittedTo = now;
}

// ---- drawing

bool Label::IsOutOfDate() const {
    // The boxes point into the atlas, so they are drawn again once its generation is another one.
    return _letters != LetterAtlas::Generation();
}

void Label::Draw(FlatBatch& batch) {
    const std::vector<TextLayout::Letter>& letters = GetLayout().Letters();
    // A negative count shows all letters, and one beyond the end is cut to what there is.
    const size_t count = _visibleLetters < 0 ? letters.size() : std::min(letters.size(), size_t(_visibleLetters));
    const Colour ink = Ink();
    const bool isOutlined = outline > 0 && outlineColour.a > 0;
    const uint32_t border = AsBytes({outlineColour.r, outlineColour.g, outlineColour.b, outlineColour.a * ink.a});
    // All borders lie below all letters, or each would cover a part of the one before.
    for (const bool isBorder : {true, false}) {
        if (isBorder && !isOutlined) continue;
        for (size_t i = 0; i < count; ++i) {
            const TextLayout::Letter& letter = letters[i];
            const LetterAtlas::Ink* const drawn = LetterAtlas::Find(letter.glyph, letter.isBold);
            if (!drawn) continue;
            const float unit = letter.size;
            const LetterAtlas::Ink shown = drawn->For(isBorder ? outline : 0);
            const Rect& room = shown.place;
            const uint32_t first = static_cast<uint32_t>(batch.vertices.size());
            // A letter's own colour takes the place of the ink except for its alpha, so it still
            // fades with the label: 0.5 under an ink of 0.5 gives 0.25.
            AddBox(batch,
                   {letter.at.x + room.x * unit, letter.at.y + room.y * unit, room.width * unit, room.height * unit},
                   letter.colour ? *letter.colour * Colour{1, 1, 1, ink.a} : ink, shown.part);
            for (uint32_t corner = first; corner < first + 4; ++corner) {
                FlatVertex& vertex = batch.vertices[corner];
                // Slants about the foot of the letter: a corner 10 above it moves 2 to the right,
                // one 5 below it moves 1 to the left.
                if (letter.isItalic) vertex.position.x += 0.2f * (vertex.position.y - letter.at.y);
                if (isBorder) vertex.colour = vertex.outline = border;
            }
        }
    }
    _letters = LetterAtlas::Generation();
    // BringUpToDate empties only corners and triangles, so these values outlast a drawing and are
    // set anew each time.
    batch.kind = FlatBatch::Kind::Text;
    batch.outlineWidth = isOutlined ? std::min(outline, 0.49f) : 0;
    batch.softness = std::max(softness, 0.0f);
    batch.picture = &LetterAtlas::AsPicture<Picture>();
}

}  // namespace engine
