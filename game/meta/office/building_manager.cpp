/*
 * Numbers the build buttons by their place in listUI, so that place is also the group a button
 * builds, and makes the sounds of building through the one AudioSource on the same object. The
 * sound methods all go through Play, which stays silent unless the profile's Sound is 1.
 */
#include "game/meta/office/building_manager.h"

#include "game/foundation/extensions/collection_extensions.h"
#include "game/meta/office/building_ui.h"
#include "game/save/data_manager.h"

namespace game {

using CollectionExtensions::GetAtOrNull;

void BuildingManager::OnCreate() {
    instance = this;
    audioSource = GetComponent<AudioSource>();
    for (size_t i = 0; i < listUI.size(); ++i)
        if (listUI[i]) listUI[i]->index = static_cast<int>(i);
}

BuildingUI* BuildingManager::ButtonOf(int group) const {
    return GetAtOrNull(listUI, group);
}

void BuildingManager::Play(const Ref<AudioClip>& clip, float pitch) {
    if (!audioSource || !clip || !DataManager::Find() || DataManager::Instance()->Sound() != 1) return;
    audioSource->clip = clip;
    audioSource->pitch = pitch;
    audioSource->Play();
}

void BuildingManager::SetAudioClick(int i) {
    // Clamped to the clips there are: with three clips, step 7 plays the third and -1 the first.
    if (!audioClick.empty()) Play(audioClick[std::min(static_cast<size_t>(std::max(i, 0)), audioClick.size() - 1)], 1);
}
void BuildingManager::SetAudioBuilding() {
    Play(audioBuilding, 2.5f);
}
void BuildingManager::SetAudioBuildDone() {
    Play(audioBuildDone, 1);
}
void BuildingManager::SetAudioNotHammer() {
    Play(audioNotHammer, 1);
}

}  // namespace game
