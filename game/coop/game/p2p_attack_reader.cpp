/*
 * Recognises an enemy's attack by the poses that arrive, and plays here what its clip shows and
 * sounds like. Setup turns clips that hold a sign before a blow into reference poses, one turn for
 * each limb. Read measures incoming poses against them and sets _does when one fits for long
 * enough; from then on GoOn advances the clip's time and hands its events to Show. Read also
 * breaks the attack off when the poses drift away from it. _seen and _does point into _attacks, so
 * that list must stay as Setup left it.
 */
#include "game/coop/game/p2p_attack_reader.h"

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/follow/follow_animation.h"
#include "game/combat/damage_data.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/moves/alternating_animation_movement_state.h"
#include "game/moves/clips/send_animation_messages.h"

namespace game {

static const ClipEvent* FirstOf(const AnimationClip& clip, std::initializer_list<std::string_view> calls) {
    const auto found = std::find_if(clip.events.begin(), clip.events.end(), [&](const ClipEvent& event) {
        return std::find(calls.begin(), calls.end(), event.call.Operation()) != calls.end();
    });
    return found == clip.events.end() ? nullptr : &*found;
}

void P2PAttackReader::Setup(CharacterMovement& movement, const std::vector<Ref<RigidBody>>& bodies) {
    const Ref<Animator>& model = movement.CharacterPhysics()->animator;
    if (!model) return;
    _movement = movement;
    // Gives bodies.size() for a name that no body has; the loop below takes that as "hangs on
    // nothing".
    const auto indexOf = [&](const std::string& name) {
        const auto found = std::find_if(bodies.begin(), bodies.end(), [&](const auto& b) { return b->Name() == name; });
        return static_cast<size_t>(found - bodies.begin());
    };
    for (size_t i = 0; i < bodies.size(); ++i) {
        const SceneObject* const bone = FindBone(model->Owner(), bodies[i]->Name());
        const size_t holder = bone ? indexOf(bone->Parent()->GetName()) : bodies.size();
        // A body without a bone, or whose bone's parent is no body, is left out: it has nothing to
        // be measured against.
        if (holder < bodies.size()) _limbs.push_back({i, holder, bone->GetName(), bone->LocalRotation()});
    }
    _turns.resize(_limbs.size());
    for (const Ref<AnimationClip>& clip : model->clips) {
        const ClipEvent* const sign = FirstOf(*clip, {"SpawnObjectAtHands"});
        const ClipEvent* const strike = FirstOf(*clip, {"PlaySwishSound", "FireWeapon"});
        // Its events alone make a clip an attack: it needs a sign and a blow, and the sign may not
        // come after the blow.
        if (!sign || !strike || sign->time > strike->time) continue;
        Attack attack{clip.Get(), strike->time, {}};
        // In the order of _limbs, since Difference pairs the two lists by index. A limb that the
        // clip does not move keeps its turn at rest.
        for (const Limb& limb : _limbs) {
            const auto track = std::find_if(clip->bones.begin(), clip->bones.end(),
                                            [&](const BoneTrack& one) { return one.bone == limb.bone; });
            attack.turns.push_back(track == clip->bones.end() ? limb.rest
                                                              : limb.rest * clip->TurnAt(*track, sign->time));
        }
        _attacks.push_back(std::move(attack));
    }
}

// In degrees, on average.
float P2PAttackReader::Difference(const Attack& attack) const {
    // A turn and its negative are the same rotation, hence fabs; rounding may lift the product
    // above 1, where acos has no answer. A product of 0.9945 gives 2 * 6 = 12 degrees, just about
    // the limit of Alike.
    float sum = 0;
    for (size_t i = 0; i < _limbs.size(); ++i)
        sum += 2 * std::acos(std::min(1.0f, std::fabs(glm::dot(_turns[i], attack.turns[i]))));
    return sum * RadToDeg / static_cast<float>(_limbs.size());
}

// Who draws back is within five degrees of his clip, who does anything else twenty and more away from all of them.
void P2PAttackReader::Read(const std::vector<Quat>& turns) {
    constexpr float Alike = 12, Other = 20;
    constexpr int Certain = 3;         // poses in a row: whoever is struck earlier never shows the sign
    constexpr float WhenSeen = 0.25f;  // so far in his clip he is then
    if (_attacks.empty()) return;
    // Relative to the limb's holder, so it does not matter which way he faces. The turns must come
    // in the order of the bodies given to Setup.
    for (size_t i = 0; i < _limbs.size(); ++i) _turns[i] = Inverse(turns[_limbs[i].holder]) * turns[_limbs[i].body];
    if (_does) {
        // A blow may shake him and not stop him.
        const bool isOff = _time < _does->strikesAt - 0.1f && Difference(*_does) > Other;
        // One pose that fits again, or the last tenth of a second before the blow, sets the count
        // back to 0.
        _posesOff = isOff ? _posesOff + 1 : 0;
        if (_posesOff == 3) Stop();
        return;
    }
    // Starting at Alike makes it the limit as well: differences of 8 and 5 choose the second, 13
    // and 25 choose none.
    const Attack* nearest = nullptr;
    float least = Alike;
    for (const Attack& attack : _attacks)
        if (const float difference = Difference(attack); difference < least) {
            least = difference;
            nearest = &attack;
        }
    _posesAlike = nearest && std::exchange(_seen, nearest) == nearest ? _posesAlike + 1 : 1;
    // After an attack has run out, only a pose that resembles none of them lets a new one begin;
    // otherwise holding the same pose would start it again.
    if (!nearest) _isOver = false;
    if (!nearest || _posesAlike < Certain || _isOver) return;
    _does = nearest;
    _time = WhenSeen;
    _posesOff = 0;
    // From the first event, although the time starts at 0.25: the next GoOn catches up on whatever
    // lay before that.
    _nextEvent = 0;
}

void P2PAttackReader::GoOn() {
    if (!_does) return;
    _time += Time::Delta();
    // The events must be sorted by time, as the loop stops at the first one that is still to come.
    // With the last one shown the attack is over, even if the clip runs on.
    const std::vector<ClipEvent>& events = _does->clip->events;
    while (_nextEvent < events.size() && events[_nextEvent].time <= _time) Show(events[_nextEvent++]);
    if (_nextEvent < events.size()) return;
    Stop();
    _seen = nullptr;
    _isOver = true;
}

// Whoever is struck as he aims puts his gun away as well.
void P2PAttackReader::Stop() {
    _does = nullptr;
    if (const Ref<CharacterWeaponVisibility>& weapons = _movement->WeaponVisibility()) weapons->HideAllWeapons();
}

// Only what is seen and heard: what he does to others, his own device says.
void P2PAttackReader::Show(const ClipEvent& event) const {
    // Calls not named here are dropped, and so is a shot when he has no weapons to show.
    const std::string& call = event.call.Operation();
    if (call == "PlaySwishSound") return Swish();
    const Ref<CharacterWeaponVisibility>& weapons = _movement->WeaponVisibility();
    if (call == "FireWeapon" && weapons) return weapons->FireWeapon();
    for (const char* const shown : {"PlaySound", "SpawnObjectAtHands", "Shock", "ShowWeapon"})
        if (call == shown)
            event.call.On(*_movement->CharacterPhysics()->animator->GetComponent<SendAnimationMessages>());
}

// A move may alternate between two clips; either one counts.
static bool Plays(CharacterMovementState& move, const std::string& clip) {
    const auto* const twofold = Type::Cast<AlternatingAnimationMovementState>(&move);
    return move.fullBodyAnimationState == clip || (twofold && twofold->AlternateAnimationName() == clip);
}

// The clip does not know its sound, so the first move that has damage data and plays a clip of
// this name lends its own. Needs _does, which GoOn clears only after the events are shown.
void P2PAttackReader::Swish() const {
    for (CharacterMovementState* const move : Assets::All<CharacterMovementState>())
        if (move->damageData && Plays(*move, _does->clip->Name()))
            return (void)EffectSoundBankExtenstions::Play(move->damageData->swishSound,
                                                          _movement->Torso()->WorldCentreOfMass());
}

}  // namespace game
