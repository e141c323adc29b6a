/*
 * Reads font files through FreeType and finds installed ones through Fontconfig. Find turns names
 * into a file and passes it to Open, which keeps one Face for each file and index. Measures and
 * outlines are loaded unscaled and multiplied by one unit, so they come out as shares of the font
 * size. All glyph loads of a face write to the same FreeType slot, so each method reads what it
 * needs before another load.
 */
#include "engine/text/face.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>

#include <map>
#include <memory>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

namespace engine {

struct Face::Handle {
    FT_Face face;
    float unit;  // of the file's own measures
};

// Faces live as long as the process, as the fonts that use them do.
const Face& Face::Open(const std::string& file, int index) {
    // The map is never destroyed, so that fonts that are still in use while the process ends keep
    // valid faces. When the constructor throws, the entry stays null and the next call tries
    // again.
    static std::map<std::pair<std::string, int>, const Face*>& open =
        *new std::map<std::pair<std::string, int>, const Face*>;
    const Face*& face = open[{file, index}];
    if (!face) face = new Face(file, index);
    return *face;
}

Face::Face(const std::string& file, int index) {
    // Made with the first face and shared by all. When it throws, the static is not set, and the
    // next face tries again.
    static const FT_Library library = [] {
        FT_Library made;
        if (FT_Init_FreeType(&made) != 0) throw Error("Letters cannot be drawn");
        return made;
    }();
    FT_Face face;
    if (FT_New_Face(library, file.c_str(), index, &face) != 0 || !FT_IS_SCALABLE(face))
        throw FormatError("This is no font: " + file);
    // In a file with 1000 units to the font size, an ascender of 750 becomes 0.75.
    _handle = new Handle{face, 1 / static_cast<float>(face->units_per_EM)};
    const float unit = _handle->unit;
    const TT_OS2* const details = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
    // The table may be absent, and it has a capital height only from version 2 on; 0.7 stands in
    // for it.
    capitalHeight = details && details->version > 1 && details->sCapHeight > 0
                        ? unit * static_cast<float>(details->sCapHeight)
                        : 0.7f;
    ascent = unit * static_cast<float>(face->ascender);
    lineHeight = unit * static_cast<float>(face->height);
}

Face::~Face() {
    FT_Done_Face(_handle->face);
    delete _handle;
}

const Face& Face::Find(const std::string& family, const std::string& style) {
    static const struct Search {  // what the library keeps between questions
        // Runs at the end of the process, as the object is static.
        ~Search() { FcFini(); }
    } search;
    const auto text = [](const std::string& value) { return reinterpret_cast<const FcChar8*>(value.c_str()); };
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    const Pattern wanted(FcPatternCreate(), &FcPatternDestroy);
    FcPatternAddString(wanted.get(), FC_FAMILY, text(family));
    FcPatternAddString(wanted.get(), FC_STYLE, text(style));
    FcPatternAddBool(wanted.get(), FC_SCALABLE, FcTrue);
    // Both substitutions must come before the match: they add the configured aliases and fill in
    // what the pattern leaves open.
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    const Pattern found(FcFontMatch(nullptr, wanted.get(), &result), &FcPatternDestroy);
    FcChar8* file = nullptr;
    int index = 0;
    if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &file) != FcResultMatch)
        throw Error("There is no font on this device");
    // One file can hold several faces; without an index the first is taken.
    FcPatternGetInteger(found.get(), FC_INDEX, 0, &index);
    bool isIt = false;
    FcChar8* name = nullptr;
    // The match gives the nearest font even when the family is missing, so the names of the result
    // are compared with the wanted one. A font can have several names, and one that fits is
    // enough.
    for (int i = 0; FcPatternGetString(found.get(), FC_FAMILY, i, &name) == FcResultMatch; ++i)
        isIt = isIt || FcStrCmpIgnoreCase(name, text(family)) == 0;
    if (!isIt) Log::Error("The font \"" + family + "\" is not installed");
    // The path belongs to the found pattern, which lives until the return; Open gets a string of
    // its own.
    return Open(reinterpret_cast<const char*>(file), index);
}

uint32_t Face::Number(char32_t letter) const {
    return FT_Get_Char_Index(_handle->face, letter);
}

