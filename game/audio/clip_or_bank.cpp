/*
 * Resolves an entry to a sound instance. _isBank alone decides which reference counts, and
 * HasValue, GetName and Fetch all go by it. A clip is put into an EffectSoundInstance directly;
 * for a bank, Fetch finds the concrete type and calls that bank's own Fetch.
 */
#include "game/audio/clip_or_bank.h"

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "game/audio/ambience_sound_bank.h"
#include "game/audio/ambience_sound_instance.h"
#include "game/audio/blend_sound_bank.h"
#include "game/audio/blend_sound_instance.h"
#include "game/audio/effect_sound_bank.h"
#include "game/audio/effect_sound_instance.h"
#include "game/audio/impact_sound_bank.h"
#include "game/audio/impact_sound_instance.h"
#include "game/audio/sequence_sound_bank.h"
#include "game/audio/sequence_sound_instance.h"
#include "game/audio/sound_pool.h"

namespace game {

bool ClipOrBank::HasValue() const {
    return _isBank ? static_cast<bool>(_soundBank) : static_cast<bool>(_audioClip);
}

std::string ClipOrBank::GetName() const {
    return IsEmpty() ? "Empty" : _isBank ? _soundBank->Name() : _audioClip->Name();
}

SoundInstance* ClipOrBank::Fetch(ISoundPool& pool) const {
    if (IsEmpty()) return nullptr;
    if (IsClip()) {
        EffectSoundInstance& sound = pool.FetchFromPool<EffectSoundInstance>();
        sound.SetClip(_audioClip);
        return &sound;
    }
    // A bank that holds itself, directly or through others, would go on for ever.
    static int depth = 0;
    // Depths 0 to 7 pass, so eight bank fetches can be open at once and a ninth gets none, just
    // like an empty entry.
    if (depth >= 8) {
        Log::Error("Sound banks within sound banks: too many, or one in itself", _soundBank.Get());
        return nullptr;
    }
    // Lowers the count on each way out, also when the end of this method throws.
    struct Deeper {
        Deeper() { ++depth; }
        ~Deeper() { --depth; }
    } deeper;
    SoundBank* const bank = _soundBank.Get();
    // Ambience, blend and sequence banks can return none, which is passed on. A new kind of bank
    // needs its own line here, or its entries end in the exception.
    if (auto* const ambience = dynamic_cast<AmbienceSoundBank*>(bank)) return ambience->Fetch(pool);
    if (auto* const blend = dynamic_cast<BlendSoundBank*>(bank)) return blend->Fetch(pool);
    if (auto* const effect = dynamic_cast<EffectSoundBank*>(bank)) return &effect->Fetch(pool);
    if (auto* const sequence = dynamic_cast<SequenceSoundBank*>(bank)) return sequence->Fetch(pool);
    if (auto* const impact = dynamic_cast<ImpactSoundBank*>(bank)) return &impact->Fetch(pool, 0);
    throw NotImplementedError("SoundBank type not implemented: " + std::string(bank->GetType().Name()));
}

}  // namespace game
