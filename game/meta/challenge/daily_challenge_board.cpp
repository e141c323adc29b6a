#include "game/meta/challenge/daily_challenge_board.h"

#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/window/screen.h"
#include "game/character/layer_masks.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/widgets/confetti.h"

namespace game {

void DailyChallengeBoard::OnCreate() {
    if (btClaim) btClaim->Clicked().Add(this, [this] { Claim(); });
}

void DailyChallengeBoard::OnEnable() {
    DailyChallenge::Changed().Add(this, &DailyChallengeBoard::MarkDirty);
    _dirty = true;
}

void DailyChallengeBoard::OnStart() {
    if (DataManager::instance) DataManager::instance->SetIndexMax();
}

void DailyChallengeBoard::OnDisable() {
    DailyChallenge::Changed().Remove(this, &DailyChallengeBoard::MarkDirty);
    if (btClaim) Tween::Stop(btClaim->Owner());
}

void DailyChallengeBoard::OnDestroy() {
    if (!_isPopup && _popup) Destroy(std::exchange(_popup, nullptr).Get());
}

void DailyChallengeBoard::OnFrame() {
    if (!_isPopup) ForwardBlockedTap();
    const double now = Time::UnscaledNow();
    if (now >= _nextTick) {
        _nextTick = now + 1;
        DailyChallenge::EnsureToday();
        textTimer->SetText(DailyChallenge::FormatTimeLeft());
        if (_quoteUntil > 0 && now >= _quoteUntil) {
            _quoteUntil = 0;
            _dirty = true;
        }
    }
    if (std::exchange(_dirty, false)) Refresh();
}

// ---- what it shows

void DailyChallengeBoard::Refresh() {
    const DailyChallenge::Theme& today = DailyChallenge::Today();
    const int progress = DailyChallenge::Progress(), goal = DailyChallenge::GoalTarget();
    const int reached = DailyChallenge::Reached(), claimed = DailyChallenge::Claimed();
    textTimer->SetText(DailyChallenge::FormatTimeLeft());
    textTitle->SetText(today.title);
    const bool isJoking = _quoteUntil > 0;
    textGoal->SetText(isJoking ? today.quote : DailyChallenge::GoalText());
    textGoal->SetStyle(isJoking ? TextStyle::Italic : TextStyle::Normal);
    textProgress->SetText(std::to_string(std::min(progress, goal)) + " / " + std::to_string(goal));
    barFill->SetAmount(Clamp01(static_cast<float>(progress) / static_cast<float>(goal)));

    const DataManager* const profile = DataManager::instance.Get();
    const size_t mission = static_cast<size_t>(today.iconMission);
    if (icon && profile && mission < profile->listMissionData.size() && profile->listMissionData[mission].icon)
        icon->SetPicture(profile->listMissionData[mission].icon);

    const int streak = DailyChallenge::Streak();
    textStreak->Owner().SetActive(streak > 1);
    textStreak->SetText("STREAK " + std::to_string(streak) +
                        (streak >= DailyChallenge::StreakBonusDays ? " · +1 BONUS" : ""));
    ShowStars(reached, claimed);
    ShowReward(reached, claimed);
}

static void HangAt(RectTransform& rect, float share) {
    rect.SetAnchors({{share, rect.AnchorMin().y}, {share, rect.AnchorMax().y}});
    rect.SetAnchoredPosition({0, rect.AnchoredPosition().y});
}

void DailyChallengeBoard::ShowStars(int reached, int claimed) {
    for (int i = 0; i < DailyChallenge::TierCount; ++i) {
        const size_t index = static_cast<size_t>(i);
        const int target = DailyChallenge::Target(i);
        const float share = Clamp01(static_cast<float>(target) / static_cast<float>(DailyChallenge::GoalTarget()));
        if (index < stars.size() && stars[index]) {
            stars[index]->SetColour(i < reached ? starOn : starOff);
            stars[index]->Owner().SetLocalScale(Vec3(i < claimed ? 0.85f : 1));
            HangAt(stars[index]->GetRect(), share);
        }
        if (index < starLabels.size() && starLabels[index]) {
            starLabels[index]->SetText(i < claimed ? "DONE" : std::to_string(target));
            starLabels[index]->SetColour(i < reached ? starOn : Colour{0.75f, 0.78f, 0.9f, 1});
            HangAt(starLabels[index]->GetRect(), share);
        }
    }
}

void DailyChallengeBoard::ShowReward(int reached, int claimed) {
    const bool isAllDone = claimed >= DailyChallenge::TierCount;
    btClaim->Owner().SetActive(claimed < reached);
    allDone->SetActive(isAllDone);
    rewardPreview->SetActive(!isAllDone && claimed >= reached);
    if (claimed >= reached) {
        Tween::Stop(btClaim->Owner());
        btClaim->Owner().SetLocalScale(One);
    }
    if (isAllDone) return;
    const bool isHammer = DailyChallenge::RewardTypes[static_cast<size_t>(claimed)] == TypeReward::Hammer;
    const std::string value = std::to_string(DailyChallenge::RewardValue(claimed));
    if (claimed < reached) {
        textClaim->SetText("CLAIM  +" + value + (isHammer ? " HAMMER" : ""));
        return Pulse();
    }
    textRewardCaption->SetText("STAR " + std::to_string(claimed + 1) + " REWARD");
    rewardIcon->SetPicture(isHammer ? hammerSprite : coinSprite);
    textReward->SetText("+" + value);
}

void DailyChallengeBoard::Pulse() {
    SceneObject& button = btClaim->Owner();
    if (Tween::IsRunning(button)) return;
    button.SetLocalScale(One);
    Tween::Scale(button, 1.08f, 0.45f).Ease(EasingType::SineInOut).Yoyo().Unscaled();
}

void DailyChallengeBoard::ShowQuote() {
    _quoteUntil = Time::UnscaledNow() + 3;
    _dirty = true;
    Tween::Complete(Owner());
    Tween::PunchScale(Owner(), Owner().LocalScale() * 0.05f, 0.35f, 6, 0.6f).Unscaled();
}

// ---- pay

void DailyChallengeBoard::Claim() {
    const int tier = DailyChallenge::ClaimNext();
    if (tier < 0) return;
    const Vec2 point = ClaimPoint();
    FlyReward(tier, point);
    if (tier == DailyChallenge::TierCount - 1) {
        Confetti::HappyTime();
    } else {
        const Vec2 screen(Screen::Size());
        Confetti::Options options = Confetti::Options::Default();
        options.particleCount = 70;
        options.spread = 90;
        options.startVelocity = 32;
        options.ticks = 160;
        options.originX = point.x / screen.x;
        options.originY = 1 - point.y / screen.y;
        Confetti::Fire(options);
    }
    Tween::Stop(btClaim->Owner());
    _dirty = true;
}

Vec2 DailyChallengeBoard::ClaimPoint() const {
    const Vec3 place = btClaim->Owner().Position();
    if (_isPopup) return Vec2(place);  // an overlay's world is the screen
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    const Camera* camera = canvas ? canvas->GetCamera() : nullptr;
    if (!camera) camera = Camera::Main();
    return camera ? Vec2(camera->WorldToScreen(place)) : Vec2(Screen::Size()) / 2.0f;
}

// These come on top of those that every new coin lets fly.
void DailyChallengeBoard::FlyReward(int tier, Vec2 point) const {
    DataManager* const profile = DataManager::instance.Get();
    SceneObject* const anchor = MenuControl::instance ? MenuControl::instance->posEffectReward.Get() : nullptr;
    if (!profile || !anchor) return;
    SceneObject& target = _effectLayer ? _effectLayer->Owner() : *anchor;
    Vec3 place = Zero;
    if (const ui::Canvas* const canvas = target.GetComponentInParents<ui::Canvas>())
        if (const std::optional<Vec2> at = canvas->Outermost().FromScreen(point))
            place = target.ToLocal(canvas->Outermost().Owner().ToWorld(Vec3(*at, 0)));
    if (DailyChallenge::RewardTypes[static_cast<size_t>(tier)] == TypeReward::Hammer)
        profile->EffectHammer(target, Clamp(DailyChallenge::RewardValue(tier), 3, 8), place, 0.08f);
    else
        profile->EffectCoin(target, 6, place, 0.08f);
}

// ---- the copy over the screen

void DailyChallengeBoard::OnClick(const PointerEvent&) {
    if (_isPopup || !MenuControl::instance)
        ShowQuote();
    else
        OpenPopup();
}

SceneObject& DailyChallengeBoard::NewRect(const std::string& name, SceneObject& parent) {
    SceneObject& rect = SceneObject::Create(name, &parent);
    rect.SetLayer(Layers::UI);
    RectTransform::Of(rect);
    return rect;
}

static ui::Image& Shade(SceneObject& rect, Colour colour) {
    ui::Image& image = rect.AddComponent<ui::Image>();
    image.SetColour(colour);
    return image;
}

void DailyChallengeBoard::OpenPopup() {
    if (_popup) return;
    SceneObject& popup = SceneObject::Create("Daily Challenge Popup");
    _popup = &popup;
    popup.SetLayer(Layers::UI);
    ui::Canvas& canvas = popup.AddComponent<ui::Canvas>();
    canvas.sortingOrder = 500;
    canvas.scaling = ui::Canvas::Scaling::Match;
    canvas.match = 1;
    canvas.Fit();

    SceneObject& dim = NewRect("Dim", popup);
    Stretch(dim);
    ui::Image& shade = Shade(dim, {0, 0, 0, 0});
    Button& outside = dim.AddComponent<Button>();
    outside.SetColours({.highlightedColour = {}, .pressedColour = {}, .selectedColour = {}, .disabledColour = {}});
    outside.Clicked().Add(&outside, [] { ClosePopup(); });

    SceneObject& board = Owner().Copy(&popup);
    board.SetName("Daily Challenge Board (Popup)");
    DailyChallengeBoard& copy = *board.GetComponent<DailyChallengeBoard>();
    copy._isPopup = true;
    RectTransform& rect = RectTransform::Of(board);
    const Vec2 size = RectTransform::Of(Owner()).Size();
    rect.SetAnchors({});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSize(size);
    board.SetLocalRotation(Quat(1, 0, 0, 0));
    rect.SetAnchoredPosition({0, popupPosY});
    if (closeSprite) {
        SceneObject& close = NewRect("Button Close", board);
        RectTransform& corner = RectTransform::Of(close);
        corner.SetAnchors({{1, 1}, {1, 1}});
        corner.SetSize({96, 96});
        corner.SetAnchoredPosition({-6, -6});
        ui::Image& cross = close.AddComponent<ui::Image>();
        cross.SetPicture(closeSprite);
        cross.SetKeepsAspect(true);
        Button& button = close.AddComponent<Button>();
        button.Clicked().Add(&button, [] { ClosePopup(); });
    }
    SceneObject& layer = NewRect("Effect Layer", popup);
    Stretch(layer);
    copy._effectLayer = layer.GetComponent<RectTransform>();

    Tween::Value(shade, &ui::Image::Alpha, &ui::Image::SetAlpha, 0.72f, 0.2f).Unscaled();
    board.SetLocalScale(Vec3(0.6f * popupScale));
    Tween::Scale(board, popupScale, 0.3f).Ease(EasingType::BackOut).Unscaled();
}

void DailyChallengeBoard::ClosePopup() {
    if (!_popup) return;
    SceneObject& popup = *std::exchange(_popup, nullptr);
    for (FlatGraphic* const graphic : popup.GetComponentsInChildren<FlatGraphic>(/*includeInactive*/ true))
        graphic->takesTouches = false;
    if (SceneObject* const dim = popup.FindChild("Dim"))
        Tween::Value(*dim->GetComponent<ui::Image>(), &ui::Image::Alpha, &ui::Image::SetAlpha, 0, 0.15f).Unscaled();
    if (SceneObject* const board = popup.FindChild("Daily Challenge Board (Popup)")) {
        Tween::Stop(*board);
        Tween::Scale(*board, board->LocalScale() * 0.7f, 0.15f).Ease(EasingType::BackIn).Unscaled();
    }
    Tween::Wait(popup, 0.16f).Unscaled().OnComplete([closed = Ref(&popup)] {
        if (closed) Destroy(closed.Get());
    });
}

// ---- taps that see-through parts of the menu keep from the board

bool DailyChallengeBoard::IsPassiveBlocker(const FlatGraphic& graphic) {
    return graphic.Alpha() < 0.01f && !graphic.GetComponentInParents<IClickHandler>();
}

void DailyChallengeBoard::ForwardBlockedTap() {
    if (Input::Pointers().empty()) return;
    const Pointer& pointer = Input::Pointers().front();
    if (pointer.wasPressed) _downPos = pointer.position;
    if (!pointer.wasReleased || Distance(pointer.position, _downPos) > TapSlop) return;
    const ui::Canvas* const own = GetComponentInParents<ui::Canvas>();
    const std::vector<EventSystem::Hit> hits = EventSystem::HitsAt(pointer.position);
    if (!own || hits.empty() || hits.front().canvas == own) return;
    for (const EventSystem::Hit& hit : hits) {
        if (hit.canvas == own) {
            EventSystem::Click(hit.graphic->Owner());
            return;
        }
        if (!IsPassiveBlocker(*hit.graphic)) return;
    }
}

}  // namespace game
