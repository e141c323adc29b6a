/*
 * Stamps a title and a line on the picture and fades them out after the given seconds, in unscaled
 * time, so that slow motion does not hold them.
 */
#include "game/ui/hud/announcement.h"

#include "engine/core/tween.h"

namespace game {

void Announcement::OnCreate() {
    SingletonBehaviour::OnCreate();
    _all->alpha = 0;
}

void Announcement::Show(const std::string& title, const std::string& line, float seconds, Colour colour) {
    _title->SetText(title);
    _title->SetColour(colour);
    _line->SetText(line);
    // The fade of an earlier announcement may still be waiting or running; left alone, it would
    // take the new words away too early.
    Tween::Stop(*_all);
    Tween::Stop(_all->Owner());
    _all->alpha = 1;
    _all->Owner().SetLocalScale(Vec3(1.6f));
    Tween::Scale(_all->Owner(), 1, 0.22f).Ease(EasingType::BackOut).Unscaled();  // stamped on
    Tween::Value(
        *_all, [](const FadeGroup& all) { return all.alpha; }, &FadeGroup::SetAlpha, 0.0f, 0.35f)
        .Delay(seconds)
        .Unscaled();
}

}  // namespace game
