// Types lines for somebody who sees a screen for the first time: a tap shows the rest of a line at once, the next one
// goes on. What is explained when is the derived class' routine:
//
//   panel->SetActive(true);
//   co_await TypeAndWaitClick(text, tapContinue, "Hello!");
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class TypedTutorial : public Component {
    DESIGNED(TypedTutorial)
protected:
    static constexpr float TypeCharsPerSecond = 40;
    static constexpr float PulseScale = 1.12f, PulseDuration = 0.5f;

    // `tap` invites to go on; it may be missing.
    Routine TypeAndWaitClick(Ref<Label> text, Ref<Label> tap, std::string full);
    Routine TypeText(Ref<Label> text, Ref<Label> tap, std::string full);  // a step a frame; shows all once not _typing

    static void StartTapPulse(const Ref<Label>& tap);
    static void StopTapPulse(const Ref<Label>& tap);
    static void HideTapContinue(const Ref<Label>& tap);
    static bool ClickedThisFrame();  // or confirmed with a key: who plays with keys has no finger on the screen

    // While there is one, keys press nothing on the screen that is explained. They are counted, since they go in any
    // order when somebody leaves that screen in the middle.
    struct TakesKeys {
        TakesKeys() {
            if (_count++ == 0) _before = EventSystem::IsNavigating();
            EventSystem::SetNavigating(false);
        }
        ~TakesKeys() {
            if (--_count == 0) EventSystem::SetNavigating(_before);
        }

    private:
        inline static int _count = 0;
        inline static bool _before = true;
    };

    RoutineHandle _running;
    bool _typing = false;
};

}  // namespace game
