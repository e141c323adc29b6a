// What both players fight and break. The host owns the enemies and tells of each. A blow at somebody who lives on the
// other device is told to it, and what comes of it is seen in his next pose. Things have no owner: who breaks one
// tells.
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_config.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/game/p2p_game_frames.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/experience.h"
#include "game/progression/passive_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/props/breakable_prop.h"
#include "game/tower/props/glass_shatter.h"
#include "game/tower/waves/delayed_spawn_enemies.h"

namespace game {

// Keeps enemies, blows, deaths and broken things alike on both devices. The host gives each
// spawned enemy an id and sends it; the client copies the prefab as a puppet under that id, and
// later messages find the unit by it. A blow at a puppet is sent to the device that owns the unit,
// which runs the damage and reports the death. Enemies and things that belong to a floor need no
// such message: both devices number them by the same rule. What arrives is read whole and checked
// before it is used.
void P2PGame::RegisterFightHandlers() {
    // The session wants a callable, so each handler is bound to this object. The lambda holds a
    // bare pointer: the session must not call it once the game is gone.
    const auto hear = [this](uint8_t kind, void (P2PGame::*handle)(P2PReader&)) {
        _session->Register(kind, [this, handle](P2PReader& reader) { (this->*handle)(reader); });
    };
    hear(P2PProtocol::SpawnEnemy, &P2PGame::OnSpawnEnemy);
    hear(P2PProtocol::UnitDied, &P2PGame::OnUnitDied);
    hear(P2PProtocol::Damage, &P2PGame::OnDamage);
    hear(P2PProtocol::Despawn, &P2PGame::OnDespawn);
    hear(P2PProtocol::PropBroken, &P2PGame::OnPropBrokenThere);
}

// Whoever is neither a hero nor a mere figure can be killed for experience.
static bool IsFoe(const P2PNetUnit& unit) {
    const FactionType side = unit.Unit()->Faction();
    return side == FactionType::Enemy || side == FactionType::Neutral;
}

// ---- enemies who come

void P2PGame::OnEnemySpawned(SceneObject& spawnedRoot, const Template& prefab) {
    // On the client nothing is registered here: its spawned enemies get their mark in
    // OnSpawnEnemy, under the host's id.
    if (P2PMode::Active && P2PMode::IsHost && _instance) _instance->HostRegisterEnemy(spawnedRoot, prefab);
}

void P2PGame::HostRegisterEnemy(SceneObject& root, const Template& prefab) {
    Unit* const unit = root.GetComponentInChildren<Unit>(/*includeInactive*/ true);
    if (!unit) return;
    const P2PConfig* const config = P2PConfig::Find();
    // The index in the config's list is what both devices understand; -1 stands for a missing
    // config or an unlisted prefab.
    const int prefabId = config ? config->IndexOfEnemyPrefab(&prefab) : -1;
    const int id = NextEnemyId();
    // The mark comes before the prefab is judged: an unlisted enemy still gets an id on the host,
    // but no SpawnEnemy is sent for him.
    P2PNetUnit::Attach(*unit, root, id, /*isPuppet*/ false, prefabId, /*playerIndex*/ -1);
    if (prefabId < 0)
        return Log::Warning("[P2P] Enemy '" + root.GetName() +
                                "' khong nam trong P2PConfig.enemyPrefabs: may kia se khong thay no. "
                                "Chay Tools > P2P > Create P2P Assets.",
                            &root);
    // OnSpawnEnemy reads these fields in this very order, so both must be changed together. Only
    // the x of the scale travels, because the copy is scaled evenly on all axes.
    Send(P2PProtocol::SpawnEnemy, [&](P2PWriter& writer) {
        writer.WriteUShort(static_cast<uint16_t>(id));
        writer.WriteUShort(static_cast<uint16_t>(prefabId));
        writer.WriteVector3(root.Position());
        writer.WriteQuaternion(root.Rotation());
        writer.WriteFloat(root.LocalScale().x);
    });
}

// They go round: somebody who has been left alive long ago keeps his.
int P2PGame::NextEnemyId() {
    // Spawned enemies use the ids from FirstEnemyId up to FirstEmbeddedId - 1 and then begin
    // again; from FirstEmbeddedId on the ids belong to enemies who stand in their floor.
    const auto next = [](int id) { return id + 1 < FirstEmbeddedId ? id + 1 : P2PNetUnit::FirstEnemyId; };
    while (Find(_nextEnemyId)) _nextEnemyId = next(_nextEnemyId);
    // The free id is returned and the counter already moves on. With 5 and 6 taken and the counter
    // at 5, the loop stops at 7, 7 is returned and the next search starts at 8. At least one id of
    // the range must be free, or the loop finds no end.
    return std::exchange(_nextEnemyId, next(_nextEnemyId));
}

// On the host they stand open for him; here he would walk through the steel.
static void OpenDoorsFor(const FloorHolder& floor, Vec3 place) {
    // He counts as standing in the elevator only with a z of 2 or more and at most 1 to the side
    // of its middle; for all others the doors stay as they are.
    constexpr float BehindDoors = 2;
    Elevator* const elevator = floor.Elevator();
    if (!elevator || place.z < BehindDoors || std::fabs(place.x - elevator->Owner().Position().x) > 1) return;
    // The first wave whose NoteSent answers true ends the matter, and the doors are not opened
    // from here.
    for (DelayedSpawnEnemies* const wave : floor.GetComponentsInChildren<DelayedSpawnEnemies>())
        if (wave->NoteSent(*elevator)) return;
    if (elevator->IsClosed() || elevator->IsClosing()) elevator->OpenDoorsForDuration(1.5f, /*playerOpen*/ false);
}

// What costs the game dear may come once in so many seconds, and all at once after a silence. More is lost: nobody can
// hold up the game with it.
bool P2PGame::IsFlooded(double& heard, double each) {
    // The reference holds the moment up to which the allowance is spent, and every accepted
    // message moves it on by "each". With 0.1 about a hundred messages pass at once after a
    // silence, and then ten a second. A refused message leaves the moment alone.
    constexpr double LongestSilence = 10;  // seconds
    const double now = Time::UnscaledNow();
    if (heard > now + LongestSilence) return true;
    // Taking the later of the two forgets the idle time: a long silence earns no more than one
    // full burst.
    heard = std::max(heard, now) + each;
    return false;
}

// Reads everything, then judges, then makes the copy. Nothing is created before the last check has
// passed, so a refused message leaves no trace in the scene.
void P2PGame::OnSpawnEnemy(P2PReader& reader) {
    constexpr size_t MostUnits = 100;  // an honest tower never holds half as many
    const int id = reader.ReadUShort();
    const size_t prefabId = reader.ReadUShort();
    const Vec3 place = reader.ReadVector3();
    // A rotation must have length 1; glm turns a quaternion of length 0 into the one that does not
    // rotate.
    const Quat rotation = glm::normalize(reader.ReadQuaternion());
    const float size = reader.ReadFloat();
    if (P2PMode::IsHost) return;
    const P2PConfig* const config = P2PConfig::Find();
    // The id is an index from outside, so it is compared with the size of the list first; an empty
    // entry ends in the warning below as well.
    const Template* const prefab =
        config && prefabId < config->enemyPrefabs.size() ? config->enemyPrefabs[prefabId].Get() : nullptr;
    if (!prefab)
        return Log::Warning("[P2P] Goi SpawnEnemy voi prefab id khong hop le: " + std::to_string(prefabId), this);
    // A spawn may not take an id of the embedded range: those are given out by OnFloorCreated
    // without a message.
    const bool isEnemyId = id >= P2PNetUnit::FirstEnemyId && id < FirstEmbeddedId;
    // Both comparisons are false for what is not a number, so such a size is refused too.
    const bool isSoundSize = size >= 0.1f && size <= 10;
    constexpr double Each = 0.1;  // seconds: no tower sends more
    // An id that is already in use is refused, or two units would answer to the same messages.
    if (!isEnemyId || Find(id) || !IsSound(place) || !isSoundSize || Units.size() >= MostUnits) return;
    // Asked last, so that messages refused above use up nothing of the allowance.
    if (IsFlooded(_enemiesHeard, Each)) return;

    const LevelGenerator* const tower = LevelGenerator::Find();
    // Where no floor is found at this height, the copy is made without a parent.
    FloorHolder* const floor = tower ? tower->GetFloor(place.y) : nullptr;
    SceneObject& copy =
        prefab->Copy(Placement{.parent = floor ? &floor->Owner() : nullptr, .position = place, .rotation = rotation});
    copy.SetLocalScale(Vec3(size));
    // The unit is looked for among switched-off objects as well. A copy without one could not be
    // found by any later message, so it is removed again.
    if (Unit* const unit = copy.GetComponentInChildren<Unit>(/*includeInactive*/ true))
        P2PNetUnit::Attach(*unit, copy, id, /*isPuppet*/ true, static_cast<int>(prefabId), /*playerIndex*/ -1);
    else
        Destroy(&copy);
    // If a storey begins at 12 and his feet arrive at 11.99, the plain height would give the
    // storey below; 12.49 gives his own.
    constexpr float Knee = 0.5f;  // his feet are on the edge between two storeys
    if (const FloorHolder* const room = tower ? tower->GetFloor(place.y + Knee) : nullptr) OpenDoorsFor(*room, place);
}

// ---- and those who are there with their floor

void P2PGame::OnFloorCreated(FloorHolder& floor, int floorListIndex) {
    if (!P2PMode::Active || !_instance) return;
    constexpr int MostIds = 65536;  // that a message has room for
    int number = 0;
    // No message is sent for these enemies. The ids agree as long as both devices find the same
    // units in the same order, so whatever changes the make-up of a floor must do so on both.
    for (Unit* const unit : floor.GetComponentsInChildren<Unit>(/*includeInactive*/ true)) {
        // Units skipped here use up no number, so they do not shift the ids of those who follow.
        if (unit->Faction() != FactionType::Enemy || !unit->Owner().IsActiveInHierarchy() ||
            unit->GetComponent<P2PNetUnit>())
            continue;
        // The third enemy on the floor with list index 2 gets FirstEmbeddedId + 2 *
        // EmbeddedPerFloor + 2.
        const int id = FirstEmbeddedId + EmbeddedPerFloor * floorListIndex + number;
        if (id >= MostIds) break;
        // The old value is compared and then raised: exactly EmbeddedPerFloor enemies pass, and
        // the next one stops the loop before he is marked.
        if (number++ == EmbeddedPerFloor) {  // the next number is the next floor's
            Log::Warning("[P2P] More than " + std::to_string(EmbeddedPerFloor) + " enemies stand on " +
                             floor.Owner().GetName() + ": the others are seen on one device only",
                         &floor);
            break;
        }
        // The same enemy is a puppet on the client and the host's own on the host. He needs no
        // prefab id, since both devices have him from the floor.
        P2PNetUnit::Attach(*unit, unit->Owner(), id, P2PMode::IsClient(), /*prefabId*/ -1, /*playerIndex*/ -1);
    }
    _instance->_things.Register(floor, floorListIndex);  // before the pieces of what was broken there lie among them
    // Done once, with the first floor that comes; things inside a floor are left out there and
    // numbered by RegisterProps.
    if (!_instance->_staticPropsRegistered) _instance->RegisterStaticProps();
    _instance->RegisterProps(floor, floorListIndex);
}

void P2PGame::OnEnemyUnitAwake(Unit& unit) {
    if (_instance) _instance->StartRoutine(_instance->CheckOrphan(unit));
}

// Somebody made an enemy and did not tell.
Routine P2PGame::CheckOrphan(Ref<Unit> unit) {
    // Two frames give whoever made the enemy time to mark him. He may be destroyed meanwhile,
    // which is why a Ref is held and asked again afterwards.
    co_await NextFrame();
    co_await NextFrame();
    if (!unit || !unit->Owner().IsActiveInHierarchy() || unit->GetComponent<P2PNetUnit>()) co_return;
    Log::Warning("[P2P] Enemy khong duoc dong bo (tu sinh ngoai FloorHolder / DelayedSpawnEnemies?): " +
                     unit->Owner().Root().GetName() + "/" + unit->Owner().GetName() + ". No chi ton tai o 1 may.",
                 unit.Get());
}

// ---- and go

void P2PGame::OnAuthoritativeUnitDestroyed(P2PNetUnit& unit) {
    // Only the host tells of a removal. The client stays silent when it destroys a puppet, so a
    // Despawn is not answered with another.
    if (!_instance || !P2PMode::Active || !P2PMode::IsHost || unit.IsHero()) return;
    _instance->Send(P2PProtocol::Despawn,
                    [&](P2PWriter& writer) { writer.WriteUShort(static_cast<uint16_t>(unit.NetId)); });
}

void P2PGame::OnDespawn(P2PReader& reader) {
    const P2PNetUnit* const unit = Find(reader.ReadUShort());
    // A message can remove only puppets who are not heroes: neither this device's own units nor
    // the partner's figure.
    if (unit && unit->IsPuppet && !unit->IsHero()) Destroy(unit->PoseRoot());
}

// ---- blows at those who live on the other device

bool P2PGame::TryForwardDamage(Health& target, const Damage& damage) {
    // True says that the target lives on the other device, not that the message went out:
    // ForwardDamage may still drop the blow when there is no link.
    if (!_instance || !target.IsPuppetUnit()) return false;
    _instance->ForwardDamage(target, damage);
    return true;
}

// Whoever strikes sees at once that he has hit.
static void ShowHit(const Health& target, const Damage& damage) {
    const Unit* const unit = target.Unit().Get();
    EffectsController* const effects = EffectsController::Find();
    // A blow without damage shows neither number nor blood, but the flash at the end comes all the
    // same.
    if (unit && unit->Movement() && damage.damageAmount != 0 && effects) {
        effects->MakeDamageNumber(static_cast<int>(damage.damageAmount), unit->Movement()->Position(),
                                  CharacterColors::NumberColourOf(damage.owner.Get()));
        effects->MakeBlood(damage.damagePoint, damage.damageVelocity, 12, unit->Faction());
        // Whether it is the last blow is judged by the health known here; the owner's device
        // decides it for good.
        if (damage.damageType != DamageType::Force && damage.damageType != DamageType::Bullet)
            effects->MakeHitImpact(damage, /*isLast*/ damage.damageAmount >= target.CurrentHealth());
    }
    if (target.Colorizer()) target.Colorizer()->Flash();
}

void P2PGame::ForwardDamage(Health& target, const Damage& damage) {
    P2PNetUnit* const mark = target.GetComponent<P2PNetUnit>();
    // Checked before anything is shown: without a link nobody would carry out the blow, so no hit
    // appears either.
    if (!mark || !_session || !_session->IsLinked()) return;
    const P2PNetUnit* const attacker = damage.owner ? damage.owner->GetComponent<P2PNetUnit>() : nullptr;
    ShowHit(target, damage);
    mark->NoteOwnBlow(damage.damageAmount);
    // Eight fields, which OnDamage reads in the same order and with the same types.
    Send(P2PProtocol::Damage, [&](P2PWriter& writer) {
        writer.WriteUShort(static_cast<uint16_t>(mark->NetId));
        // An attacker without a mark, or none at all, is sent as 0.
        writer.WriteUShort(static_cast<uint16_t>(attacker ? attacker->NetId : 0));
        writer.WriteFloat(damage.damageAmount);
        writer.WriteByte(static_cast<uint8_t>(damage.damageType));
        // A rigidbody cannot be sent, so its index within the unit goes instead, and BodyAt turns
        // it back into the body of the other copy.
        writer.WriteByte(static_cast<uint8_t>(mark->IndexOfBody(damage.damagedRigidbody.Get())));
        writer.WriteVector3(damage.damagePoint);
        writer.WriteVector3(damage.damageVelocity);
        writer.WriteFloat(damage.explosionForce);
    });
}

// The whole of a blow happens here, as if it had been struck here.
void P2PGame::OnDamage(P2PReader& reader) {
    const P2PNetUnit* const target = Find(reader.ReadUShort());
    const P2PNetUnit* const attacker = Find(reader.ReadUShort());
    const float amount = reader.ReadFloat();
    const int type = reader.ReadByte();
    const int body = reader.ReadByte();
    const Vec3 point = reader.ReadVector3();
    Vec3 velocity = reader.ReadVector3();
    const float explosion = reader.ReadFloat();
    // Damage is carried out only by the owner of the unit; a puppet's health is not this device's
    // to change.
    if (!target || target->IsPuppet || !target->Health()) return;
    if (!IsSound(amount) || !IsSound(point) || !IsSound(velocity) || !IsSound(explosion)) return;
    constexpr double Each = 0.02;  // seconds: the widest moves hit some thirty times a second in a crowd
    // With 0.02 seconds each, about five hundred blows pass at once after a silence, and then
    // fifty a second.
    if (IsFlooded(_blowsHeard, Each)) return;
    constexpr float Hardest = 60;  // nothing in the tower strikes so hard; more would hurl him out of the world
    // The direction is kept and only the length is cut: (0, 0, 120) becomes (0, 0, 60).
    if (Length(velocity) > Hardest) velocity = Normalized(velocity) * Hardest;
    // Strangle is taken for the last value of the enum. Whoever adds a type behind it must move
    // this bound, or the new type arrives as None.
    const bool isKnown = type <= static_cast<int>(DamageType::Strangle);
    Damage damage(attacker ? attacker->Unit() : nullptr, amount,
                  isKnown ? static_cast<DamageType>(type) : DamageType::None, target->BodyAt(body), point, velocity,
                  /*damaging*/ nullptr, Clamp(explosion, -Hardest, Hardest), /*preset*/ nullptr);
    const EchoGuard applying(P2PMode::ApplyingRemoteDamage);
    target->Health()->TakeDamage(damage);
}

// ---- deaths

int P2PGame::OnAuthoritativeDeath(Health& health, const Damage& damage) {
    const P2PNetUnit* const mark = health.GetComponent<P2PNetUnit>();
    const bool isHero = health.Unit() && health.Unit()->Faction() == FactionType::Hero;
    // A hero's death earns nobody anything, so no killer is looked for.
    const int killer = isHero ? -1 : KillerPlayerIndex(health, damage);
    // Only the device that owns the unit tells of the death; the killer is returned to the caller
    // in any case.
    if (_instance && mark && !mark->IsPuppet)
        _instance->Send(P2PProtocol::UnitDied, [&](P2PWriter& writer) {
            writer.WriteUShort(static_cast<uint16_t>(mark->NetId));
            // A byte has no room for -1, so all is moved up by one: nobody is 0, player 0 is 1,
            // player 1 is 2. OnUnitDied takes the one off again.
            writer.WriteByte(static_cast<uint8_t>(killer + 1));
        });
    return killer;
}

// Compares squared distances, which give the same order without a root. Of two equally near the
// first one stays; null means that no hero is alive or that there is no manager.
static Unit* NearestLivingHero(Vec3 place) {
    Unit* nearest = nullptr;
    float least = Infinity;
    const UnitManager* const units = UnitManager::Find();
    if (!units) return nullptr;
    for (const Ref<Unit>& hero : units->AllHeroes()) {
        if (!hero || !hero->IsAlive()) continue;
        const Vec3 way = hero->Position() - place;
        if (Dot(way, way) >= least) continue;
        least = Dot(way, way);
        nearest = hero.Get();
    }
    return nearest;
}

// Who struck him down, or who hurt him shortly before he fell, or who stands nearest.
int P2PGame::KillerPlayerIndex(Health& victim, const Damage& damage) {
    const Unit* hero = nullptr;
    if (damage.owner && damage.owner->Faction() == FactionType::Hero)
        hero = damage.owner.Get();
    else if (Time::Now() - victim.LastHeroAttackTime <= KillCreditSeconds)
        hero = victim.LastHeroAttacker.Get();
    // The hero found so far may be gone or have no health, for instance when the last attacker no
    // longer exists; then the nearest living one takes his place.
    if (!hero || !hero->Health())
        hero = NearestLivingHero(victim.Unit() ? victim.Unit()->Position() : victim.Owner().Position());
    if (!hero) return -1;
    // A hero who is a puppet here is the partner's, any other is the local player's.
    return hero->Health()->IsPuppetUnit() ? P2PMode::PeerPlayerIndex() : P2PMode::LocalPlayerIndex();
}

void P2PGame::OnUnitDied(P2PReader& reader) {
    P2PNetUnit* const unit = Find(reader.ReadUShort());
    const int killer = reader.ReadByte() - 1;
    if (!unit || !unit->IsPuppet || !unit->Health()) return;
    // A repeated message shows the death once more, but ends at the next line, before the reward.
    unit->ShowState(/*isAlive*/ false, 0, unit->Health()->maxHealth);
    if (std::exchange(unit->IsFallTold, true)) return;  // nobody is paid for twice
    if (killer == P2PMode::LocalPlayerIndex() && IsFoe(*unit)) GrantLocalKillReward(*unit);
}

void P2PGame::GrantLocalKillReward(P2PNetUnit& enemy) {
    // Experience is given even while the local hero lies dead; the passives further down need him
    // alive.
    if (Experience* const experience = Experience::Find()) experience->AddExperience(enemy.Health()->XPPoints());
    PassiveManager* const passives = PassiveManager::Find();
    if (!passives || !_localHero || LocalDead()) return;
    const PlayerInput* const input = _localHero->Unit()->PlayerInput();
    const int player = input ? input->_playerNumber : 0;
    passives->VampirePassive(player);
    passives->ConsiderSpawningLuckyBullet(enemy.Unit()->Position(), player, enemy.Unit()->Faction());
}

bool P2PGame::IsLocalHeroDead() {
    return _instance && _instance->LocalDead();
}
void P2PGame::OnLocalHeroDied(Health&) {
    if (_instance) _instance->_revival->HandleLocalHeroDied();
}

// ---- what breaks

template <class Breakable>
void P2PGame::RegisterBreakable(Breakable& thing, int id, std::unordered_map<int, Ref<Breakable>>& known) {
    // The thing carries its id so that TellBroken can name it later, and the map leads from the id
    // back to the thing.
    thing.P2PId = id;
    known[id] = thing;
    // The partner may have broken it before it existed here. Taking the entry out of the waiting
    // ones makes sure that it is carried out only once.
    if (const auto pending = _pendingPropBreaks.extract(id)) BreakHere(thing, pending.mapped());
}

// Things from the floor's first number upwards, panes of glass from its last one downwards.
void P2PGame::RegisterProps(FloorHolder& floor, int floorListIndex) {
    // If PropsPerFloor were 100, the floor with index 2 would own 200 to 299: panes get 299, 298
    // and so on, props 200, 201 and so on. The panes come first, because what they leave over is
    // the limit for the props.
    int next = floorListIndex * PropsPerFloor, last = next + PropsPerFloor;
    for (GlassShatter* const pane : floor.GetComponentsInChildren<GlassShatter>(/*includeInactive*/ true))
        RegisterBreakable(*pane, --last, _panes);
    for (BreakableProp* const prop : floor.GetComponentsInChildren<BreakableProp>(/*includeInactive*/ true)) {
        // The two rows have met; further props stay unregistered, so that no number is used twice.
        if (next == last) return;
        RegisterBreakable(*prop, next++, _props);
    }
}

void P2PGame::RegisterStaticProps() {
    // Set before the tower is looked for, so the search happens once, whatever it finds.
    _staticPropsRegistered = true;
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (!tower) return;
    int id = StaticPropBase;
    // Without a number yet and outside every floor: only such things take the ids from
    // StaticPropBase on.
    for (BreakableProp* const prop : tower->GetComponentsInChildren<BreakableProp>(/*includeInactive*/ true))
        if (prop->P2PId < 0 && !prop->GetComponentInParents<FloorHolder>()) RegisterBreakable(*prop, id++, _props);
}

void P2PGame::OnPropBroken(BreakableProp& prop, Vec3 velocity) {
    if (_instance) _instance->TellBroken(prop.P2PId, velocity);
}
void P2PGame::OnPaneBroken(const GlassShatter& pane, Vec3 velocity) {
    if (_instance) _instance->TellBroken(pane.P2PId, velocity);
}

void P2PGame::TellBroken(int id, Vec3 velocity) {
    // A negative id was never registered, so the other device could not find the thing. While a
    // remote break is carried out nothing is told, or the two would send the same break to and
    // fro.
    if (id < 0 || P2PMode::ApplyingRemoteProp || !_session->IsLinked()) return;
    // Counted before Send, which still keeps it back once this player is through with the chapter.
    ++PropMessagesSent;
    Send(P2PProtocol::PropBroken, [&](P2PWriter& writer) {
        writer.WriteInt(id);
        writer.WriteVector3(velocity);
    });
}

void P2PGame::OnPropBrokenThere(P2PReader& reader) {
    constexpr size_t MostPending = 4096;  // an honest player never breaks so much above his partner
    ++PropMessagesReceived;
    const int id = reader.ReadInt();
    const Vec3 velocity = reader.ReadVector3();
    // Static things come last in the row of numbers and have PropsPerFloor of them, which gives
    // the upper end.
    if (id < 0 || id >= StaticPropBase + PropsPerFloor || !IsSound(velocity)) return;
    const auto prop = _props.find(id);
    const auto pane = _panes.find(id);
    if (prop != _props.end()) {
        // Known but already gone: there is nothing to do, and the break must not wait for a thing
        // that will not come again under this id.
        if (prop->second) BreakHere(*prop->second, velocity);
    } else if (pane != _panes.end()) {
        if (pane->second) BreakHere(*pane->second, velocity);
    } else if (_pendingPropBreaks.size() < MostPending || _pendingPropBreaks.contains(id)) {
        // Kept for a floor that is not registered here yet. A second break of the same id replaces
        // the velocity, which is allowed even when the store is full, as it takes no new room.
        _pendingPropBreaks[id] = velocity;
    }
}

template <class Breakable>
void P2PGame::BreakHere(Breakable& thing, Vec3 velocity) {
    // Holds the flag that TellBroken asks for while the thing breaks, so that this break is not
    // reported back.
    const EchoGuard applying(P2PMode::ApplyingRemoteProp);
    thing.BreakRemote(velocity);
}

// ---- for whoever looks for a fault

std::string P2PGame::PropDebug() {
    if (!_instance) return "no P2PGame";
    const auto& props = _instance->_props;
    // Entries stay in the map when their prop is destroyed; only those that still point to one are
    // counted. Panes are not included.
    const auto alive = std::count_if(props.begin(), props.end(), [](const auto& one) { return one.second; });
    return "propsRegistered=" + std::to_string(props.size()) + " alive=" + std::to_string(alive) +
           " pendingRemoteBreaks=" + std::to_string(_instance->_pendingPropBreaks.size()) +
           " sent=" + std::to_string(PropMessagesSent) + " received=" + std::to_string(PropMessagesReceived);
}

BreakableProp* P2PGame::DebugNearestProp(Vec3 from) {
    BreakableProp* nearest = nullptr;
    if (!_instance) return nullptr;
    for (const auto& [id, prop] : _instance->_props)
        if (prop &&
            (!nearest || Distance(prop->Owner().Position(), from) < Distance(nearest->Owner().Position(), from)))
            nearest = prop.Get();
    return nearest;
}

void P2PGame::DebugReceiveFakePropBreak(int id, Vec3 velocity) {
    if (!_instance) return;
    // Writes a real message and reads it back, so the fake break passes the same checks as one
    // from the partner and is counted as received. An int and three floats fit well into the
    // buffer.
    P2PWriter writer(1024);
    writer.WriteInt(id);
    writer.WriteVector3(velocity);
    P2PReader reader(writer.Buffer(), 0, writer.Length());
    _instance->OnPropBrokenThere(reader);
}

}  // namespace game
