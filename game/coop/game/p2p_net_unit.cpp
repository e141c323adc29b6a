#include "game/coop/game/p2p_net_unit.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/contact/ignore_collider_groups.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/off_screen/disable_renderers_off_screen.h"
#include "game/combat/control_health_enemy.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/sounds/footstep_sounds.h"
#include "game/combat/weapons/character_weapon_visibility.h"
#include "game/combat/weapons/projectile.h"
#include "game/combat/weapons/weapon.h"
#include "game/coop/game/p2p_config.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/game/p2p_pose.h"
#include "game/moves/clips/play_animation.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/props/breakable_prop.h"
#include "game/tower/scenery/hide_renderer.h"
#include "game/ui/hud/enemy_health_bar.h"
#include "game/ui/speech/delayed_talking.h"
#include "game/ui/speech/speech_bubble.h"
#include "game/ui/speech/talking_head.h"

namespace game {

static constexpr float Farthest = 4;  // whoever is wrong by more was put somewhere else

P2PNetUnit& P2PNetUnit::Attach(game::Unit& unit, SceneObject& poseRoot, int netId, bool isPuppet, int prefabId,
                               int playerIndex) {
    P2PNetUnit& mark = unit.Owner().AddComponent<P2PNetUnit>();
    mark.NetId = netId;
    mark.IsPuppet = isPuppet;
    mark.PrefabId = prefabId;
    mark.PlayerIndex = playerIndex;
    mark.Setup(unit, poseRoot);
    return mark;
}

void P2PNetUnit::Setup(game::Unit& unit, SceneObject& poseRoot) {
    _unit = unit;
    _health = unit.GetComponent<game::Health>();
    _movement = unit.GetComponent<CharacterMovement>();
    _poseRoot = poseRoot;
    for (RigidBody* const body : poseRoot.GetComponentsInChildren<RigidBody>(/*includeInactive*/ true))
        _bodies.emplace_back(body);
    const int main = _movement ? IndexOfBody(_movement->Torso().Get()) : 255;
    _reference = main < 255 ? static_cast<size_t>(main) : 0;
    _targetPos.resize(_bodies.size());
    _shownPos.resize(_bodies.size());
    _targetRot.resize(_bodies.size());
    _shownRot.resize(_bodies.size());
    CharacterColors* const colours = unit.GetComponent<CharacterColors>();
    if (colours && !IsHero()) colours->ChooseEnemyMaterials(NetId % 3);  // "the red one" is red for both
    if (unit.AI()) unit.AI()->ChooseHead(NetId / 3);
    if (IsPuppet) ConvertToPuppet();
    if (IsPuppet && !IsHero() && _movement) _attacks.Setup(*_movement, _bodies);
    const PlayAnimation* const idle = unit.GetComponent<PlayAnimation>();
    _isAsleep = IsPuppet && _movement && idle && idle->idleType == IdleType::Sleep;
    P2PGame::Register(*this);
}

template <class... Kept>
static bool IsAnyOf(Component& component) {
    return (Type::Cast<Kept>(&component) || ...);
}

// He keeps his health, his looks, his words and what the others' blows land on, but nothing by which he acts. The
// engine's own components are his body and what one sees of him.
static bool StaysOn(Component& component) {
    return !component.GetType().FullName().starts_with("game::") ||
           IsAnyOf<P2PNetUnit, Unit, Health, CharacterColors, ControlHealthEnemy, DisableRenderersOffScreen,
                   HideRenderer, HealthBarAssignment, AssignCharacterLayers, CharacterWeaponVisibility, Weapon,
                   DelayedTalking, TalkingHead, SpeechBubble>(component);
}

void P2PNetUnit::ConvertToPuppet() {
    for (Component* const component : _poseRoot->GetComponentsInChildren<Component>(/*includeInactive*/ true))
        if (!StaysOn(*component) || Type::Cast<Animator>(component)) component->SetEnabled(false);
    for (FootstepSounds* const foot : _poseRoot->GetComponentsInChildren<FootstepSounds>()) _feet.emplace_back(foot);
    for (TalkingHead* const head : _poseRoot->GetComponentsInChildren<TalkingHead>(/*includeInactive*/ true))
        head->ResetMouthForPuppet();
    for (const Ref<RigidBody>& body : _bodies) {
        body->SetKinematic(true);
        body->SetUseGravity(false);
    }
}

void P2PNetUnit::OnDestroy() {
    P2PGame::Unregister(*this);
    if (!IsPuppet && !std::exchange(_destroyedNotified, true)) P2PGame::OnAuthoritativeUnitDestroyed(*this);
}

bool P2PNetUnit::IsAlive() const {
    return _health && _health->IsAlive();
}

Vec3 P2PNetUnit::ReferencePosition() const {
    const RigidBody* const body = BodyAt(static_cast<int>(_reference));
    return (body ? body->Owner() : Owner()).Position();
}

int P2PNetUnit::IndexOfBody(const RigidBody* body) const {
    const auto found = std::find_if(_bodies.begin(), _bodies.end(), [&](const auto& own) { return own == body; });
    return !body || found == _bodies.end() ? 255 : static_cast<int>(found - _bodies.begin());
}

RigidBody* P2PNetUnit::BodyAt(int index) const {
    return index >= 0 && index < std::ssize(_bodies) ? _bodies[static_cast<size_t>(index)].Get() : nullptr;
}

// ---- what is sent

bool P2PNetUnit::IsAtRest() const {
    return std::all_of(_bodies.begin(), _bodies.end(),
                       [](const Ref<RigidBody>& body) { return !body || body->IsKinematic() || body->IsAsleep(); });
}

// Who has come to rest is sent once more, and then not until something changes.
bool P2PNetUnit::NeedsPoseSend() {
    if (_health && !Approximately(_health->CurrentHealth(), _lastSentHealth)) return true;
    if (!IsAtRest()) _sentAtRest = false;
    return !_sentAtRest;
}

void P2PNetUnit::WritePose(P2PPose& pose) {
    _sentAtRest = IsAtRest();
    _lastSentHealth = _health ? _health->CurrentHealth() : 0;
    pose.id = NetId;
    pose.isAlive = IsAlive();
    pose.health = _lastSentHealth;
    pose.maxHealth = _health ? _health->maxHealth : 0;
    pose.place = ReferencePosition();
    pose.bodies.clear();
    for (const Ref<RigidBody>& body : _bodies) {
        if (body)
            pose.bodies.push_back({body->Owner().Position() - pose.place, body->Owner().Rotation()});
        else
            pose.bodies.push_back({Zero, Quat(1, 0, 0, 0)});
    }
}

// ---- and received

void P2PNetUnit::ReadPose(const P2PPose& pose) {
    if (pose.bodies.size() != _bodies.size()) {
        if (!std::exchange(_bodyMismatchLogged, true))
            Log::Warning("[P2P] Unit " + std::to_string(NetId) + " khac so rigidbody: goi " +
                             std::to_string(pose.bodies.size()) + " / cuc bo " + std::to_string(_bodies.size()) +
                             " (2 may co dung cung phien ban khong?)",
                         this);
        return;
    }
    if (!IsSound(pose.place)) return;
    Guess();
    const Vec3 before = _targetPos[_reference];
    float reach = 0;  // by which a limb has shot out
    for (size_t i = 0; i < _bodies.size(); ++i) {
        const Vec3 offset = pose.bodies[i].offset;
        constexpr float Near = 0.3f;  // his trunk
        if (std::fabs(offset.x) > Near && _bodies[i] && _bodies[i]->IsActiveAndEnabled())
            reach = std::max(reach, std::fabs(offset.x) - std::fabs(_targetPos[i].x - before.x));
        _targetPos[i] = pose.place + offset;
        _targetRot[i] = pose.bodies[i].turn;
    }
    ForgiveGuess();
    _lastPoseTime = Time::UnscaledNow();
    constexpr float Fastest = 20;  // whoever seems faster was put somewhere else
    _speed = (_targetPos[_reference] - before) / P2PGame::PoseInterval;
    if (!_hasPose || Length(_speed) > Fastest) _speed = Zero;
    const bool isFirst = !std::exchange(_hasPose, true);
    if (isFirst) SnapToTarget();
    if (pose.isAlive) _attacks.Read(_targetRot);
    if (isFirst && _health)
        _health->ApplyPuppetState(pose.isAlive, pose.health, pose.maxHealth);
    else
        ShowState(pose.isAlive, pose.health, pose.maxHealth);
    if (!isFirst && pose.isAlive && IsHero()) HearStrike(reach);
}

// ---- what happens to him there

// Nobody tells of a partner's blows that meet nothing. But who stands there, and was not struck himself, has no other
// reason to shoot out a limb like that.
void P2PNetUnit::HearStrike(float reach) {
    constexpr float Fast = 5, Runs = 3;
    constexpr double Shaken = 0.5, Apart = 0.3;
    const double now = Time::UnscaledNow();
    const P2PConfig* const config = P2PConfig::Find();
    if (!config || reach < Fast * P2PGame::PoseInterval || Length(_speed) > Runs) return;
    if (now - _lastHurt < Shaken || now - _lastStrike < Apart) return;
    _lastStrike = now;
    EffectSoundBankExtenstions::Play(config->swishSound, _targetPos[_reference]);
}

// Blows of those who fight on the other device are seen and heard, too, and so is who can't be hurt after a revival.
void P2PNetUnit::ShowState(bool isAlive, float health, float maxHealth) {
    if (!_health) return;
    const float before = _health->CurrentHealth();
    const bool wasAlive = IsAlive();
    _health->ApplyPuppetState(isAlive, health, maxHealth);
    const Ref<CharacterColors>& colours = _health->Colorizer();
    if (!wasAlive && IsAlive() && IsHero() && colours) colours->StartInvulnerableBlink(/*seconds*/ 3);
    const float lost = before - _health->CurrentHealth();
    if (!wasAlive || lost < 0.5f) return;
    _lastHurt = Time::UnscaledNow();
    _isAsleep = false;
    if (EnemyAI* const brain = _unit->AI(); brain && IsAlive()) brain->Hurt();
    if (const float others = WithoutOwnBlows(lost); others >= 0.5f) ShowBlow(others);
}

void P2PNetUnit::NoteOwnBlow(float amount) {
    _ownBlows += std::max(amount, 0.0f);
    _lastOwnBlow = Time::UnscaledNow();
}

float P2PNetUnit::WithoutOwnBlows(float lost) {
    constexpr double Echo = 0.5;  // after which none is still to come
    if (Time::UnscaledNow() - _lastOwnBlow > Echo) _ownBlows = 0;
    const float own = std::min(lost, _ownBlows);
    _ownBlows -= own;
    return lost - own;
}

void P2PNetUnit::ShowBlow(float amount) const {
    const P2PNetUnit* const partner = P2PGame::Find() ? P2PGame::Find()->PeerHero() : nullptr;
    const Vec3 place = ReferencePosition() + Up * 0.3f;
    const bool isHis = !IsHero() && partner && Distance(partner->ReferencePosition(), place) < 2.5f;
    const float away = isHis ? SideOf(place.x - partner->ReferencePosition().x) : 0;
    if (_health->Colorizer()) _health->Colorizer()->Flash();
    const P2PConfig* const config = P2PConfig::Find();
    if (config) EffectSoundBankExtenstions::Play(amount < 3 ? config->blowSound : config->hardBlowSound, place);
    EffectsController* const effects = EffectsController::Find();
    if (!effects) return;
    effects->MakeDamageNumber(RoundToInt(amount), _unit->Position(),
                              CharacterColors::NumberColourOf(isHis ? partner->Unit() : nullptr));
    effects->MakeBlood(place, Right * (2 * away) + Up, 12, _unit->Faction());
    effects->MakeHitImpact(place - Right * (0.2f * away), amount, /*isLast*/ !IsAlive());
}

// ---- where he is

void P2PNetUnit::SnapToTarget() {
    _shownPos = _targetPos;
    _shownRot = _targetRot;
    ApplyShownPose();
}

// He goes on as he went until the next pose comes, or he would start and stop twenty times a second. Ever less, should
// it be late; and nobody falls through the floor.
Vec3 P2PNetUnit::WayAhead() const {
    constexpr float Most = 0.15f;
    const float late = static_cast<float>(Time::UnscaledNow() - _lastPoseTime);
    return Vec3(_speed.x, std::max(_speed.y, 0.0f), _speed.z) * (Most * (1 - std::exp(-late / Most)));
}

// When poses were held up, he may have turned round meanwhile. He comes back from where he never was in a few steps,
// not in a jump.
void P2PNetUnit::Guess() {
    constexpr float Fast = 19;  // from one way into the other
    const float wait = static_cast<float>(Time::UnscaledNow() - _lastPoseTime);
    if (wait <= 0) {  // the others that were held up
        _guessReach += Fast * P2PGame::PoseInterval;
        return;
    }
    _guess = _targetPos[_reference] + WayAhead() + _slip;
    const bool isLate = wait > 0.07f && wait < 0.4f;  // who was silent for longer stood still
    _guessReach = Length(_slip) + (isLate ? Fast * wait : 0);
}

void P2PNetUnit::ForgiveGuess() {
    const Vec3 wrong = _guess - _targetPos[_reference];
    const float size = Length(wrong);
    _slip = size > Farthest ? Zero : size > _guessReach ? wrong * (_guessReach / size) : wrong;
}

void P2PNetUnit::OnFrame() {
    if (!IsPuppet || !_hasPose || _bodies.empty()) return;
    _slip *= std::exp(-9 * Time::UnscaledDelta());
    const Vec3 ahead = WayAhead() + _slip;
    const Vec3 lag = _targetPos[_reference] + ahead - _shownPos[_reference];
    if (Length(lag) > Farthest) return SnapToTarget();
    const float t = Clamp01(1 - std::exp(-28 * Time::UnscaledDelta())), before = _shownPos[_reference].x;
    for (size_t i = 0; i < _bodies.size(); ++i) {
        _shownPos[i] = Lerp(_shownPos[i], _targetPos[i] + ahead, t);
        _shownRot[i] = Slerp(_shownRot[i], _targetRot[i], t);
    }
    if (Time::UnscaledDelta() > 0) _shownSpeed = (_shownPos[_reference].x - before) / Time::UnscaledDelta();
    ApplyShownPose();
    if (!IsAlive()) return;
    _attacks.GoOn();
    Step();
    if (_isAsleep) Doze();
}

// Until he goes somewhere.
void P2PNetUnit::Doze() {
    constexpr float Breath = 0.6f, Walks = 2;  // he sways
    _isAsleep = std::fabs(_speed.x) < Walks;
    _breath += Time::Delta();
    if (_breath < Breath) return;
    _breath = 0;
    if (EffectsController* const effects = EffectsController::Find())
        effects->CreateSleepZ(_movement->Head()->WorldCentreOfMass() + Vec3(0.12f, 0.2f, 0));
}

// What stands in his way goes before him, as it does on his own device. Chests and chairs he does not even touch: a
// figure that is moved by poses would press them through the floor. What breaks, breaks, and may be thrown at him.
void P2PNetUnit::OnPhysicsStep() {
    if (!IsPuppet || !_hasPose || !IsAlive()) return;
    constexpr float Push = 1;  // a step: more would drive it through a wall
    const Vec3 breast = _shownPos[_reference];
    for (const Collider* const collider :
         Physics::OverlapBox(breast, {0.5f, 1.1f, 0.4f}, Quat(1, 0, 0, 0), LayerMasks::Default)) {
        RigidBody* const thing = collider->Body();
        if (!thing || thing->GetComponentInParents<game::Unit>() || thing->GetComponent<Projectile>()) continue;
        if (!thing->GetComponent<BreakableProp>()) LetThrough(*thing);
        const float way = collider->ClosestPoint(breast).x - breast.x;
        Vec3 velocity = thing->Velocity();
        const bool isAhead = std::fabs(_shownSpeed) > 0.5f && way * _shownSpeed >= 0;
        const bool isThrown = velocity.x * _shownSpeed < 0 && std::fabs(velocity.x) > 2;  // it is to hit him
        if (!isAhead || isThrown || velocity.x / _shownSpeed >= 1) continue;
        if (collider->GetBounds().Max().y < breast.y - 0.6f) continue;  // he stands on it
        velocity.x += Clamp(_shownSpeed - velocity.x, -Push, Push);
        thing->SetVelocity(velocity);
    }
}

void P2PNetUnit::LetThrough(const RigidBody& thing) {
    const auto isIt = [&](const Ref<const RigidBody>& one) { return one == &thing; };
    if (std::any_of(_letThrough.begin(), _letThrough.end(), isIt)) return;
    std::erase_if(_letThrough, [](const auto& one) { return !one; });
    _letThrough.emplace_back(&thing);
    IgnoreColliderGroups::IgnoreColliders(thing.Owner(), *_poseRoot, true);
}

void P2PNetUnit::Step() const {
    const float ground = FloorHolder::StoreyHeight * static_cast<float>(_unit->Floor());
    for (const Ref<FootstepSounds>& foot : _feet)
        if (foot) foot->ComeDown(ground, std::fabs(_speed.x));
}

void P2PNetUnit::ApplyShownPose() {
    for (size_t i = 0; i < _bodies.size(); ++i)
        if (_bodies[i]) _bodies[i]->Owner().SetPlace(_shownPos[i], _shownRot[i]);
    if (_movement) _movement->CalculateFloor();
}

}  // namespace game
