/*
 * Runs the office's shop, where each tab leads to one group and shows either the panel to build
 * its room or the one to furnish it. Show opens it only when IsUnlocked allows, refreshes the tabs
 * through SetStatusBt and starts the tutorial if it was never finished. BuildOffice pays for all
 * the missing steps at once and leaves the showing to BuildingUI. The tutorial types its lines in
 * a routine that NextTutorial cuts short or follows with the next line.
 */
#include "game/meta/office/office_manager.h"

#include "engine/text/utf8.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/office/build_steps.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/chapter_build.h"
#include "game/meta/shop/shop_manager.h"
#include "game/online/firebase_init.h"

namespace game {

static constexpr const char* tutorialLines[] = {
    "This is where you can decorate your office.",
    "When your office looks great, your character feels more inspired to work.",
    "So the money you earn each day while your character works will be higher."};

// Item 0 of a group is the room itself, so its status tells whether the room is there.
static bool Stands(const BuildingData& group) {
    return !group.buildings.empty() && group.buildings[0].Status() != OfficeData::NotOwned;
}

bool OfficeManager::IsUnlocked() {
    const DataManager* const profile = DataManager::Find();
    return profile && ChapterBuild::IsBuildEnabled() && profile->listBuildingData.size() > 1 &&
           Stands(profile->listBuildingData[1]);
}

const BuildingData& OfficeManager::Current() const {
    return DataManager::Instance()->listBuildingData.at(static_cast<size_t>(indexCurrent));
}

void OfficeManager::OnCreate() {
    instance = this;
}

void OfficeManager::OnStart() {
    if (btOpen && !ChapterBuild::IsBuildEnabled()) btOpen->SetActive(false);
    Show(false);
}

void OfficeManager::Show(bool b) {
    // Only opening is barred. Closing must get through while the shop is still locked, as OnStart
    // does it every time.
    if (b && !IsUnlocked()) return;
    if (popup) popup->SetActive(b);
    if (!b) return;
    SetStatusBt(indexCurrent);
    FirebaseInit::PostEventCustom("ClickOfficeShop");
    StartTutorialIfFirstTime();
}

void OfficeManager::SetStatusBt(int i) {
    indexCurrent = i;
    // Remembered because the loop disables the chosen tab, which can take the selection from it.
    // If nothing is selected afterwards, the first control of the visible panel gets it, so that
    // keys still lead somewhere.
    const SceneObject* const selected = EventSystem::Selected();
    const std::vector<BuildingData>& groups = DataManager::Instance()->listBuildingData;
    for (size_t tab = 0; tab < std::min(bts.size(), groups.size()); ++tab) {
        if (!bts[tab]) continue;
        bts[tab]->Owner().Child(0).SetActive(!Stands(groups[tab]));
        bts[tab]->SetInteractable(static_cast<int>(tab) != i);
    }
    const bool stands = Stands(Current());
    if (popupLock) popupLock->SetActive(!stands);
    if (popupUnlock) popupUnlock->SetActive(stands);
    if (stands)
        EventDispatcherExtension::PostEvent(this, EventID::SetupOffice);
    else if (textUnlock)
        textUnlock->SetText(std::to_string(Current().max - Current().Value()));
    if (selected && !EventSystem::Selected()) SelectFirst(stands ? popupUnlock : popupLock);  // the tab was left
}

void OfficeManager::SelectFirst(const Ref<SceneObject>& panel) {
    if (Control* const first = panel ? panel->GetComponentInChildren<Control>() : nullptr) first->Select();
}

void OfficeManager::BuildOffice() {
    // All or nothing: with 14 of 20 steps taken it needs 6 hammers, and with 5 in hand none is
    // spent.
    const int needed = Current().max - Current().Value();
    if (needed <= 0) return;
    if (DataManager::Instance()->NumHammer() < needed) {
        if (ShopManager::Find()) ShopManager::Instance()->ClickBtShop(ShopManager::CoinPage);  // yes, that of the coins
        return;
    }
    Show(false);
    // Has to be booked before the effect. EffectBt reads the profile, and only when it finds the
    // steps complete does it go on to put up the room.
    TakeBuildSteps(indexCurrent, needed);
    if (BuildingUI* const button =
            BuildingManager::Find() ? BuildingManager::Instance()->ButtonOf(indexCurrent) : nullptr)
        button->EffectBt();
    else
        BuildingUI::EffectBuildingNoUI(indexCurrent, 0, /*confetti*/ false);
}

// ---- what it is good for, told once

void OfficeManager::StartTutorialIfFirstTime() {
    if (!panelTutorial || !textTutorial || GamePrefs::GetInt(TutorialSeenKey) == 1) return;
    Button* button = panelTutorial->GetComponent<Button>();
    if (!button) {
        button = &panelTutorial->AddComponent<Button>();
        button->SetGraphic(nullptr);  // nothing on it changes when it is pressed
    }
    // Removed first so that it is attached just once, however often the shop is opened. Attached
    // twice, a single tap would finish the line and also move on to the next.
    button->Clicked().Remove(this, &OfficeManager::NextTutorial);
    button->Clicked().Add(this, &OfficeManager::NextTutorial);
    tutorialStep = 0;
    panelTutorial->SetActive(true);
    ShowLine();
}

void OfficeManager::ShowLine() {
    // Two routines at once would both set the visible letters of the same label.
    typeRoutine.Stop();
    typeRoutine = StartRoutine(Type());
}

Routine OfficeManager::Type() {
    const std::string line = tutorialLines[tutorialStep];
    isTyping = true;
    textTutorial->SetText(line);
    const int letters = static_cast<int>(CountLetters(line));
    for (int i = 1; i <= letters; ++i) {
        textTutorial->SetVisibleLetters(i);
        // At 40 letters a second this waits 0.025 seconds. The max keeps a speed of 0 from
        // dividing by zero and limits the wait to one second.
        co_await RealSeconds(1 / std::max(1.0f, typeCharsPerSecond));
    }
    textTutorial->SetVisibleLetters(-1);
    isTyping = false;
}

void OfficeManager::NextTutorial() {
    if (isTyping) {
        // A stopped routine never reaches its own last lines, so the flag and the full text are
        // set here in its place.
        typeRoutine.Stop();
        isTyping = false;
        textTutorial->SetVisibleLetters(-1);
        return;
    }
    if (++tutorialStep < static_cast<int>(std::size(tutorialLines))) return ShowLine();
    panelTutorial->SetActive(false);
    // Stored only after the last line. Whoever leaves earlier gets the tutorial again from its
    // first line.
    GamePrefs::SetInt(TutorialSeenKey, 1);
    GamePrefs::Save();
}

}  // namespace game
