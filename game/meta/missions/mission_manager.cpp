// What there is to do, and what it pays: assets/profile/missions.json.
#include "game/meta/missions/mission_manager.h"

#include "engine/ui/layout.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/missions/mission_ui.h"
#include "game/save/data_manager.h"

namespace game {

void MissionManager::OnCreate() {
    instance = this;
    if (!scrollRect && contentListUI) scrollRect = contentListUI->GetComponentInParents<ScrollView>();
    for (size_t i = 0; i < listUI.size(); ++i)
        if (listUI[i]) listUI[i]->index = static_cast<int>(i);
    if (popup) popup->SetActive(false);
}

void MissionManager::OnFrame() {
    if (pointNoti) pointNoti->Owner().SetActive(DataManager::Find() && DataManager::Instance()->CheckNotiMission());
}

void MissionManager::Show(bool b) {
    if (popup) popup->SetActive(b);
    if (!b) return;
    // Before the sorting: a row with no step left hides itself on this event, and a hidden row is
    // not claimable.
    EventDispatcherExtension::PostEvent(this, EventID::SetupMission);
    SortRows();
    if (!contentListUI) return;
    if (Layout* const layout = contentListUI->GetComponent<Layout>()) layout->Rebuild();
    if (scrollRect) scrollRect->SetNormalizedPosition({0, 1});
}

void MissionManager::SortRows() {
    size_t place = 0;
    // Two passes keep the rows' own order within each group: if 1 and 3 of the rows 0 to 3 can be
    // claimed, they end up as 1, 3, 0, 2. A missing row takes no place.
    for (const bool isClaimable : {true, false})
        for (const Ref<MissionUI>& row : listUI)
            if (row && row->IsClaimable() == isClaimable) row->Owner().SetSiblingIndex(place++);
}

bool DataManager::CheckNotiMission() const {
    return std::ranges::any_of(listMissionData, [](const MissionData& mission) {
        // An index equal to the number of steps means that all are done, so such a mission doesn't
        // light the badge; a negative one counts as the first step.
        const size_t step = static_cast<size_t>(std::max(mission.Index(), 0));
        return step < mission.ques.size() && mission.Value() >= mission.ques[step].condition;
    });
}

}  // namespace game
