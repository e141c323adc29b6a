// Today's challenge on the notice board in the lobby: the goal, how far one is, three stars and what they pay. A tap on
// it opens a larger copy over the screen; a tap on that one tells what the office says about it.
#pragma once

#include "engine/core/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/ui/widgets/blocked_taps.h"

namespace game {

class DailyChallengeBoard : public Component {
    DESIGNED(DailyChallengeBoard, icon, textTimer, textTitle, textGoal, textProgress, textStreak, barFill, stars,
             starLabels, starOn, starOff, btClaim, textClaim, rewardPreview, textRewardCaption, rewardIcon, textReward,
             allDone, coinSprite, hammerSprite, closeSprite, popupScale, popupPosY, _isPopup, _dim, _effectLayer)
    OPERATIONS(DailyChallengeBoard, OnClick, Close)
public:
    static void ClosePopup();

    void Close() { ClosePopup(); }
    void Claim();
    void OpenPopup();
    void ShowQuote();

    void OnClick();
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void MarkDirty() { _dirty = true; }
    void Refresh();
    void ShowStars(int reached, int claimed);
    void ShowReward(int reached, int claimed);
    void Pulse();
    void StopPulse();
    Vec2 PixelOf(const SceneObject& object) const;
    void FlyReward(int tier, Vec2 pixel);

    Ref<ui::Image> icon;  // of the mission that counts the same
    Ref<Label> textTimer, textTitle, textGoal, textProgress, textStreak;
    Ref<ui::Image> barFill;
    std::vector<Ref<ui::Image>> stars;  // along the bar, each at its target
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
    float popupPosY = 5;
    bool _isPopup = false;
    Ref<SceneObject> _dim, _effectLayer;  // of the popup: what flies must lie over it

    inline static Ref<SceneObject> _popup;  // one at a time
    double _nextTick = 0, _quoteUntil = 0;  // in real time; 0: no quote
    bool _dirty = true;
    BlockedTaps _blockedTaps;
};

}  // namespace game
