/*
 * Offers the weekly board for a hammer. TryCreate copies a template in among the office's own
 * building buttons and ties it to the hidden poster. Until it is bought, OnAfterFrame decides
 * whether the button is seen and keeps it over the poster. OnClick takes the payment, stores the
 * board as built and plays an animation that ends by handing over to the poster's PlayBuilt. From
 * the payment on, _building keeps OnAfterFrame and further clicks out.
 */
#include "game/online/leaderboard/weekly_board_build_button.h"

#include "engine/assets/assets.h"
#include "engine/core/tween.h"
#include "engine/render/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/chapter_build.h"
#include "game/meta/shop/shop_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/leaderboard/weekly_board_poster.h"
#include "game/ui/menu/menu_control.h"

namespace game {

void WeeklyBoardBuildButton::TryCreate(WeeklyBoardPoster& poster) {
    const DataManager* const profile = DataManager::Find();
    const BuildingManager* const buildings = BuildingManager::Find();
    if (!profile || !buildings || !MenuControl::Find()) return;
    if (!ChapterBuild::IsBuildEnabled() || profile->CurrentChap() != 0) return;
    // The first live button in the list serves just to find the parent under which the others
    // hang; without one there is nowhere to put the copy.
    const auto other = std::find_if(buildings->listUI.begin(), buildings->listUI.end(),
                                    [](const Ref<BuildingUI>& button) { return static_cast<bool>(button); });
    const Template* const made = Assets::Find<Template>("Weekly Board Build Button");
    if (other == buildings->listUI.end() || !made) return;
    SceneObject& copy = made->Copy((*other)->Owner().Parent());
    auto& button = *copy.GetComponent<WeeklyBoardBuildButton>();
    button._poster = poster;
    button.SetShown(false);
}

bool WeeklyBoardBuildButton::ComputerBuilt() {
    constexpr size_t computer = 1;
    const std::vector<BuildingData>& groups = DataManager::Instance()->listBuildingData;
    return groups.size() > computer && !groups[computer].buildings.empty() &&
           groups[computer].buildings[0].Status() != OfficeData::NotOwned;
}

void WeeklyBoardBuildButton::SetShown(bool isShown) {
    // Hiding goes by scale and leaves the object active, so OnAfterFrame can show it again once
    // the computer is owned.
    Owner().SetLocalScale(isShown ? One : Zero);
    if (Button* const tapped = GetComponent<Button>())
        tapped->SetInteractable(isShown);  // keys must not find what nobody sees
}

void WeeklyBoardBuildButton::OnAfterFrame() {
    // OnClick stores the built flag while its animation still has to run. Without this return the
    // next check would destroy the button at once, and PlayBuilt would not be called.
    if (_building) return;
    if (!_poster || WeeklyBoardPoster::IsBuilt()) return Destroy(&Owner());
    SetShown(DataManager::Find() && ComputerBuilt());
    FollowPoster();
}

void WeeklyBoardBuildButton::FollowPoster() {
    const Camera* const camera = Camera::Main();
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    if (!camera || !canvas) return;
    const Vec2 pixel(camera->WorldToScreen(_poster->Owner().Position()));
    if (const std::optional<Vec2> place = canvas->FromScreen(pixel)) Owner().SetLocalPosition(Vec3(*place, 0));
}

void WeeklyBoardBuildButton::OnClick() {
    DataManager* const profile = DataManager::Find();
    if (_building || !_poster || !profile) return;
    BuildingManager* const sounds = BuildingManager::Find();
    if (profile->NumHammer() < Cost) {
        if (sounds) sounds->SetAudioNotHammer();
        if (ShopManager::Find()) ShopManager::Instance()->ClickBtShop(ShopManager::HammerPage);
        return;
    }
    _building = true;
    GetComponent<Button>()->SetInteractable(false);
    profile->SetNumHammer(profile->NumHammer() - Cost);
    if (sounds) sounds->SetAudioClick(0);
    WeeklyBoardPoster::SetIsBuilt(true);
    profile->CountMission(Mission::ThingsBuilt);
    GamePrefs::Save();
    FirebaseInit::PostEventCustom("weekly_board_built");

    _text->SetText(std::to_string(Cost) + " / " + std::to_string(Cost));
    Tween::Value(*_line, &ui::Image::Amount, &ui::Image::SetAmount, 1, 0.2f);
    Tween::PunchScale(Owner(), Vec3(0.2f), 0.2f, 50).OnComplete([this] {
        Tween::Scale(Owner(), 0, 0.4f).Ease(EasingType::BackIn).OnComplete([this] {
            // The poster may have gone during the 0.2 and 0.4 seconds of animation. The flag is
            // stored by then, so the next Attach hangs the board up visible.
            if (_poster) _poster->PlayBuilt();
            Destroy(&Owner());
        });
    });
}

}  // namespace game
