// In the last chapter nothing can be built: the office stands there furnished.
#pragma once

#include "game/save/data_manager.h"

namespace game {

struct ChapterBuild {
    static bool IsBuildEnabled() { return !DataManager::Find() || DataManager::Instance()->CurrentChap() != 3; }
};

}  // namespace game
