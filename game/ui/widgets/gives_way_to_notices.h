// Fades out while a notice covers it at the top of the screen.
#pragma once

#include "engine/ui/fade_group.h"
#include "game/online/ads_toast.h"

namespace game {

class GivesWayToNotices : public Component {
    DESIGNED(GivesWayToNotices)
public:
    void OnFrame() override { GetComponent<FadeGroup>()->alpha = 1 - AdsToast::ShownShare(); }
};

}  // namespace game
