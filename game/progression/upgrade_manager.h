// The promotion screen with its three cards: deals them, takes the pick, and a second one for a video.
#pragma once

#include <array>

#include "engine/core/asset.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/moves/character_movement_state.h"
#include "game/names.h"

namespace game {

class MoveUI;
class PassiveUI;
class ReRollButton;
class ReRollCard;
class UpgradeCard;

enum class UpgradeScreenStates { Normal, Purge, Swap };
ENUM_NAMES(UpgradeScreenStates, Normal, Purge, Swap)

class UpgradeManager : public SingletonBehaviour<UpgradeManager> {
    DESIGNED(UpgradeManager, overlay)
    OPERATIONS(UpgradeManager, SelectCard, DenyCard)
public:
    Ref<SceneObject> upgradeCardsParent;  // the row; what it stands in is the whole screen
    std::vector<Ref<UpgradeCard>> currentUpgradesList;
    Ref<MoveUI> swapMoves1, swapMoves2;
    UpgradeScreenStates upgradeScreenStates = UpgradeScreenStates::Normal;
    UpgradeScreenStates upgradeScreenStatesNew = UpgradeScreenStates::Normal;  // where the selected card leads
    int numberOfReRolls = 3;
    int isOK = 0;  // picks taken; 2: the second waits for its video

    // ---- cards
    void Choose3UpgradeCards(bool reRolled);
    void ReRoll();
    void AddReRolls(int amount) { numberOfReRolls += amount; }
    void RemoveUpgradeCardFromList(const Ref<CharacterMovementState>& move,
                                   std::vector<Ref<CharacterMovementState>>& pool) const;
    void RemoveUpgradeCards();

    // ---- the pick; at most one of the four is given
    void ShowButtonSelectCard(bool b, const Ref<UpgradeCard>& card, const Ref<PassiveUI>& passiveUI,
                              const Ref<ReRollCard>& reRollCard, const Ref<MoveUI>& moveUI, UpgradeScreenStates state);
    void SelectCard();
    void SelectCardLogic(bool b);
    void ClickCard(int i);
    void DenyCard();
    void ClosePromotionPopup();
    void DeSelectCard();

    // ---- what is written and shown
    void SetCardDesciption(const std::string& description, int playerInt);
    void SwitchOffCardDescription(int playerInt);
    void SetTextTitle(bool isADS);
    void SetIconADS(bool b);
    void ShowPromotionNoButton();
    void ShowReRollButton(bool b);
    ReRollButton* GetReRollButton();
    void SetPosBt1(float t);
    void SetPosBt(float x, float y);
    void LayoutButtonRow();

    // ---- removing a move, and changing the places of two
    void PurgeMove(int moveIndex);
    void SwapMoves();
    void EnterSwapPicker();
    void ShowSwapReadyButton(bool ready);
    void CancelSwap();

    // The overlay comes and goes with the wish to stop time, also in a co-op run, where time goes on.
    void FollowTimeScale(float scale) {
        if (overlay) overlay->SetActive(scale <= 0.1f);
        isOK = 0;
    }
    void HideOverlay() {
        if (overlay) overlay->SetActive(false);
    }

private:
    Ref<SceneObject> overlay;
};

}  // namespace game
