// A card of the promotion screen: a move to learn, or something special.
#pragma once

#include "engine/core/asset.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/moves/character_movement_state.h"
#include "game/names.h"
#include "game/progression/pick.h"

namespace game {

class UpgradeCard : public Pick {
    DESIGNED(UpgradeCard, upgradeCardTypes, moveSet, iconPlaceHolder, cardName, _line, passiveIcon, _clickSound,
             _moveUIPlacementScript)
public:
    enum class UpgradeCardTypes { Move, FullHealth, Purge, Swap, ExtraXP, ExtraRerolls };

    UpgradeCardTypes upgradeCardTypes = UpgradeCardTypes::Move;
    Ref<CharacterMovementState> moveSet;  // of a move card

    void Setup();
    void OnSelect(int playerNumber) override;
    UpgradeScreenStates LeadsTo() const override;

    void OnStart() override { ReactAfter(0.5f); }

protected:
    void Take(int playerNumber, bool isOnePlayer) override;

private:
    // For below the cards. A move's line stands on its card already.
    std::string Explanation() const { return upgradeCardTypes == UpgradeCardTypes::Move && _line ? "" : _description; }
    bool IsLearnable() const { return moveSet && !moveSet->isDummyUpgrade; }
    void Learn(int playerNumber, bool isOnePlayer);
    void TakeSpecial(int playerNumber, bool isOnePlayer);

    Ref<ui::Image> iconPlaceHolder;
    Ref<Label> cardName, _line;
    Ref<Picture> passiveIcon;
    Ref<EffectSoundBank> _clickSound;
    Ref<Template> _moveUIPlacementScript;
    std::string _description;
};
ENUM_NAMES(UpgradeCard::UpgradeCardTypes, Move, FullHealth, Purge, Swap, ExtraXP, ExtraRerolls)

}  // namespace game
