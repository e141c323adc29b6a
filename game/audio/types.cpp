/*
 * Adds the audio types, from the sound banks to the music, to the list that designer data draws
 * on. Nothing is found by itself: a further type needs its header and its own line in
 * ListAudioTypes, and both lists are kept in alphabetical order.
 */
#include "game/audio/types.h"

#include "game/audio/ambience_sound_bank.h"
#include "game/audio/blend_sound_bank.h"
#include "game/audio/default_sound_bank_values.h"
#include "game/audio/disable_sound.h"
#include "game/audio/effect_sound_bank.h"
#include "game/audio/extra_music.h"
#include "game/audio/impact_sound_bank.h"
#include "game/audio/music_manager.h"
#include "game/audio/play_from_seconds.h"
#include "game/audio/play_sound_on_start.h"
#include "game/audio/sequence_sound_bank.h"

namespace game {

void ListAudioTypes(Types& types) {
    types.Add<AmbienceSoundBank>();
    types.Add<BlendSoundBank>();
    types.Add<DefaultSoundBankValues>();
    types.Add<DisableSound>();
    types.Add<EffectSoundBank>();
    types.Add<ExtraMusic>();
    types.Add<ImpactSoundBank>();
    types.Add<MusicManager>();
    types.Add<PlayFromSeconds>();
    types.Add<PlaySoundOnStart>();
    types.Add<SequenceSoundBank>();
}

}  // namespace game
