/*
 * Keeps the distance fields of letters in one square picture and tells where each one lies. Find
 * draws a letter when it is first asked for, gives it room in the current row and queues its
 * pixels; HandOver passes the queue on and empties it. When there is no room left, all places are
 * forgotten and the generation goes up, so a pointer from Find holds only as long as the
 * generation stays the same.
 */
#include "engine/text/letter_atlas.h"

#include <unordered_map>

#include "engine/text/distance_field.h"
#include "engine/text/face.h"

namespace engine {

namespace {

constexpr int pixelsAtSizeOne = 64;  // large titles stay sharp, and small text still finds enough pixels
constexpr int reach = 10;
static_assert(LetterAtlas::Reach * pixelsAtSizeOne == reach);

struct Key {
    const Face* face;
    uint32_t glyph;
    bool isBold;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const {
        // Doubling leaves the lowest bit for bold, so both looks of a glyph differ before the
        // mixing.
        return std::hash<const void*>()(key.face) ^ (size_t(key.glyph) * 2 + key.isBold) * 0x9e3779b97f4a7c15u;
    }
};
struct Drawn {
    Vec2Int at, size;
    std::vector<uint8_t> pixels;
};

std::unordered_map<Key, LetterAtlas::Ink, KeyHash> inks;
std::vector<Drawn> fresh;  // what the picture does not show yet
Vec2Int next(0, 0);        // letters stand side by side in rows
int rowHeight = 0;
int generation = 0;

void BeginAnew() {
    constexpr int size = LetterAtlas::Size;
    inks.clear();
    // One empty drawing of the full size replaces the queue. It must stay first, since it wipes
    // the old letters before new ones are drawn.
    fresh = {{{0, 0}, {size, size}, std::vector<uint8_t>(size_t(size) * size)}};
    next = {0, 0};
    rowHeight = 0;
    ++generation;
}

Vec2Int FindRoom(Vec2Int size) {
    if (next.x + size.x > LetterAtlas::Size) {
        // The next row starts below the tallest letter of this one.
        next = {0, next.y + rowHeight};
        rowHeight = 0;
    }
    if (next.y + size.y > LetterAtlas::Size) BeginAnew();
    const Vec2Int at = next;
    next.x += size.x;
    rowHeight = std::max(rowHeight, size.y);
    return at;
}

}  // namespace

const LetterAtlas::Ink* LetterAtlas::Find(const Glyph& glyph, bool isBold) {
    if (!glyph.face) return nullptr;
    const Key key{glyph.face, glyph.number, isBold};
    auto found = inks.find(key);
    if (found == inks.end()) {
        DistanceField field(glyph.face->Outline(glyph.number, isBold), pixelsAtSizeOne, reach);
        Ink ink;
        if (!field.pixels.empty()) {
            // May clear the map, so it must run before this letter is entered and queued.
            const Vec2Int at = FindRoom(field.size);
            const Vec2 size = Vec2(field.size) / float(pixelsAtSizeOne), part = Vec2(field.size) / float(Size);
            ink = {{field.corner.x, field.corner.y, size.x, size.y},
                   {float(at.x) / Size, float(at.y) / Size, part.x, part.y}};
            fresh.push_back({at, field.size, std::move(field.pixels)});
        }
        // Letters without pixels are entered too, with a width of 0, so their outline is not asked
        // for again.
        found = inks.emplace(key, ink).first;
    }
    return found->second.place.width > 0 ? &found->second : nullptr;
}

LetterAtlas::Ink LetterAtlas::Ink::For(float border) const {
    constexpr float softEdge = Reach * 0.4f;  // a pixel of small text
    // Without a border this is 0.15625 - 0.0625 = 0.09375, or 6 pixels off each side; from a
    // border of 0.3 on nothing is cut. The ink must have a width, as those that Find returns do.
    const float less = std::max(Reach * (1 - border * 2) - softEdge, 0.0f), ofPart = less * part.width / place.width;
    return {{place.x + less, place.y + less, place.width - less * 2, place.height - less * 2},
            {part.x + ofPart, part.y + ofPart, part.width - ofPart * 2, part.height - ofPart * 2}};
}

int LetterAtlas::Generation() {
    return generation;
}

void LetterAtlas::HandOver(const std::function<void(Vec2Int, Vec2Int, std::span<const uint8_t>)>& draw) {
    for (const Drawn& drawn : fresh) draw(drawn.at, drawn.size, drawn.pixels);
    fresh.clear();
}

}  // namespace engine
