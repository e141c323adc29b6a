/*
 * Shows a mission's present step and pays for it when it is claimed. The row keeps no progress of
 * its own: data and dataQues look it up in the profile on each call, and are null when there is
 * nothing to show. SetupMission redraws the row. Click moves the mission on a step, pays, and
 * posts SetupMissionClick with its index, on which rows redraw and the claimed one runs its bar up
 * from zero.
 */
#include "game/meta/missions/mission_ui.h"

#include "engine/core/tween.h"
#include "game/foundation/event_dispatcher.h"
#include "game/foundation/extensions/string_utils.h"
#include "game/meta/missions/mission_manager.h"
#include "game/save/data_manager.h"

namespace game {

void MissionUI::OnCreate() {
    EventDispatcherExtension::RegisterListener(this, EventID::SetupMission, [this](const std::any&) { SetUI(); });
    EventDispatcherExtension::RegisterListener(this, EventID::SetupMissionClick,
                                               [this](const std::any& claimed) { SetUI(std::any_cast<int>(claimed)); });
}

// ---- what it is about

const MissionData* MissionUI::data() const {
    const DataManager* const profile = DataManager::Find();
    // A negative index becomes a huge number here and fails the bounds check, like one that is too
    // large.
    const size_t place = static_cast<size_t>(index);
    return profile && place < profile->listMissionData.size() ? &profile->listMissionData[place] : nullptr;
}

const MissionDataQues* MissionUI::dataQues() const {
    const MissionData* const mission = data();
    if (!mission) return nullptr;
    const size_t step = static_cast<size_t>(std::max(mission->Index(), 0));
    return step < mission->ques.size() ? &mission->ques[step] : nullptr;
}

bool MissionUI::IsClaimable() const {
    const MissionDataQues* const step = dataQues();
    return step && Owner().IsActive() && data()->Value() >= step->condition;
}

// Only for a row that has a step, as dataQues is used unchecked; both callers look first. A
// condition of zero or less counts as done, which also avoids dividing by zero; 3 of 4 gives 0.75.
float MissionUI::Progress() const {
    const int condition = dataQues()->condition;
    return condition <= 0 ? 1 : Clamp01(static_cast<float>(data()->Value()) / static_cast<float>(condition));
}

std::string MissionUI::ProgressText() const {
    const int condition = dataQues()->condition;
    return std::to_string(std::min(data()->Value(), condition)) + "/" + std::to_string(condition);
}

// ---- how it looks

void MissionUI::SetUI() {
    const MissionDataQues* const step = dataQues();
    if (!step) return Owner().SetActive(false);
    if (icon) icon->SetPicture(data()->icon);
    if (textQues) textQues->SetText(StringUtils::ToUpper(data()->name));
    if (iconReward && MissionManager::Find())
        iconReward->SetPicture(step->type == TypeReward::Coin ? MissionManager::Instance()->coin
                                                              : MissionManager::Instance()->hammer);
    if (textValueReward) textValueReward->SetText(std::to_string(step->valueReward));
    if (textTitle) textTitle->SetText(StringUtils::ToUpper(step->title));
    if (textPercent) textPercent->SetText(ProgressText());
    if (slideValue) slideValue->Owner().SetLocalScale({Progress(), 1, 1});
    const bool isDue = data()->Value() >= step->condition;
    if (btClaim) btClaim->SetInteractable(isDue);
    ApplyClaimState(isDue);
}

void MissionUI::SetUI(int i) {
    SetUI();
    if (i != index || !dataQues() || !slideValue) return;
    SceneObject& bar = slideValue->Owner();
    // A growth still running from an earlier claim would go on setting the scale against this one.
    Tween::Stop(bar);
    bar.SetLocalScale({0, 1, 1});
    Tween::Scale(bar, Axis::X, Progress(), 0.8f);
}

void MissionUI::ApplyClaimState(bool claimable) {
    if (claimFrame) claimFrame->SetActive(claimable);
    if (textClaim) textClaim->SetAlpha(claimable ? 1 : 0.6f);
    ui::Image* const button = btClaim ? btClaim->GetComponent<ui::Image>() : nullptr;
    if (!spriteLocked || !button) return;
    // Taken before the first swap, while the button still has its own picture; later it could be
    // the locked one.
    if (!spriteClaim) spriteClaim = const_cast<Picture*>(button->GetPicture());
    button->SetPicture(claimable ? spriteClaim : spriteLocked);
}

// ---- the reward

void MissionUI::Click() {
    if (!IsClaimable() || GamePrefs::IsSandboxed()) return;  // what a co-op run's sandbox forgets must not pay for good
    // A copy, because after SetIndex dataQues answers with the next step, which may pay something
    // else or not exist.
    const MissionDataQues reward = *dataQues();
    DataManager& profile = *DataManager::Instance();
    data()->SetIndex(data()->Index() + 1);  // first: whatever the payment sets off, it can't be claimed again
    if (reward.type == TypeReward::Coin)
        profile.SetCoin(DataManager::Sum(profile.Coin(), reward.valueReward));
    else
        profile.SetNumHammer(DataManager::Sum(profile.NumHammer(), reward.valueReward));
    // Asked before the event, since the redraw may disable the button.
    const bool isSelected = btClaim && EventSystem::Selected() == &btClaim->Owner();
    EventDispatcherExtension::PostEvent(this, EventID::SetupMissionClick, index);
    // If the next step is met already, the button stays usable and keeps the selection; otherwise
    // the selection moves to the control below, if there is one.
    if (!isSelected || btClaim->IsInteractable()) return;
    if (Control* const next = btClaim->Neighbour(Direction::Down)) EventSystem::LeadTo(&next->Owner());
}

}  // namespace game
