// Short notices at the top of the screen, below the banner when there is one. The newest takes the place of the one
// before.
#pragma once

#include "engine/core/event.h"
#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class AdsToast : public Component {
    DESIGNED(AdsToast, _panel, _fade, _label)
public:
    static constexpr const char* NO_REWARD_VIDEO_MESSAGE = "Sorry, Reward Videos are not available.";

    static void Show(const std::string& message);
    static void ShowNoRewardVideo() { Show(NO_REWARD_VIDEO_MESSAGE); }
    static bool IsShown() { return instance && instance->_playing.IsRunning(); }
    static float CoveredHeight();  // pixels, from the top edge of the screen; 0 without a notice

    // ---- the banner's place, for who must dodge it; the adverts tell it
    static void SetBannerVisible(bool visible);
    static void SetBannerHeightDp(float heightDp);  // -1: not measured
    static bool IsBannerShown() { return bannerVisible; }
    static bool TryGetBannerFootprint(float& halfWidthPx, float& bottomPx);
    static Event<>& BannerChanged();

    void OnAfterFrame() override;

private:
    static constexpr float FADE_IN = 0.2f, HOLD = 2, FADE_OUT = 0.4f;  // real seconds
    static constexpr float BASE_MARGIN = 24;                           // canvas units below notch and banner

    static Ref<AdsToast> Make();
    static float PixelsPerDp();
    static float BannerHeight();  // pixels, never more than a quarter of the screen
    static float TopInset();
    void ApplyTopOffset();
    Routine Play();
    Routine FadeTo(float alpha, float seconds);

    inline static Ref<AdsToast> instance;
    inline static PerProgram<bool> bannerVisible;
    inline static PerProgram<float> measuredBannerDp{-1};

    Ref<RectTransform> _panel;
    Ref<FadeGroup> _fade;
    Ref<Label> _label;
    RoutineHandle _playing;
};

}  // namespace game
