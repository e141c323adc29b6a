// For what stands at the top of the screen, where notices come.
#pragma once

#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/fade_group.h"
#include "engine/window/screen.h"
#include "game/online/ads_toast.h"

namespace game {

// Fades out while there is a notice. It comes back once that has gone, so that the words of the two never cross.
class GivesWayToNotices : public Component {
    DESIGNED(GivesWayToNotices)
public:
    void OnEnable() override { GetComponent<FadeGroup>()->alpha = AdsToast::IsShown() ? 0 : 1; }
    void OnFrame() override {
        constexpr float seconds = 0.12f;
        float& alpha = GetComponent<FadeGroup>()->alpha;
        alpha = Clamp01(alpha + (AdsToast::IsShown() ? -1.0f : 1.0f) * Time::UnscaledDelta() / seconds);
    }
};

// Moves down with the sheet that is on it, for as long as a notice would cover the sheet's top. It fills the screen.
class SlidesBelowNotices : public Component {
    DESIGNED(SlidesBelowNotices, sheet)
public:
    void OnAfterFrame() override {
        constexpr float gap = 4, speed = 12;  // pixels; the share of the way that a second takes
        RectTransform& room = *GetComponent<RectTransform>();
        const float unit = GetComponentInParents<ui::Canvas>()->ScaleFactor(), now = room.AnchoredPosition().y * unit;
        const std::array<Vec3, 4> corners = sheet->WorldCorners();  // an overlay's: pixels
        const float bottom = corners[0].y - now, top = corners[1].y - now;
        const float free = static_cast<float>(Screen::Size().y) - AdsToast::CoveredHeight() - gap;
        const float way = AdsToast::IsShown() ? Clamp(top - free, 0.0f, std::max(0.0f, bottom - gap)) : 0;
        room.SetAnchoredPosition({0, (now - (now + way) * std::min(1.0f, speed * Time::UnscaledDelta())) / unit});
    }

private:
    Ref<RectTransform> sheet;
};

}  // namespace game
