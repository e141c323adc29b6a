// The best results ever, written on a wall of the menu.
#pragma once

#include "engine/ui/text_in_world.h"
#include "game/names.h"

namespace game {

class SetChiSoMax : public Component {
    DESIGNED(SetChiSoMax, textLevelMax, textEnemiesMax, textBossMax)
public:
    void SetMaxIndex();
    void OnStart() override { SetMaxIndex(); }

private:
    Ref<TextInWorld> textLevelMax, textEnemiesMax, textBossMax;
};

}  // namespace game
