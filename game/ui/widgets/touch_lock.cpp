#include "game/ui/widgets/touch_lock.h"

#include <algorithm>

#include "engine/core/per_program.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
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
    held += more;
    if (World::IsQuitting()) return;
    if (!cover && held > 0) cover = &MakeCover();
    if (cover) cover->SetActive(held > 0);
}

Routine TouchLock::UntilThumbsRest() {
    if (EventSystem::ShowsSelection()) co_return;  // he plays with keys
    constexpr double rest = 0.3, untilSeen = 1;
    const TouchLock lock;
    const double begin = Time::UnscaledNow();
    double tapped = begin;
    while (Time::UnscaledNow() - tapped < rest && Time::UnscaledNow() - begin < untilSeen) {
        co_await NextFrame();
        const std::vector<Pointer>& all = Input::Pointers();
        if (std::any_of(all.begin(), all.end(), [](const Pointer& one) { return one.wasPressed; }))
            tapped = Time::UnscaledNow();
    }
}

}  // namespace game
