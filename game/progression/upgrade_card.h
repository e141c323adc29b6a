// A card of the promotion screen: a move to learn, or something special.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/moves/character_movement_state.h"
#include "game/names.h"
#include "game/ui/i_multiple_player_cursor_handler.h"

namespace game {

class UpgradeCard : public Component, public IMultiplePlayerCursorHandler {
    DESIGNED(UpgradeCard)
public:
    enum class UpgradeCardTypes { Move, FullHealth, Purge, Swap, ExtraXP, ExtraRerolls };

    UpgradeCardTypes upgradeCardTypes = UpgradeCardTypes::Move;
    Ref<CharacterMovementState> moveSet;  // of a move card

    void Setup() {}
    void IsSelected() {}
    void OK() {}
    void OnClick() {}  // the only player takes it
    void OnSelect(int) override {}
    void OnDeselect(int) override {}
    void OnClick(int) override {}
};
ENUM_NAMES(UpgradeCard::UpgradeCardTypes, Move, FullHealth, Purge, Swap, ExtraXP, ExtraRerolls)

}  // namespace game
