// Explains a screen line by line, in one panel, when a player opens it for the first time. Until it has run to its end
// it comes again. What is said is the derived class'.
#pragma once

#include <span>

#include "engine/ui/button.h"
#include "game/ui/speech/typed_tutorial.h"

namespace game {

class FirstTimeTutorial : public TypedTutorial {
    DESIGNED(FirstTimeTutorial, openButtons, panel, text, tapContinue)
public:
    std::vector<Ref<Button>> openButtons;  // that open that screen
    Ref<SceneObject> panel;
    Ref<Label> text, tapContinue;  // the second may be missing

    void OnOpenClicked();

    void OnCreate() override;
    void OnDestroy() override;

protected:
    static void Forget(const std::string& seenKey);  // it comes again, for who tests it

    virtual const char* Key() const = 0;  // under which it is saved that it was seen
    virtual std::span<const char* const> Lines() const = 0;

private:
    Routine Run();
};

}  // namespace game
