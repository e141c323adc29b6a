/*
 * Fades a dim and scales a sheet with tweens that run on unscaled time. Open swells the sheet from
 * 0.6 of its scale; Close shrinks it and then destroys the window.
 */
#include "game/ui/widgets/swelling_window.h"

#include "engine/core/tween.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/flat_graphic.h"

namespace game {

static void FadeTo(SceneObject& dim, float alpha, float seconds) {
    if (FlatGraphic* const shade = dim.GetComponent<FlatGraphic>())
        Tween::Value(*shade, &FlatGraphic::Alpha, &FlatGraphic::SetAlpha, alpha, seconds).Unscaled();
}

void SwellingWindow::Open(SceneObject& dim, SceneObject& sheet, float scale) {
    FadeTo(dim, 0.72f, 0.2f);
    sheet.SetLocalScale(Vec3(scale * 0.6f));
    Tween::Scale(sheet, scale, 0.3f).Ease(EasingType::BackOut).Unscaled();
}

void SwellingWindow::Close(SceneObject& window, SceneObject& dim, SceneObject& sheet, float share) {
    FadeGroup& group = window.AddComponent<FadeGroup>();
    group.acceptsInput = group.blocksTouches = false;
    // The swelling from Open may still be running and would pull at the same scale.
    Tween::Stop(sheet);
    FadeTo(dim, 0, 0.15f);
    Tween::Scale(sheet, sheet.LocalScale() * share, 0.15f).Ease(EasingType::BackIn).Unscaled();
    // Slightly longer than the 0.15 seconds of both tweens, so they can end first.
    Tween::Wait(window, 0.16f).Unscaled().OnComplete([gone = Ref(window)] { Destroy(gone.Get()); });
}

}  // namespace game
