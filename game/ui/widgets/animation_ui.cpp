/*
 * Carries out the movement that the type field selects each time the component is enabled. Slides,
 * pulses and late showings are handed to tweens, texts change in a routine, and turning is done
 * frame by frame. A slide also holds a touch lock, which OnAfterFrame lets go once the tween no
 * longer runs and OnDisable lets go at once.
 */
#include "game/ui/widgets/animation_ui.h"

#include "engine/ui/label.h"
#include "game/save/data_manager.h"

namespace game {

void AnimationUI::OnEnable() {
    switch (type) {
        case TypeAnimUI::Type1:
            return SlideIn();
        case TypeAnimUI::ScaleLoop:
            return Pulse();
        case TypeAnimUI::DelayShow:
            return ShowLater();
        case TypeAnimUI::SwitchText:
            Tween::Stop(Owner());
            // The old routine is stopped first, or enabling this again would leave two of them
            // writing to one label.
            _texts.Stop();
            _texts = StartRoutine(SwitchTexts());
            return;
        case TypeAnimUI::None:
        case TypeAnimUI::Type2:
        case TypeAnimUI::Rotate:
            return;
    }
}

void AnimationUI::SlideIn() {
    Tween::Stop(Owner());
    Owner().SetLocalPosition(Vec3(posFirst, 0));
    _lock.emplace();
    // Unscaled, so that the slide ends, and the lock with it, even while game time stands still.
    _slide = Tween::Position(Owner(), Vec3(posEnd, 0), timeMove).Ease(easeMove).Unscaled();
}

void AnimationUI::Pulse() {
    Tween::Stop(Owner());
    Owner().SetLocalScale(Vec3(posFirst, 1));
    Tween::Scale(Owner(), Vec3(posEnd, 1), timeMove).Ease(easeMove).Yoyo().Unscaled();
}

void AnimationUI::ShowLater() {
    Tween::Stop(Owner());
    const int showing = DataManager::Find() ? ++DataManager::Instance()->delayShowNotInternet : 0;
    Owner().SetLocalScale(Zero);
    const int last = static_cast<int>(timeDlay.size()) - 1;
    // Counts past the list keep its last entry: with the five default delays a count of 9 becomes
    // 4 and waits 15 s. An empty list means no wait.
    const float wait = last < 0 ? 0 : timeDlay[static_cast<size_t>(Clamp(showing, 0, last))];
    Tween::Scale(Owner(), 1, 0.3f).Ease(easeMove).Delay(wait).Unscaled();
}

Routine AnimationUI::SwitchTexts() {
    index = 0;
    auto* const label = GetComponent<Label>();
    if (!label || text.empty()) co_return;
    for (;; ++index) {
        // The remainder starts the texts over: with three of them, index 3 shows the first again.
        label->SetText(text[static_cast<size_t>(index) % text.size()]);
        co_await Seconds(timeMove);
    }
}

void AnimationUI::OnFrame() {
    if (type == TypeAnimUI::Rotate)
        Owner().SetLocalRotation(Owner().LocalRotation() * Euler(posFirst.x, posFirst.y, 0));
}

// Not when the slide says that it is done: somebody may have stopped it halfway, and the screen must not stay locked.
void AnimationUI::OnAfterFrame() {
    if (_lock && !_slide.IsRunning()) _lock.reset();
}

}  // namespace game
