#include "game/ui/menu/menu_aspect_fit.h"

#include "engine/core/log.h"
#include "engine/window/screen.h"
#include "game/online/ads_toast.h"

namespace game {

static constexpr float NearlyNothing = 1e-10f;  // squared

static bool Differ(Vec2 a, Vec2 b) {
    const Vec2 between = a - b;
    return Dot(between, between) >= NearlyNothing;
}

void MenuAspectFit::OnCreate() {
    _rt = &RectTransform::Of(Owner());
    _parent = _rt->Parent();
    if (Differ(_rt->AnchorMin(), {0, 0}) || Differ(_rt->AnchorMax(), {1, 1}) || Differ(_rt->Pivot(), {0.5f, 0.5f}))
        Log::Warning("[MenuAspectFit] '" + Owner().Name() +
                     "' phai la container phu kin cha (anchor 0,0 -> 1,1, pivot 0.5) thi cong thuc moi dung.");
    for (const Ref<RectTransform>& rect : keepDesignSize)
        if (rect) _kept.push_back({rect, rect->AnchoredPosition(), rect->Owner().LocalScale()});
    if (bannerDodger) _dodgerBasePosition = bannerDodger->AnchoredPosition();
}

void MenuAspectFit::OnEnable() {
    _dirty = true;
    AdsToast::BannerChanged().Add({this, &MenuAspectFit::MarkDirty});
}

void MenuAspectFit::OnDisable() {
    AdsToast::BannerChanged().Remove({this, &MenuAspectFit::MarkDirty});
}

void MenuAspectFit::OnAfterFrame() {
    if (!_parent) return;
    const Vec2 size = _parent->Size();
    if (!_dirty && !Differ(size, _lastParentSize)) return;
    _lastParentSize = size;
    _dirty = size.x < 1 || size.y < 1;  // not laid out yet
    if (!_dirty) Apply(size);
}

// Scaled up and made smaller by as much, it still covers exactly what is above it.
void MenuAspectFit::Apply(Vec2 parentSize) {
    const float scale = Clamp(parentSize.x / parentSize.y / designAspect, 1.0f, std::max(maxScale, 1.0f));
    Owner().SetLocalScale({scale, scale, 1});
    _rt->SetSizeDelta(parentSize * (1 / scale - 1));
    _rt->SetAnchoredPosition({0, 0});
    for (const Kept& kept : _kept) {
        if (!kept.rect) continue;
        kept.rect->Owner().SetLocalScale(kept.scale / scale);
        kept.rect->SetAnchoredPosition(kept.position / scale);
    }
    if (bannerDodger && dodgeBelow) DodgeBanner();
}

void MenuAspectFit::DodgeBanner() {
    bannerDodger->SetAnchoredPosition(_dodgerBasePosition);
    float halfWidth = 0, bottom = 0;
    if (!AdsToast::TryGetBannerFootprint(halfWidth, bottom) || !bannerDodger->Owner().IsActive()) return;
    if (!_canvas) _canvas = GetComponentInParents<ui::Canvas>();
    if (!_canvas) return;
    const std::array<Vec3, 4> corners = bannerDodger->WorldCorners();
    const Camera* const camera = _canvas->GetCamera();
    const auto onScreen = [&](Vec3 corner) { return camera ? Vec2(camera->WorldToScreen(corner)) : Vec2(corner); };
    const Vec2 low = onScreen(corners[0]), high = onScreen(corners[2]), screen = Vec2(Screen::Size());
    const float gap = std::max(_canvas->Outermost().ScaleFactor(), 0.01f) * bannerGap;
    const bool isUnderIt = high.x > screen.x / 2 - halfWidth && low.x < screen.x / 2 + halfWidth;
    if (!isUnderIt || high.y <= screen.y - bottom - gap) return;
    const float halves = (dodgeBelow->Size().y * dodgeBelow->Owner().LocalScale().y +
                          bannerDodger->Size().y * bannerDodger->Owner().LocalScale().y) /
                         2;
    bannerDodger->SetAnchoredPosition(dodgeBelow->AnchoredPosition() - Vec2(0, bannerGap + halves));
}

}  // namespace game
