// Hides the combo while there is none: one hit is no row.
#pragma once

#include "engine/ui/fade_group.h"
#include "game/names.h"

namespace game {

class ShownInCombo : public Component {
    DESIGNED(ShownInCombo, playerNumber, least)
public:
    static constexpr int CallOrder = 10;  // after the counter: both change in the same frame

    void OnStart() override { _all = GetComponent<FadeGroup>(); }
    void OnFrame() override;

private:
    int playerNumber = 0;
    int least = 2;  // hits
    Ref<FadeGroup> _all;
};

}  // namespace game
