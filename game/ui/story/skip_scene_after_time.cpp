/*
 * Counts down a delay, asks the wipe once to fade out, and from that frame on lowers volume and
 * pitch of its sounds. The countdown begins only after the scene has run for a tenth of a second.
 */
#include "game/ui/story/skip_scene_after_time.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/maths/math_utils.h"
#include "game/ui/story/scene_fade_out_wipe.h"

namespace game {

void SkipSceneAfterTime::OnFrame() {
    if (!_hasSkipped && Time::SinceSceneLoad() > 0.1 && (delay -= Time::Delta()) <= 0) {
        _hasSkipped = true;
        const Unit* const hero = UnitManager::FindHero();
        SceneFadeOutWipe* const wipe = SceneFadeOutWipe::Find();
        if (hero && hero->Movement() && hero->Movement()->Torso() && wipe)
            wipe->FadeOut(&hero->Movement()->Torso()->Owner());
    }
    if (!_hasSkipped) return;
    for (const Ref<AudioSource>& source : _audioSources) {
        if (!source) continue;
        // Both rates are per second: from 1, the volume reaches 0 after about 6.7 seconds and the
        // pitch 0.33 after 1.34.
        source->volume = MathUtils::MoveTowards(source->volume, 0, 0.15f * Time::Delta());
        source->pitch = MathUtils::MoveTowards(source->pitch, 0.33f, 0.5f * Time::Delta());
    }
}

}  // namespace game
