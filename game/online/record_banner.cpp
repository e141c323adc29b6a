/*
 * Plays the record banner as a chain of routines: Run fills in the texts and then awaits FlyIn,
 * Count, Hold and Out. A single instance is copied from a template on first use and kept across
 * scenes. Show and MakeWay each stop what is running before they start their own routine, and that
 * same handle tells whether the banner is shown. The position depends on the height and scale, so
 * Run sets both before it calls Place.
 */
#include "game/online/record_banner.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/window/screen.h"
#include "game/audio/play_sound_on_start.h"
#include "game/maths/easing.h"
#include "game/online/ads_toast.h"
#include "game/progression/experience.h"

namespace game {

void RecordBanner::Show(int fromLabel, int toLabel, bool weeklyOnly, const WeeklyLeaderboard::RecordLine* line) {
    if (!_instance) {
        const Template* const made = Assets::Find<Template>("RecordBanner");
        // Without the template, or while the program quits, the call does nothing.
        if (!made || World::IsQuitting()) return;
        SceneObject& copy = made->Copy();
        copy.SurviveSceneSwitch();
        _instance = copy.GetComponent<RecordBanner>();
    }
    if (!_instance) return;
    _instance->StopRoutines();  // also the part that it was in
    // The line is copied into the routine, which runs on long after the caller's pointer may have
    // ended.
    _instance->_routine = _instance->StartRoutine(
        _instance->Run(fromLabel, toLabel, weeklyOnly, line ? std::optional(*line) : std::nullopt));
    if (auto* const fanfare = _instance->GetComponent<PlaySoundOnStart>()) fanfare->PlaySound();
}

void RecordBanner::MakeWay() {
    if (!IsShown()) return;
    _instance->StopRoutines();  // also the part that it was in
    _instance->_routine = _instance->StartRoutine(_instance->Out());
}

// ---- its words

std::string RecordBanner::FloorText(bool weekly, int value) {
    if (!weekly) return "FLOOR " + std::to_string(value);
    return std::to_string(value) + " / " + std::to_string(WeeklyLeaderboard::MaxWeeklyFloors) + " FLOORS";
}

std::string RecordBanner::BuildLine(const RecordLine& line) {
    using Kind = WeeklyLeaderboard::LineKind;
    const std::string rank = "<color=#FFD23F>" + WeeklyLeaderboard::FormatRank(line.rank) + "</color>";
    // Starts at 100 because Hold counts it down to the real percentage.
    if (line.kind == Kind::Percent) return PercentText(100, Gold);
    if (line.kind == Kind::Rank) return "You're " + rank + " this week!";
    if (line.kind == Kind::Passed && line.passed)
        return "You just passed <color=#7FE3FF>" + WeeklyLeaderboard::LabelName(line.passed->name) + "</color>!" +
               (line.rankExact ? " Now " + rank + " this week" : "");
    // Also reached by a Passed line that names nobody.
    return "Amazing climb!";
}

std::string RecordBanner::PercentText(int value, Colour colour) {
    const std::string hex = ToHex(colour).substr(0, 6);  // without its cover
    return "Amazing! You're in the top <size=150%><color=#" + hex + ">" + std::to_string(value) +
           "%</color></size> of climbers this week!";
}

Colour RecordBanner::PercentColor(float t) {
    // Each third of the cycle blends two colours, and a round takes 3 / 1.6, or 1.875 seconds. At
    // t = 1 the way is 1.6, so the colour is 0.6 of the way from Orange to Pink.
    const float way = std::fmod(1.6f * t, 3.0f);
    if (way < 1) return Lerp(Gold, Orange, way);
    return way < 2 ? Lerp(Orange, Pink, way - 1) : Lerp(Pink, Gold, way - 2);
}

// ---- its place

void RecordBanner::Layout(bool hasLine) {
    // The texts hang at fixed distances below the top edge, which is half the height above the
    // middle. Without a line the height is 210 and the title sits at 50; with one it is 274 and
    // the title sits at 82.
    _height = BaseHeight + (hasLine ? Line1Height : 0);
    _root->SetSize({BannerWidth, _height});
    _title->GetRect().SetAnchoredPosition({0, _height / 2 - 55});
    _floor->GetRect().SetAnchoredPosition({0, _height / 2 - 137});
    _line1->GetRect().SetAnchoredPosition({0, _height / 2 - 228});
    _line1->Owner().SetActive(hasLine);
}

// In pixels, of the lowest among the bars over the fight that something so wide in the middle would cover.
static float FootOfBars(const SceneObject& display, float width) {
    const Vec2 screen(Screen::Size());
    // The top of the screen is the answer when no bar is in the way.
    float foot = screen.y;
    for (const SceneObject* const bar : display.Children()) {
        if (!bar->IsActiveInHierarchy() || !bar->GetComponent<ui::Image>()) continue;
        const auto corners = bar->GetComponent<RectTransform>()->WorldCorners();  // of an overlay: the screen's pixels
        // Two spans overlap when each begins before the other ends. On a screen 1000 wide, a
        // banner of 400 covers 300 to 700, so a bar from 650 to 900 is in its way.
        const bool isInItsWay = corners[0].x < (screen.x + width) / 2 && corners[2].x > (screen.x - width) / 2;
        if (isInItsWay && corners[0].y > screen.y / 2) foot = std::min(foot, corners[0].y);
    }
    return foot;
}

// Works in screen pixels and divides by the canvas scale only at the end, so every canvas length
// is multiplied by it first.
Vec2 RecordBanner::ComputePosition() const {
    const Vec2 screen(Screen::Size());
    const float scale = GetComponent<ui::Canvas>()->ScaleFactor();
    const float gap = GapToLevelBar * scale, half = _bannerScale * _height * 0.5f * scale;
    float y = 0.7f * screen.y;
    const Experience* const experience = Experience::Find();
    const ui::Image* const bar = experience ? experience->XpBarBack() : nullptr;
    if (bar && bar->Owner().IsActiveInHierarchy()) {
        const auto corners = bar->GetRect().WorldCorners();
        const float bottom = corners[0].y, top = corners[1].y;
        const float width = _bannerScale * BannerWidth * scale;
        // With the level bar in the upper half the banner goes below the lowest bar there: a foot
        // at 1700, a gap of 24 and a half height of 137 give 1539. With the bar in the lower half
        // it keeps its usual height unless it has to rise to clear the bar.
        y = (bottom + top) / 2 > screen.y / 2 ? FootOfBars(*bar->Owner().Parent(), width) - gap - half
                                              : std::max(y, top + gap + half);
    }
    y = Clamp(y, 0.45f * screen.y, screen.y - AdsToast::CoveredHeight() - gap - half);  // a milestone has its notice
    return Vec2(screen.x / 2, y) / scale;
}

void RecordBanner::Place() {
    _screen = Screen::Size();
    _root->SetAnchoredPosition(ComputePosition());
}

void RecordBanner::OnAfterFrame() {
    if (IsShown() && _screen != Screen::Size()) Place();  // a phone was turned
}

// ---- its show, in real time

static float OutCubic(float t) {
    return Easing::Functions::CubicOut(Clamp01(t));
}
// Goes from 0 to 1 but overshoots to about 1.15 a little after halfway, which makes the texts
// spring into place.
static float OutBack(float t) {
    const float left = Clamp01(t) - 1;
    return 1 + 3.2f * left * left * left + 2.2f * left * left;
}
static void SetScale(const Ref<Label>& label, float scale) {
    label->Owner().SetLocalScale(Vec3(scale));
}

Routine RecordBanner::Run(int fromLabel, int toLabel, bool weeklyOnly, std::optional<RecordLine> line) {
    Layout(line.has_value());
    _bannerScale = weeklyOnly ? WeeklyScale : 1;
    _root->Owner().SetLocalScale(Vec3(_bannerScale));
    _title->SetText(weeklyOnly ? "WEEKLY BOARD  +" + std::to_string(WeeklyLeaderboard::FloorsPerLevel) : "NEW RECORD!");
    _line1->SetText(line ? BuildLine(*line) : "");
    // The line stays invisible until Hold fades it in.
    _line1->SetAlpha(0);
    // An ordinary record starts counting from floor 1 at the lowest, a weekly one from 0.
    const int from = std::max(fromLabel, weeklyOnly ? 0 : 1);
    _floor->SetText(FloorText(weeklyOnly, from));
    Place();
    co_await FlyIn();
    co_await Count(from, toLabel, weeklyOnly);
    // Other kinds of line pass 0, which leaves their text as it is.
    const bool counts = line && line->kind == WeeklyLeaderboard::LineKind::Percent;
    co_await Hold(line ? HoldTimeWithLine : HoldTime, counts ? line->percent : 0);
    co_await Out();
}

Routine RecordBanner::FlyIn() {
    FadeGroup& group = *_root->GetComponent<FadeGroup>();
    for (float t = 0; t < IntroTime; t += Time::UnscaledDelta()) {
        const float share = t / IntroTime;
        // Fully opaque after a third of the time, 0.15 seconds.
        group.alpha = Clamp01(3 * share);
        _band->Owner().SetLocalScale({OutCubic(share), 1, 1});
        for (const Ref<Label>& text : {_title, _floor, _line1}) SetScale(text, OutBack(share));
        co_await NextFrame();
    }
    // The loop ends before a frame with a share of 1, so the final values are set here.
    group.alpha = 1;
    _band->Owner().SetLocalScale(One);
    for (const Ref<Label>& text : {_title, _floor, _line1}) SetScale(text, 1);
}

Routine RecordBanner::Count(int fromLabel, int toLabel, bool weeklyOnly) {
    int shown = fromLabel;
    float scale = 1;
    for (float t = 0; t < CountTime; t += Time::UnscaledDelta()) {
        // Fast at first, then slower: from 3 to 8, halfway through the time gives 0.875 of 5, or
        // 4.375, and so already shows 7.
        const float way = static_cast<float>(toLabel - fromLabel) * OutCubic(t / CountTime);
        const int value = fromLabel + RoundToInt(way);
        if (value != shown) {
            shown = value;
            _floor->SetText(FloorText(weeklyOnly, value));
            // Each new number makes the text jump in size; the Lerp below lets it shrink back.
            scale = 1.12f;
        }
        scale = Lerp(scale, 1, Time::UnscaledDelta() * 14);
        SetScale(_floor, scale);
        // A triangle wave: from Gold to GoldLight and back in a third of a second.
        _title->SetColour(Lerp(Gold, GoldLight, 1 - std::fabs(std::fmod(6 * t, 2.0f) - 1)));
        co_await NextFrame();
    }
    // Makes sure of the last number, whatever the final frame had rounded to.
    _floor->SetText(FloorText(weeklyOnly, toLabel));
}

Routine RecordBanner::Hold(float seconds, int percent) {
    float scale = 1;
    bool isCounting = percent > 0;
    for (float t = 0; t < seconds; t += Time::UnscaledDelta()) {
        SetScale(_floor, 1 + 0.05f * std::sin(7 * t));
        SetScale(_title, 1 + 0.03f * std::sin(7 * t + 1.5f));
        _title->SetColour(Lerp(Gold, GoldLight, Clamp01(0.5f + 0.5f * std::sin(8 * t))));
        _line1->SetAlpha(Clamp01(4 * t));
        if (percent > 0) {
            // The difference is negative, so this counts down from 100. For 12 percent, half of
            // the counting time gives 100 - 77 = 23. OutCubic clamps, so afterwards the number
            // stays at its goal.
            const float way = static_cast<float>(percent - 100) * OutCubic(t / PercentCountTime);
            _line1->SetText(PercentText(RoundToInt(100 + way), PercentColor(t)));
        }
        // The exchange lets the line jump just once, as the count ends, and not at all when
        // nothing was counted.
        if (t >= PercentCountTime && std::exchange(isCounting, false)) scale = 1.18f;
        scale = Lerp(scale, 1, Time::UnscaledDelta() * 8);
        SetScale(_line1, scale);
        co_await NextFrame();
    }
}

Routine RecordBanner::Out() {
    FadeGroup& group = *_root->GetComponent<FadeGroup>();
    // It ends 50 units higher and is not put back here; the next Run places it anew.
    const Vec2 base = _root->AnchoredPosition();
    const float from = group.alpha;  // it may have to make way as it comes or goes
    for (float t = 0; t < OutTime; t += Time::UnscaledDelta()) {
        group.alpha = from * (1 - t / OutTime);
        _root->SetAnchoredPosition(base + Vec2(0, 50 * t / OutTime));
        co_await NextFrame();
    }
    group.alpha = 0;
}

}  // namespace game
