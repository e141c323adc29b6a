/*
 * Draws flat batches and soft shapes, either blended into the world or laid over the finished
 * picture. Lists register themselves with FlatLists. For the world, AddLists puts the batches in
 * sight into a Sight, and DrawBlended sorts them, joins neighbours that look alike into runs,
 * fills the buffers once and draws run by run. For overlays, DrawOverlays keeps buffers for each
 * list, which Keep refills only after a change. Both ways use _vertices and _indices as scratch
 * space and clear them first.
 */
#include "engine/render/opengl/flats.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "engine/render/graphics.h"
#include "engine/render/opengl/textures.h"

namespace engine {

// ---- the lists that others hand in

namespace {
// Holds the bare address, so a list must stay where it is until Remove; its destructor sees to
// that call.
struct Listed {
    const FlatList* list;
    uint64_t number;  // never given twice: another canvas may stand at the same address later
};
}  // namespace
static std::vector<Listed>& Lists() {
    static std::vector<Listed>& lists = *new std::vector<Listed>;  // a list may end later than anything here
    return lists;
}
static auto Find(const FlatList& list) {
    return std::find_if(Lists().begin(), Lists().end(), [&](const Listed& listed) { return listed.list == &list; });
}
// Adding a list again changes nothing. One that was removed and comes back gets a new number, so
// DrawOverlays builds its buffers anew.
void FlatLists::Add(const FlatList& list) {
    static uint64_t last = 0;
    if (Find(list) == Lists().end()) Lists().push_back({&list, ++last});
}
// Erasing keeps the others in order, which decides between overlays of equal sortingOrder. Lists
// that were never added are passed over, since every FlatList calls this at its end.
void FlatLists::Remove(const FlatList& list) {
    if (const auto found = Find(list); found != Lists().end()) Lists().erase(found);
}
FlatList::~FlatList() {
    FlatLists::Remove(*this);
}

// ----

Flats::Look::Look(const char* switches)
    : program("flat.vert", "flat.frag", switches),
      toPicture(program.Find("toPicture")),
      tint(program.Find("tint")),
      edge(program.Find("edge")),
      softness(program.Find("softness")) {}

Flats::Flats() {
    // While bound, this sampler overrules the texture's own filters: GL_LINEAR reads the full-size
    // picture and none of its smaller copies.
    const unsigned wholeSheet = _wholeSheet.Make();
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glSamplerParameteri(wholeSheet, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(wholeSheet, wrap, GL_CLAMP_TO_EDGE);
    // The layout is bound first because it remembers the index buffer; the vertex buffer is
    // remembered by each glVertexAttribPointer call.
    glBindVertexArray(_softLayout.Make());
    glBindBuffer(GL_ARRAY_BUFFER, _softVertices.Name());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _softIndices.Name());
    size_t offset = 0;
    GLuint place = 0;
    // Three, four and two floats begin at bytes 0, 12 and 28, so SoftVertex must hold them in this
    // order without gaps.
    for (const int numbers : {3, 4, 2}) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place++, numbers, GL_FLOAT, GL_FALSE, sizeof(SoftVertex),
                              reinterpret_cast<void*>(offset));
        offset += static_cast<size_t>(numbers) * sizeof(float);
    }

    glBindVertexArray(_flatLayout.Make());
    glBindBuffer(GL_ARRAY_BUFFER, _flatVertices.Name());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _flatIndices.Name());
    PointToVertices();
}

