// A tip while something loads: the next one each time that it is shown, also in the next scene.
#pragma once

#include "engine/core/per_program.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class ThumbTips : public Component {
    DESIGNED(ThumbTips, text, TMProText, _tips)
public:
    Ref<Label> text, TMProText;  // one of solid letters, one flat; either may be missing

    void OnEnable() override;

private:
    inline static PerProgram<int> _tipIndex = -1;
    std::vector<std::string> _tips;
};

}  // namespace game
