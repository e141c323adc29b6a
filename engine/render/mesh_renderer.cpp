/*
 * Turns the shapes of a model and of the renderer itself into parts, and hands these to a Sight.
 * Prepare rebuilds slots, parts and bounds once they are marked stale; Place writes each part's
 * place in the world when the object has moved. AddTo ties these together: it compares place and
 * looks with those of the last call, puts off resting if they differ, and adds the solid parts
 * only to the kind of sight, still or not, that fits. The caches are mutable, so even asking for
 * bounds or materials can rebuild them.
 */
#include "engine/render/mesh_renderer.h"

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/render/sight.h"
#include "engine/render/writing.h"
#include "engine/text/letter_atlas.h"

namespace engine {

// Smaller shapes are details: eyes, buttons, collars. They get no outline.
static constexpr float detailSize = 0.17f;

// What did not change for so long rests; most of what comes new stays as it is.
static constexpr uint64_t calmFrames = 30, newFrames = 5;

// A shape made ready for drawing. The upper fields are in the object's own frame and come from
// AddPart; those from `instance` on are in the world and are filled by Place.
struct MeshRenderer::Part {
    enum class Kind : uint8_t { Box, Tube, Ball, Mesh } kind;
    // Index into both _slots and _looks; one byte, so no more than 256 slots can be told apart.
    uint8_t slot;
    bool isDetail;
    Vec3 half;
    float round;  // below 0: an egg
    float top;
    Vec3 at;
    Quat turn;
    Colour blend;
    Ref<const Mesh> mesh;

    Instance instance;  // where it is now; its colours are those of the moment
    Vec3 middle;
    float thickness, reach;

