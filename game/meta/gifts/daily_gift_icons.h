// Pictures of the gifts that are no hero. There is one asset of this kind, named like the class.
#pragma once

#include "engine/core/asset.h"
#include "game/save/meta_records.h"

namespace game {

class DailyGiftIcons : public engine::Asset {
    DESIGNED(DailyGiftIcons, coinSmall, coinMedium, coinLarge, hammer, unstoppable, coopTicket)
public:
    engine::Ref<engine::Picture> coinSmall, coinMedium, coinLarge, hammer, unstoppable, coopTicket;

    engine::Ref<engine::Picture> For(TypeReward type, int value) const {
        switch (type) {
            case TypeReward::Coin:
                return value < 800 ? coinSmall : value < 1500 ? coinMedium : coinLarge;
            case TypeReward::Hammer:
                return hammer;
            case TypeReward::Unstoppable:
                return unstoppable;
            case TypeReward::CoopTicket:
                return coopTicket;
            case TypeReward::Skin:
                break;
        }
        return nullptr;
    }
};

}  // namespace game
