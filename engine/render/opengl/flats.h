// Draws pictures and letters: canvases over the picture, and signs, sprites and canvases in the world.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/render/batch.h"
#include "engine/render/opengl/program.h"
#include "engine/render/opengl/stream.h"
#include "engine/render/sight.h"

namespace engine {

class Flats {
public:
    Flats();
    void AddLists(Sight& sight, LayerMask layers) const;          // those that stand in the world
    void DrawBehind(const FlatBatch& batch, const Sight& sight);  // everything else, whatever its z
    void DrawBlended(const Sight& sight);                         // soft and flat things, the farthest first
    void DrawOverlays(Vec2Int screen);

    int Calls() const { return _calls; }

private:
    struct Look {
        ShaderProgram program;
        int toPicture, tint, edge, softness;
        explicit Look(const char* switches);
    };
    // Triangles of a batch that are drawn alike.
    struct Part {
        size_t batch;
        uint32_t count;    // indices
        const Look* look;  // of pictures
        bool isLarge;      // a picture that is seen nearly as large as it is
        bool slopesWidely;
    };
    // A canvas stays on the chip until it changes.
    struct Kept {
        uint64_t version = 0;
        size_t size = 0;
        float pixels = 0;  // of a unit
        std::vector<Part> parts;
        OnChip layout{OnChip::Kind::VertexArray}, vertices{OnChip::Kind::Buffer}, indices{OnChip::Kind::Buffer};
    };
    // Neighbours of one kind, which take a single call.
    struct Run {
        const FlatBatch* flat;  // none: soft things
        uint32_t first, count;
        bool isOnTop, isLarge;
        bool onlyAddsLight;  // it covers nothing: that is blended faster without a graphics chip
    };
    static void PointToVertices();
    void Keep(const FlatList& list, Kept& kept);
    void Sort(const std::vector<Sight::Blended>& all);
    void AddSoft(const Sight::Blended& soft, const Sight& sight);
    void AddFlat(const Sight::Blended& flat, const Sight& sight);
    void Draw(const Run& run, const Sight& sight);
    void DrawSoft(uint32_t first, uint32_t count);
    void Append(const FlatBatch& batch, const Mat4& toWorld, Colour tint);
    void AddParts(const FlatList& list, size_t number, float pixels, std::vector<Part>& parts) const;
    const Look& LookOf(const FlatBatch& batch, bool isLarge) const;
    static void SetUp(const Look& look, const FlatBatch& batch, const Mat4& toPicture, Colour tint);

    Look _picture{""}, _whitePicture{"WHITE"}, _plain{"PLAIN"}, _text{"TEXT"}, _largeText{"TEXT LARGE"};
    ShaderProgram _soft{"soft.vert", "soft.frag", "HALOS"};
    std::unordered_map<uint64_t, Kept> _kept;

    OnChip _wholeSheet{OnChip::Kind::Sampler};  // looks at pictures without their smaller copies
    OnChip _softLayout{OnChip::Kind::VertexArray}, _flatLayout{OnChip::Kind::VertexArray};
    Stream _softVertices{GL_ARRAY_BUFFER}, _softIndices{GL_ELEMENT_ARRAY_BUFFER};
    Stream _flatVertices{GL_ARRAY_BUFFER}, _flatIndices{GL_ELEMENT_ARRAY_BUFFER};
    std::vector<FlatVertex> _vertices;
    std::vector<uint32_t> _indices, _softOrder;
    std::vector<const Sight::Blended*> _sorted;
    std::vector<Run> _runs;
    int _calls = 0;
};

}  // namespace engine
