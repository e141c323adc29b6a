// Explains heroes in three lines, typed one after the other, when a player opens their screen for the first time.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class HeroSkinFirstTimeTutorial : public Component {
    DESIGNED(HeroSkinFirstTimeTutorial, openButtons, panel, text, tapContinue)
public:
    std::vector<Ref<Button>> openButtons;  // that open that screen
    Ref<SceneObject> panel;
    Ref<Label> text, tapContinue;  // the second may be missing

    static void ResetSeenFlag();  // for who tests it

    void OnCreate() override;
    void OnDestroy() override;

private:
    static constexpr float TypeCharsPerSecond = 40;
    static constexpr float PulseScale = 1.12f, PulseDuration = 0.5f;

    void Open();
    Routine Run();
    void StartTyping(const std::string& line);
    void Type();  // once a frame
    void ShowPrompt(bool isShown);

    RoutineHandle _running;
    bool _typing = false;
    float _due = 0;  // letters
    int _shown = 0, _letters = 0;
};

}  // namespace game
