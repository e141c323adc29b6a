// The Unstoppable item on the screen of a run: for half a minute the hero is swole, and nothing harms him. A gift on
// his way up unlocks it. Who holds none may watch a video for one.
#pragma once

#include "engine/core/asset.h"
#include "engine/ui/button.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/rect_transform.h"
#include "game/moves/character_movement_state.h"
#include "game/names.h"

namespace game {

class FloorHolder;
class ItemSupportGift;
class Unit;

class ItemSupportUnstoppable : public Component {
    DESIGNED(ItemSupportUnstoppable, _duration, _scaleBonus, _unlockFloor, _freeUsesOnUnlock, _getSwoleState,
             _giftPrefab, _giftSpawnOffsetX, _title, _description, _activeIconColor, _attentionArrowDuration,
             _attentionArrowBounce, _button, _imageNum, _textNum, _adsIcon, _bgCountdown, _textCountdown, _popup,
             _popupTitle, _popupDescription, _popupOkButton, _attentionArrow)
public:
    static bool IsAvailable();  // in a run of one player
    static Unit* GetHero();     // none in a scene without one
    bool IsActive() const { return _timeLeft > 0; }

    void OnClickItem();
    bool Activate(Unit& hero);  // false: nothing was spent
    void RefreshButton();
    void SetVisible(bool isVisible);

    // ---- how it is unlocked
    void TrySpawnGift();
    void OnGiftCollected();
    void ShowPopup();
    void OnClickPopupOk();
    void ShowAttentionArrow();
    void HideAttentionArrow();

    void OnCreate() override;
    void OnFrame() override;

private:
    FloorHolder* GiftFloor(const Unit& hero) const;
    void FollowKeys();
    void WatchVideo();
    void OnVideoEnded(bool isRewarded);

    float _duration = 30;
    float _scaleBonus = 0.2f;
    int _unlockFloor = 14;  // of the first chapter; later ones have it anywhere
    int _freeUsesOnUnlock = 1;
    Ref<CharacterMovementState> _getSwoleState;
    Ref<Template> _giftPrefab;
    float _giftSpawnOffsetX = 2.5f;
    std::string _title = "UNSTOPPABLE";
    std::string _description =
        "Get swole for {0} seconds!\n- Immune to all damage\n- Can't be stunned or interrupted\n- Grow bigger and pull "
        "nearby enemies in\n- Deal x2 damage";
    Colour _activeIconColor{0.4f, 0.4f, 0.4f, 1};
    float _attentionArrowDuration = 5;  // real seconds
    float _attentionArrowBounce = 40;

    Ref<Button> _button;
    Ref<SceneObject> _imageNum;
    Ref<Label> _textNum;
    Ref<SceneObject> _adsIcon;
    Ref<ui::Image> _bgCountdown;
    Ref<Label> _textCountdown;
    Ref<SceneObject> _popup;
    Ref<Label> _popupTitle, _popupDescription;
    Ref<Button> _popupOkButton;
    Ref<RectTransform> _attentionArrow;

    Ref<FadeGroup> _canvasGroup;
    Ref<FlatGraphic> _icon;
    Vec2 _attentionArrowPosition{0, 0};  // at rest
    double _attentionArrowHideTime = 0;  // real time; 0: it is hidden
    float _timeLeft = 0;                 // of being unstoppable
    float _keyTime = 0;                  // for which its key has been held
    bool _waitingAd = false;
    bool _popupOpen = false;
    Ref<ItemSupportGift> _gift;  // in the world
    float _onUnlockFloorTime = 0;
};

}  // namespace game