float Face::Width(uint32_t glyph) const {
    FT_Load_Glyph(_handle->face, glyph, FT_LOAD_NO_SCALE);
    return _handle->unit * static_cast<float>(_handle->face->glyph->metrics.horiAdvance);
}

float Face::Height(uint32_t glyph) const {
    FT_Load_Glyph(_handle->face, glyph, FT_LOAD_NO_SCALE);
    return _handle->unit * static_cast<float>(_handle->face->glyph->metrics.height);
}

float Face::Kerning(uint32_t first, uint32_t second) const {
    if (!FT_HAS_KERNING(_handle->face)) return 0;
    // The order of the pair counts: the first glyph fills the upper 32 bits and the second the
    // lower. Pairs without kerning are kept too, as 0, so each pair is asked for once.
    const auto [known, isNew] = _kerning.try_emplace(uint64_t(first) << 32 | second, 0.0f);
    if (isNew) {
        FT_Vector nearer{0, 0};
        FT_Get_Kerning(_handle->face, first, second, FT_KERNING_UNSCALED, &nearer);
        known->second = _handle->unit * static_cast<float>(nearer.x);
    }
    return known->second;
}

namespace {

// Carries the state through FreeType's callbacks, which get it as a plain pointer. Each stroke
// starts where the last one ended, so the strokes of a contour join without gaps.
struct Pen {
    std::vector<OutlineStroke>& strokes;
    float unit;
    Vec2 at{0, 0};

    Vec2 Point(const FT_Vector* point) const { return Vec2(point->x, point->y) * unit; }
    void To(Vec2 next) {
        // Strokes without length would add work but no shape.
        if (next != at) strokes.push_back({at, next});
        at = next;
    }
};

}  // namespace

// Gives no strokes when the glyph cannot be loaded or is not an outline. FreeType walks the
// contours and closes each one, which the distance field relies on.
std::vector<OutlineStroke> Face::Outline(uint32_t glyph, bool isBold) const {
    std::vector<OutlineStroke> strokes;
    const FT_Face face = _handle->face;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0 || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return strokes;
    constexpr int bolderBy = 24;  // a part of the font size
    // The strength is in the file's units, as the glyph is unscaled: 1000 units give 41. It
    // changes the outline in the slot, which the next load replaces.
    if (isBold) FT_Outline_Embolden(&face->glyph->outline, face->units_per_EM / bolderBy);

    constexpr int steps = 6;  // of a curve; more are not seen at any size
    static const FT_Outline_Funcs draw = {
        [](const FT_Vector* to, void* pen) {
            // A new contour begins: the pen moves without drawing.
            static_cast<Pen*>(pen)->at = static_cast<Pen*>(pen)->Point(to);
            return 0;
        },
        [](const FT_Vector* to, void* pen) {
            static_cast<Pen*>(pen)->To(static_cast<Pen*>(pen)->Point(to));
            return 0;
        },
        [](const FT_Vector* control, const FT_Vector* to, void* user) {
            Pen& pen = *static_cast<Pen*>(user);
            const Vec2 a = pen.at, b = pen.Point(control), c = pen.Point(to);
            for (int i = 1; i <= steps; ++i) {
                const float t = static_cast<float>(i) / steps, s = 1 - t;
                // Halfway, at step 3, the weights are 0.25, 0.5 and 0.25. The last step takes the
                // end point itself, so that rounding leaves no gap to what follows.
                pen.To(i == steps ? c : a * (s * s) + b * (2 * s * t) + c * (t * t));
            }
            return 0;
        },
        [](const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* user) {
            Pen& pen = *static_cast<Pen*>(user);
            const Vec2 a = pen.at, b = pen.Point(control1), c = pen.Point(control2), d = pen.Point(to);
            for (int i = 1; i <= steps; ++i) {
                const float t = static_cast<float>(i) / steps, s = 1 - t;
                pen.To(i == steps ? d : a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
            }
            return 0;
        },
        0,
        0};
    Pen pen{strokes, _handle->unit};
    // The callbacks return 0 because any other value would stop the walk.
    FT_Outline_Decompose(&face->glyph->outline, &draw, &pen);
    return strokes;
}

}  // namespace engine
