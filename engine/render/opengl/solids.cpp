#include "engine/render/opengl/solids.h"

#include <algorithm>

#include "engine/render/mesh_buffers.h"
#include "engine/render/opengl/textures.h"

namespace engine {

// Adds them with the nearest first: what they hide is then not worked out in vain.
static void AddByDepth(std::vector<Instance>& all, const std::vector<Instance>& instances) {
    static std::vector<std::pair<float, uint32_t>> order;
    order.clear();
    for (const Instance& instance : instances) order.emplace_back(instance.rowZ.w, static_cast<uint32_t>(order.size()));
    std::sort(order.begin(), order.end());
    for (const auto& [depth, index] : order) all.push_back(instances[index]);
}

void Solids::Upload(const Sight& sight) {
    _triangles = _calls = 0;
    _all.clear();
    for (size_t pass = 0; pass < Sight::passCount; ++pass)
        for (size_t form = 0; form < formCount; ++form) {
            const std::vector<Instance>& instances = sight.solids[pass][form];
            _batches[pass][form] = {_all.size() * sizeof(Instance), static_cast<int>(instances.size())};
            if (pass >= static_cast<size_t>(Sight::Pass::Props))
                AddByDepth(_all, instances);
            else
                _all.insert(_all.end(), instances.begin(), instances.end());
        }
    _firstSpecial = _all.size();
    for (const Sight::Special& special : sight.specials) _all.push_back(special.instance);
    _nothing = _all.size() * sizeof(Instance);
    _all.push_back({Vec4(0), Vec4(0), Vec4(0), Vec4(1, 1, 1, 0), Vec4(0), Vec4(0)});
    _instances.Fill(_all);
}

Solids::Look& Solids::LookFor(Light light, const Sight& sight, bool picture) {
    const bool isFinished = light == Asleep || light == Outline;  // worked out at the corners
    const bool shadows = sight.shadows && !isFinished;
    Look& look = LookWith(light, {shadows, shadows && sight.softShadows, sight.hasLamps && !isFinished, picture});
    look.program->Use();
    return look;
}

Solids::Look& Solids::LookWith(Light light, const Switches& on) {
    size_t place = static_cast<size_t>(light);
    for (const bool isOn : on) place = place * 2 + isOn;
    Look& look = _looks[place];
    if (!look.program) {
        static constexpr const char* lights[] = {"", "WAKING", "ASLEEP", "FIGHTERS", "OUTLINE"};
        static constexpr const char* switches[] = {" SHADOWS", " SOFT", " LAMPS", " PICTURE"};
        std::string all = lights[light];
        for (size_t i = 0; i < on.size(); ++i)
            if (on[i]) all += switches[i];
        look.program = std::make_unique<ShaderProgram>("solid.vert", "solid.frag", all);
        look.wake = look.program->Find("wake");
        look.part = look.program->Find("part");
        look.outline = look.program->Find("outline");
        look.cover = look.program->Find("cover");
    }
    return look;
}

// A shader takes a good part of a second to be built, and the first lamp or the way up may come in the middle of a
// fight. So the first frames build one each.
void Solids::BuildNext(const Sight& sight) {
    const bool soft = sight.shadows && sight.softShadows;
    for (const Light light : {Scenery, Fighters, Waking})
        for (const bool lamps : {true, false}) {
            bool& isReady = _ready[light][sight.shadows + soft][lamps];
            if (std::exchange(isReady, true)) continue;
            LookWith(light, {sight.shadows, soft, lamps, false}).program->Use();
            _forms.Draw(Form::Block, _instances.Name(), _nothing, 1);  // drivers leave much of it to the first use
            return;
        }
}

// Nobody sees the corners of a shadow.
static Form ForShadow(Form form) {
    switch (form) {
        case Form::Ball16:
        case Form::Ball12:
            return Form::Ball8;
        case Form::Ball8:
            return Form::Ball6;
        case Form::Tube:
            return Form::SmallTube;
        default:
            return WholeOf(form);  // the sun sees other sides
    }
}

void Solids::DrawPass(Sight::Pass pass, bool forShadow) {
    for (size_t i = 0; i < formCount; ++i) {
        const Batch& batch = _batches[static_cast<size_t>(pass)][i];
        if (batch.count == 0) continue;
        const Form form = forShadow ? ForShadow(static_cast<Form>(i)) : static_cast<Form>(i);
        _triangles += _forms.Draw(form, _instances.Name(), batch.firstByte, batch.count);
        ++_calls;
    }
}

void Solids::DrawShadows() {
    _shadow.Use();
    DrawPass(Sight::Pass::Fighters, /*forShadow*/ true);
    DrawPass(Sight::Pass::Props, /*forShadow*/ true);
}

void Solids::Draw(const Sight& sight) {
    using Pass = Sight::Pass;
    const float lit = sight.storeys.lit, last = sight.storeys.last;
    const Light stage = lit >= 1 ? Scenery : Waking;
    LookFor(Fighters, sight);
    DrawPass(Pass::Fighters);
    DrawPass(Pass::Details);
    const Look& scenery = LookFor(stage, sight);
    if (lit < 1) glUniform1f(scenery.wake, lit);
    DrawPass(Pass::Props);
    DrawPass(Pass::Scenery);
    if (last > 0) {
        glUniform1f(LookFor(Waking, sight).wake, last);
        DrawPass(Pass::Dozing);
    }
    LookFor(Asleep, sight);
    DrawPass(Pass::Asleep);
    BuildNext(sight);
    if (sight.specials.empty()) return;
    DrawSpecials(sight, Pass::Fighters, Fighters, 1);
    DrawSpecials(sight, Pass::Details, Fighters, 1);
    DrawSpecials(sight, Pass::Props, stage, lit);
    DrawSpecials(sight, Pass::Scenery, stage, lit);
    DrawSpecials(sight, Pass::Dozing, Waking, last);
    DrawSpecials(sight, Pass::Asleep, Asleep, 0);
}

void Solids::DrawOutlines(const Sight& sight) {
    DrawOutlines(sight, 0, 1);
}

// With one sample a pixel, a wider rim at half the strength makes the steps in a figure's outline hard to see.
void Solids::SoftenOutlines(const Sight& sight) {
    DrawOutlines(sight, 0.8f, 0.45f);
}

// One rim, a little wider and not quite as dark: a third of a figure's triangles less.
void Solids::DrawPlainOutlines(const Sight& sight) {
    DrawOutlines(sight, 0.5f, 0.85f);
}

void Solids::DrawOutlines(const Sight& sight, float morePixels, float cover) {
    const Look& look = LookFor(Outline, sight);
    constexpr float usual = 0.014f, leastPixels = 1.6f;
    const float pixel = 1 / std::max(sight.PixelsOf(1, Vec3(Vec2(sight.eye), 0)), 1.0f);
    glUniform1f(look.outline, std::max(usual, leastPixels * pixel) + morePixels * pixel);
    glUniform1f(look.cover, cover);
    glCullFace(GL_FRONT);
    DrawPass(Sight::Pass::Fighters);
    glCullFace(GL_BACK);
}

void Solids::DrawSpecials(const Sight& sight, Sight::Pass pass, Light light, float wake) {
    for (size_t i = 0; i < sight.specials.size(); ++i) {
        const Sight::Special& special = sight.specials[i];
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
            glDisable(GL_CULL_FACE);  // cloth and flags are seen from both sides
            DrawMesh(*special.mesh, firstByte);
            glEnable(GL_CULL_FACE);
        } else {
            _triangles += _forms.Draw(special.form, _instances.Name(), firstByte, 1);
        }
        ++_calls;
    }
}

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
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER,
                     buffers.triangles.Name() ? buffers.triangles.Name() : buffers.triangles.Make());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh.triangles.size() * sizeof(int)),
                     mesh.triangles.data(), GL_DYNAMIC_DRAW);
    }
    Forms::PointToInstances(_instances.Name(), firstByte);
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(mesh.triangles.size()), GL_UNSIGNED_INT, nullptr, 1);
    _triangles += static_cast<int>(mesh.triangles.size() / 3);
}

}  // namespace engine
