/*
 * Scales the menu up on screens wider than its design and shrinks its rectangle by the same
 * factor. Every fit starts from the places and scales read at creation, so repeated fits do not
 * add up. It acts after a frame in which the parent's size has changed or the banner has reported
 * a change.
 */
#include "game/ui/menu/menu_aspect_fit.h"

#include "engine/core/log.h"
#include "engine/window/screen.h"
#include "game/online/ads_toast.h"

namespace game {

static constexpr float Same = 1e-10f;  // of squared distances

void MenuAspectFit::OnCreate() {
    _rt = RectTransform::Of(Owner());
    _parent = _rt->Parent();
    if (LengthSquared(_rt->AnchorMin()) > Same || LengthSquared(_rt->AnchorMax() - Vec2(1)) > Same ||
        LengthSquared(_rt->Pivot() - Vec2(0.5f)) > Same)
        Log::Warning("[MenuAspectFit] '" + Owner().GetName() +
                     "' phai la container phu kin cha (anchor 0,0 -> 1,1, pivot 0.5) thi cong thuc moi dung.");
    // An empty entry gets a placeholder, so that the three lists keep the same indices.
    for (const Ref<RectTransform>& kept : keepDesignSize) {
        _keepPosition.push_back(kept ? kept->AnchoredPosition() : Vec2(0));
        _keepScale.push_back(kept ? kept->Owner().LocalScale() : One);
    }
    if (bannerDodger) _dodgerBasePosition = bannerDodger->AnchoredPosition();
}

void MenuAspectFit::OnEnable() {
    _dirty = true;
    AdsToast::BannerChanged().Add(this, &MenuAspectFit::MarkDirty);
}

void MenuAspectFit::OnDisable() {
    AdsToast::BannerChanged().Remove(this, &MenuAspectFit::MarkDirty);
}

void MenuAspectFit::OnAfterFrame() {
    if (!_parent) return;
    const Vec2 parent = _parent->Size();
    if (!_dirty && LengthSquared(parent - _lastParentSize) < Same) return;
    // The menu is moved far away while its player walks about: it is fitted when it is back.
    if (Length(_rt->AnchoredPosition()) > parent.x + parent.y) return;
    // A parent without a size leaves the flag set: the next frame tries again, and Apply never
    // divides by a height of zero.
    _dirty = parent.x < 1 || parent.y < 1;
    _lastParentSize = parent;
    if (!_dirty) Apply(parent);
}

void MenuAspectFit::Apply(Vec2 parent) {
    const float scale = Clamp(parent.x / parent.y / designAspect, 1.0f, std::max(maxScale, 1.0f));
    Owner().SetLocalScale({scale, scale, 1});
    // With stretched anchors this is added to the parent's size: at 1.25 a width of 2000 gets
    // -400, and 1600 times 1.25 is 2000 again.
    _rt->SetSizeDelta(parent * (1 / scale - 1));  // so that it covers its parent as before
    _rt->SetAnchoredPosition({0, 0});
    for (size_t i = 0; i < keepDesignSize.size(); ++i) {
        if (!keepDesignSize[i]) continue;
        keepDesignSize[i]->Owner().SetLocalScale(_keepScale[i] / scale);
        keepDesignSize[i]->SetAnchoredPosition(_keepPosition[i] / scale);
    }
    if (bannerDodger && dodgeBelow) Dodge();
}

void MenuAspectFit::Dodge() {
    // Back to its own place first, or the test would measure the dodged one and it would jump to
    // and fro.
    bannerDodger->SetAnchoredPosition(_dodgerBasePosition);
    if (!bannerDodger->Owner().IsActiveInHierarchy() || !IsUnderBanner()) return;
    const auto height = [](const RectTransform& rect) { return rect.Size().y * rect.Owner().LocalScale().y; };
    const Vec2 above = dodgeBelow->AnchoredPosition();
    bannerDodger->SetAnchoredPosition(
        {above.x, above.y - (bannerGap + (height(*dodgeBelow) + height(*bannerDodger)) / 2)});
}

bool MenuAspectFit::IsUnderBanner() const {
    float halfWidth = 0, bottom = 0;  // pixels; the second from the top of the screen
    const ui::Canvas* const sheet = GetComponentInParents<ui::Canvas>();
    if (!sheet || !AdsToast::TryGetBannerFootprint(halfWidth, bottom)) return false;
    const Camera* const eye = sheet->GetCamera();
    const auto onScreen = [eye](Vec3 corner) { return Vec2(eye ? eye->WorldToScreen(corner) : corner); };
    const std::array<Vec3, 4> corners = bannerDodger->WorldCorners();
    const Vec2 lower = onScreen(corners[0]), upper = onScreen(corners[2]);
    const Vec2 screen(Screen::Size());
    const float gap = std::max(sheet->Outermost().ScaleFactor(), 0.01f) * bannerGap;
    // Heights count from below, the banner's bottom from above: on 1080 pixels, a bottom of 150
    // and a gap of 8 cover what reaches above 922.
    return upper.x > screen.x / 2 - halfWidth && lower.x < screen.x / 2 + halfWidth &&
           upper.y > screen.y - bottom - gap;
}

}  // namespace game
