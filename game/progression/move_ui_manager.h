// The bar of move cards of each player, and the choice with which a run begins: fight with these moves, or roll for
// others.
//
//   move_ui_manager.cpp       the cards, and where the bars are
//   move_ui_manager_roll.cpp  fight or roll
#pragma once

#include <functional>
#include <map>

#include "engine/core/asset.h"
#include "engine/render/material.h"
#include "engine/ui/button.h"
#include "game/audio/sound_handle.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/progression/move_list_object.h"

namespace game {

class EffectSoundBank;
class IndividualPlayerUIController;
class MoveUI;
class MoveUIPlacement;

class MoveUIManager : public SingletonBehaviour<MoveUIManager> {
    DESIGNED(MoveUIManager, numberOfPlayers, moveListParentTransform, _moveSetCardPrefab, selectedMaterial,
             _moveUpSound, _reelSpinSound, _reelStopSound, _fightSound, upgradePlayerCursorPrefab,
             mutatePlayerCursorPrefab, chooseUI, btFight, btRoll, btRollADS, btSetting)
    OPERATIONS(MoveUIManager, Fight, RandomSkill, RandomSkillADS)
public:
    int numberOfPlayers = 1;
    Ref<SceneObject> btSetting;                             // hidden while the world waits for a choice
    std::vector<Ref<SceneObject>> moveListParentTransform;  // a bar for each player
    Ref<Material> selectedMaterial;
    std::map<int, std::vector<Ref<MoveUI>>> moveUIListDictionary;
    Ref<Template> upgradePlayerCursorPrefab, mutatePlayerCursorPrefab;
    std::vector<Ref<IndividualPlayerUIController>> individualPlayerUIControllers;  // of two or more players

    // ---- the cards
    void AddMoveUIDictionary(int playerInt) { moveUIListDictionary[playerInt]; }
    void AddMovesLists(const std::vector<Ref<MoveListObject>>& moveLists, int playerInt);
    void AddMoveToMoveListUI(MoveListObject& moveList, int index, int playerIndex);
    void ResetMoveListUI();
    void ResetMoveListUINew();  // the bars stay where they are
    void ResetSinglePlayersMoveListUI(int playerNumber);
    SceneObject* Bar(int playerNumber) const;  // none in a design without one
    MoveUI* Card(int playerNumber, int index) const;

    // ---- where the bars are
    void MoveDown(int playerNumber);
    void MoveUp(int yPos, bool scale);
    void MoveUpNew(int yPos, std::function<void()> a);  // called once a bar
    void MoveUpForPlacement(float yPos, int playerInt, MoveUIPlacement& moveUIPlacement);
    void HidePlayerMoveUI(int playerIndex);
    void ShowPlayerMoveUI(int playerIndex);
    void SetWidth(float width);

    void RemoveX();
    void IsMoveSelectable();
    void SwitchOffMoves();

    // ---- several players at one device, each with a cursor of his own
    void SetUpCursors();
    void Focus(int player, const Ref<Template>& cursor, const SceneObject* control, SceneObject* container = nullptr);
    void FocusAll(const SceneObject* control, bool isNewDeal);  // of the cards; else only who has not taken one
    // One has taken this: the others go on to what is left.
    void LeaveTo(const SceneObject* control, const SceneObject& taken, int player);
    bool TakeFocus(int player);  // he has fallen; false when he was not choosing
    bool IsAnybodyChoosing() const;
    void KeysBeginAtChooser();  // while one removes a move or swaps two

    // ---- fight or roll
    bool IsChoiceDue() const;
    void ChooseSkill();
    void ShowFightOrRoll();
    void RandomSkill();
    void RandomSkillADS();
    void Fight();
    void DissableBt(bool b);
    void ReelHasStopped();

    void OnStart() override;
    void OnFrame() override;

private:
    struct BarLayout {
        float cell, spacing, picture;
        float pictureScale;  // a larger card shows its move larger
        bool isRaised;
    };
    struct Rows {
        int count, columns;
        float fit;  // how much smaller than usual their cards are
    };
    Rows FindRows(SceneObject& bar, const BarLayout& layout) const;
    void Arrange(int player, const BarLayout& layout, float height, std::function<void()> arrived = {});
    void Raise(const BarLayout& layout, float height, const std::function<void()>& arrived);
    bool IsRolling();
    template <class Call>
    void ForAllCards(Call call) const;

    std::vector<Ref<MoveListObject>> _moveLists() const;
    std::map<int, std::function<void()>> _arrangements;  // of each player's bar, as it is now
    Vec2Int _screen{0, 0};
    bool _hasTurned = false;  // in the frame before
    Ref<Template> _moveSetCardPrefab;
    Ref<EffectSoundBank> _moveUpSound;
    Ref<EffectSoundBank> _reelSpinSound, _reelStopSound, _fightSound;
    SoundHandle<> _spinning;  // for as long as a reel turns
    Ref<SceneObject> chooseUI;
    Ref<Button> btFight, btRoll, btRollADS;
};

}  // namespace game
