/*
 * Fits a sheet to the screen or to a camera's view, paints what is on it, and finds where screen
 * points lie on it. A canvas within another one asks upwards for camera, scale and mode, and
 * leaves its own rectangle alone. Enabled canvases stand in one shared list, in the order they
 * were enabled, which FrontToBack sorts. The painter lives from OnEnable to OnDisable, so Paint
 * must not be called outside that time.
 */
#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/ui/painter.h"
#include "engine/window/screen.h"

namespace engine::ui {

// These stand here because the header only declares Painter, and its unique_ptr needs the whole
// type to destroy it.
Canvas::Canvas() = default;
Canvas::~Canvas() = default;

std::vector<Canvas*>& Canvas::Open() {
    static std::vector<Canvas*> open;
    return open;
}

void Canvas::OnMade(const Component* original) {
    _rect = RectTransform::Of(Owner());
    if (original) Fit();  // one that code adds has yet to hear what it shall be like
}

void Canvas::OnEnable() {
    _painter = std::make_unique<Painter>();
    Open().push_back(this);
    FlatLists::Add(_painter->list);
}

void Canvas::OnDisable() {
    _painter.reset();
    std::erase(Open(), this);
}

// The search starts at the parent, or the canvas would find itself.
const Canvas* Canvas::Above() const {
    const SceneObject* const above = Owner().Parent();
    return above ? above->GetComponentInParents<Canvas>() : nullptr;
}

const Canvas& Canvas::Outermost() const {
    const Canvas* const above = Above();
    return above ? above->Outermost() : *this;
}

Camera* Canvas::GetCamera() const {
    if (const Canvas* const above = Above()) return above->GetCamera();
    if (mode == Mode::Overlay) return nullptr;
    return camera ? camera.Get() : Camera::Main();
}

// ---- its size

Vec2 Canvas::SheetSize() const {
    const Camera* const shownBy = GetCamera();
    return glm::max(Vec2(shownBy ? shownBy->PixelSize() : Screen::Size()), Vec2(1));
}

float Canvas::ScaleFactor() const {
    if (const Canvas* const above = Above()) return above->ScaleFactor();
    if (scaling == Scaling::Pixels || mode == Mode::World) return 1;
    const Vec2 sheet = SheetSize();
    // The upright reference needs both sides above 0, else the usual one stays in force.
    const bool isUpright = sheet.y > sheet.x && uprightReference.x > 0 && uprightReference.y > 0;
    const Vec2 ratio = sheet / glm::max(isUpright ? uprightReference : reference, Vec2(1));
    if (scaling == Scaling::Expand) return std::min(ratio.x, ratio.y);
    // The mean is taken of the logarithms, so that twice and half as large cancel out: ratios of 2
    // and 0.5 at a match of 0.5 give 1, where a plain mean would give 1.25.
    return std::exp2(Lerp(std::log2(ratio.x), std::log2(ratio.y), match));
}

void Canvas::Fit() {
    if (mode == Mode::World || Above()) return;
    const Vec2 sheet = SheetSize();
    const float scale = ScaleFactor();
    Vec3 middle(sheet / 2.0f, 0);
    Quat rotation(1, 0, 0, 0);
    float unit = scale;
    if (mode == Mode::Camera) {
        const Camera* const shownBy = GetCamera();
        if (!shownBy) return;
        middle = shownBy->ScreenToWorld(Vec3(sheet / 2.0f, planeDistance));
        rotation = shownBy->Owner().Rotation();
        // The height of the view at that distance, divided by its pixels, is the world size of one
        // pixel. A view 10.8 high on 1080 pixels gives 0.01, and a scale of 2 makes a unit 0.02.
        unit *= Distance(shownBy->ScreenToWorld(Vec3(0, 0, planeDistance)),
                         shownBy->ScreenToWorld(Vec3(0, sheet.y, planeDistance))) /
                sheet.y;
    }
    SceneObject& object = Owner();
    const Vec3 above = object.Parent() ? object.Parent()->LossyScale() : One;
    if (above.x == 0 || above.y == 0 || above.z == 0) return;  // nothing is seen of it
    if (object.Position() != middle || object.Rotation() != rotation) object.SetPlace(middle, rotation);
    // The parent's scale is divided out, so that a unit has the wanted size in the world whatever
    // the canvas hangs under.
    if (const Vec3 own = Vec3(unit) / above; own != object.LocalScale()) object.SetLocalScale(own);
    _rect->SetPivot({0.5f, 0.5f});
    // The size is in units, not pixels: 3840 pixels at a scale of 2 are 1920 units.
    if (const Vec2 size = sheet / scale; size != _rect->Size()) _rect->SetSize(size);
}

// ---- what is on it

void Canvas::Paint() {
    // Overlay and isOnTop follow the outermost canvas, while layer, order and place are its own.
    const Canvas& outermost = Outermost();
    FlatList& list = _painter->list;
    list.isOverlay = outermost.mode == Mode::Overlay;
    list.isOnTop = outermost.isOnTop;
    list.layer = Owner().Layer();
    list.sortingOrder = sortingOrder;
    list.toWorld = Owner().LocalToWorld();
    _painter->Paint(Owner());
}

std::optional<Vec2> Canvas::FromScreen(Vec2 pixel) const {
    const Mat4 toSheet = glm::inverse(Owner().LocalToWorld());
    const Camera* const seenBy = GetCamera();
    if (!seenBy) {
        if (Outermost().mode != Mode::Overlay) return {};
        return Vec2(TransformPoint(toSheet, Vec3(pixel, 0)));
    }
    const Ray ray = seenBy->ScreenToRay(pixel);
    const Vec3 from = TransformPoint(toSheet, ray.origin), way = TransformVector(toSheet, ray.direction);
    // The sheet is the plane z = 0, which the ray meets at -from.z / way.z. From z -10 with a way
    // of 2 that is 5, ahead; a negative result lies behind, and a way of 0 runs alongside the
    // sheet.
    if (way.z == 0 || from.z / way.z > 0) return {};  // the sheet is behind
    return Vec2(from - way * (from.z / way.z));
}

const std::vector<Canvas*>& Canvas::FrontToBack() {
    static std::vector<Canvas*> canvases;
    canvases.clear();
    const auto isOverlay = [](const Canvas* canvas) { return canvas->Outermost().mode == Mode::Overlay; };
    const auto isBefore = [&](const Canvas* a, const Canvas* b) {
        return isOverlay(a) != isOverlay(b) ? isOverlay(a) : a->sortingOrder > b->sortingOrder;
    };
    // Going from the newest to the oldest and inserting behind equals keeps the later canvas in
    // front when the orders are the same.
    for (auto canvas = Open().rbegin(); canvas != Open().rend(); ++canvas)
        canvases.insert(std::upper_bound(canvases.begin(), canvases.end(), *canvas, isBefore), *canvas);
    return canvases;
}

}  // namespace engine::ui
