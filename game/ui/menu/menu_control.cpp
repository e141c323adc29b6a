/*
 * Fills the lobby from the profile and leads the hero into a run. A tap sets a flag; from then on
 * each frame presses left or right for him until he is at the elevator, and a routine then opens
 * the doors, puts him inside and asks for the scene. A watchdog runs beside both and asks for it
 * if they take too long. Both end in LoadGameplayScene, where a flag lets only the first request
 * through. OnCreate sets the stage, and OnStart then shows the numbers and listens for their
 * changes.
 */
#include "game/ui/menu/menu_control.h"

#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/light.h"
#include "engine/ui/close_key.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/follow/follow_animation_facing.h"
#include "game/character/unit.h"
#include "game/foundation/device_platform.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/office/set_obj_special.h"
#include "game/online/app_open_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/leaderboard/player_profile_popup.h"
#include "game/online/max_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/save/data_manager.h"
#include "game/save/effect_reward.h"
#include "game/tower/elevator/elevator.h"
#include "game/ui/hud/hero_badge.h"
#include "game/ui/load_scene.h"
#include "game/ui/menu/menu_free_roam.h"
#include "game/ui/menu/menu_popup_coordinator.h"

namespace game {

void MenuControl::OnCreate() {
    instance = this;
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    if (profile->CurrentLevel() >= profile->CountFloor) {
        Log::Warning("end game");
        profile->ClearDataEndGame();
    }
    profile->rewardAnchor = posEffectReward;
    // As long as the list of icons, with null where one is missing, so that an index means the
    // same in both.
    profile->rewardCounters.assign(iconReward.size(), nullptr);
    for (size_t i = 0; i < iconReward.size(); ++i)
        if (iconReward[i]) profile->rewardCounters[i] = iconReward[i]->Owner();
    PoseStage();
    profile->SetIndexMax();  // he may have gone home in the middle of a run
    if (wayToJobFair) wayToJobFair->SetActive(profile->HighLestFloor() > 0);
    if (btChap2) {
        btChap2->Owner().SetActive(profile->Difficult() > 0);
        if (Label* const caption = btChap2->GetComponentInChildren<Label>(/*includeInactive*/ true))
            caption->SetText(profile->GetChapterName(profile->CurrentChap()));
    }
}

// Uses the profile without a check, as OnCreate has returned before this if there is none.
void MenuControl::PoseStage() {
    for (SetObjSpecial* const chapters : Scenes::FindAll<SetObjSpecial>())
        chapters->index = DataManager::Instance()->CurrentChap();
    const bool isInTheMiddle = DataManager::Instance()->VisualChap();
    if (isInTheMiddle) {
        if (directionalLight) {
            directionalLight->SetLocalRotation(Euler(4.5f, -12, 0));
            if (Light* const light = directionalLight->GetComponent<Light>()) light->intensity = 0.4f;
        }
        if (hero) hero->SetLocalPosition({-5, 0, 0});
    }
    // Counted from where he stands before any walk: from x = -5 he stops at -2.3, or at -0.3 with
    // the stage set for the middle.
    if (character) _elevatorStopX = character->Owner().Position().x + (isInTheMiddle ? 4.7f : 2.7f);
}

void MenuControl::OnStart() {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    profile->currentScence = CurrentScence::Menu;
    if (PopupSetting) PopupSetting->SetActive(false);
    TapToPlayAnimation(1);
    TakeKeys();
    Time::SetScale(1);
    // Both listeners must be there before the coins and hammers are set again below, or the labels
    // would miss their first count.
    EventDispatcherExtension::RegisterListener(
        this, EventID::UpdateCoin, [this](const std::any& coins) { SetTextCoin(std::any_cast<int>(coins)); });
    EventDispatcherExtension::RegisterListener(
        this, EventID::UpdateHammer, [this](const std::any& hammers) { SetTextHammer(std::any_cast<int>(hammers)); });
    profile->SetCoin(profile->Coin());  // whoever shows them hears of it
    profile->SetNumHammer(profile->NumHammer());
    if (textLevelHero) textLevelHero->SetText("LEVEL " + std::to_string(profile->LevelUpgradePassive()));
    if (overlay) overlay->SetActive(false);
    SetAvatarHero();
    ShowCompanyLock();
    MenuFreeRoam::Attach(*this);
    HideUI(false);
    // The flag is kept in the profile, not here, as this object is made anew with each menu. One
    // visit asks for one kind of ad, never for both.
    const bool isFirstVisit = !std::exchange(profile->isInter, true);
    if (isFirstVisit && AppOpenManager::Find()) AppOpenManager::Instance()->ShowAdIfAvailable("AppOpen_StartGame");
    if (!isFirstVisit && MaxManager::Find()) MaxManager::Instance()->ShowInterstitial({}, "menu");
}

void MenuControl::TakeKeys() {
    if (btTap) EventSystem::SetFirst(&btTap->Owner());
}

void MenuControl::SetAvatarHero() {
    if (const Ref<Picture> face = HeroBadge::Current(); avatar && face) avatar->SetPicture(face);
}

// ---- what the player has

void MenuControl::CountTo(const Ref<Label>& label, int& shown, int to, const std::string& unit) {
    if (!label) return;
    // What has been won is on its way there: the counter waits for the first of it.
    const EffectReward* const flying =
        to > shown && posEffectReward ? posEffectReward->GetComponentInChildren<EffectReward>() : nullptr;
    // The running count writes each value back to shown, so the next goes on from what the label
    // says: stopped at 40 on the way to 100, it counts from 40 to a new 150. The reference stays
    // good after this call, as shown is a member.
    Tween::Stop(*label);
    Tween::Number(*label, shown, to, 0.5f,
                  [this, label, &shown, unit](double value) {
                      shown = static_cast<int>(std::lround(value));
                      label->SetText(std::to_string(shown) + unit);
                  })
        .Ease(EasingType::CubicInOut)
        .Delay(flying ? flying->time : 0);
}

void MenuControl::SetTextCoin(int t) {
    CountTo(textCoin, myScore, t, "$");
}

void MenuControl::SetTextHammer(int t) {
    CountTo(textHammer, myScore1, t, "");
}

// ---- into a run

void MenuControl::TapToPlayAnimation(float t) {
    if (btTap) Tween::Scale(btTap->Owner(), 0.8f, t).Ease(EasingType::Linear).Yoyo();
}

void MenuControl::TapToPlay() {
    if (tap || _sceneRequested) return;
    tap = true;
    // Zero lets WalkToElevator choose the side on its first frame.
    _walkToElevatorDirection = 0;
    if (SkinHeroManager::Find() && SkinHeroManager::Instance()->textWorking)
        SkinHeroManager::Instance()->textWorking->SetActive(false);
    EffectSoundBankExtenstions::Play(_hoverOverSound);
    if (character) {
        if (FollowAnimationFacing* const facing = character->GetComponentInChildren<FollowAnimationFacing>())
            facing->forwardOffset = Forward;
        character->ExitState();
    }
    if (overlay) overlay->SetActive(true);
    if (btTap) {
        // The pulse may stop anywhere between 0.8 and 1, so the full size is set by hand.
        Tween::Stop(btTap->Owner());
        btTap->Owner().SetLocalScale(One);
        btTap->SetInteractable(false);
    }
    // Covers the walk. Tap arms it again, which gives the ride three seconds of its own.
    ArmEnterWatchdog();
}

// The walk takes keys and controllers from the buttons, also from the one that ends it.
static bool IsLeaveKeyPressed() {
    const std::shared_ptr<const Controller> pad = Input::LastController();
    return Input::WasPressed(Key::Escape) || (pad && pad->WasPressed(ControllerButton::Action2));
}

void MenuControl::PlayTogether() {
    // The same check as in TapToPlay, but before the flag is set: a press during a walk begun
    // alone would otherwise turn it into a run for two.
    if (tap || _sceneRequested) return;
    _isTogether = true;
    TapToPlay();
}

void MenuControl::OnFrame() {
    // Asked each frame, as a controller may come or go while the menu is open.
    if (btTogether) btTogether->Owner().SetActive(DevicePlatform::HasButtonsForTwo());
    if (MenuFreeRoam::IsActive()) {
        // One press does one thing: the walk about the office ends only if CloseTopmost has found
        // nothing to close.
        if (IsLeaveKeyPressed() && !CloseKey::CloseTopmost()) HideUI(false);
    } else if (tap) {
        WalkToElevator();
    }
}

void MenuControl::WalkToElevator() {
    if (character && character->Input()) {
        const float x = character->GetComponent<Unit>()->Position().x;
        const float tooFar = x - _elevatorStopX;
        // Chosen once and then kept, so a hero who is carried past the stop between two frames has
        // arrived too and does not turn back. With the stop at 0, one who starts at -4 gets
        // direction 1: at -0.5 he walks on, at -0.3 or at 2 he is there. One who starts within the
        // tolerance keeps 0 and goes straight on to the ride.
        if (_walkToElevatorDirection == 0)
            _walkToElevatorDirection = (tooFar < -ElevatorArriveTolerance) - (tooFar > ElevatorArriveTolerance);
        const bool hasArrived = static_cast<float>(_walkToElevatorDirection) * tooFar >= -ElevatorArriveTolerance;
        if (_walkToElevatorDirection != 0 && !hasArrived) return Press(_walkToElevatorDirection);
    }
    // Also reached without a character or his input: then the run begins without a walk. The keys
    // are let go, or he would keep walking during the ride.
    Press(0);
    // Cleared before the ride starts, so that OnFrame does not come back here and start another.
    tap = false;
    Tap();
}

void MenuControl::Press(int direction) {
    if (!character || !character->Input()) return;
    // Both are written each time, so that 0 releases whichever was held.
    character->Input()->left = direction < 0;
    character->Input()->right = direction > 0;
}

void MenuControl::Tap() {
    ArmEnterWatchdog();
    FirebaseInit::PostEventCustom("TapToPlay");
    _entering = StartRoutine(EnterElevator());
}

// The waits add up to 1.3 seconds, well within the three of the watchdog that Tap has just armed.
// The handle is kept in _entering, so that Watch can stop this.
Routine MenuControl::EnterElevator() {
    Elevator* const elevator = Scenes::Find<Elevator>();
    if (elevator) elevator->OpenGlowingElevator();
    co_await Seconds(0.5f);
    // MenuFreeRoam places him if it has a hero. Otherwise only his depth changes, by what his Unit
    // lacks: from z = -1 the root moves 4.2 forward, and the Unit stands at 3.2.
    if (!MenuFreeRoam::PushHeroIntoElevator() && character) {
        constexpr float cabin = 3.2f;
        SceneObject& body = character->Owner();
        body.SetPosition(body.Position() + Forward * (cabin - character->GetComponent<Unit>()->Position().z));
    }
    if (elevator) elevator->CloseDoors(0.1f);
    co_await Seconds(0.5f);
    if (camera) Tween::Position(camera->Owner(), Axis::Y, camera->Owner().Position().y + 1, 0.5f);
    co_await Seconds(0.3f);
    LoadGameplayScene();
}

void MenuControl::LoadGameplayScene() {
    // The ride, the watchdog and MenuFreeRoam can all get here, in any order; whoever comes first
    // loads.
    if (std::exchange(_sceneRequested, true)) return;
    if (DataManager::Find()) DataManager::Instance()->SetupPassive();  // what he bought counts from now on
    if (GameProgressManager* const progress = GameProgressManager::Find()) {
        progress->ClearProgress();  // also of a second player, who may have gone home
        if (_isTogether) progress->AddSecondPlayer(nullptr);
    }
    LoadScene::Open(LoadScene::GamePlay);
}

void MenuControl::ArmEnterWatchdog() {
    if (_sceneRequested || !IsActiveAndEnabled()) return;
    // The earlier watch is stopped, so each call counts the three seconds from the start.
    _enterWatchdog.Stop();
    _enterWatchdog = StartRoutine(Watch());
}

Routine MenuControl::Watch() {
    co_await Seconds(MaxTimeToReachElevator);
    if (_sceneRequested) co_return;
    Log::Warning("[MenuControl] Hero khong toi duoc thang may sau 3s - ep load man choi.");
    tap = false;
    _walkToElevatorDirection = 0;
    Press(0);
    // Otherwise the ride would go on moving hero and camera. One begun by MenuFreeRoam does run
    // on, but the flag turns its request away.
    _entering.Stop();
    LoadGameplayScene();
}

// ---- what else there is to press

void MenuControl::HideUI(bool b) {
    if (MenuFreeRoam::IsRiding()) return;
    // Moved out of sight instead of switched off, so that the components beneath keep running.
    if (UIall) UIall->SetLocalPosition(b ? Vec3(9000) : Zero);
    if (btView) btView->SetActive(b);
    if (textHero) textHero->SetLocalScale(b ? Zero : Vec3(0.48756f));
    MenuFreeRoam::SetFreeRoam(b);
    if (b) FirebaseInit::PostEventCustom("ViewOffice");
    if (MaxManager::Find()) b ? MaxManager::Instance()->HideBanner() : MaxManager::Instance()->ShowBanner();
}

void MenuControl::SettingOn() {
    if (PopupSetting) PopupSetting->SetActive(true);
    EffectSoundBankExtenstions::Play(_hoverOverSound);
    FirebaseInit::PostEventCustom("SettingOnClick");
}

void MenuControl::SettingOff() {
    EffectSoundBankExtenstions::Play(_hoverOverSound);
    if (PopupSetting) PopupSetting->SetActive(false);
    FirebaseInit::PostEventCustom("SettingOffClick");
}

void MenuControl::ShowCompanyLock() {
    if (!companyLock) return;
    companyLock->SetActive(!UnlockManager::IsCustomGameOpen());
    // His companies come with this worker.
    if (Label* const how = companyLock->GetComponentInChildren<Label>(/*includeInactive*/ true))
        how->SetText(OfficeArchitype::Conservative().lockedDescription);
}

void MenuControl::OpenCompanies() {
    if (companyLock && companyLock->IsActive()) {
        // Ends a shake that is still running at its proper size, or quick presses would each start
        // from a distorted one.
        Tween::Complete(*companyLock);
        Tween::PunchScale(*companyLock, Vec3(0.15f), 0.4f, 6, 0.5f);
        return;
    }
    // During a walk the test ends before the flag is touched. Were it set then, the run he is
    // walking to could never load.
    if (tap || std::exchange(_sceneRequested, true)) return;
    EffectSoundBankExtenstions::Play(_hoverOverSound);
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearProgress();
    Scenes::Load("Company Editor");
}

void MenuControl::ShowProfile() {
    PlayerProfilePopup::Show();
}

void MenuControl::ShowLevel() {
    if (PassiveNewManager::Find() && DataManager::Find())
        PassiveNewManager::Instance()->ShowLevel(DataManager::Instance()->LevelUpgradePassive() - 1);
}

void MenuControl::ClickBtChap() {
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    // Goes round the chapters open to him: at difficulty 2 it is 0, 1, 2 and 0 again, and from 3
    // on there are four. OnCreate shows the button only above difficulty 0, so there are at least
    // two to switch between.
    profile->SetCurrentChap((profile->CurrentChap() + 1) % (std::min(profile->Difficult(), 3) + 1));
    MenuPopupCoordinator::SuppressNextMenu = true;
    LoadScene::Open(LoadScene::Menu);
}

}  // namespace game
