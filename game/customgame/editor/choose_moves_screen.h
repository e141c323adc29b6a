// With which moves the heroes of a player's game begin, and which are never offered to them on the way.
#pragma once

#include "game/customgame/editor/custom_game_card.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/moves/character_movement_state.h"

namespace game {

class CustomGameMoveCard final : public CustomGameCard {
    DESIGNED(CustomGameMoveCard)
public:
    CharacterMovementState& Move() const { return *_move; }
    void Setup(CharacterMovementState& move);

private:
    void Take() override;
    void ToggleExclusion() override;
    Ref<CharacterMovementState> _move;
};

class ChooseMovesScreen : public CustomGameScreen {
    DESIGNED(ChooseMovesScreen, _moveCardPrefab, _moveCardsContainer, _chosenMovesContainer, _excludeMoveSound)
public:
    using Moves = std::vector<Ref<CharacterMovementState>>;

    static Moves FindAllMoves(bool includeCombinedMoves);  // of all workers, each once
    void HandleMoveCardClicked(CustomGameMoveCard& card);  // takes one more, or gives a chosen one back
    void ToggleMoveCardExclusion(CustomGameMoveCard& card);

    void Setup(std::shared_ptr<game::CustomGameData> customGameData) override;
    SceneObject* FindFirstSelectedObject() override;

private:
    static constexpr size_t MostMoves = 8;

    CustomGameMoveCard& AddCard(CharacterMovementState& move, const Ref<SceneObject>& container) const;
    bool IsSelectable(const CustomGameMoveCard& card) const;
    void GiveBack(CustomGameMoveCard& card);

    Ref<Template> _moveCardPrefab;
    Ref<SceneObject> _moveCardsContainer, _chosenMovesContainer;
    Ref<EffectSoundBank> _excludeMoveSound;
    std::vector<Ref<CustomGameMoveCard>> _selectableMoveCards;
};

}  // namespace game
