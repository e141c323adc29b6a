// A card of the move bar: what the hero plays next, with how much ammunition. On the promotion screens it can be
// chosen, and at the start of a run it is a reel that rolls for another move.
//
//   move_ui.cpp       how it looks, and being chosen
//   move_ui_reel.cpp  the reel
#pragma once

#include "engine/ui/control.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/progression/move_list_object.h"
#include "game/progression/pick.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;

// A colour at a share of the way; in data [0.3, "#FFD11A"].
struct ColourStop {
    float at = 0;
    Colour colour;
};
void ReadValue(const Data& data, ColourStop& value);

class MoveUI : public Pick, public ISelectHandler, public IKeyHandler, public IClickHandler {
    DESIGNED(MoveUI, iconPlaceHolder, ammoBar, unavailableX, moveImage, iconADS, _upgradedLabel, _swapPickLabel,
             _reelLabel, gradient, temporaryGradient, _hoverOverSound, _clickSound, _emptySound, _mutateHover,
             _mutateClick, cardBorder, _selectable, moveBackgroundUI)
public:
    int moveIndex = 0, playerNumber = 0;
    bool isUpgraded = false;  // on the open screen: does not react any more

    const Ref<MoveListObject>& MoveList() const { return _moveList; }
    void AssignMoveList(const Ref<MoveListObject>& moveList) { _moveList = moveList; }
    void UpdateCanBePerformed();
    void UpdateValues();
    void SetPictureSize(Vec2 size, float scale);
    void HideAmmoBar(bool hideBar);
    void HideX();
    void ShowADS(bool b);
    void ClearMark();  // of a card that was picked to be swapped
    void ClearPick();  // the mark, and the size

    // ---- being chosen
    void SetSelectableMove();
    void SwitchOff();
    bool HasUpgrade() const;  // that this screen still gives
    void MarkAsUpgraded();
    void DeselectCard() override;
    void OK() override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnSubmit() override;
    void OnClick(const PointerEvent&) override { HandleSwapPick(); }
    using Pick::OnClick;
    void OnSelect(int) override {}
    void OnDeselect(int) override {}

    // ---- the reel
    void SetBeginAnimationCard();
    bool isAnimation = false;
    CharacterMovementState* move() const;  // what it shows; none for a place without a reel

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

protected:
    void Take(int playerNumber, bool isOnePlayer) override;

private:
    MoveObject* Shown() const;  // none when the list has become shorter
    bool CanBeChosen() const;   // on the screen that is open
    void UpdateColors();
    void NameReel(bool on);
    void UpdateAmmoBar();
    void ShowAmmoBar(bool on);
    void ShowBorder(bool on);
    bool Upgrade(int player);
    bool IsSwapPick() const;
    void HandleSwapPick();

    void SetUpCard();
    void SetBeginAnimationCardNew(size_t shown, size_t next);
    void UpdateCardNew();
    void AnimationCard();
    void SetCardAnimation(size_t image, bool isNext);

    Ref<MoveListObject> _moveList;
    Ref<CharacterMovement> hero;
    bool hasIncreased = false;  // it is the pick
    double _pickedAt = 0;       // to be swapped
    bool _ammoBarHidden = false;

    std::vector<Ref<ui::Image>> ammoBar;  // the first shows how much is left; what it stands in is the whole bar
    Ref<SceneObject> unavailableX, iconADS, cardBorder;
    Ref<ui::Image> moveImage, _backgroundImage;
    Ref<Label> _upgradedLabel, _swapPickLabel;
    Ref<Label> _reelLabel;                                // names what the reel shows, while it can be chosen
    std::vector<ColourStop> gradient, temporaryGradient;  // of the ammunition; the second of a lent move
    Ref<EffectSoundBank> _hoverOverSound, _clickSound, _emptySound, _mutateHover, _mutateClick;
    Ref<Control> _selectable;
    std::vector<Colour> moveBackgroundUI;  // ordinary, of each player when it is next, of a lent move

    std::vector<Ref<ui::Image>> iconPlaceHolder;  // two that follow each other
    std::vector<Ref<Picture>> listIcon;
    int index = -1;       // of the icon that came last
    int random = 0;       // the icon to stop at
    int isDoneAnim = -1;  // the picture that is stopping, or has; -1: none
    float timeAnimation = 0;
    float _stepTime = 0;  // since the last step
};

}  // namespace game
