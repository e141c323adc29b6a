// The office's shop: what the rooms that stand can be furnished with, and the others built at once.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/foundation/known.h"
#include "game/names.h"
#include "game/save/saved_keys.h"

namespace game {

struct BuildingData;

class OfficeManager : public Component, public Known<OfficeManager> {  // none outside the menu
    DESIGNED(OfficeManager, popup, popupLock, popupUnlock, indexCurrent, bgUI, bts, textUnlock, btOpen, panelTutorial,
             textTutorial, typeCharsPerSecond)
    OPERATIONS(OfficeManager, Show, SetStatusBt, BuildOffice, NextTutorial)
public:
    static constexpr const char* TutorialSeenKey = SavedKeys::officeTutorialSeen;

    static bool IsUnlocked();  // once there is something to work with

    int indexCurrent = 0;            // the group that is shown
    std::vector<Ref<Picture>> bgUI;  // behind a thing: not owned, owned, placed

    void Show(bool b);
    void SetStatusBt(int i);  // shows that group
    void BuildOffice();       // that group, at once
    void NextTutorial();

    void OnCreate() override;
    void OnStart() override;

private:
    const BuildingData& Current() const;
    static void SelectFirst(const Ref<SceneObject>& panel);
    void StartTutorialIfFirstTime();
    void ShowLine();
    Routine Type();

    Ref<SceneObject> popup, popupLock, popupUnlock;
    std::vector<Ref<Button>> bts;  // a tab for each group; its first child is a lock
    Ref<Label> textUnlock;         // steps that are left
    Ref<SceneObject> btOpen;       // in the menu
    Ref<SceneObject> panelTutorial;
    Ref<Label> textTutorial;
    float typeCharsPerSecond = 40;

    int tutorialStep = 0;
    RoutineHandle typeRoutine;
    bool isTyping = false;
};

}  // namespace game
