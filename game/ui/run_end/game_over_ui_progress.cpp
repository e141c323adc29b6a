#include "engine/core/scenes.h"
#include "engine/core/tween.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/coop/p2p_mode.h"
#include "game/online/funnel_analytics.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/ui/run_end/game_over_ui.h"

namespace game {

void GameOverUI::GameWin() {
    if (P2PMode::Active || !DataManager::instance) return;
    FunnelAnalytics::LevelEnd(FunnelAnalytics::ResultWin);
    if (DataManager::instance->CurrentLevel() < DataManager::instance->CountFloor) FunnelAnalytics::LevelStart();
}

void GameOverUI::AlarmBoss() {
    if (!popupAlarm || !DataManager::instance || DataManager::instance->CurrentLevel() % 5 != 4) return;
    EffectSoundBankExtenstions::Play(soundAlarmBoss);
    popupAlarm->SetActive(true);
    ui::Image* const light = popupAlarm->Child(0).GetComponent<ui::Image>();
    if (light) {
        light->SetColour({1, 1, 1, 1});
        Tween::Value(*light, &ui::Image::Alpha, &ui::Image::SetAlpha, 0, 0.3f).Yoyo();
    }
    CallAfter(2, [this, light = Ref(light)] {
        if (light) Tween::Stop(*light);
        popupAlarm->SetActive(false);
    });
}

void GameOverUI::EscapeLogic() {
    StartRoutine(Ending());
}

Routine GameOverUI::Ending() {
    FunnelAnalytics::LevelEnd(FunnelAnalytics::ResultWin);
    if (CameraFloorMovement::HasInstance()) CameraFloorMovement::Instance()->_cameraOffset = -12;
    if (escapeUI) {
        escapeUI->SetActive(true);
        if (ui::Image* const cover = escapeUI->GetComponent<ui::Image>())
            Tween::Value(*cover, &ui::Image::Alpha, &ui::Image::SetAlpha, 1, 2);
    }
    co_await Seconds(2);
    constexpr size_t captions = 3;
    for (size_t i = 0; i < captions; ++i) {
        const Ref<SceneObject> caption =
            escapeUI && i < escapeUI->ChildCount() ? Ref(escapeUI->Child(i)) : Ref<SceneObject>();
        if (caption) caption->SetActive(true);
        co_await Seconds(1);
        if (FadeGroup* const whole = caption ? caption->GetComponent<FadeGroup>() : nullptr)
            Tween::Value(
                *whole, [](const FadeGroup& group) { return group.alpha; }, &FadeGroup::SetAlpha, 0.0f, 1);
        co_await Seconds(1);
    }
    if (!DataManager::instance) co_return;
    DataManager::instance->ClearDataEndGame();
    DataManager::instance->showPopup = 0;
    Scenes::Load(Scenes::Active()->Index());  // the next chapter's first level
}

}  // namespace game
