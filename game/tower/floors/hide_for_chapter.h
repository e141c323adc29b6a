// Leaves things out of a room in some chapters.
#pragma once

#include "game/names.h"

namespace game {

class HideForChapter : public Component {
    DESIGNED(HideForChapter, _targets, _hideForChapters)
public:
    void OnCreate() override;

private:
    std::vector<Ref<SceneObject>> _targets;
    std::vector<int> _hideForChapters;  // the first is 0
};

}  // namespace game
