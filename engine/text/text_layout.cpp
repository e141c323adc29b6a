/*
 * Breaks a text into lines and gives each letter its place in a box. Read turns the text into
 * letters, Flow breaks them into lines at one size and tells whether they fit, and Arrange moves
 * the lines into the box. Set runs them in this order and repeats Flow to search for a size.
 * _letters and _sources run in parallel, one entry for each letter. PlaceBefore and NearestPlace
 * then translate between letters and points.
 */
#include "engine/text/text_layout.h"

#include <algorithm>

#include "engine/text/markup.h"
#include "engine/text/utf8.h"

namespace engine {

static bool IsSpace(char32_t letter) {
    return letter == ' ' || letter == '\n';
}

// Lines may end after these.
static bool MayBreakAfter(char32_t letter) {
    constexpr char32_t firstWithoutSpaces = 0x2e80;  // Chinese, Japanese and Korean put none between words
    return letter == ' ' || letter == '-' || letter >= firstWithoutSpaces;
}

void TextLayout::Set(std::string_view text, const TextSetting& setting, Rect box) {
    _letters.clear();
    _sources.clear();
    _lines.clear();
    _written = {0, 0};
    _bounds = {box.x, box.y, 0, 0};
    _size = setting.size;
    // Without a font there are no lines, and PlaceBefore answers with the corner of the box.
    if (!setting.font) return;
    _lineHeight = setting.font->LineHeight();
    Read(text, setting);

    const Vec2 room(box.width, box.height);
    // An upper limit above 0 turns the search on. It tries the largest size first and then halves
    // the range: from 10 to 40 the step is 0.4, which takes 7 halvings. The lower limit is used
    // even when the text does not fit at it.
    if (setting.autoSize.y > 0) {
        float fits = setting.autoSize.x, tooLarge = setting.autoSize.y;
        if (Flow(tooLarge, setting, room)) fits = tooLarge;
        // The last step is as fine as can be seen, so that a change of one letter does not make all others tremble.
        const float step = std::max(tooLarge / 100, 0.001f);
        while (tooLarge - fits > step) {
            const float middle = (fits + tooLarge) / 2;
            (Flow(middle, setting, room) ? fits : tooLarge) = middle;
        }
        _size = fits;
    }
    // Needed after the search too, as the last size tried may have been one that was too large.
    Flow(_size, setting, room);
    Arrange(setting, box);
}

void TextLayout::Read(std::string_view text, const TextSetting& setting) {
    Markup markup;
    const bool isBold = setting.style == TextStyle::Bold || setting.style == TextStyle::BoldItalic;
    const bool isItalic = setting.style == TextStyle::Italic || setting.style == TextStyle::BoldItalic;
    for (size_t at = 0; at < text.size();) {
        const size_t byte = at;
        char32_t letter;
        // Comes before the other tags because it makes a letter instead of changing the look.
        if (setting.markup && text.substr(at).starts_with("<br>")) {
            at += 4;
            letter = '\n';
        } else {
            if (setting.markup && text[at] == '<' && markup.Follow(text, at)) continue;
            letter = NextLetter(text, at);
        }
        if (letter == '\t') letter = ' ';
        // Drops control characters such as the carriage return, but keeps line breaks.
        if (letter < ' ' && letter != '\n') continue;
        const Markup::Look& look = markup.Current();
        Letter& made = _letters.emplace_back(Letter{letter, byte});
        // A line break keeps the empty glyph, with a width of 0 and a scale of 1.
        if (letter != '\n') made.glyph = setting.font->Find(letter);
        made.colour = look.colour;
        made.isBold = isBold || look.isBold;
        made.isItalic = isItalic || look.isItalic;
        // _sources is still one shorter than _letters here, so its last entry is the letter
        // before. Kerning is a share of one size, so letters of different sizes get none.
        const bool hasNeighbour = _letters.size() > 1 && _sources.back().size == look.size;
        _sources.push_back({look.size, hasNeighbour ? Kerning(_letters[_letters.size() - 2].glyph, made.glyph) : 0});
    }
}

// Places letters from `begin` until one does not fit, and goes back to the last break if there was
// one. With letters and space 5 wide and room for 18, "ab cd" ends after the space with a width of
// 10. The letters behind the break are placed again with the next line.
TextLayout::Line TextLayout::FillLine(size_t begin, const TextSetting& setting, float room) {
    Line line{begin, begin, 0, 0}, toLastBreak = line;
    float x = 0;
    for (size_t i = begin; i < _letters.size(); ++i) {
        Letter& letter = _letters[i];
        if (i > begin) x += _sources[i].kerning * letter.size;
        const float right = x + letter.glyph.width * letter.size;
        // Spaces may stand out over the edge. The first letter is taken however wide it is, or
        // Flow would never get on.
        if (right > room && !IsSpace(letter.letter) && i > begin) {
            if (toLastBreak.end > begin) return toLastBreak;
            line.cutsWord = true;
            return line;
        }
        letter.at.x = x;
        x = right + setting.letterSpacing * _size / 100;
        line.end = i + 1;
        line.size = std::max(line.size, letter.size / letter.glyph.scale);
        // Spaces at the end do not count, or they would shift lines set to the right or the
        // middle.
        if (!IsSpace(letter.letter)) line.width = right;
        if (letter.letter == '\n') return line;
        if (MayBreakAfter(letter.letter)) toLastBreak = line;
    }
    return line;
}

bool TextLayout::Flow(float size, const TextSetting& setting, Vec2 room) {
    _size = size;
    _lines.clear();
    for (size_t i = 0; i < _letters.size(); ++i) {
        // Sizes given as numbers are stored negative and do not follow the size being tried.
        const float own = _sources[i].size > 0 ? _sources[i].size * size : -_sources[i].size;
        _letters[i].size = own * _letters[i].glyph.scale;
    }

    constexpr float hair = 1.0001f;  // a text must fit the box that was made to its measure
    const float widest = setting.wraps && room.x > 0 ? room.x * hair : Infinity;
    bool isWhole = true;
    // Each line adds its spacing, so starting one below leaves spacing only between lines.
    _written = {0, -setting.lineSpacing * size / 100};
    // Runs at least once: an empty text has one empty line too, which Arrange needs for its first
    // and last.
    for (bool isLast = false; !isLast;) {
        const size_t begin = _lines.empty() ? 0 : _lines.back().end;
        Line line = FillLine(begin, setting, widest);
        if (line.size == 0) line.size = size;
        isWhole = isWhole && !line.cutsWord;
        // A line break at the end opens one more, empty line: "a\n" gives two.
        isLast = line.end == _letters.size() && (line.end == begin || _letters.back().letter != '\n');
        _written.x = std::max(_written.x, line.width);
        _written.y += LineDistance(line, setting);
        _lines.push_back(line);
    }
    // A side of the box that is 0 or less sets no limit.
    return isWhole && (room.x <= 0 || _written.x <= room.x * hair) && (room.y <= 0 || _written.y <= room.y * hair);
}

float TextLayout::LineDistance(const Line& line, const TextSetting& setting) const {
    return _lineHeight * line.size + setting.lineSpacing * _size / 100;
}

// Finds the foot of the first line and goes down from there, as y grows upwards. It adds to places
// that count from the line's start, so it may run only once after Flow.
void TextLayout::Arrange(const TextSetting& setting, Rect box) {
    const float capital = setting.font->CapitalHeight(), ascent = setting.font->Ascent();
    const float first = _lines.front().size, last = _lines.back().size;
    float down = 0;  // from the first line to the last
    for (size_t i = 1; i < _lines.size(); ++i) down += LineDistance(_lines[i], setting);

    float foot = box.YMax() - ascent * first;
    // Centres what lies between the top of the first line's capitals and the foot of the last
    // line. One line of size 20 with capitals of 0.7 round a centre of 50 stands at 43 and reaches
    // 57.
    if (setting.place == TextPlace::Middle) foot = box.Centre().y + (down - capital * first) / 2;
    if (setting.place == TextPlace::Bottom) foot = box.y + (_lineHeight - ascent) * last + down;
    _bounds = {Infinity, foot - down - (_lineHeight - ascent) * last, _written.x, _written.y};
    for (Line& line : _lines) {
        if (&line != &_lines.front()) foot -= LineDistance(line, setting);
        // Negative when the line is wider than the box; a line set to the right then stands out to
        // the left.
        const float rest = box.width - line.width;
        const float left = setting.align == TextAlign::Left ? 0 : setting.align == TextAlign::Right ? rest : rest / 2;
        line.at = {box.x + left, foot};
        _bounds.x = std::min(_bounds.x, line.at.x);
        for (size_t i = line.begin; i < line.end; ++i) _letters[i].at += line.at;
    }
}

Vec2 TextLayout::PlaceBefore(size_t letter) const {
    if (_lines.empty()) return {_bounds.x, _bounds.y};
    if (letter < _letters.size()) return _letters[letter].at;
    const Line& last = _lines.back();
    // The last line is empty after a line break or in an empty text; the place is then its start.
    if (last.begin == last.end) return last.at;
    return _letters.back().at + Vec2(_letters.back().glyph.width * _letters.back().size, 0);
}

size_t TextLayout::NearestPlace(Vec2 point) const {
    // The line counts first, then the place on it.
    const auto away = [&](size_t letter) {
        const Vec2 place = PlaceBefore(letter) + Vec2(0, _size * 0.35f);
        // The distance in height goes into x and the one along the line into y. The shift lifts
        // the place from the foot of the line towards the middle of its letters.
        return Vec2(std::abs(point.y - place.y), std::abs(point.x - place.x));
    };
    size_t nearest = 0;
    for (size_t i = 1; i <= _letters.size(); ++i) {
        const Vec2 a = away(i), b = away(nearest);
        // Heights within 0.01 count as the same line, so that rounding does not decide; there the
        // sideways distance does.
        if (a.x < b.x - 0.01f || (a.x < b.x + 0.01f && a.y < b.y)) nearest = i;
    }
    return nearest;
}

}  // namespace engine
