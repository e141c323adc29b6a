#include "game/ui/run_end/game_over_ui.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/ui/event_system.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/music_manager.h"
#include "game/character/unit.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/save/data_manager.h"

namespace game {

// On real time: the world around is slow, this is not.
Routine GameOverUI::GameOverSetup() {
    if (std::exchange(_isOver, true)) co_return;
    if (TimeManager::HasInstance()) TimeManager::Instance()->SnapTimeScaleTo(0.3f);
    if (MusicManager::HasInstance()) MusicManager::Instance()->FadeOut();
    co_await RealSeconds(1.3f);
    const Unit* const hero = UnitManager::FindHero();
    if (hero && hero->Health()->IsAlive()) {  // somebody brought him back meanwhile
        _isOver = false;
        if (TimeManager::HasInstance()) TimeManager::Instance()->LerpTimeScaleTo(1);
        if (MusicManager::HasInstance()) MusicManager::Instance()->FadeIn();
        co_return;
    }
    if (!_screen) co_return;
    Report();
    _screen->SetActive(true);
    EffectSoundBankExtenstions::Play(_sound);
    if (_sheet) {
        _sheet->SetLocalScale(Vec3(0.9f));
        Tween::Scale(*_sheet, 1, 0.28f).Ease(EasingType::BackOut).Unscaled();
    }
    co_await RealSeconds(1);  // who still strikes at the air must not miss the notice
    EffectSoundBankExtenstions::Play(_stampSound);
    EventSystem::SetFirst(_again.Get());  // keys find it again after a click beside it
    EventSystem::Select(_again.Get());
}

void GameOverUI::Report() const {
    const DataManager* const profile = DataManager::instance.Get();
    const Unit* const hero = UnitManager::FindHero();
    if (!profile || !hero) return;
    const int floor = hero->Floor() + 1, fallen = profile->EnemiesKilled();
    if (_report)
        _report->SetText(
            "Dear colleague, on floor " + std::to_string(floor) + " your work has come to a sudden stop. " +
            (fallen == 1 ? "One colleague" : std::to_string(fallen) + " colleagues") + " will not miss you.");
    const int record = profile->RecordLevel();
    if (_record)
        _record->SetText(profile->CurrentLevel() >= record ? "You never got further."
                                                           : "Your record: floor " + std::to_string(3 * record + 1));
}

void GameOverUI::PlayAgain() {
    Time::SetScale(1);
    Scenes::Load(Scenes::Active()->Index());
}

}  // namespace game
