/*
 * Turns what a camera sees into instanced draw calls. Upload comes first in a frame: it packs the
 * instances of the passes, the shadow casters and the specials into one buffer and notes in
 * batches where each form begins. The draw methods then choose a shader through LookFor and walk
 * those batches, so they fit only the sight that was uploaded last. Shaders are built when first
 * asked for, or ahead of need by BuildNext, one in a frame. Triangles and calls are counted from
 * one Upload to the next.
 */
#include "engine/render/opengl/solids.h"

#include <algorithm>

#include "engine/render/graphics.h"
#include "engine/render/mesh_buffers.h"
#include "engine/render/opengl/near_side.h"
#include "engine/render/opengl/textures.h"

namespace engine {

// Turned to the eye, or to where `way` leads. Scenery comes with the nearest first: what it hides is then not worked
// out in vain.
void Solids::Add(Batches& batches, const Sight& sight, Sight::Pass pass, const Vec3* way) {
    // Both keep their memory between calls and are shared by whichever Solids is at work, so Add
    // has to stay on one thread.
    static std::vector<Instance> whole;
    static std::vector<std::pair<float, uint32_t>> order;
    for (size_t form = 0; form < formCount; ++form) {
        const std::vector<Instance>& instances = sight.solids[static_cast<size_t>(pass)][form];
        order.clear();
        for (const Instance& instance : instances)
            order.emplace_back(instance.rowZ.w, static_cast<uint32_t>(order.size()));
        // The w of the rows holds the place, so this sorts by z, smallest first. Equal depths fall
        // back on the index and keep their order from frame to frame.
        if (!way && pass >= Sight::Pass::Props) std::sort(order.begin(), order.end());
        const size_t first = _all.size();
        whole.clear();
        for (const auto& [depth, index] : order) {
            Instance instance = instances[index];
            const Vec3 middle(instance.rowX.w, instance.rowY.w, instance.rowZ.w);
            // An orthographic camera is seen in the same direction from everywhere; with
            // perspective the direction differs with the place of the instance.
            const Vec3 toEye = way ? *way : sight.orthographic ? -sight.forward : Normalized(sight.eye - middle);
            (TurnNearSide(static_cast<Form>(form), toEye, instance) ? _all : whole).push_back(instance);
        }
        // Turned ones went straight into _all and the others follow now, so that a batch lies in
        // one piece. With 5 turned and 2 whole from place 10, DrawForm finds the whole ones at
        // place 15.
        const int turned = static_cast<int>(_all.size() - first);
        _all.insert(_all.end(), whole.begin(), whole.end());
        batches[form] = {first * sizeof(Instance), turned, static_cast<int>(whole.size())};
    }
}

void Solids::Upload(const Sight& sight, Vec3 sunWay) {
    _triangles = _calls = 0;
    _all.clear();
    for (size_t pass = 0; pass < Sight::passCount; ++pass)
        Add(_batches[pass], sight, static_cast<Sight::Pass>(pass), nullptr);
    if (sight.shadows) {
        const Vec3 toSun = -sunWay;
        Add(_shadows[0], sight, Sight::Pass::Fighters, &toSun);
        Add(_shadows[1], sight, Sight::Pass::Props, &toSun);
    }
    // Specials keep the order of sight.specials: DrawSpecials finds number i at _firstSpecial + i.
    _firstSpecial = _all.size();
    for (const Sight::Special& special : sight.specials) _all.push_back(special.instance);
    // Its three rows are zero, so a mesh shrinks to a point and covers no pixel. BuildNext draws
    // it to put the driver to work without a trace in the picture.
    _nothing = _all.size() * sizeof(Instance);
    _all.push_back({Vec4(0), Vec4(0), Vec4(0), Vec4(1, 1, 1, 0), Vec4(0), Vec4(0)});
    _instances.Fill(_all);
}

// Leaves the program in use, so that glUniform calls may follow at once. Soft shadows count only
// together with shadows, which saves building a variant for a switch without effect.
Solids::Look& Solids::LookFor(Light light, const Sight& sight, bool picture) {
    const bool isFinished = light == Asleep || light == Outline || light == RoundOutline;  // worked out at the corners
    const bool shadows = sight.shadows && !isFinished;
    Look& look = LookWith(light, {shadows, shadows && sight.softShadows, sight.hasLamps && !isFinished, picture,
                                  light == RoundFighters && sight.sampled, sight.graded});
    look.program->Use();
    return look;
}

Solids::Look& Solids::LookWith(Light light, const Switches& on) {
    // Light and switches make one number, with six bits for the switches: Fighters (3) with
    // shadows and lamps alone is 3 * 64 + 40 = 232. One switch more would need _looks to be twice
    // as long.
    size_t place = static_cast<size_t>(light);
    for (const bool isOn : on) place = place * 2 + isOn;
    Look& look = _looks[place];
    if (!look.program) {
        // In the order of Light, as the next list is in that of Switches. Round lights share their
        // defines with Fighters and Outline and differ by the shader files.
        static constexpr const char* lights[] = {"",        "WAKING", "ASLEEP",   "FIGHTERS",
                                                 "OUTLINE", "SHADE",  "FIGHTERS", "OUTLINE"};
        static constexpr const char* switches[] = {" SHADOWS", " SOFT", " LAMPS", " PICTURE", " SAMPLED", " GRADED"};
        std::string all = lights[light];
        for (size_t i = 0; i < on.size(); ++i)
            if (on[i]) all += switches[i];
        const std::string file = light >= RoundFighters ? "round" : "solid";
        look.program = std::make_unique<ShaderProgram>(file + ".vert", file + ".frag", all);
        look.wake = look.program->Find("wake");
        look.part = look.program->Find("part");
        look.outline = look.program->Find("outline");
        look.pixels = look.program->Find("pixels");
    }
    return look;
}

// A shader takes a good part of a second to be built, and the first lamp or the way up may come in the middle of a
// fight. So the first frames build one each.
void Solids::BuildNext(const Sight& sight) {
    const bool soft = sight.shadows && sight.softShadows;
    for (const Light light : {Scenery, RoundFighters, Fighters, Waking, Shade})
        for (const bool lamps : {true, false}) {
            if (light == Shade && (!sight.shadows || Graphics::HasChip())) continue;
            // The middle index is 0 without shadows, 1 with hard ones and 2 with soft ones.
            bool& isReady = _ready[light][sight.shadows + soft][lamps];
            if (std::exchange(isReady, true)) continue;
            LookWith(light, {sight.shadows, soft, lamps, false, light == RoundFighters && sight.sampled, sight.graded})
                .program->Use();
            // Drivers leave much of it to the first use, and some begin anew when it is blended in another way.
            if (light == Shade) {
                glEnable(GL_BLEND);
                glBlendFunc(GL_ZERO, GL_SRC_COLOR);
            }
            _forms.Draw(Form::Block, Forms::Side::Whole, _instances.Name(), _nothing, 1);
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            glDisable(GL_BLEND);
            return;
        }
}

// The side matters for turned instances alone; the others are drawn whole whichever is asked for.
// An empty half of a batch makes no call.
void Solids::DrawForm(const Batches& batches, Form form, Forms::Side side) {
    const auto& [firstByte, turned, whole] = batches[static_cast<size_t>(form)];
    if (turned > 0) _triangles += _forms.Draw(form, side, _instances.Name(), firstByte, turned);
    const size_t next = firstByte + static_cast<size_t>(turned) * sizeof(Instance);
    if (whole > 0) _triangles += _forms.Draw(form, Forms::Side::Whole, _instances.Name(), next, whole);
    _calls += (turned > 0) + (whole > 0);
}
void Solids::DrawForms(const Batches& batches, Forms::Side side) {
    for (size_t i = static_cast<size_t>(Form::Field) + 1; i < formCount; ++i)
        DrawForm(batches, static_cast<Form>(i), side);
}

// The far side throws the same shadow, but none on its own near side.
void Solids::DrawShadows() {
    _shadow.Use();
    for (const Batches& batches : _shadows) {
        DrawForm(batches, Form::Field, Forms::Side::Far);
        DrawForms(batches, Forms::Side::Far);
    }
}

// Of a thing of size 1.
static float PixelsInFight(const Sight& sight) {
    // Measured at z = 0, at the eye's own x and y. At least 1, since DrawOutlines divides by it.
    return std::max(sight.PixelsOf(1, Vec3(Vec2(sight.eye), 0)), 1.0f);
}

void Solids::Draw(const Sight& sight) {
    using Pass = Sight::Pass;
    const float lit = sight.storeys.lit, last = sight.storeys.last;
    const Light stage = lit >= 1 ? Scenery : Waking;
    const auto draw = [&](Pass pass) { DrawForms(BatchesOf(pass), Forms::Side::Near); };
    const Look& round = LookFor(RoundFighters, sight);
    if (sight.sampled) {
        glUniform1f(round.pixels, PixelsInFight(sight));
        // Turns the alpha that the shader writes into a share of covered samples, which smooths
        // round edges without blending. It goes off before the other forms, where a low alpha
        // would thin them too.
        glEnable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    }
    for (const Pass pass : {Pass::Fighters, Pass::Details}) DrawForm(BatchesOf(pass), Form::Field, Forms::Side::Near);
    glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    LookFor(Fighters, sight);
    draw(Pass::Fighters);
    draw(Pass::Details);
    const Look& scenery = LookFor(stage, sight);
    if (lit < 1) glUniform1f(scenery.wake, lit);
    draw(Pass::Props);
    draw(Pass::Scenery);
    if (last > 0) {
        // The stage may use this same Waking program, so its wake is overwritten here. That is why
        // DrawSpecials sets wake again for each special.
        glUniform1f(LookFor(Waking, sight).wake, last);
        draw(Pass::Dozing);
    }
    LookFor(Asleep, sight);
    draw(Pass::Asleep);
    BuildNext(sight);
    if (sight.specials.empty()) return;
    DrawSpecials(sight, Pass::Fighters, Fighters, 1);
    DrawSpecials(sight, Pass::Details, Fighters, 1);
    DrawSpecials(sight, Pass::Props, stage, lit);
    DrawSpecials(sight, Pass::Scenery, stage, lit);
    DrawSpecials(sight, Pass::Dozing, Waking, last);
    DrawSpecials(sight, Pass::Asleep, Asleep, 0);
}

void Solids::DrawShade(const Sight& sight) {
    LookFor(Shade, sight);
    // Multiplies what is there by the colour of the shader: 0.5 under a shade of 0.6 becomes 0.3.
    // Blending itself has to be on already.
    glBlendFunc(GL_ZERO, GL_SRC_COLOR);
    DrawForms(BatchesOf(Sight::Pass::Shaded), Forms::Side::Near);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Solids::DrawOutlines(const Sight& sight) {
    constexpr float usual = 0.014f, leastPixels = 1.6f, softPixels = 0.5f;
    // In units of the world: at 200 pixels to a unit the usual 0.014 wins, at 80 it would be too
    // thin and 1.6 / 80 = 0.02 is taken.
    const float pixel = 1 / PixelsInFight(sight), width = std::max(usual, leastPixels * pixel);
    const Look& round = LookFor(RoundOutline, sight);
    glUniform1f(round.outline, width + softPixels * pixel);
    glUniform1f(round.pixels, 1 / pixel);
    DrawForm(BatchesOf(Sight::Pass::Fighters), Form::Field, Forms::Side::Near);
    glUniform1f(LookFor(Outline, sight).outline, width);
    // With front faces dropped, the widened form shows just its back behind the fighter, which
    // leaves a rim around it. The other draws count on GL_BACK, so it is put back below.
    glCullFace(GL_FRONT);
    for (size_t i = static_cast<size_t>(Form::Field) + 1; i < formCount; ++i) {
        const Form form = static_cast<Form>(i);
        // The far side of a box has sharp corners, which would stand out behind a round one.
        DrawForm(BatchesOf(Sight::Pass::Fighters), form, form == Form::Box ? Forms::Side::Whole : Forms::Side::Far);
    }
    glCullFace(GL_BACK);
}

void Solids::DrawSpecials(const Sight& sight, Sight::Pass pass, Light light, float wake) {
    for (size_t i = 0; i < sight.specials.size(); ++i) {
        const Sight::Special& special = sight.specials[i];
        // Those of other passes are skipped but still counted, because i is also their place in
        // the buffer.
        if (special.pass != pass) continue;
        const Look& look = LookFor(light, sight, special.picture != nullptr);
        if (look.wake >= 0) glUniform1f(look.wake, wake);
        if (special.picture) {
            Textures::Bind(special.picture);
            const Rect part = special.picture->TexturePart();
            glUniform4f(look.part, part.x, part.y, part.width, part.height);
            glVertexAttrib2f(8, -9, -9);  // where the mesh has no places in the picture of its own
        }
        const size_t firstByte = (_firstSpecial + i) * sizeof(Instance);
        if (special.mesh) {
            DrawMesh(*special.mesh, firstByte);
        } else {
            _triangles += _forms.Draw(special.form, Forms::Side::Whole, _instances.Name(), firstByte, 1);
        }
        ++_calls;
    }
}

// Buffers are made at the first draw, stay with the mesh and are filled again when its version
// changes. There must be as many normals as positions, since the same number of bytes is read from
// both.
void Solids::DrawMesh(const Mesh& mesh, size_t firstByte) {
    if (mesh.triangles.empty()) return;
    if (!mesh._buffers) mesh._buffers = std::make_unique<Mesh::Buffers>();
    Mesh::Buffers& buffers = *mesh._buffers;
    const bool isNew = !buffers.layout.Name();
    glBindVertexArray(isNew ? buffers.layout.Make() : buffers.layout.Name());
    if (isNew || buffers.version != mesh._version) {
        buffers.version = mesh._version;
        const size_t count = mesh.positions.size();
        const bool hasPlaces = mesh.uvs.size() == count;
        glBindBuffer(GL_ARRAY_BUFFER, buffers.corners.Name() ? buffers.corners.Name() : buffers.corners.Make());
        const GLsizeiptr bytes = static_cast<GLsizeiptr>(count * sizeof(Vec3));
        const GLsizeiptr placeBytes = hasPlaces ? static_cast<GLsizeiptr>(count * sizeof(Vec2)) : 0;
        // Positions, normals and places lie in three runs: 100 corners take 1200 + 1200 + 800
        // bytes. The later runs start where the number of corners puts them, so the pointers below
        // are set again with each filling.
        glBufferData(GL_ARRAY_BUFFER, 2 * bytes + placeBytes, nullptr, GL_DYNAMIC_DRAW);
        glBufferSubData(GL_ARRAY_BUFFER, 0, bytes, mesh.positions.data());
        glBufferSubData(GL_ARRAY_BUFFER, bytes, bytes, mesh.normals.data());
        glBufferSubData(GL_ARRAY_BUFFER, 2 * bytes, placeBytes, mesh.uvs.data());
        for (GLuint i = 0; i < 2; ++i) {
            glEnableVertexAttribArray(i);
            glVertexAttribPointer(i, 3, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<void*>(i * bytes));
        }
        glVertexAttribPointer(8, 2, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<void*>(2 * bytes));
        hasPlaces ? glEnableVertexAttribArray(8) : glDisableVertexAttribArray(8);
        // The bound vertex array remembers this buffer, so later draws need not bind it.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER,
                     buffers.triangles.Name() ? buffers.triangles.Name() : buffers.triangles.Make());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.triangles.size() * sizeof(int)),
                     mesh.triangles.data(), GL_DYNAMIC_DRAW);
        if (isNew) Forms::ExpectChange(_instances.Name());
    }
    Forms::PointToInstances(_instances.Name(), firstByte);
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(mesh.triangles.size()), GL_UNSIGNED_INT, nullptr, 1);
    _triangles += static_cast<int>(mesh.triangles.size() / 3);
}

}  // namespace engine
