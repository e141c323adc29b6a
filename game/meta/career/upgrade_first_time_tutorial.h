// Explains the career plan to a player who opens it for the first time, and then points at what he can buy.
#pragma once

#include "engine/ui/button.h"
#include "game/save/saved_keys.h"
#include "game/ui/speech/typed_tutorial.h"

namespace game {

class PassiveNewManager;

class UpgradeFirstTimeTutorial : public TypedTutorial {
    DESIGNED(UpgradeFirstTimeTutorial, upgradeButton, manager, panel1, text1, tapContinue1, panel2, text2, tapContinue2)
public:
    static constexpr const char* SeenKey = SavedKeys::upgradeTutorialSeen;
    static constexpr char Step1TextA[] = "Hello! I'm going to show you how to \"upgrade\" your passive skill.";
    static constexpr char Step1TextB[] = "These passive skills make you stronger.";
    static constexpr char Step2Text[] = "This is an upgradeable \"passive skill\". Click on it, then click \"Unlock\".";

    Ref<Button> upgradeButton;  // opens the plan
    Ref<PassiveNewManager> manager;
    Ref<SceneObject> panel1, panel2;
    Ref<Label> text1, tapContinue1, text2, tapContinue2;  // what invites to go on may be missing

    void OnUpgradeClicked();
    bool IsPopupOpen() const;

    void OnCreate() override;
    void OnDestroy() override;

private:
    Routine Run();
};

}  // namespace game
