/*
 * Counts the locks held in the whole program and keeps a transparent image over the screen active
 * while the count is above zero. The image is made at the first hold and switched on and off
 * afterwards.
 */
#include "game/ui/widgets/touch_lock.h"

#include "engine/core/per_program.h"
#include "engine/core/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace game {

// Above all screens, below what celebrates and what covers a change of scene.
static SceneObject& MakeCover() {
    SceneObject& sheet = SceneObject::Create("Touch Lock");
    sheet.SurviveSceneSwitch();
    auto& canvas = sheet.AddComponent<ui::Canvas>();
    canvas.sortingOrder = 31000;
    canvas.Fit();
    auto& cover = SceneObject::Create("Cover", &sheet).AddComponent<ui::Image>();
    cover.GetRect().Stretch();
    cover.SetColour({0, 0, 0, 0});
    return sheet;
}

void TouchLock::Count(int more) {
    static PerProgram<int> held;
    static Ref<SceneObject> cover;
    // Counted before the check for quitting, so the sum stays right even then.
    held += more;
    if (World::IsQuitting()) return;
    if (!cover && held > 0) cover = &MakeCover();
    if (cover) cover->SetActive(held > 0);
}

}  // namespace game
