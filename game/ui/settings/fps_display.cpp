/*
 * Builds a label at the top left on a canvas of its own, then rewrites it each frame with a
 * smoothed frame time and the rate that follows from it. Font and box are sized from the screen
 * each frame, so they follow a resize.
 */
#include "game/ui/settings/fps_display.h"

#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/window/screen.h"

namespace game {

void FPSDisplay::OnStart() {
    Screen::SetFrameRate(60);
    SceneObject& sheet = SceneObject::Create("Frame Time", &Owner());
    sheet.AddComponent<ui::Canvas>().sortingOrder = 32600;  // over all else
    _text = SceneObject::Create("Text", &sheet).AddComponent<Label>();
    _text->SetAlign(TextAlign::Left, TextPlace::Top);
    _text->SetWraps(false);
    RectTransform& place = RectTransform::Of(_text->Owner());
    place.SetAnchors({{0, 1}, {0, 1}});
    place.SetPivot({0, 1});
    place.SetAnchoredPosition({100, 0});
}

void FPSDisplay::OnFrame() {
    // Each frame closes a tenth of the gap: from 16 ms, one frame of 116 ms gives 26 ms.
    deltaTime += (Time::UnscaledDelta() - deltaTime) * 0.1f;
    const Vec2Int screen = Screen::Size();
    _text->SetFontSize(static_cast<float>(screen.y * 5 / 100));
    _text->GetRect().SetSize(Vec2(screen.x, screen.y * 2 / 100));
    char line[64];
    std::snprintf(line, sizeof line, "%.1f ms (%.0f fps)", deltaTime * 1000, deltaTime > 0 ? 1 / deltaTime : 0);
    _text->SetText(line);
}

}  // namespace game
