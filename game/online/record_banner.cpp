#include "game/online/record_banner.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/window/screen.h"
#include "game/audio/play_sound_on_start.h"
#include "game/online/ads_toast.h"
#include "game/progression/experience.h"

namespace game {

void RecordBanner::Show(int fromLabel, int toLabel, bool weeklyOnly, const WeeklyLeaderboard::RecordLine* line) {
    if (!_instance) {
        const Template* const made = Assets::Find<Template>("RecordBanner");
        if (!made || World::IsQuitting()) return;
        SceneObject& copy = made->Copy();
        copy.SurviveSceneSwitch();
        _instance = copy.GetComponent<RecordBanner>();
    }
    if (_instance) _instance->Play(fromLabel, toLabel, weeklyOnly, line != nullptr);
}

void RecordBanner::MakeWay() {
    if (!IsShown()) return;
    _instance->_routine.Stop();
    _instance->_routine = _instance->StartRoutine(_instance->Out());
}

void RecordBanner::Play(int fromLabel, int toLabel, bool weeklyOnly, bool hasLine) {
    _routine.Stop();
    _routine = StartRoutine(Run(fromLabel, toLabel, weeklyOnly, hasLine));
    if (auto* const fanfare = GetComponent<PlaySoundOnStart>()) fanfare->PlaySound();
}

std::string RecordBanner::FloorText(bool weekly, int value) {
    if (!weekly) return "FLOOR " + std::to_string(value);
    return std::to_string(value) + " / " + std::to_string(WeeklyLeaderboard::MaxWeeklyFloors) + " FLOORS";
}

// ---- its place

void RecordBanner::Layout(bool hasLine) {
    _height = BaseHeight + (hasLine ? Line1Height : 0);
    _root->SetSize({BannerWidth, _height});
    _title->GetRect().SetAnchoredPosition({0, _height / 2 - 55});
    _floor->GetRect().SetAnchoredPosition({0, _height / 2 - 137});
    _line1->GetRect().SetAnchoredPosition({0, _height / 2 - 228});
    _line1->Owner().SetActive(hasLine);
}

Vec2 RecordBanner::ComputePosition() const {
    const Vec2 screen(Screen::Size());
    const float scale = GetComponent<ui::Canvas>()->ScaleFactor();
    const float gap = GapToLevelBar * scale, half = _bannerScale * _height * 0.5f * scale;
    float y = 0.7f * screen.y;
    const Experience* const experience = Experience::Find();
    const ui::Image* const bar = experience ? experience->XpBarBack() : nullptr;
    if (bar && bar->Owner().IsActiveInHierarchy()) {
        const auto corners = bar->GetRect().WorldCorners();  // of an overlay: the screen's pixels
        const float bottom = corners[0].y, top = corners[1].y;
        y = (bottom + top) / 2 > screen.y / 2 ? bottom - gap - half : std::max(y, top + gap + half);
    }
    y = Clamp(y, 0.45f * screen.y, screen.y - AdsToast::CoveredHeight() - gap - half);  // a milestone has its notice
    return Vec2(screen.x / 2, y) / scale;
}

// ---- its show, in real time

static float OutCubic(float t) {
    const float left = 1 - Clamp01(t);
    return 1 - left * left * left;
}
static float OutBack(float t) {
    const float left = Clamp01(t) - 1;
    return 1 + 3.2f * left * left * left + 2.2f * left * left;
}
static void SetScale(const Ref<Label>& label, float scale) {
    label->Owner().SetLocalScale(Vec3(scale));
}

Routine RecordBanner::Run(int fromLabel, int toLabel, bool weeklyOnly, bool hasLine) {
    Layout(hasLine);
    _bannerScale = weeklyOnly ? WeeklyScale : 1;
    _root->Owner().SetLocalScale(Vec3(_bannerScale));
    _title->SetText(weeklyOnly ? "WEEKLY BOARD  +" + std::to_string(WeeklyLeaderboard::FloorsPerLevel) : "NEW RECORD!");
    _line1->SetText("Amazing climb!");
    _line1->SetAlpha(0);
    const int from = std::max(fromLabel, weeklyOnly ? 0 : 1);
    _floor->SetText(FloorText(weeklyOnly, from));
    _root->SetAnchoredPosition(ComputePosition());
    co_await FlyIn();
    co_await Count(from, toLabel, weeklyOnly);
    co_await Hold(hasLine ? HoldTimeWithLine : HoldTime);
    co_await Out();
}

Routine RecordBanner::FlyIn() {
    FadeGroup& group = *_root->GetComponent<FadeGroup>();
    for (float t = 0; t < IntroTime; t += Time::UnscaledDelta()) {
        const float share = t / IntroTime;
        group.alpha = Clamp01(3 * share);
        _band->Owner().SetLocalScale({OutCubic(share), 1, 1});
        for (const Ref<Label>& text : {_title, _floor, _line1}) SetScale(text, OutBack(share));
        co_await NextFrame();
    }
    group.alpha = 1;
    _band->Owner().SetLocalScale(One);
    for (const Ref<Label>& text : {_title, _floor, _line1}) SetScale(text, 1);
}

Routine RecordBanner::Count(int fromLabel, int toLabel, bool weeklyOnly) {
    int shown = fromLabel;
    float scale = 1;
    for (float t = 0; t < CountTime; t += Time::UnscaledDelta()) {
        const float way = static_cast<float>(toLabel - fromLabel) * OutCubic(t / CountTime);
        const int value = fromLabel + RoundToInt(way);
        if (value != shown) {
            shown = value;
            _floor->SetText(FloorText(weeklyOnly, value));
            scale = 1.12f;
        }
        scale = Lerp(scale, 1, Time::UnscaledDelta() * 14);
        SetScale(_floor, scale);
        _title->SetColour(Lerp(Gold, GoldLight, 1 - std::fabs(std::fmod(6 * t, 2.0f) - 1)));
        co_await NextFrame();
    }
    _floor->SetText(FloorText(weeklyOnly, toLabel));
}

Routine RecordBanner::Hold(float seconds) {
    for (float t = 0; t < seconds; t += Time::UnscaledDelta()) {
        SetScale(_floor, 1 + 0.05f * std::sin(7 * t));
        SetScale(_title, 1 + 0.03f * std::sin(7 * t + 1.5f));
        _title->SetColour(Lerp(Gold, GoldLight, Clamp01(0.5f + 0.5f * std::sin(8 * t))));
        _line1->SetAlpha(Clamp01(4 * t));
        co_await NextFrame();
    }
}

Routine RecordBanner::Out() {
    FadeGroup& group = *_root->GetComponent<FadeGroup>();
    const Vec2 base = _root->AnchoredPosition();
    for (float t = 0; t < OutTime; t += Time::UnscaledDelta()) {
        group.alpha = 1 - t / OutTime;
        _root->SetAnchoredPosition(base + Vec2(0, 50 * t / OutTime));
        co_await NextFrame();
    }
    group.alpha = 0;
}

}  // namespace game