// Writes into whichever layout and vertex buffer are bound, so callers bind both first. The four
// bytes of a colour reach the shader as numbers from 0 to 1.
void Flats::PointToVertices() {
    for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
    const auto at = [](size_t bytes) { return reinterpret_cast<void*>(bytes); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(FlatVertex), at(offsetof(FlatVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(FlatVertex), at(offsetof(FlatVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(FlatVertex), at(offsetof(FlatVertex, colour)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(FlatVertex), at(offsetof(FlatVertex, outline)));
}

// How large a batch's texture would be on the screen if all of it were seen as large as it is: its side in units of the
// batch. `pixels`: of such a unit.
static float SideOfSheet(const FlatBatch& batch, float pixels) {
    const Vec2 size(batch.picture->Texture().Size());
    // A sheet of 1024 x 256 counts as a square of side 512; at 2 pixels a unit that is 256 units.
    // The lower bound avoids dividing by zero.
    return std::sqrt(size.x * size.y) / std::max(pixels, 0.001f);
}

// Whether the triangle that begins there shows its part of a sheet with this side, or larger.
static bool IsSeenLarge(const FlatBatch& batch, size_t triangle, float side) {
    const FlatVertex &a = batch.vertices[batch.indices[triangle]], &b = batch.vertices[batch.indices[triangle + 1]],
                     &c = batch.vertices[batch.indices[triangle + 2]];
    const float seen = Length(Cross(b.position - a.position, c.position - a.position));
    const Vec2 one = b.uv - a.uv, other = c.uv - a.uv;
    // Both sides are twice a triangle's area, so the halves cancel. With side 256, a triangle
    // whose uv edges are 0.1 and 0.1 needs 0.01 * 65536, about 655: edges of 30 x 30 units give
    // 900 and pass. A triangle without area passes too, so that it cannot decide for its batch.
    return seen == 0 || seen >= std::abs(one.x * other.y - one.y * other.x) * side * side;
}

static bool HasLargeLetters(const FlatBatch& batch, float pixels) {
    if (batch.kind != FlatBatch::Kind::Text || !batch.picture) return false;
    // Letters count as large from about a third of the sheet's own size in each direction. One
    // smaller letter is enough to make the whole batch count as small.
    const float side = SideOfSheet(batch, pixels) * 0.33f;
    for (size_t i = 0; i < batch.indices.size(); i += 6)  // two triangles a letter
        if (!IsSeenLarge(batch, i, side)) return false;
    return true;
}

const Flats::Look& Flats::LookOf(const FlatBatch& batch, bool isLarge) const {
    if (batch.kind == FlatBatch::Kind::Text) return isLarge ? _largeText : _text;
    return batch.picture ? _picture : _plain;
}

void Flats::SetUp(const Look& look, const FlatBatch& batch, const Mat4& toPicture, Colour tint) {
    // Uniforms go to the program in use, so this comes first.
    look.program.Use();
    if (batch.picture) Textures::Bind(batch.picture.Get());
    glUniformMatrix4fv(look.toPicture, 1, GL_FALSE, glm::value_ptr(toPicture));
    glUniform4f(look.tint, tint.r, tint.g, tint.b, tint.a);
    if (look.edge < 0) return;
    glUniform1f(look.edge, 0.5f - batch.outlineWidth);
    glUniform1f(look.softness, batch.softness);
}

// ---- in the world

static bool IsInSight(const FlatBatch& batch, const Mat4& toWorld, const Frustum& frustum) {
    // Also keeps batches without vertices out of the Sight, which AddFlat needs when it reads the
    // first one.
    if (batch.vertices.empty()) return false;
    // Starts as a point at the first vertex, so that the world's origin does not stretch the box.
    Bounds bounds{TransformPoint(toWorld, batch.vertices.front().position), {}};
    for (const FlatVertex& vertex : batch.vertices) bounds.Encapsulate(TransformPoint(toWorld, vertex.position));
    return frustum.Meets(bounds);
}

void Flats::AddLists(Sight& sight, LayerMask layers) const {
    for (const auto& [list, number] : Lists())
        if (!list->isOverlay && layers.Has(list->layer) && list->tint.a > 0)
            for (const FlatBatch& batch : list->batches)
                if (IsInSight(batch, list->toWorld, sight.frustum))
                    sight.AddFlat(batch, list->toWorld, list->tint, list->sortingOrder, list->isOnTop);
}

// Moves vertices into the world and tints them here, so that batches with different places and
// tints can share one draw. Indices are shifted past what is there already: after 4 vertices,
// index 0 becomes 4.
void Flats::Append(const FlatBatch& batch, const Mat4& toWorld, Colour tint) {
    const uint32_t first = static_cast<uint32_t>(_vertices.size());
    const float tints[] = {tint.r, tint.g, tint.b, tint.a};
    const bool isPlain = tint == Colour();
    const auto tinted = [&](uint32_t colour, int from) {
        for (int i = from; i < 4; ++i) {
            // Byte i, counted from the lowest, is multiplied by tint number i: 255 with a tint of
            // 0.5 gives 127.5 and is rounded to 128. Tints above 1 stop at 255 instead of spilling
            // into the next byte.
            const float value = static_cast<float>(colour >> i * 8 & 255u) * tints[i];
            colour = (colour & ~(255u << i * 8)) | static_cast<uint32_t>(Clamp(value + 0.5f, 0.0f, 255.0f)) << i * 8;
        }
        return colour;
    };
    for (FlatVertex vertex : batch.vertices) {
        vertex.position = TransformPoint(toWorld, vertex.position);
        if (!isPlain) {
            vertex.colour = tinted(vertex.colour, 0);
            vertex.outline = tinted(vertex.outline, 3);  // only fades
        }
        _vertices.push_back(vertex);
    }
    for (const uint32_t index : batch.indices) _indices.push_back(first + index);
}

void Flats::DrawSoft(uint32_t first, uint32_t count) {
    _soft.Use();
    glBindVertexArray(_softLayout.Name());
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(first * sizeof(uint32_t)));
    ++_calls;
}

void Flats::DrawBehind(const FlatBatch& batch, const Sight& sight) {
    if (batch.indices.empty()) return;
    constexpr float far = 0.9998f, apart = 0.0001f;
    Mat4 toPicture = sight.viewProjection;
    // Sets z to 0.9998 of w, just before the far plane. The vertex's own z then no longer moves it
    // on the screen but only orders the layers: where w is 1, a z of 0 lands at 0.9998 and a z of
    // 2 at 0.9996.
    for (const int i : {0, 1, 3}) toPicture[i].z = toPicture[i].w * far;
    toPicture[2] = {0, 0, -apart, 0};
    glBindVertexArray(_flatLayout.Name());
    _flatVertices.Fill(batch.vertices);
    _flatIndices.Fill(batch.indices);
    SetUp(_plain, batch, toPicture, {});
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices.size()), GL_UNSIGNED_INT, nullptr);
}

// Collects everything before drawing anything, since runs are ranges in the complete index lists.
// Blending is not turned on here; it must be on already, with GL_ONE and GL_ONE_MINUS_SRC_ALPHA.
void Flats::DrawBlended(const Sight& sight) {
    _calls = 0;
    _runs.clear();
    _softOrder.clear();
    _vertices.clear();
    _indices.clear();
    Sort(sight.blended);
    for (const Sight::Blended* const next : _sorted) next->flat ? AddFlat(*next, sight) : AddSoft(*next, sight);
    if (_runs.empty()) return;

    glBindVertexArray(_softLayout.Name());
    _softVertices.Fill(sight.softVertices);
    _softIndices.Fill(_softOrder);
    glBindVertexArray(_flatLayout.Name());
    _flatVertices.Fill(_vertices);
    _flatIndices.Fill(_indices);
    for (const Run& run : _runs) Draw(run, sight);
}

// The result points into `all`, which must not change until the runs are built.
void Flats::Sort(const std::vector<Sight::Blended>& all) {
    _sorted.clear();
    for (const Sight::Blended& blended : all) _sorted.push_back(&blended);
    std::sort(_sorted.begin(), _sorted.end(), [](const Sight::Blended* a, const Sight::Blended* b) {
        // What is on top comes last, then the lower order goes first, then the farther one. Full
        // ties go by address, which is the order in `all`; std::sort alone could swap them from
        // frame to frame.
        if (a->isOnTop != b->isOnTop) return b->isOnTop;
        if (a->order != b->order) return a->order < b->order;
        return a->distance != b->distance ? a->distance > b->distance : a < b;
    });
}

void Flats::AddSoft(const Sight::Blended& soft, const Sight& sight) {
    const uint32_t first = static_cast<uint32_t>(_softOrder.size());
    const auto from = sight.softIndices.begin() + soft.firstSoft;
    // The indices are copied in drawing order, so neighbouring shapes lie side by side and one
    // call can draw them.
    _softOrder.insert(_softOrder.end(), from, from + soft.softCount);
    const bool onlyAddsLight = std::all_of(from, from + soft.softCount,
                                           [&](uint32_t corner) { return sight.softVertices[corner].colour.a == 0; });
    // Only the last run may grow: it ends where the new indices begin, and joining an earlier one
    // would break the sorted order.
    if (!_runs.empty() && !_runs.back().flat && _runs.back().onlyAddsLight == onlyAddsLight)
        _runs.back().count += soft.softCount;
    else
        _runs.push_back({nullptr, first, soft.softCount, false, false, onlyAddsLight});
}

void Flats::AddFlat(const Sight::Blended& blended, const Sight& sight) {
    const FlatBatch& flat = *blended.flat;
    const uint32_t first = static_cast<uint32_t>(_indices.size());
    Append(flat, blended.toWorld, blended.tint);
    const uint32_t count = static_cast<uint32_t>(_indices.size()) - first;
    const Vec3 at = TransformPoint(blended.toWorld, flat.vertices.front().position);
    // The length of the matrix's second column is the batch's scale. Size is judged at the first
    // vertex alone, for the whole batch.
    const bool isLarge = HasLargeLetters(flat, sight.PixelsOf(Length(Vec3(blended.toWorld[1])), at));
    Run* const last = _runs.empty() ? nullptr : &_runs.back();
    // A run is drawn with the picture and settings of its first batch, so the others must look
    // like it. Tints need no comparing, as Append has put them into the vertices.
    if (last && last->flat && last->isOnTop == blended.isOnTop && last->isLarge == isLarge &&
        last->flat->LooksLike(flat))
        last->count += count;
    else
        _runs.push_back({&flat, first, count, blended.isOnTop, isLarge, false});
}

void Flats::Draw(const Run& run, const Sight& sight) {
    if (!run.flat) {
        // For a source with alpha 0 the ordinary factor, 1 - alpha, is 1 as well, so adding gives
        // the same picture.
        if (run.onlyAddsLight) glBlendFunc(GL_ONE, GL_ONE);
        DrawSoft(run.first, run.count);
        if (run.onlyAddsLight) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        return;
    }
    Mat4 toPicture = sight.viewProjection;
    // Nearer than all else. Drivers without a graphics chip would build the shader anew for a draw without depth test.
    if (run.isOnTop)
        for (int i = 0; i < 4; ++i) toPicture[i].z = toPicture[i].w * -0.9999f;
    // The vertices are in the world and tinted already, hence the bare view matrix and no tint.
    SetUp(LookOf(*run.flat, run.isLarge), *run.flat, toPicture, {});
    glBindVertexArray(_flatLayout.Name());
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(run.first * sizeof(uint32_t)));
    ++_calls;
}

// ---- over the picture

// Whether a good part of the screen is taken by shapes that are no upright boxes.
static bool SlopesWidely(const FlatBatch& batch, float pixels) {
    constexpr float wide = 100'000;  // pixels
    float area = 0;
    for (size_t i = 0; i + 2 < batch.indices.size(); i += 3) {
        const auto at = [&](size_t k) { return batch.vertices[batch.indices[i + k]].position * pixels; };
        const Vec3 a = at(0), b = at(1), c = at(2);
        // Half an upright box has two corners with the same x and two with the same y, as (0,0),
        // (10,0), (10,5) has. The triangle (0,0), (10,0), (5,8) has no shared x and adds its area
        // of 40.
        const bool isHalfBox = (a.x == b.x || b.x == c.x || c.x == a.x) && (a.y == b.y || b.y == c.y || c.y == a.y);
        if (!isHalfBox) area += Length(Cross(b - a, c - a)) / 2;
    }
    return area > wide;
}

// Without a graphics chip pictures take far less time when they are not tinted, as most are not, and when their smaller
// copies are not asked for. On a screen little smaller than the interface was drawn for they are sharper without these.
// What shows only white of its picture, as the inside of most panels does, needs none.
void Flats::AddParts(const FlatList& list, size_t number, float pixels, std::vector<Part>& parts) const {
    // The counts of the parts must add up to the batch's indices, in their order, for DrawOverlays
    // finds each part by summing those before it.
    const FlatBatch& batch = list.batches[number];
    const uint32_t count = static_cast<uint32_t>(batch.indices.size());
    if (count == 0) return;
    if (batch.kind != FlatBatch::Kind::Picture || !batch.picture) {
        const bool isText = batch.kind == FlatBatch::Kind::Text;
        // Without a look of its own, the part gets one from LookOf when it is drawn.
        parts.push_back({number, count, nullptr, false, !isText && SlopesWidely(batch, pixels)});
        return;
    }
    Textures::Bind(batch.picture.Get());  // its white is known from then on
    const Picture& whole = batch.picture->Texture();
    const float side = SideOfSheet(batch, pixels) * 0.45f;
    const size_t first = parts.size();
    for (size_t i = 0; i < count; i += 3) {
        const FlatVertex &a = batch.vertices[batch.indices[i]], &b = batch.vertices[batch.indices[i + 1]],
                         &c = batch.vertices[batch.indices[i + 2]];
        Part part{number, 3, &_picture, !whole.hardPixels && IsSeenLarge(batch, i, side), false};
        // The bits stay all set only if the three corners are opaque white.
        if ((a.colour & b.colour & c.colour) == 0xffffffff) part.look = &_whitePicture;
        if (Textures::ShowsOnlyWhite(whole, glm::min(a.uv, glm::min(b.uv, c.uv)), glm::max(a.uv, glm::max(b.uv, c.uv))))
            part.look = &_plain;
        // The check against `first` keeps a part from growing into the batch before, which may
        // have another picture.
        if (parts.size() > first && parts.back().look == part.look && parts.back().isLarge == part.isLarge)
            parts.back().count += 3;
        else
            parts.push_back(part);
    }
}

void Flats::Keep(const FlatList& list, Kept& kept) {
    const float pixels = Length(Vec3(list.toWorld[1]));
    size_t vertexCount = 0, indexCount = 0;
    for (const FlatBatch& batch : list.batches) {
        vertexCount += batch.vertices.size();
        indexCount += batch.indices.size();
    }
    const bool isNew = !kept.layout.Name();
    // Moving or tinting a list costs no refill, as both are passed at drawing. Its scale does,
    // because AddParts judges sizes by it. Vertices changed without a new version or index count
    // would not show.
    if (!isNew && kept.version == list.version && kept.size == indexCount && kept.pixels == pixels) return;
    kept.version = list.version;
    kept.size = indexCount;
    kept.pixels = pixels;
    _vertices.clear();
    _indices.clear();
    _vertices.reserve(vertexCount);
    _indices.reserve(indexCount);
    kept.parts.clear();
    for (size_t i = 0; i < list.batches.size(); ++i) AddParts(list, i, pixels, kept.parts);
    for (const FlatBatch& batch : list.batches) {
        const uint32_t first = static_cast<uint32_t>(_vertices.size());
        // Unlike in Append, vertices stay in the list's own space; its matrix is applied at
        // drawing.
        _vertices.insert(_vertices.end(), batch.vertices.begin(), batch.vertices.end());
        for (const uint32_t index : batch.indices) _indices.push_back(first + index);
    }
    glBindVertexArray(isNew ? kept.layout.Make() : kept.layout.Name());
    glBindBuffer(GL_ARRAY_BUFFER, isNew ? kept.vertices.Make() : kept.vertices.Name());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, isNew ? kept.indices.Make() : kept.indices.Name());
    // Once is enough: later glBufferData calls replace the contents but keep the buffers that the
    // layout points to.
    if (isNew) PointToVertices();
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_vertices.size() * sizeof(FlatVertex)), _vertices.data(),
                 GL_DYNAMIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(_indices.size() * sizeof(uint32_t)), _indices.data(),
                 GL_DYNAMIC_DRAW);
}

