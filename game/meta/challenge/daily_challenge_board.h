// The notice board by the office's entrance: today's challenge, how far the player is, and the pay for each star. A tap
// opens a larger copy of it over the screen; a tap on that one makes it joke.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class DailyChallengeBoard : public Component, public IClickHandler {
    DESIGNED(DailyChallengeBoard, icon, textTimer, textTitle, textGoal, textProgress, textStreak, barFill, stars,
             starLabels, starOn, starOff, btClaim, textClaim, rewardPreview, textRewardCaption, rewardIcon, textReward,
             allDone, coinSprite, hammerSprite, closeSprite, popupScale, popupPosY)
public:
    void Claim();
    void OpenPopup();
    static void ClosePopup();
    void ShowQuote();
    void MarkDirty() { _dirty = true; }

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnClick(const PointerEvent&) override;

private:
    static constexpr float TapSlop = 20;  // pixels that a tap may move

    void Refresh();
    void ShowStars(int reached, int claimed);
    void ShowReward(int reached, int claimed);
    void Pulse();
    Vec2 ClaimPoint() const;  // on the screen
    void FlyReward(int tier, Vec2 point) const;
    void ForwardBlockedTap();
    static bool IsPassiveBlocker(const FlatGraphic& graphic);
    static SceneObject& NewRect(const std::string& name, SceneObject& parent);
    static void Stretch(SceneObject& rect) { RectTransform::Of(rect).Stretch(); }

    Ref<ui::Image> icon;
    Ref<Label> textTimer, textTitle, textGoal, textProgress, textStreak;
    Ref<ui::Image> barFill;
    std::vector<Ref<ui::Image>> stars;  // along the bar, where their targets are
    std::vector<Ref<Label>> starLabels;
    Colour starOn{1, 0.82f, 0.1f, 1}, starOff{0.32f, 0.34f, 0.48f, 1};
    Ref<Button> btClaim;
    Ref<Label> textClaim;
    Ref<SceneObject> rewardPreview;  // in the button's place while there is nothing to claim
    Ref<Label> textRewardCaption;
    Ref<ui::Image> rewardIcon;
    Ref<Label> textReward;
    Ref<SceneObject> allDone;
    Ref<Picture> coinSprite, hammerSprite, closeSprite;
    float popupScale = 1.4f;
    float popupPosY = 5;  // from the middle of the screen

    double _nextTick = 0, _quoteUntil = 0;  // of unscaled time; 0: no quote is shown
    bool _dirty = true;
    bool _isPopup = false;  // the copy
    Vec2 _downPos{0, 0};
    Ref<RectTransform> _effectLayer;  // of the copy: coins fly over it
    inline static Ref<SceneObject> _popup;
};

}  // namespace game
