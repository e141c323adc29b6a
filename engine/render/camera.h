// Where the world is seen from. Cameras draw in the order of their depth, each what its layers hold.
#pragma once

#include <memory>

#include "engine/core/component.h"
#include "engine/core/event.h"

namespace engine {

class RenderTarget;

class Camera final : public Component {
    DESIGNED(Camera, isMain, depth, layers, orthographic, size, fieldOfView, shift, nearPlane, farPlane, clears,
             showsSky, background)
public:
    bool isMain = false;
    float depth = 0;  // lower ones draw first
    LayerMask layers = LayerMask::All();
    bool orthographic = false;
    float size = 5;          // orthographic: half the height of the view
    float fieldOfView = 60;  // vertical degrees
    // How far the middle of the picture lies beside the line straight ahead, for each unit of distance. So the eye can
    // stand high and see floors from above while walls stay upright.
    Vec2 shift{0, 0};
    float nearPlane = 0.3f, farPlane = 200;
    bool clears = true;    // else it draws over what earlier cameras drew
    bool showsSky = true;  // behind everything, the environment's; else only the background
    Colour background{0, 0, 0, 1};

    // The one marked as the main camera, active and enabled; none when there is no such.
    static Camera* Main();

    Vec2Int PixelSize() const;  // of what it draws to: the screen, or its target
    float Aspect() const;       // width / height
    Mat4 View() const;          // from the world to the eye
    Mat4 Projection() const;    // from the eye to -1..1
    Mat4 ViewProjection() const { return Projection() * View(); }

    // Pixels from the lower left; z is the distance in front of the eye.
    Vec3 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 pixel) const;
    Ray ScreenToRay(Vec2 pixel) const;  // from the near plane
    bool Sees(const Bounds& bounds) const;

    void SetTarget(std::shared_ptr<RenderTarget> target);  // none: the screen
    const std::shared_ptr<RenderTarget>& Target() const { return _target; }
    void Draw();  // into its target now, besides its turn in the frame

    static Event<Camera*>& BeforeCull();
    static Event<Camera*>& BeforeDraw();
    static Event<Camera*>& AfterDraw();

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Drawing;
    static std::vector<Camera*>& Looking();
    std::shared_ptr<RenderTarget> _target;
};

// Beside a camera: bloom, colour grade and vignette over the whole picture of the world. Canvases lie above it.
class FastMobileBloom final : public Component {
    DESIGNED(FastMobileBloom, threshold, intensity, blurSize, blurIterations, contrast, saturation, vignetteIntensity,
             vignettePower)
public:
    float threshold = 0.32f;  // how bright a thing must be to shine over its edges
    float intensity = 0.5f;
    float blurSize = 1;
    int blurIterations = 2;
    float contrast = 1.05f;
    float saturation = 1.1f;
    float vignetteIntensity = 0.25f;
    float vignettePower = 1.5f;
};

}  // namespace engine
