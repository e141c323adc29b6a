// A card of the shop. The first one of its kind pays for a video, as often as somebody watches one.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

enum class ShopType { MONEY = 2, HAMMER = 3 };
ENUM_NAMES(ShopType, MONEY, HAMMER)

class ShopUI : public Component {
    DESIGNED(ShopUI, type, index, _amount)
    OPERATIONS(ShopUI, WatchVideo)
public:
    void WatchVideo();

    void OnStart() override;

private:
    ShopType type = ShopType::MONEY;
    int index = 0;  // of the profile's cards of this kind; only the first one has a video
    Ref<Label> _amount;
};

}  // namespace game
