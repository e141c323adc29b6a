// Fades out while a player chooses a card: the buttons of the cards would lie over what his thumbs need in the fight.
#pragma once

#include "engine/core/time.h"
#include "engine/ui/fade_group.h"
#include "game/names.h"
#include "game/progression/pause_menu_contoller.h"

namespace game {

class GivesWayToCards : public Component {
    DESIGNED(GivesWayToCards)
public:
    void OnFrame() override {
        constexpr float seconds = 0.2f;
        float& alpha = GetComponent<FadeGroup>()->alpha;
        const float way = PauseMenuContoller::IsOpen() ? -1.0f : 1.0f;
        alpha = Clamp01(alpha + way * Time::UnscaledDelta() / seconds);
    }
};

}  // namespace game