    Form FormIn(const Sight& sight, float awake, bool outlined) const;
};

// Worked out once for each material, not for each shape.
struct MeshRenderer::Look {
    Vec3 colour;
    float glow;
    bool plain;
    Vec4 emission;
    const Picture* picture;
    // AddTo compares whole looks to notice that a material has changed, so a new field that
    // affects drawing belongs in here.
    bool operator==(const Look&) const = default;
};

MeshRenderer::MeshRenderer() = default;
MeshRenderer::~MeshRenderer() = default;

void MeshRenderer::OnEnable() {
    Renderer::OnEnable();
    _prepared = false;  // it may have come below another palette
    _restsFrom = Time::Frame() + newFrames;
}

void MeshRenderer::ShapesChanged() {
    _prepared = false;
    // The later frame counts, so a longer wait that is already running is not cut short.
    _restsFrom = std::max(_restsFrom, Time::Frame() + newFrames);
}

size_t MeshRenderer::SlotOf(const Ref<Material>& of) const {
    if (!of) return 0;
    // Starts after the first slot: a shape that names the same material as `material` still gets a
    // slot of its own, and SetMaterial on slot 0 leaves it alone.
    for (size_t i = 1; i < _slots.size(); ++i)
        if (_slots[i].named == of) return i;
    _slots.push_back({of, of});
    return _slots.size() - 1;
}

void MeshRenderer::AddPart(const Shape& shape) const {
    Part part{};
    if (shape.mesh) {
        part.kind = Part::Kind::Mesh;
        part.mesh = shape.mesh;
        // A mesh keeps its own measures; `half` carries only stretch and, after Place, the
        // object's scale.
        part.half = One;
    } else if (shape.ball.x > 0) {
        part.kind = Part::Kind::Ball;
        part.half = shape.ball / 2.0f;
    } else if (shape.rod.x > 0) {
        part.kind = Part::Kind::Ball;
        // A rod is a ball kind with a rounding: 0.1 wide and 0.6 tall gives halves of 0.05, 0.3,
        // 0.05 and a rounding of 0.05.
        part.half = Vec3(shape.rod.x, shape.rod.y, shape.rod.x) / 2.0f;
    } else {
        part.kind = shape.tube.x > 0 ? Part::Kind::Tube : Part::Kind::Box;
        part.half = (shape.tube.x > 0 ? shape.tube : shape.box) / 2.0f;
    }
    const Vec3 size = part.half * 2.0f;
    // Measured before stretching, so stretch cannot turn a detail into a large part or the other
    // way round. A detail keeps its size, while its position below is stretched all the same.
    part.isDetail = !part.mesh && std::max({size.x, size.y, size.z}) <= detailSize;
    if (!part.isDetail) part.half *= stretch;
    const float thinnest = std::min({part.half.x, part.half.y, part.half.z});
    // A rounding cannot exceed the thinnest half size: 0.2 asked of a box 0.1 thick becomes 0.05.
    part.round = shape.ball.x > 0 ? -1 : shape.rod.x > 0 ? thinnest : part.mesh ? 0 : std::min(shape.round, thinnest);
    if (part.kind == Part::Kind::Box && part.round < 0.004f) part.round = 0;
    part.top = shape.top;
    part.at = shape.at * stretch;
    part.turn = shape.turn;
    part.blend = shape.blend;
    part.slot = static_cast<uint8_t>(SlotOf(shape.of));

    const glm::mat3 axes(shape.turn);
    Bounds bounds{part.at, {}};
    if (part.mesh) {
        bounds = part.mesh->GetBounds();
        bounds.centre = part.at + axes * bounds.centre;
        // The length of the diagonal on every axis, so that the turn need not be looked at.
        bounds.extents = Vec3(Length(bounds.extents));
    } else {
        const float wide = std::max(part.top, 1.0f);
        // Adds up what each turned axis reaches along x, y and z. A top wider than the foot
        // counts: with a top of 1.5, a half width of 0.2 becomes 0.3.
        bounds.extents = glm::abs(axes[0]) * part.half.x * wide + glm::abs(axes[1]) * part.half.y +
                         glm::abs(axes[2]) * part.half.z * wide;
    }
    // The first part replaces the empty bounds, which would otherwise pull in the origin.
    if (_parts.empty())
        _bounds = bounds;
    else
        _bounds.Encapsulate(bounds);
    _parts.push_back(part);
}

void MeshRenderer::Prepare() const {
    if (_prepared) return;
    _prepared = true;
    std::vector<Slot> old = std::move(_slots);
    _slots.clear();
    _slots.push_back({material, material});
    _parts.clear();
    _bounds = {};
    if (model)
        for (const Shape& shape : model->shapes) AddPart(shape);
    for (const Shape& shape : shapes) AddPart(shape);
    _seenBounds = _bounds;
    if (model) {
        for (const Glow& glow : model->glows) {
            // Glows and signs get their slots now. AddTo makes one look for each slot, so a slot
            // added later would have none.
            SlotOf(glow.of);
            const Vec3 half(std::max({glow.halo.x, glow.pool.x, glow.cone.x, glow.cone.y, glow.star}) / 2,
                            std::max(glow.halo.y / 2, glow.cone.z), glow.pool.y / 2);
            _seenBounds.Encapsulate({glow.at, half});
        }
        for (const Sign& sign : model->signs) SlotOf(sign.of);
    }
    // Has the signs written again, since the model may be another one.
    _signsWritten = -1;

    // What was set or copied stays where the shapes still name the same.
    for (size_t i = 0; i < _slots.size() && i < old.size(); ++i)
        if (_slots[i].named == old[i].named) {
            // Slots are matched by position: when A, B, C becomes A, C, the slot of C now stands
            // where B was, and what was set or copied for it is dropped.
            _slots[i].shared = old[i].shared;
            _slots[i].own = std::move(old[i].own);
        }
    // Looked up only after the shared materials are back, because the palette is asked about those
    // and not about the named ones.
    const Painted* const painted = GetComponentInParents<Painted>();
    if (painted && painted->palette)
        for (Slot& slot : _slots)
            if (slot.shared) slot.painted = painted->palette->Find(*slot.shared);
    // No object has this place, so the next AddTo places all parts anew and does not take it for a
    // move.
    _place = Mat4(0);
}

size_t MeshRenderer::MaterialCount() const {
    Prepare();
    return _slots.size();
}
Material* MeshRenderer::GetMaterial(size_t index) const {
    Prepare();
    return _slots.at(index).Get();
}
void MeshRenderer::SetMaterial(Ref<Material> shared, size_t index) {
    Prepare();
    Slot& slot = _slots.at(index);
    // The name changes along with `material`; that way the next Prepare finds the first slot
    // unchanged and keeps what was set.
    if (index == 0) material = slot.named = shared;
    // The new slot has neither a painted material nor a copy, so what is passed here shows at
    // once.
    slot = {slot.named, std::move(shared)};
}
Material& MeshRenderer::OwnMaterial(size_t index) {
    Prepare();
    Slot& slot = _slots.at(index);
    if (!slot.own) {
        // Copies what shows at the moment, the palette's material included.
        slot.own = slot.Get() ? slot.Get()->Copy() : std::make_unique<Material>();
        slot.own->SetName(slot.own->GetName() + " (Instance)");  // so that it can be told from those that are shared
    }
    return *slot.own;
}

static Bounds Placed(const Bounds& bounds, const Mat4& place) {
    // The box around the turned box: extents of 1 turned by 45 degrees about y reach 0.71 + 0.71 =
    // 1.41 along x and z.
    return {TransformPoint(place, bounds.centre), glm::abs(Vec3(place[0])) * bounds.extents.x +
                                                      glm::abs(Vec3(place[1])) * bounds.extents.y +
                                                      glm::abs(Vec3(place[2])) * bounds.extents.z};
}
Bounds MeshRenderer::WorldBounds() const {
    Prepare();
    return Placed(_bounds, Owner().LocalToWorld());
}
Bounds MeshRenderer::SeenBounds() const {
    Prepare();
    return Placed(_seenBounds, Owner().LocalToWorld());
}

// Turns every part's own place into the rows that the shaders read. Only done when the object has moved.
void MeshRenderer::Place(const Mat4& place) {
    _place = place;
    const glm::mat3 world(place);
    const bool mirrored = glm::determinant(world) < 0;
    for (Part& part : _parts) {
        glm::mat3 axes = world * glm::mat3(part.turn);
        Vec3 half = part.half;
        float scale = 0;
        for (int i = 0; i < 3; ++i) {
            const float length = Length(axes[i]);
            // An axis scaled to nothing stays zero instead of being divided by zero.
            axes[i] = length > 0 ? axes[i] / length : Zero;
            // The scale moves from the axes into the half sizes, which leaves pure directions in
            // the rows.
            half[i] *= length;
            scale += length / 3;
        }
        if (mirrored && !part.mesh) axes[0] = -axes[0];  // the ready shapes are alike on both sides
        part.middle = TransformPoint(place, part.at);
        const glm::mat3 rows = glm::transpose(axes);
        part.instance.rowX = Vec4(rows[0], part.middle.x);
        part.instance.rowY = Vec4(rows[1], part.middle.y);
        part.instance.rowZ = Vec4(rows[2], part.middle.z);
        // Limited again, because scale is only the mean of the three axes. Halves and rounding of
        // 0.1 under scales of 1, 1, 0.4 give 0.1 * 0.8 = 0.08, but the thinnest half is now 0.04,
        // so 0.04 it is. The mark below 0 passes unchanged.
        const float round = part.round > 0 ? std::min({part.round * scale, half.x, half.y, half.z}) : part.round;
        part.instance.shape = Vec4(half, round);
        part.instance.paint.w = part.top;
        part.thickness = 2 * std::sqrt(half.x * half.z);
        // Radius of a ball around `middle` that AddParts tests against the view. A mesh may lie
        // off its own origin, so the distance to its centre is added.
        part.reach = part.mesh ? Length(part.mesh->GetBounds().centre) + Length(part.mesh->GetBounds().extents) * scale
                               : Length(half) * std::max(part.top, 1.0f);
    }
    // One number for an uneven scale, from the change in volume: 2, 2, 2 gives the cube root of 8,
    // which is 2. The glows use it.
    _size = std::cbrt(std::abs(glm::determinant(world)));
}

MeshRenderer::Look MeshRenderer::LookOf(const Material* material) const {
    static const Material plain;
    const Material& of = material ? *material : plain;
    const Colour colour = of.SurfaceColour();
    Look look{{colour.r, colour.g, colour.b}, 0, of.plain, Vec4(0), of.picture.Get()};
    // The override also leaves the glow at 0, and counts even where the material's emission is
    // switched off.
    if (_emissionOverride) {
        look.emission = {_emissionOverride->r, _emissionOverride->g, _emissionOverride->b, _emissionOverride->a};
    } else if (of.IsEmissionOn()) {
        look.glow = of.glow;
        look.emission = {of.emission.r, of.emission.g, of.emission.b, of.emission.a};
    }
    return look;
}

void MeshRenderer::WriteSigns() {
    if (_signsWritten == LetterAtlas::Generation()) return;
    // Noted before writing: if writing itself brings on another generation, the next call writes
    // once more.
    _signsWritten = LetterAtlas::Generation();
    _signs = std::make_unique<FlatBatch>();
    const Font* const font = Assets::Find<Font>("Signs");
    for (const Sign& sign : model->signs) {
        const Material* const of = _slots[SlotOf(sign.of)].Get();
        const Colour colour = of ? of->SurfaceColour() : Colour();
        Write(*_signs, sign.text, {font, sign.tall, colour}, TRS(sign.at, sign.turn, One));
    }
}

static Sight::Pass PassOf(const MeshRenderer& thing, const Sight& sight, float awake) {
    using Pass = Sight::Pass;
    // The order matters: outlined things are sorted out first, so they never land among the
    // sleeping or dozing, and only what is awake on the lit storey can be Props.
    if (thing.outlined) return awake > 0 ? Pass::Fighters : Pass::Details;
    if (awake <= 0) return Pass::Asleep;
    if (sight.storeys.Foot(thing.Owner().Position().y) != sight.storeys.litFoot) return Pass::Dozing;
    return thing.castsShadow && (!thing.model || thing.model->castsShadow) ? Pass::Props : Pass::Scenery;
}

// As few corners as its size on the screen allows.
Form MeshRenderer::Part::FormIn(const Sight& sight, float awake, bool outlined) const {
    // Read from the instance, where the object's scale is already in it.
    const float round = instance.shape.w;
    if (kind == Kind::Ball && outlined) return Form::Field;
    // Asleep, a ball is judged as if it had 60% of its thickness.
    if (kind == Kind::Ball) return sight.BallFor(awake > 0 ? thickness : thickness * 0.6f, middle);
    if (awake <= 0) return kind == Kind::Tube ? Form::SmallTube : Form::Block;
    return kind == Kind::Tube ? sight.TubeFor(round, thickness, middle)
                              : sight.BoxFor(round, Vec3(instance.shape), middle);
}

// Shrinks it towards the eye: on the screen nothing changes but what lies before what.
static void BringNearer(Instance& instance, const Sight& sight, float by) {
    const Vec3 middle(instance.rowX.w, instance.rowY.w, instance.rowZ.w);
    const float distance = Dot(middle - sight.eye, sight.forward);
    // Without perspective the shrinking would show. Close to the eye the share would fall below a
    // half, and further on below 0.
    if (sight.orthographic || distance < 2 * by) return;
    // With `by` 0.5 at a distance of 10 the share is 0.95: the thing moves to 9.5 and gets 5%
    // smaller, which covers the same spot on the screen.
    const float share = 1 - by / distance;
    instance.rowX = instance.rowX * share + Vec4(0, 0, 0, sight.eye.x * (1 - share));
    instance.rowY = instance.rowY * share + Vec4(0, 0, 0, sight.eye.y * (1 - share));
    instance.rowZ = instance.rowZ * share + Vec4(0, 0, 0, sight.eye.z * (1 - share));
}

void MeshRenderer::AddParts(Sight& sight, float awake) const {
    const Sight::Pass pass = PassOf(*this, sight, awake);
    const bool isBig = _parts.size() > 6;
    for (const Part& part : _parts) {
        if (part.kind == Part::Kind::Mesh && !part.mesh) continue;  // it is gone
        // With six parts or fewer, no part is tested by itself.
        if (isBig && !sight.frustum.Meets({part.middle, Vec3(part.reach)})) continue;
        const Look& look = _looks[part.slot];
        const Vec3 other(part.blend.r, part.blend.g, part.blend.b);
        // Blend and shade work on the colour before it is squared into light, so a shade of 0.8
        // leaves 0.64 of the light.
        const Vec3 colour = glm::mix(look.colour, other, look.plain ? 0 : part.blend.a) * _shade;
        Instance instance = part.instance;
        if (_nearer > 0) BringNearer(instance, sight, _nearer);
        instance.paint = Vec4(colour * colour, part.top);
        // The glow takes the blended and shaded colour, not the material's; alpha comes from the
        // emission alone.
        instance.shine = look.emission + Vec4(colour * colour * look.glow, 0);
        const Form form = part.FormIn(sight, awake, outlined);
        // The rounding has to go with the form, or the instance would still ask for round edges.
        if (HasSharpEdges(form)) instance.shape.w = 0;

        const Sight::Pass own = pass == Sight::Pass::Fighters && part.isDetail ? Sight::Pass::Details : pass;
        // These need a mesh or a picture of their own along with the instance; the rest is told
        // apart by pass and form alone.
        if (part.mesh || look.picture)
            sight.specials.push_back({own, form, part.mesh.Get(), look.picture, instance});
        else
            sight.Add(own, form, instance);
    }
}

// Little light gets to where furniture meets the floor.
void MeshRenderer::DarkenFloor(Sight& sight, const Mat4& place) const {
    constexpr float strength = 0.6f, gone = 0.25f, flat = 0.12f, widest = 2.5f;
    const Bounds bounds = Placed(_bounds, place);
    const float floor = sight.storeys.Foot(place[3].y);
    // Fades with the gap to the floor: 0.05 above it gives 0.6 * (1 - 0.05 / 0.25) = 0.48, and
    // from 0.25 on nothing is left. Sinking below the floor counts the same.
    const float cover = strength * (1 - std::abs(bounds.Min().y - floor) / gone);  // less when it is thrown about
    if (cover <= 0 || bounds.extents.y < flat || bounds.extents.x > widest) return;
    // Slightly above the floor, so that the two do not lie in one plane.
    const Vec3 middle(bounds.centre.x, floor + 0.01f, bounds.centre.z);
    sight.BeginBlended(Sight::floorOrder, middle);
    sight.Halo(middle, Right * (bounds.extents.x * 1.25f + 0.15f), Forward * (bounds.extents.z * 1.5f + 0.25f),
               Vec4(0, 0, 0, cover));
    sight.EndBlended();
}

bool MeshRenderer::RestsSince(uint64_t frame) const {
    // Outlined renderers never rest, however long they stand still.
    return _restsFrom < frame && !outlined;
}

void MeshRenderer::AddSolid(Sight& sight, float awake) {
    AddParts(sight, awake);
    if (!model) return;
    // Only after AddTo has called Place, since _place is what the floor patch and the signs go by.
    if (PassOf(*this, sight, awake) == Sight::Pass::Props) DarkenFloor(sight, _place);
    if (model->signs.empty()) return;
    WriteSigns();
    sight.AddFlat(*_signs, _place, Lerp(sight.asleep, {}, awake), Sight::signOrder, /*isOnTop*/ false);
}

void MeshRenderer::AddTo(Sight& sight) {
    Prepare();
    const Mat4& place = Owner().LocalToWorld();
    // One list for all mesh renderers, which saves allocating each time; AddTo must therefore not
    // run on two threads at once.
    static std::vector<Look> looks;
    looks.clear();
    for (const Slot& slot : _slots) looks.push_back(LookOf(slot.Get()));
    const bool hasMesh = std::any_of(_parts.begin(), _parts.end(), [](const Part& part) { return !!part.mesh; });
    const bool isNew = _place == Mat4(0);  // and may have rested for long, where nobody saw it
    if (hasMesh || (!isNew && (place != _place || looks != _looks))) {  // code may change a mesh at any time
        constexpr uint64_t afterMove = 300;  // what was pushed will be pushed again, or is cleared away
        const bool hasMoved = !isNew && place != _place;
        // Moved at frame 1000, it rests from 1300 on; with only a changed look, from 1030. A
        // renderer with a mesh puts this off at every call.
        _restsFrom = std::max(_restsFrom, Time::Frame() + (hasMoved ? afterMove : calmFrames));
    }
    if (place != _place) Place(place);
    // Must come before AddSolid and the glows, which read their colours from _looks.
    _looks = looks;

    if (!outlined) sight.NoteStorey(_bounds, place[3].y);
    const float awake = sight.storeys.Awake(place[3].y);
    // Resting things go only into a still sight, the others only into one that is not, so nothing
    // solid is added to both.
    if (RestsSince(sight.restingSince) == sight.isStill) AddSolid(sight, awake);
    // Glows of resting things are added here too, but only to the sight that is not still.
    if (!model || sight.isStill) return;
    for (const Glow& glow : model->glows) {
        const Vec3 colour = _looks[SlotOf(glow.of)].colour;
        sight.AddGlow(glow, place, _size, {colour.r, colour.g, colour.b, 1}, 1, awake);
    }
}

}  // namespace engine
