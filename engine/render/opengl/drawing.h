// Draws the frame: every camera in its turn, then what lies over the picture.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/system.h"
#include "engine/render/backdrop.h"
#include "engine/render/camera.h"
#include "engine/render/cover.h"
#include "engine/render/environment.h"
#include "engine/render/graphics.h"
#include "engine/render/opengl/canvas.h"
#include "engine/render/opengl/finish.h"
#include "engine/render/opengl/flats.h"
#include "engine/render/opengl/scene_light.h"
#include "engine/render/opengl/solids.h"
#include "engine/render/opengl/still_scenery.h"
#include "engine/render/thrown_shade.h"

namespace engine {

class Renderer;

class Drawing final : public System {
public:
    Drawing();
    ~Drawing() override;

    void Draw() override;
    void DrawCamera(const Camera& camera, const Canvas& target);
    Image Capture();

    static Drawing* Present();  // the one that draws now; none without a window

private:
    void WaitForChip();
    void WakeStoreys();
    void DrawScreen(unsigned screen);  // 0: what the window shows
    void KeepLast(bool isNeeded, Vec3 eye);
    void DrawView(const Camera& camera, unsigned target, Vec2Int size, const FastMobileBloom* finish);
    void Look(const Camera& camera, Vec2Int size);
    void Gather(const Camera& camera);
    bool KeepStill(const Camera& camera, Vec2Int size, Rect view);
    static bool IsStill(const Renderer& renderer, const Camera& camera, const Sight& sight, uint64_t frame);
    bool Serves(const StillScenery& still, const Camera& camera, Vec2Int size) const;
    void DrawNextStill(const Camera& camera, Rect view, bool isLastPart);
    void SetLight(const Atmosphere& air, Rect view, const FastMobileBloom* finish);
    void SendLight(const SceneLight& light);
    void DrawShadowMap(std::unique_ptr<Canvas>& map, const Canvas* begun = nullptr);
    Rect ViewOfFight() const;
    const Canvas& CanvasOf(std::unique_ptr<Canvas>& kept, Vec2Int size, Canvas::Content content, int samples = 1) const;
    double Measure();  // seconds since the last call, when costs are measured

    struct Context {
        Context();
        ~Context();
    } _context;  // first made, last to go
    Solids _solids;
    Flats _flats;
    Backdrop _backdrop;
    Finish _finish;
    OnChip _light{OnChip::Kind::Buffer}, _nothing{OnChip::Kind::VertexArray};
    std::unique_ptr<Canvas> _shadowMap, _picture, _last, _sampled, _captured;
    SceneLight _scene{};
    std::vector<const Camera*> _cameras;
    Sight _sight;
    Cover _cover;
    StillScenery _still, _nextStill;  // shown now; drawn while it is
    ThrownShade _shade;
    Wakefulness _storeys;
    uint64_t _pictureFrame = 0;  // in which it was drawn
    Vec3 _pictureEye = Zero;     // from where
    void* _drawn = nullptr;      // tells when the last picture is finished
    bool _isFirst = true;
    double _measuredAt = 0;
};

}  // namespace engine
