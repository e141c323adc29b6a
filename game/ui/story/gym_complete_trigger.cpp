/*
 * Watches two lists of exercises, one to be done 100 times and one 10 times, and once both are
 * complete starts a routine that stores the result and plays out the ending in timed steps.
 */
#include "game/ui/story/gym_complete_trigger.h"

#include <algorithm>

#include "engine/storage/settings.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/music_manager.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/moves/player_movement_trigger.h"
#include "game/save/saved_keys.h"
#include "game/ui/story/scene_fade_out_wipe.h"

namespace game {

static bool AllDone(const std::vector<Ref<PlayerMovementTrigger>>& exercises, int times) {
    // A missing exercise counts as not done, while an empty list counts as done, since all_of
    // holds for no elements.
    return std::all_of(exercises.begin(), exercises.end(),
                       [times](const Ref<PlayerMovementTrigger>& one) { return one && one->TriggerCount() >= times; });
}

void GymCompleteTrigger::OnFrame() {
    if (_hasTriggered || !AllDone(_triggers100, 100) || !AllDone(_triggers10, 10)) return;
    // Set before the routine starts, or each later frame would start another.
    _hasTriggered = true;
    StartRoutine(Complete());
}

Routine GymCompleteTrigger::Complete() {
    // Stored before the waits, so leaving the scene during them does not lose it.
    Settings::SetInt(SavedKeys::trainingComplete, 1);
    if (MusicManager* const music = MusicManager::Find()) music->FadeOut();
    co_await Seconds(1);
    EffectSoundBankExtenstions::Play(_sound, Owner().Position());
    if (_allDone) _allDone->SetActive(true);
    co_await Seconds(1.5f);
    const Unit* const hero = UnitManager::FindHero();
    SceneFadeOutWipe* const wipe = SceneFadeOutWipe::Find();
    if (hero && hero->Movement() && hero->Movement()->Head() && wipe) wipe->FadeOut(&hero->Movement()->Head()->Owner());
}

}  // namespace game
