/*
 * Holds the drawing settings of the whole program and queues lines and meshes to be drawn for a
 * frame. A level is turned into single switches, which callers may then change one by one. Queued
 * shapes wait in GraphicsState until AddForOneFrame puts them into the sight of a camera. Without
 * a Drawing, the names come back empty, shapes are dropped and a capture throws.
 */
#include "engine/render/graphics.h"

#include <epoxy/gl.h>

#include "engine/core/errors.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/graphics_state.h"
#include "engine/render/opengl/drawing.h"

namespace engine {

Graphics::Level GraphicsState::level = Graphics::Level::High;
Graphics::Switches GraphicsState::switches;
Graphics::Cost GraphicsState::cost;
bool GraphicsState::isMeasured = false;
// SetLevel reads this at the time of its call, so a level chosen before it is set has to be chosen
// again to gain samples.
bool GraphicsState::hasChip = false;
std::vector<GraphicsState::Line> GraphicsState::lines;
std::vector<GraphicsState::OneMesh> GraphicsState::meshes;

void Graphics::Reset() {
    SetLevel(Level::High);
    Environment::Current() = {};
    Storeys::Current() = {};
    for (Event<Camera*>* const event : {&Camera::BeforeCull(), &Camera::BeforeDraw(), &Camera::AfterDraw()})
        event->Clear();
}

void Graphics::SetLevel(Level level) {
    GraphicsState::level = level;
    const bool low = level == Level::Low, high = level == Level::High;
    const bool finish = high || (!low && HasChip());  // without one the medium level would take 1.3 times as long
    const int samples = !HasChip() || low ? 0 : high ? 4 : 2;
    // Filled by position, so the order must match the members of Switches. The medium level gives
    // 2 samples and the finish with a chip, neither without one.
    GraphicsState::switches = {!low, !low, !low, finish, !low, high, samples};
}
Graphics::Level Graphics::GetLevel() {
    return GraphicsState::level;
}
Graphics::Switches& Graphics::GetSwitches() {
    return GraphicsState::switches;
}

static std::string Ask(unsigned what) {
    // OpenGL needs a context to be asked, and even then answers null on an error.
    const GLubyte* const words = Drawing::Present() ? glGetString(what) : nullptr;
    return words ? reinterpret_cast<const char*>(words) : "";
}
std::string Graphics::ChipName() {
    return Ask(GL_RENDERER);
}
std::string Graphics::ApiName() {
    return Ask(GL_VERSION);
}
bool Graphics::HasChip() {
    return GraphicsState::hasChip;
}

const Graphics::Cost& Graphics::LastCost() {
    return GraphicsState::cost;
}
void Graphics::SetMeasured(bool on) {
    GraphicsState::isMeasured = on;
}

Image Graphics::Capture() {
    if (!Drawing::Present()) throw InvalidOperationError("There is no picture without a window");
    return Drawing::Present()->Capture();
}
void Graphics::SaveCapture(const std::string& file) {
    WritePng(file, Capture());
}

void Graphics::DrawLine(Vec3 from, Vec3 to, Colour colour) {
    if (Drawing::Present()) GraphicsState::lines.push_back({from, to, colour});
}

void Graphics::DrawMesh(const Mesh& mesh, const Mat4& place, const Material& material, int layer,
                        const Camera* onlyFor) {
    if (!Drawing::Present()) return;
    const Colour light = material.Emission();
    // The queue takes the colours as they are now, so later changes to the material do not reach
    // them.
    GraphicsState::meshes.push_back({mesh, place, Vec4(AsLight(material.SurfaceColour()), 1),
                                     Vec4(light.r, light.g, light.b, light.a), material.picture.Get(), layer, onlyFor});
}

void GraphicsState::AddForOneFrame(Sight& sight, const Camera& camera) {
    for (const Line& line : lines) {
        constexpr float width = 0.01f;
        // At right angles to both the line and the view, so the ribbon faces the camera; 0.01 to
        // each side makes it 0.02 wide.
        const Vec3 side = Normalized(Cross(line.to - line.from, sight.forward)) * width;
        // Colour times alpha: red at half alpha becomes (0.5, 0, 0, 0.5).
        const Vec4 paint = Vec4(line.colour.r, line.colour.g, line.colour.b, 1) * line.colour.a;
        sight.BeginBlended(1000, sight.eye);  // before all else
        sight.Quad({line.from - side, paint}, {line.to - side, paint}, {line.to + side, paint},
                   {line.from + side, paint});
        sight.EndBlended();
    }
    for (const OneMesh& one : meshes) {
        if (!one.mesh || !camera.layers.Has(one.layer) || (one.onlyFor && one.onlyFor != &camera)) continue;
        // glm stores columns while an instance holds rows, with the position in their w.
        const Mat4 rows = glm::transpose(one.place);
        // The height of the mesh's origin alone decides, however far the mesh reaches into another
        // storey.
        const bool awake = sight.storeys.Awake(one.place[3].y) > 0;
        sight.specials.push_back({awake ? Sight::Pass::Scenery : Sight::Pass::Asleep,
                                  Form::Block,
                                  one.mesh.Get(),
                                  one.picture.Get(),
                                  {rows[0], rows[1], rows[2], Vec4(1, 1, 1, 0), one.paint, one.shine}});
    }
}

std::unique_ptr<System> MakeDrawing() {
    return std::make_unique<Drawing>();
}

}  // namespace engine
