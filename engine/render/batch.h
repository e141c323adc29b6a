// Flat shapes in layers over the world or in it: what canvases, text and sprites hand to the renderer.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/picture.h"

namespace engine {

// As vertices hold it; what is above 1 counts as 1.
inline uint32_t AsBytes(Colour colour) {
    const auto byte = [](float value) { return static_cast<uint32_t>(Clamp01(value) * 255 + 0.5f); };
    return byte(colour.r) | byte(colour.g) << 8 | byte(colour.b) << 16 | byte(colour.a) << 24;
}

inline uint32_t MixBytes(uint32_t a, uint32_t b, float t) {
    if (a == b) return a;
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float from = static_cast<float>(a >> shift & 255u), to = static_cast<float>(b >> shift & 255u);
        result |= static_cast<uint32_t>(from + (to - from) * t + 0.5f) << shift;
    }
    return result;
}

struct FlatVertex {
    Vec3 position;         // on an overlay: screen pixels, y up, z 0
    Vec2 uv;               // in the picture's texture, from its upper left corner: see Picture::TexturePart
    uint32_t colour;       // bytes r, g, b, a from the lowest; not premultiplied
    uint32_t outline = 0;  // text only: its colour
};

// Drawn in order; vertices of one batch share everything else.
struct FlatBatch {
    enum class Kind { Picture, Text } kind = Kind::Picture;  // text: the picture holds distances to the edge
    Ref<const Picture> picture;                              // none, or one that is gone: plain colours
    float outlineWidth = 0;                                  // text only: in distance units, 0 to 0.5
    float softness = 0;  // text only: so far inwards from its outer edge it fades in, likewise
    std::vector<FlatVertex> vertices;
    std::vector<uint32_t> indices;  // triangles

    // What both hold can be drawn in one go.
    bool LooksLike(const FlatBatch& other) const {
        const auto texture = [](const FlatBatch& of) { return of.picture ? &of.picture->Texture() : nullptr; };
        return kind == other.kind && outlineWidth == other.outlineWidth && softness == other.softness &&
               texture(*this) == texture(other);
    }
};

// A canvas keeps its batches from frame to frame and raises `version` when it rebuilt them, so that a canvas that did
// not change costs no upload.
struct FlatList {
    std::vector<FlatBatch> batches;
    uint64_t version = 0;
    Mat4 toWorld{1};        // of a canvas in the world
    Colour tint;            // of the whole: fades and moves need no new version
    bool isOverlay = true;  // else drawn by the cameras that see `layer`, sorted with what is see-through
    bool isOnTop = false;   // in the world: not hidden by what stands before it, like the numbers of hits
    int layer = 5;
    int sortingOrder = 0;  // higher ones cover lower ones; equal ones: the later added covers

    ~FlatList();  // it is no longer drawn
};

// What is drawn. A list stays its owner's, who may change it at any time between two frames.
class FlatLists {
public:
    static void Add(const FlatList& list);
    static void Remove(const FlatList& list);  // nothing happens when it was not there
};

}  // namespace engine
