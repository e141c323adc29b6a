// Which passives the heroes of a player's game begin with, and which are never offered to them on the way.
#pragma once

#include "game/customgame/editor/custom_game_card.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/save/passive_cards.h"

namespace game {

class CustomGamePassiveCard final : public CustomGameCard {
    DESIGNED(CustomGamePassiveCard, _chosenBorder)
public:
    PassiveCards& Passive() const { return *_passive; }
    SceneObject& ChosenBorder() const { return *_chosenBorder; }
    void Setup(PassiveCards& passive);
    void OnSelect() override;

private:
    void Take() override;
    void ToggleExclusion() override;
    Ref<SceneObject> _chosenBorder;
    Ref<PassiveCards> _passive;
};

class ChoosePassivesScreen : public CustomGameScreen {
    DESIGNED(ChoosePassivesScreen, _passiveCardPrefab, _passivesContainer, _passiveDescriptionText,
             _excludePassiveSound, _passives)
public:
    void HandlePassiveCardClicked(CustomGamePassiveCard& card);
    void TogglePassiveCardExclusion(CustomGamePassiveCard& card);
    void HandlePassiveCardSelected(const CustomGamePassiveCard& card);

    void Setup(std::shared_ptr<game::CustomGameData> customGameData) override;

private:
    Ref<Template> _passiveCardPrefab;
    Ref<SceneObject> _passivesContainer;
    Ref<Label> _passiveDescriptionText;
    Ref<EffectSoundBank> _excludePassiveSound;
    std::vector<Ref<PassiveCards>> _passives;  // those that can be chosen
};

}  // namespace game
