/*
 * Copies the small card template once for each starting move, under the given parent, and returns
 * the frames so that the caller can destroy the cards later.
 */
#include "game/meta/archetypes/starting_moves.h"

namespace game {

std::vector<Ref<ui::Image>> ShowStartingMoves(const OfficeArchitype& archetype, const Template& emptyMoveCard,
                                              SceneObject& parent) {
    std::vector<Ref<ui::Image>> cards;
    for (const Ref<CharacterMovementState>& move : archetype.startingMoves) {
        SceneObject& card = emptyMoveCard.Copy(&parent);
        card.SetLocalScale(One);
        const std::vector<ui::Image*> pictures = card.GetComponentsInChildren<ui::Image>();
        // The template needs at least two images; at(1) throws otherwise, so the first needs no
        // check below.
        pictures.at(1)->SetPicture(move->iconNew());
        cards.emplace_back(pictures[0]);
    }
    return cards;
}

}  // namespace game
