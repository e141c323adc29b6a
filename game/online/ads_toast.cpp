/*
 * Shows one notice at a time and keeps it clear of the notch and the banner. Show makes the toast
 * on first use, sets its text and place, and starts the routine that fades it in, holds it and
 * fades it out. Whether that routine still runs is what counts as being shown. The banner's state
 * is kept in statics, so it can be told and asked without a toast.
 */
#include "game/online/ads_toast.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/services/device.h"
#include "engine/window/screen.h"

namespace game {

// Gives null when the template is not found or the world is quitting, and Show then drops the
// message. The copy starts transparent and outlives scene switches, so later notices can use it
// again.
Ref<AdsToast> AdsToast::Make() {
    const Template* const made = Assets::Find<Template>("AdsToast");
    if (!made || World::IsQuitting()) return nullptr;
    SceneObject& copy = made->Copy();
    copy.SurviveSceneSwitch();
    const Ref<AdsToast> toast = copy.GetComponent<AdsToast>();
    if (toast) toast->_fade->alpha = 0;
    return toast;
}

void AdsToast::Show(const std::string& message) {
    if (message.empty()) return;
    if (!instance) instance = Make();
    if (!instance) return;
    instance->_label->SetText(message);
    instance->ApplyTopOffset();
    instance->StopRoutines();  // also the fade that it was in, which would hide the new one
    instance->_playing = instance->StartRoutine(instance->Play());
}

// Measures from the top edge down to the panel's first corner: on a screen 1920 high, a corner at
// y 1700 gives 220.
float AdsToast::CoveredHeight() {
    if (!IsShown()) return 0;
    return static_cast<float>(Screen::Size().y) - instance->_panel->WorldCorners()[0].y;
}

void AdsToast::OnAfterFrame() {
    if (IsShown()) ApplyTopOffset();  // the screen may be turned, or the banner come
}

Routine AdsToast::Play() {
    co_await FadeTo(1, FADE_IN);
    co_await RealSeconds(HOLD);
    co_await FadeTo(0, FADE_OUT);
}

Routine AdsToast::FadeTo(float alpha, float seconds) {
    const float from = _fade->alpha;
    // Unscaled time lets the fade go on while the game's time is slowed or stopped.
    for (float elapsed = 0; elapsed < seconds; elapsed += Time::UnscaledDelta()) {
        _fade->alpha = Lerp(from, alpha, elapsed / seconds);
        co_await NextFrame();
    }
    // The loop ends before it has drawn the full value, so the target is set exactly here.
    _fade->alpha = alpha;
}

// ---- the banner

Event<>& AdsToast::BannerChanged() {
    static PerProgram<Event<>> changed;
    return changed;
}

void AdsToast::SetBannerVisible(bool visible) {
    bannerVisible = visible;
    BannerChanged().Raise();
}

void AdsToast::SetBannerHeightDp(float heightDp) {
    measuredBannerDp = heightDp;
    BannerChanged().Raise();
}

static float ShorterSide() {
    const Vec2Int screen = Screen::Size();
    return static_cast<float>(std::min(screen.x, screen.y));
}

// A dp is a phone's measure: 160 of them are an inch, and 360 about the width of a phone.
float AdsToast::PixelsPerDp() {
    // A density of 480 gives 3 pixels per dp. Where none is reported, a shorter side of 1080 gives
    // 3 as well, and the result is at least 0.5.
    const float dpi = Device::Get().DotsPerInch();
    return dpi > 1 ? dpi / 160 : std::max(0.5f, ShorterSide() / 360);
}

// Without a measured height, 50 dp is taken, or 90 from a shorter side of 600 dp on. At 3 pixels
// per dp, 50 and the margin of 10 make 180 pixels.
float AdsToast::BannerHeight() {
    const bool isTablet = ShorterSide() / PixelsPerDp() >= 600;
    const float height = measuredBannerDp > 0 ? *measuredBannerDp : isTablet ? 90.0f : 50.0f;
    constexpr float safety = 10;
    return Clamp(PixelsPerDp() * (height + safety), 0.0f, 0.25f * static_cast<float>(Screen::Size().y));
}

float AdsToast::TopInset() {
    const Rect safe = Screen::SafeArea();
    return std::max(0.0f, static_cast<float>(Screen::Size().y) - safe.YMax());
}

// Both outputs are written even when the answer is false; they are then 0.
bool AdsToast::TryGetBannerFootprint(float& halfWidthPx, float& bottomPx) {
    constexpr float halfWidthDp = 170;  // half of the banner, and a little more
    halfWidthPx = bannerVisible ? PixelsPerDp() * halfWidthDp : 0;
    bottomPx = bannerVisible ? TopInset() + BannerHeight() : 0;
    return bannerVisible;
}

void AdsToast::ApplyTopOffset() {
    const ui::Canvas* const canvas = GetComponent<ui::Canvas>();
    const float scale = canvas && canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1;
    const float reserve = bannerVisible ? BannerHeight() : 0;
    // Pixels are divided by the canvas scale, while the margin is in canvas units already. An
    // inset of 60 and a banner of 180 at scale 2 give -(240 / 2 + 24) = -144.
    _panel->SetAnchoredPosition({0, -((TopInset() + reserve) / scale + BASE_MARGIN)});
}

}  // namespace game
