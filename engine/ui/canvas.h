// A sheet that graphics are drawn on, over the picture or in the world. It sees to its own rectangle: on the screen
// that is as large as the screen, in units that make a layout for one size of screen fit others.
//
// Canvas and Image are in a namespace of their own: engine::Image is a picture's pixels.
#pragma once

#include <optional>

#include "engine/render/camera.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class EventSystem;
class Painter;
class UiSystem;

namespace ui {

class Canvas final : public Component {
    DESIGNED(Canvas, mode, sortingOrder, camera, planeDistance, scaling, reference, uprightReference, match, isOnTop)
public:
    enum class Mode {
        Overlay,  // over everything; its world is the screen's pixels, y up
        Camera,   // fills a camera's view at planeDistance from it
        World,    // stands where its object does
    };
    enum class Scaling {
        Pixels,  // a unit is a pixel
        Match,   // the reference's width (match 0), its height (1) or something between fits exactly
        Expand,  // all of the reference fits
    };
    Mode mode = Mode::Overlay;
    int sortingOrder = 0;  // higher ones cover lower ones; a canvas within another one covers it at the same order
    Ref<Camera> camera;    // none: the main camera
    float planeDistance = 10;
    Scaling scaling = Scaling::Pixels;
    Vec2 reference{1920, 1080};
    Vec2 uprightReference{0, 0};  // takes its place on a screen that is higher than wide; 0: none does
    float match = 0;
    bool isOnTop = false;  // in the world: not hidden by what stands before it

    RectTransform& GetRect() const { return *_rect; }
    const Canvas& Outermost() const;  // of canvases within canvases; its mode and scaling count
    Camera* GetCamera() const;        // none: an overlay, or there is no such camera
    float ScaleFactor() const;        // screen pixels to one of its units

    // Takes the size of the screen or of the camera's view. Every frame does it, and so does code that adds a canvas,
    // once it has set the fields above and wants the size at once.
    void Fit();

    // Where a screen point lies on it, in its units; none when the camera looks past it.
    std::optional<Vec2> FromScreen(Vec2 pixel) const;

    Canvas();
    ~Canvas() override;
    void OnMade(const Component* original) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class engine::UiSystem;
    friend class engine::EventSystem;
    const Canvas* Above() const;
    Vec2 SheetSize() const;  // pixels of what it fills
    void Paint();

    Ref<RectTransform> _rect;
    std::unique_ptr<Painter> _painter;
    static std::vector<Canvas*>& Open();               // later ones cover earlier ones
    static const std::vector<Canvas*>& FrontToBack();  // as touches reach them; until the next question
};
ENUM_NAMES(Canvas::Mode, Overlay, Camera, World)
ENUM_NAMES(Canvas::Scaling, Pixels, Match, Expand)

}  // namespace ui
}  // namespace engine
