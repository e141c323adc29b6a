/*
 * Draws the day's challenge and lets the player claim its stars one after another. What is shown
 * comes from DailyChallenge: its Changed event, a claim or a quote only marks the board dirty, and
 * OnFrame then redraws it through Refresh, which hands the counts on to ShowStars and ShowReward.
 * The same class runs the board in the lobby and the enlarged copy, told apart by _isPopup. Both
 * share the static _popup, so one copy at most is tracked, and it goes when the lobby's board is
 * destroyed.
 */
#include "game/meta/challenge/daily_challenge_board.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/window/screen.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/online/leaderboard/weekly_board_poster.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/widgets/confetti.h"
#include "game/ui/widgets/swelling_window.h"

namespace game {

void DailyChallengeBoard::OnCreate() {
    if (btClaim) btClaim->Clicked().Add({this, &DailyChallengeBoard::Claim});
}

// Changes made while the board was disabled went unheard, so it starts out dirty. OnDisable has to
// remove the very same listener.
void DailyChallengeBoard::OnEnable() {
    DailyChallenge::Changed().Add({this, &DailyChallengeBoard::MarkDirty});
    MarkDirty();
}

void DailyChallengeBoard::OnStart() {
    if (DataManager::Find()) DataManager::Instance()->SetIndexMax();
    // The entrance that both hang in is above the canvas.
    SceneObject* const entrance = _isPopup || !Owner().Parent() ? nullptr : Owner().Parent()->Parent();
    if (entrance) WeeklyBoardPoster::Attach(*entrance, &Owner());
}

void DailyChallengeBoard::OnDisable() {
    DailyChallenge::Changed().Remove({this, &DailyChallengeBoard::MarkDirty});
    StopPulse();
}

// The copy must not destroy itself through the shared _popup, so only the lobby's board does this.
void DailyChallengeBoard::OnDestroy() {
    if (_isPopup || !_popup) return;
    Destroy(_popup.Get());
    _popup = nullptr;
}

void DailyChallengeBoard::OnFrame() {
    if (!_isPopup) _blockedTaps.Forward(Owner());
    const double now = Time::UnscaledNow();
    // The clock text and the check for a new day need one pass a second, not one a frame.
    // _nextTick starts at 0, so the first frame already makes one.
    if (now >= _nextTick) {
        _nextTick = now + 1;
        DailyChallenge::EnsureToday();
        if (textTimer) textTimer->SetText(DailyChallenge::FormatTimeLeft());
        // The quote's end is looked for only on these ticks, so it can stay up to about a second
        // longer than its three. Tapped at 10.4 with ticks on the full second, it goes at 14, not
        // at 13.4.
        if (_quoteUntil > 0 && now >= _quoteUntil) {
            _quoteUntil = 0;
            MarkDirty();
        }
    }
    // However many changes came in, there is one redraw a frame. The flag is cleared first, so a
    // change reported during Refresh is drawn in the next frame and not lost.
    if (std::exchange(_dirty, false)) Refresh();
}

// ---- what it shows

static void SetText(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}
static void Show(const Ref<SceneObject>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}

// Reads everything anew and keeps nothing from the last call, so it may run at any time, as
// OpenPopup does before the copy's first frame.
void DailyChallengeBoard::Refresh() {
    const DailyChallenge::Theme& today = DailyChallenge::Today();
    const int progress = DailyChallenge::Progress(), goal = DailyChallenge::GoalTarget();
    const int reached = DailyChallenge::Reached(), claimed = DailyChallenge::Claimed();
    SetText(textTimer, DailyChallenge::FormatTimeLeft());
    SetText(textTitle, today.title);
    if (textGoal) {
        const bool isQuoting = _quoteUntil > 0;
        textGoal->SetText(isQuoting ? today.quote : DailyChallenge::GoalText());
        textGoal->SetStyle(isQuoting ? TextStyle::Italic : TextStyle::Normal);
    }
    // Progress can run past the goal, and the text stops at it: 70 of 60 reads "60 / 60".
    SetText(textProgress, std::to_string(std::min(progress, goal)) + " / " + std::to_string(goal));
    // Both are cast before the division, because whole numbers would leave the bar empty until the
    // goal is met. 45 of 60 fills 0.75.
    if (barFill) barFill->SetAmount(Clamp(static_cast<float>(progress) / static_cast<float>(goal), 0.0f, 1.0f));
    const DataManager* const profile = DataManager::Find();
    const size_t mission = static_cast<size_t>(today.iconMission);
    // A negative mission turns into a huge size_t above, so this one comparison keeps out both
    // ends of the range.
    if (icon && profile && mission < profile->listMissionData.size())
        icon->SetPicture(profile->listMissionData[mission].icon);
    ShowStars(reached, claimed);
    const int streak = DailyChallenge::Streak();
    if (textStreak) {
        // The streak shows from the second day on, and the bonus is named from the third.
        textStreak->Owner().SetActive(streak > 1);
        textStreak->SetText("STREAK " + std::to_string(streak) + (streak > 2 ? " · +1 BONUS" : ""));
    }
    ShowReward(reached, claimed);
}

// Stars are reached and paid in order, so two counts tell the state of each. With reached 2 and
// claimed 1, the first star is lit, shrunken and marked "DONE", the second is lit at full size
// over its target, and the third, if there is one, stays dark.
void DailyChallengeBoard::ShowStars(int reached, int claimed) {
    constexpr Colour notYet{0.75f, 0.78f, 0.9f, 1};
    for (int i = 0; i < DailyChallenge::TierCount; ++i) {
        const size_t star = static_cast<size_t>(i);
        const int target = DailyChallenge::Target(i);
        if (star < stars.size() && stars[star]) {
            RectTransform& place = stars[star]->GetRect();
            const float along = static_cast<float>(target) / static_cast<float>(DailyChallenge::GoalTarget());
            // Both anchors get the same x and the offset becomes 0, so the star keeps its spot at
            // whatever width the bar has. A target of 15 with a goal of 60 puts it at a quarter.
            // The y values stay as designed.
            place.SetAnchorMin({Clamp(along, 0.0f, 1.0f), place.AnchorMin().y});
            place.SetAnchorMax({Clamp(along, 0.0f, 1.0f), place.AnchorMax().y});
            place.SetAnchoredPosition({0, place.AnchoredPosition().y});
            stars[star]->SetColour(i < reached ? starOn : starOff);
            stars[star]->Owner().SetLocalScale(i < claimed ? One * 0.85f : One);
            if (star < starLabels.size() && starLabels[star]) {  // it stands below its star
                RectTransform& below = starLabels[star]->GetRect();
                below.SetAnchorMin({place.AnchorMin().x, below.AnchorMin().y});
                below.SetAnchorMax({place.AnchorMax().x, below.AnchorMax().y});
                below.SetAnchoredPosition({0, below.AnchoredPosition().y});
            }
        }
        // The label is written even where its star is missing; only its place depends on the star.
        if (star >= starLabels.size() || !starLabels[star]) continue;
        starLabels[star]->SetText(i < claimed ? "DONE" : std::to_string(target));
        starLabels[star]->SetColour(i < reached ? starOn : notYet);
    }
}

// Shows one of three things: the button while a reached star is unpaid, the preview while the next
// one is still to be reached, or the closing note once all are paid. As claimed counts from 0, it
// is also the index of the next star to pay.
void DailyChallengeBoard::ShowReward(int reached, int claimed) {
    const bool isLeft = claimed < DailyChallenge::TierCount, canClaim = claimed < reached;
    if (btClaim) btClaim->Owner().SetActive(canClaim);
    Show(allDone, !isLeft);
    Show(rewardPreview, isLeft && !canClaim);
    if (!canClaim) StopPulse();
    // With all stars paid, claimed equals TierCount and would index past the end of RewardTypes
    // below.
    if (!isLeft) return;
    const bool isHammer = DailyChallenge::RewardTypes[static_cast<size_t>(claimed)] == TypeReward::Hammer;
    const std::string value = std::to_string(DailyChallenge::RewardValue(claimed));
    if (canClaim) {
        SetText(textClaim, "CLAIM  +" + value + (isHammer ? " HAMMER" : ""));
        Pulse();
        return;
    }
    SetText(textRewardCaption, "STAR " + std::to_string(claimed + 1) + " REWARD");
    if (rewardIcon) rewardIcon->SetPicture(isHammer ? hammerSprite : coinSprite);
    SetText(textReward, "+" + value);
}

void DailyChallengeBoard::Pulse() {
    // Each redraw with a claim open comes through here. A running pulse is left alone, or it would
    // jump back to its start every time.
    if (!btClaim || Tween::IsRunning(btClaim->Owner())) return;
    btClaim->Owner().SetLocalScale(One);
    Tween::Scale(btClaim->Owner(), 1.08f, 0.45f).Ease(EasingType::SineInOut).Yoyo().Unscaled();
}

// A tween stopped halfway leaves the button swollen, so its scale is put back as well.
void DailyChallengeBoard::StopPulse() {
    if (!btClaim) return;
    Tween::Stop(btClaim->Owner());
    btClaim->Owner().SetLocalScale(One);
}

void DailyChallengeBoard::ShowQuote() {
    _quoteUntil = Time::UnscaledNow() + 3;
    MarkDirty();
    // A punch still under way is finished first, so that the strength below is taken from the
    // scale at rest and quick taps do not add up.
    Tween::Complete(Owner());
    Tween::PunchScale(Owner(), Owner().LocalScale() * 0.05f, 0.35f, 6, 0.6f).Unscaled();
}

// ---- a star is paid

Vec2 DailyChallengeBoard::PixelOf(const SceneObject& object) const {
    if (_isPopup) return Vec2(object.Position());  // an overlay's world is the screen
    const Camera* const camera = Camera::Main();
    return camera ? Vec2(camera->WorldToScreen(object.Position())) : Vec2(Screen::Size()) * 0.5f;
}

// A negative tier means that nothing was due, so a tap too many ends here. The last star gets the
// great feast, the others a burst at the button.
void DailyChallengeBoard::Claim() {
    const int tier = DailyChallenge::ClaimNext();
    if (tier < 0) return;
    const Vec2 pixel = btClaim ? PixelOf(btClaim->Owner()) : Vec2(Screen::Size()) * 0.5f;
    FlyReward(tier, pixel);
    if (tier == DailyChallenge::TierCount - 1)
        Confetti::HappyTime();
    else
        Confetti::Burst(pixel);
    StopPulse();
    MarkDirty();
}

void DailyChallengeBoard::FlyReward(int tier, Vec2 pixel) {
    DataManager* const profile = DataManager::Find();
    // The popup flies its rewards in a layer of its own, yet the menu's layer has to exist for it
    // too.
    if (!profile || !MenuControl::Find() || !MenuControl::Instance()->posEffectReward) return;
    const Ref<SceneObject> layer = _isPopup ? _effectLayer : MenuControl::Instance()->posEffectReward;
    if (!layer) return;
    const Vec3 place = layer->ToLocal(Vec3(pixel, 0));
    constexpr float interval = 0.08f;
    if (DailyChallenge::RewardTypes[static_cast<size_t>(tier)] == TypeReward::Hammer)
        profile->EffectHammer(layer, Clamp(DailyChallenge::RewardValue(tier), 3, 8), place, interval);
    else
        profile->EffectCoin(layer, 6, place, interval);
}

// ---- the large copy

void DailyChallengeBoard::OnClick() {
    // The large copy never opens another; without a menu the small one gives the quote too.
    _isPopup || !MenuControl::Find() ? ShowQuote() : OpenPopup();
}

void DailyChallengeBoard::OpenPopup() {
    if (_popup) return;
    _popup = Assets::Get<Template>("Daily Challenge Popup").Copy();
    auto& board = *_popup->GetComponentInChildren<DailyChallengeBoard>();
    RectTransform::Of(board.Owner()).SetAnchoredPosition({0, popupPosY});
    board.Owner().FindChild("Button Close")->GetComponent<ui::Image>()->SetPicture(closeSprite);
    // Drawn at once, so that the window does not open with the template's own texts.
    board.Refresh();
    SwellingWindow::Open(*board._dim, board.Owner(), popupScale);
}

void DailyChallengeBoard::ClosePopup() {
    // _popup is emptied before the window closes, so a second tap on close finds nothing and a new
    // copy can be opened meanwhile.
    const Ref<SceneObject> popup = std::exchange(_popup, nullptr);
    if (!popup) return;
    auto& board = *popup->GetComponentInChildren<DailyChallengeBoard>();
    SwellingWindow::Close(*popup, *board._dim, board.Owner(), 0.7f);
}

}  // namespace game
