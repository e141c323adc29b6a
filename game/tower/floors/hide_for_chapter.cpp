/*
 * Switches its targets off on creation if the current chapter is in its list; without a
 * DataManager the chapter counts as 0.
 */
#include "game/tower/floors/hide_for_chapter.h"

#include "game/save/data_manager.h"

namespace game {

void HideForChapter::OnCreate() {
    const int chapter = DataManager::Find() ? DataManager::Instance()->CurrentChap() : 0;
    if (std::find(_hideForChapters.begin(), _hideForChapters.end(), chapter) == _hideForChapters.end()) return;
    for (const Ref<SceneObject>& target : _targets)
        if (target) target->SetActive(false);
}

}  // namespace game