void Flats::DrawOverlays(Vec2Int screen) {
    static std::vector<Listed> overlays;  // equal ones in the order in which they were added
    overlays.clear();
    for (const Listed& listed : Lists())
        if (listed.list->isOverlay && !listed.list->batches.empty() && listed.list->tint.a > 0)
            overlays.insert(std::upper_bound(overlays.begin(), overlays.end(), listed,
                                             [](const Listed& a, const Listed& b) {
                                                 return a.list->sortingOrder < b.list->sortingOrder;
                                             }),
                            listed);
    // Comes before the early return, so that buffers of removed lists go even when no overlay is
    // left. Lists that are merely hidden keep theirs.
    std::erase_if(_kept, [](const auto& kept) {
        return std::none_of(Lists().begin(), Lists().end(),
                            [&](const Listed& listed) { return listed.number == kept.first; });
    });
    if (overlays.empty()) return;

    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    // Maps pixels from the lower left: on 1920 x 1080, (0,0) becomes (-1,-1) and (1920,1080)
    // becomes (1,1).
    Mat4 toPicture = glm::ortho(0.0f, static_cast<float>(screen.x), 0.0f, static_cast<float>(screen.y));
    toPicture[2][2] = 0;  // what turns out of the screen's plane stays seen
    for (const auto& [list, number] : overlays) {
        Kept& kept = _kept[number];
        Keep(*list, kept);
        // Runs on across batches, as Keep puts them all into one index buffer: after parts of 6
        // and 12 the next begins at index 18, byte 72.
        size_t from = 0;
        for (const Part& part : kept.parts) {
            const FlatBatch& batch = list->batches[part.batch];
            glBindSampler(ShaderProgram::PictureUnit, part.isLarge ? _wholeSheet.Name() : 0);
            const Look* look = part.look ? part.look : &LookOf(batch, HasLargeLetters(batch, kept.pixels));
            // Decided here and not in AddParts, because a list's tint can change without a refill.
            if (look == &_whitePicture && list->tint != Colour()) look = &_picture;
            SetUp(*look, batch, toPicture * list->toWorld, list->tint);
            glBindVertexArray(kept.layout.Name());
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(part.count), GL_UNSIGNED_INT,
                           reinterpret_cast<void*>(from * sizeof(uint32_t)));
            from += part.count;
            ++_calls;
            // Software OpenGL is several times as fast where a go holds upright boxes alone: the next one shall.
            if (part.slopesWidely && !Graphics::HasChip()) glFlush();
        }
    }
    // A sampler left bound would overrule the filters of whatever is drawn with this unit next.
    glBindSampler(ShaderProgram::PictureUnit, 0);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
}

}  // namespace engine
