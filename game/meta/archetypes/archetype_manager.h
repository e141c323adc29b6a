// Whom to begin a career as: a card for each worker, and beside them what the one that a player looks at brings along.
// One player chooses with the selection of the screen, two each with a cursor of their own.
#pragma once

#include <map>

#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/meta/archetypes/starting_moves.h"

namespace game {

class ArchetypeCard;
class ArchetypeScreenTransition;
class EffectSoundBank;

class ArchetypeManager : public SingletonBehaviour<ArchetypeManager> {
    DESIGNED(ArchetypeManager, _transition, emptyArchetypeCard, emptyMoveCard, movesParent, architypesParent,
             secretArchitypesParent, playerCursorPrefab, archetypeName, archetypeDescription, _passiveHeading,
             _passiveDescription, _passiveIcon, _takeButton, _appearSound, _secretArchitype)
    OPERATIONS(ArchetypeManager, TakeOffered)
public:
    std::vector<Ref<Label>> archetypeName, archetypeDescription;  // of each player, as all lists here

    void AddArchitypeMoves(int playerInt) { _architypeMoves[playerInt]; }
    void UpdateMoves(const OfficeArchitype& selectedArchitype, int playerNumber);
    void Describe(int playerNumber, const std::string& name, const std::string& description) const;
    void Offer(ArchetypeCard* card);  // to fingers: a button says how he is taken; null hides it
    void TakeOffered();
    void LoadNextScene();  // everybody has chosen

    void OnStart() override;

private:
    ArchetypeCard& AddCard(const Ref<OfficeArchitype>& archetype, int number, std::string prefix, SceneObject& parent);
    void AddCards();
    void GiveCursors(int players);
    void SelectForOne() const;

    Ref<ArchetypeScreenTransition> _transition;
    std::map<int, std::vector<Ref<ui::Image>>> _architypeMoves;  // as they are shown now
    Ref<Template> emptyArchetypeCard, emptyMoveCard;
    std::vector<Ref<SceneObject>> movesParent;
    Ref<SceneObject> architypesParent, secretArchitypesParent;
    Ref<Template> playerCursorPrefab;
    std::vector<Ref<Label>> _passiveHeading, _passiveDescription;
    std::vector<Ref<ui::Image>> _passiveIcon;
    Ref<SceneObject> _takeButton;
    Ref<ArchetypeCard> _offered;
    Ref<ArchetypeCard> _firstArchetypeCard;
    Ref<EffectSoundBank> _appearSound;
    std::vector<Ref<ArchetypeCard>> _cardObjects;
    bool _hasExited = false;
    Ref<OfficeArchitype> _secretArchitype;  // there once the training is done
};

}  // namespace game
