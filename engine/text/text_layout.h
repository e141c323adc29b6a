// Puts letters in their places: markup, lines, alignment, and a size that fits.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/text/font.h"

namespace engine {

enum class TextAlign { Left, Centre, Right };
enum class TextPlace { Top, Middle, Bottom };  // middle: of what the eye sees, the capitals
enum class TextStyle { Normal, Bold, Italic, BoldItalic };
ENUM_NAMES(TextAlign, Left, Centre, Right)
ENUM_NAMES(TextPlace, Top, Middle, Bottom)
ENUM_NAMES(TextStyle, Normal, Bold, Italic, BoldItalic)

// How a text is to be set. Sizes are those of the font, in the units of the box.
struct TextSetting {
    const Font* font = nullptr;  // none: nothing is written
    float size = 36;
    Vec2 autoSize{0, 0};  // smallest and largest: the largest that fits the box takes the place of `size`
    TextStyle style = TextStyle::Normal;
    TextAlign align = TextAlign::Centre;
    TextPlace place = TextPlace::Middle;
    bool wraps = true;
    float lineSpacing = 0, letterSpacing = 0;  // more than usual, in hundredths of the size
    // <color=#RRGGBB>, <color=red>, <size=30>, <size=70%>, <b>, <i>, each until </color> and so on, and <br>. What is
    // none of these is written as it stands.
    bool markup = true;
};

class TextLayout {
public:
    // What a reader counts: letters and the spaces between them, but no markup.
    struct Letter {
        char32_t letter;
        size_t byte;  // where it begins in the text
        Glyph glyph;
        Vec2 at{0, 0};                 // where it stands on its line
        float size = 0;                // that it is drawn in
        std::optional<Colour> colour;  // by markup; none: the text's own
        bool isBold = false, isItalic = false;
    };

    // Boxes of no width or height set no limits on that side.
    void Set(std::string_view text, const TextSetting& setting, Rect box);

    const std::vector<Letter>& Letters() const { return _letters; }
    float FontSize() const { return _size; }
    Vec2 Size() const { return _written; }  // of what is written
    Rect Bounds() const { return _bounds; }

    // For carets: the foot of the place before a letter, or after the last one, and the nearest such place.
    Vec2 PlaceBefore(size_t letter) const;
    size_t NearestPlace(Vec2 point) const;
    float LineHeight() const { return _lineHeight * _size; }

private:
    struct Source {
        float size;  // by markup: times the text's, or, below 0, in the units of the box
        float kerning;
    };
    struct Line {
        size_t begin, end;  // letters
        float width, size;  // size: of its largest letter
        Vec2 at{0, 0};
        bool cutsWord = false;
    };
    void Read(std::string_view text, const TextSetting& setting);
    bool Flow(float size, const TextSetting& setting, Vec2 room);  // into lines; false when it does not fit
    Line FillLine(size_t begin, const TextSetting& setting, float room);
    void Arrange(const TextSetting& setting, Rect box);
    float LineDistance(const Line& line, const TextSetting& setting) const;  // from the line above

    std::vector<Letter> _letters;
    std::vector<Source> _sources;
    std::vector<Line> _lines;
    float _size = 0, _lineHeight = 1;
    Vec2 _written{0, 0};
    Rect _bounds;
};

}  // namespace engine
