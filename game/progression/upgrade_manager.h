// The promotion screen with its three cards: deals them, takes the pick, and a second one for a video.
//
//   upgrade_manager.cpp        the pick, removing a move, changing the places of two
//   upgrade_manager_deal.cpp   which cards are dealt
//   upgrade_manager_view.cpp   titles, descriptions, and the row of buttons
#pragma once

#include <array>

#include "engine/core/asset.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/pick.h"

namespace game {

class MoveUI;
class ReRollButton;
class UpgradeCard;

class UpgradeManager : public SingletonBehaviour<UpgradeManager> {
    DESIGNED(UpgradeManager, upgradeCardPrefab, upgradeCardsParent, _passiveCards, purgeText, swapText, _placeText,
             cardDescription, _dummyUpgrade, _overlay, textTitle, iconADS, buttonSelectCard, buttonDenyCard,
             _buttonSelectAdsIcon, reRollButton, _habitButton, _moveButton, noAndRerollSizeRatio,
             promotionButtonSpacing)
    OPERATIONS(UpgradeManager, SelectCard, DenyCard, SwitchHabits)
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
    void SwitchHabits();  // three passives in place of the cards, and back
    const SceneObject* WayBackFromHabits() const { return _moveButton.Get(); }
    void AddReRolls(int amount) { numberOfReRolls += amount; }
    void RemoveUpgradeCardFromList(const Ref<CharacterMovementState>& move,
                                   std::vector<Ref<CharacterMovementState>>& pool) const;
    void RemoveUpgradeCards();

    // ---- the pick
    void ShowButtonSelectCard(bool b, const Ref<Pick>& pick);  // false: this one cannot be taken, or there is none
    void HideSelectButton() { ShowButtonSelectCard(false, nullptr); }
    void SelectCard();
    void SelectCardLogic(bool b);
    void ClickCard(int i);
    void DenyCard();
    void ClosePromotionPopup();
    void DeSelectCard();
    void KeysBeginAt(SceneObject& first);  // on a screen that has come in the middle of a fight
    void FocusSelectButton();              // for who plays with keys
    void EndScreen();                      // whatever was open

    // ---- what is written and shown
    void ShowScreen(bool on);
    void SetCardDesciption(const std::string& description, int playerInt);
    void SwitchOffCardDescription(int playerInt);
    void SetTextTitle(bool isADS);
    void SetIconADS(bool b);
    void ShowPromotionNoButton();
    void ShowReRollButton(bool b);
    ReRollButton* GetReRollButton();
    void SetPosBt1(float t) { SetPosBt(0, t); }
    void SetPosBt(float x, float y);
    void LayoutButtonRow();
    // The overlay comes and goes with the wish to stop time, also in a co-op run, where time goes on.
    void FollowTimeScale(float scale);
    void ShowOverlay(bool on) {
        if (_overlay) _overlay->SetActive(on);
    }

    // Cards, or moves of the bar, which a present may have opened as well.
    static bool IsChoosing();

    // ---- removing a move, and changing the places of two
    int chooser = 0;  // the player whose moves they are
    void OpenSubScreen(UpgradeScreenStates state, bool isOnePlayer, int player = 0);
    bool CanSpare(int moveIndex) const;
    void PurgeMove(int moveIndex);
    void SwapMoves();
    void EnterSwapPicker();
    void ShowSwapReadyButton(bool ready);
    void CancelSwap();

    void OnStart() override;
    void OnFrame() override;

private:
    using Pool = std::vector<Ref<CharacterMovementState>>;

    // ---- the deal
    void FillPool();
    void LeaveOutOfPool();
    UpgradeCard& AddCard(const Template& face, const Ref<CharacterMovementState>& move);
    void AddMoveCard(bool isUpgraded);
    void AddSpecialCard(size_t index);
    void DealMixed();
    void SlideIn() const;
    std::vector<SceneObject*> CardsInRow() const;  // that can still be chosen, of every kind

    // ---- the pick
    const Ref<Pick>& Picked() const { return cardSelected[isOK > 0 ? 1 : 0]; }
    void ConfirmFirstPick();
    static const MoveUI* NextUpgrade();
    static bool HasBonus();
    void ConfirmBonusPick();
    void EndBonusPick(bool isGranted);
    void HideButtons();
    void HideButtonsButWayOut();
    void EndSubScreen();
    void SetSelectButton(const char* text, bool isForVideo);
    bool NeedsWayOut() const;
    void BeginAtCards() const;
    void ShowHabitButton(bool on) {
        if (_habitButton) _habitButton->SetActive(on && !_areHabitsShown);
        if (_moveButton) _moveButton->SetActive(on && _areHabitsShown);
    }

    void CacheDefaultButtonSizes();
    void RefreshLegacyText(SceneObject& root);

    Pool _upgradeCardOptions;  // what may be dealt; a move in it twice comes twice as often
    Ref<Template> upgradeCardPrefab;
    std::vector<Ref<Template>> _passiveCards;  // special cards; the first is for a hurt hero
    int passiveUpgradeCardChoiceRandomIndex = 0;
    int passiveUpgradeCardCount = 0;
    int _level = 0;           // when the screen opened
    bool _wasLevel2 = false;  // moves are dealt in their upgraded version
    Ref<CharacterMovementState> _dummyUpgrade;

    std::array<Ref<Pick>, 2> cardSelected;  // the first and the second pick

    Ref<SceneObject> purgeText, swapText, _placeText, _overlay, iconADS, _buttonSelectAdsIcon;
    std::vector<Ref<Label>> cardDescription;  // of each player, in a panel of its own
    std::vector<Ref<Label>> textTitle;
    Ref<Button> buttonSelectCard, buttonDenyCard;
    Ref<ReRollButton> reRollButton;
    Ref<SceneObject> _habitButton, _moveButton;
    bool _areHabitsShown = false;
    std::vector<Ref<SceneObject>> _putAway;  // the cards of the other kind

    // ---- the row of buttons
    float noAndRerollSizeRatio = 0.8f;
    float promotionButtonSpacing = 20;
    Vec2 _defaultOkSize{0, 0};
    bool _defaultButtonSizesCached = false, _wasUpright = false;
    bool _denyWasActive = false, _okWasActive = false, _rerollWasActive = false;
    Vec2 _rowAnchor{0, 0};  // seen from this object
};

}  // namespace game
