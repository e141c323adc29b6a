#pragma once

#include "game/names.h"

namespace game {

enum class FactionType { Neutral, Enemy, Hero, None, Skin };
ENUM_NAMES(FactionType, Neutral, Enemy, Hero, None, Skin)

// Whether the first fights the second. Enemies fight everybody else; figures without a side fight nobody.
inline bool IsHostile(FactionType faction, FactionType to) {
    if (faction == to || faction == FactionType::None || faction == FactionType::Skin) return false;
    return faction == FactionType::Enemy || (to != FactionType::Neutral && to != FactionType::Hero);
}

}  // namespace game
