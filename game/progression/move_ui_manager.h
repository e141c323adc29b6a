// The bar of move cards of each player, and the choice with which a run begins: fight with these moves, or roll for
// others.
#pragma once

#include <functional>
#include <map>

#include "engine/core/asset.h"
#include "engine/render/material.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/progression/move_list_object.h"

namespace game {

class IndividualPlayerUIController;
class MoveUI;
class MoveUIPlacement;

class MoveUIManager : public SingletonBehaviour<MoveUIManager> {
    DESIGNED(MoveUIManager, btSetting)
    OPERATIONS(MoveUIManager, Fight, RandomSkill, RandomSkillADS)
public:
    int numberOfPlayers = 1;
    Ref<SceneObject> btSetting;  // hidden while the world waits for a choice
    std::vector<Ref<SceneObject>> moveListParentTransform;  // a bar for each player
    Ref<Material> selectedMaterial;
    std::map<int, std::vector<Ref<MoveUI>>> moveUIListDictionary;
    Ref<Template> upgradePlayerCursorPrefab, mutatePlayerCursorPrefab;
    std::vector<Ref<IndividualPlayerUIController>> individualPlayerUIControllers;  // of two or more players

    // ---- the cards
    void AddMoveUIDictionary(int playerInt) { moveUIListDictionary[playerInt]; }
    void AddMovesLists(const std::vector<Ref<MoveListObject>>&, int /*playerInt*/) {}
    void AddMoveToMoveListUI(MoveListObject&, int /*index*/, int /*playerIndex*/) {}
    void ResetMoveListUI() {}
    void ResetMoveListUINew() {}  // the bars stay where they are
    void ResetSinglePlayersMoveListUI(int /*playerNumber*/) {}

    // ---- where the bars are
    void MoveDown(int /*playerNumber*/) {}
    void MoveUp(int /*yPos*/, bool /*scale*/) {}
    void MoveUpNew(int /*yPos*/, std::function<void()> /*a*/) {}  // called once a bar
    void MoveUpForPlacement(float /*yPos*/, int /*playerInt*/, MoveUIPlacement&) {}
    void HidePlayerMoveUI(int /*playerIndex*/) {}
    void ShowPlayerMoveUI(int /*playerIndex*/) {}

    void RemoveX() {}
    void IsMoveSelectable() {}
    void SwitchOffMoves() {}

    // ---- fight or roll
    void ChooseSkill() {}
    void ShowFightOrRoll() {}
    void RandomSkill() {}
    void RandomSkillADS() {}
    void Fight() {}
    void DissableBt(bool) {}
};

}  // namespace game
