// What one camera sees in one frame. Renderers add their shapes to it; engine/render/opengl draws it.
#pragma once

#include <array>
#include <vector>

#include "engine/render/batch.h"
#include "engine/render/frustum.h"
#include "engine/render/model.h"
#include "engine/render/opengl/forms.h"

namespace engine {

// A corner of a plain triangle whose colour runs softly to the next corner.
struct SoftVertex {
    Vec3 place;
    Vec4 colour;        // multiplied by its cover; cover 0 adds light, colour 0 darkens
    Vec2 inHalo{0, 0};  // of a round one: 0 the middle, length 1 its end
};

// How far a storey's lamps are on. The one with the fight is lit; when the fight moves on, both fade over a moment.
struct Wakefulness {
    float litFoot = 0, lit = 1;
    float lastFoot = 0, last = 0;  // the storey that was lit before
    float height = 4;              // 0: all is lit

    float Foot(float y) const;   // of the storey that an object at this height stands in
    float Awake(float y) const;  // 0 to 1
};

class Sight {
public:
    // In the order in which they are drawn. Shaded: what is in the picture already, under the shadow of what moves.
    enum class Pass { Fighters, Details, Props, Scenery, Dozing, Asleep, Shaded };
    static constexpr size_t passCount = 7;

    // ---- what renderers may ask
    Mat4 viewProjection{1};
    Frustum frustum{Mat4(1)};
    Vec3 eye = Zero;
    Vec3 forward = Forward;
    float pixelsAtOne = 700;  // pixels of a thing of size 1 at distance 1; orthographic: at any distance
    bool orthographic = false;
    bool roundShapes = true, lampCones = true, shadows = true, softShadows = true, hasLamps = false;
    bool graded = false;        // with another contrast or saturation: see Graphics::Switches
    bool sampled = false;       // several times a pixel, against jagged edges
    bool isStill = false;       // of what rests, without what it shines: see opengl/still_scenery.h
    uint64_t restingSince = 0;  // the frame; what rested then is in the picture already
    Wakefulness storeys;
    Colour asleep;  // tint of what has no light of its own in the storeys where nobody fights

    float PixelsOf(float size, Vec3 at) const;

    std::vector<float> builtFeet;  // of the storeys that are there: behind their windows lies the city
    void NoteStorey(const Bounds& thing, float y);

    // ---- solid things
    void Add(Pass pass, Form form, const Instance& instance) {
        solids[static_cast<size_t>(pass)][static_cast<size_t>(form)].push_back(instance);
    }
    Form BallFor(float thickness, Vec3 at) const;  // as round as needed; a rod or an egg too
    Form TubeFor(float round, float thickness, Vec3 at) const;
    Form BoxFor(float round, Vec3 half, Vec3 at) const;

    // Meshes made by code, and shapes with a picture, which are drawn one by one.
    struct Special {
        Pass pass;
        Form form;
        const Mesh* mesh;  // none: the form
        const Picture* picture;
        Instance instance;
    };
    std::vector<Special> specials;

    // ---- soft and flat things, each between Begin and End. Lower orders are drawn first, then what is farther away.
    void BeginBlended(int order, Vec3 at);
    void EndBlended();
    void Triangle(SoftVertex a, SoftVertex b, SoftVertex c);
    void Quad(const SoftVertex& a, const SoftVertex& b, const SoftVertex& c, const SoftVertex& d);  // around its edge
    void Halo(Vec3 at, Vec3 right, Vec3 up, Vec4 colour);  // an ellipse, strongest in the middle
    void Star(Vec3 at, float radius, int rays, float inner, Vec4 colour, float turn = 0);
    void AddGlow(const Glow& glow, const Mat4& place, float size, Colour colour, float power, float awake);

    static constexpr int floorOrder = -1000;  // patches under the feet, before all else
    static constexpr int signOrder = -500;    // writing on things

    void AddFlat(const FlatBatch& batch, const Mat4& toWorld, Colour tint, int order, bool isOnTop);

    struct Blended {
        int order;
        float distance;
        uint32_t firstSoft, softCount;  // indices
        const FlatBatch* flat;          // or this
        Mat4 toWorld;
        Colour tint;
        bool isOnTop;
    };

    void Clear();
    std::array<std::array<std::vector<Instance>, formCount>, passCount> solids;
    std::vector<SoftVertex> softVertices;
    std::vector<uint32_t> softIndices;
    std::vector<Blended> blended;
};

}  // namespace engine
