// Two players fight the same people and break the same things.
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/assets/assets.h"
#include "engine/physics/collider.h"
#include "engine/render/particle_emitter.h"
#include "game/audio/sound_bank.h"
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/combat/presents/bonus_present.h"
#include "game/combat/weapons/projectile.h"
#include "game/coop/game/p2p_config.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/props/bonus_chest.h"
#include "game/tower/props/breakable_prop.h"
#include "game/tower/props/glass_shatter.h"
#include "tests/asked.h"
#include "tests/game/coop/game/played_with_friend.h"
#include "tests/game/coop/game/two_games.h"
#include "tests/milliseconds.h"

using namespace game;
using tests::PlayedTogether;

namespace {

// Covers those simulated here as well as puppets; empty Refs and units without a P2PNetUnit are
// passed over. The pointers are raw and a frame may destroy what they point to, so keep one across
// frames only in a Ref or where nothing can have removed him yet.
std::vector<P2PNetUnit*> Enemies() {
    std::vector<P2PNetUnit*> found;
    for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits)
        if (P2PNetUnit* const mark = unit ? unit->GetComponent<P2PNetUnit>() : nullptr; mark && !mark->IsHero())
            found.push_back(mark);
    return found;
}

// A storey is 4 units high and the target lies 1 above its floor: storey 3 gives y = 13.
void GoTo(PlayedTogether& own, int storey, float x) {
    own.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 4 * static_cast<float>(storey) + 1, 0});
}

// What one of the two has seen, for a look at both when they are through.
class Notes {
public:
    // Lines live in a set, so noting the same person in each frame leaves a single line.
    void Add(const std::string& line) { _lines.insert(line); }
    // The file is chosen by P2PMode::IsHost, so this must run inside the game whose notes they
    // are, before the test calls Take().
    void Leave() const {
        std::ofstream file(Place(P2PMode::IsHost));
        for (const std::string& line : _lines) file << line << "\n";
    }
    // Reads the notes and removes the file, so a second call finds nothing and no later test picks
    // up old lines. A file that was not written gives an empty set, which the callers have to rule
    // out themselves.
    static std::set<std::string> Take(bool ofHost) {
        std::set<std::string> lines;
        std::ifstream file(Place(ofHost));
        for (std::string line; std::getline(file, line);) lines.insert(line);
        std::filesystem::remove(Place(ofHost));
        return lines;
    }

private:
    static std::string Place(bool ofHost) {
        return testing::TempDir() + "p2p_notes_" + std::to_string(_parent) + (ofHost ? "_host" : "_guest");
    }
    // Read once at start-up, so a process forked later still builds the same file names, while
    // another run of the tests at the same time gets its own.
    inline static const int _parent = ::getpid();
    std::set<std::string> _lines;
};

// The blow is measured by what each has left: one with 30 is dealt 21. It goes through TakeDamage
// like a blow in a fight, with the given unit as the attacker.
void HurtAll(Unit& by) {
    for (const P2PNetUnit* const enemy : Enemies()) {
        Damage blow(by, 0.7f * enemy->Health()->CurrentHealth(), DamageType::Force);
        blow.damagePoint = enemy->ReferencePosition();
        enemy->Health()->TakeDamage(blow);
    }
}

// Everybody who comes out of a door, waits on a floor or is called by others, in each chapter.
TEST(P2PGameFight, BothMeetTheSamePeople) {
    // With the default level 4 the lowest storey is 3 * 4 = 12, and the players go through storeys
    // 12, 13 and 14.
    const int level = tests::Asked("LEVEL", 4);
    // Both games run this same function; where their parts differ, it asks P2PMode::IsHost.
    const auto look = [=](PlayedTogether& own) {
        Notes notes;
        for (int chapter = 0; chapter < 4; ++chapter) {
            own.StartAt(chapter, level);
            const int lowest = 3 * level;
            own.Run(2);
            for (int storey = lowest; storey < lowest + 3; ++storey) {
                GoTo(own, storey, P2PMode::IsHost ? -2 : 2);
                // At the one frame nearest to 6 seconds the host hurts everybody, which leaves
                // about ten seconds for others to come. The time is compared within half a frame
                // because the summed float need not hit 6 exactly.
                for (float t = 0; t < 16; t += tests::Played::FrameTime) {
                    own.KeepHeroAlive();
                    // Who is hurt may call others.
                    if (P2PMode::IsHost && std::fabs(t - 6) < tests::Played::FrameTime / 2) HurtAll(own.Hero());
                    if (Experience::HasInstance()) Experience::Instance()->CloseActivePromotionDoors();
                    own.Frame();
                    if (P2PMode::IsHost && t > 15) continue;  // whom the guest may not see any more
                    for (const P2PNetUnit* const enemy : Enemies())
                        notes.Add(std::to_string(chapter) + " " + std::to_string(enemy->NetId) + " " +
                                  enemy->PoseRoot()->GetName());
                }
            }
            // Floors are noted by name next to the people, so a tower built differently on the two
            // devices fails as well.
            for (const Ref<FloorHolder>& floor : LevelGenerator::Instance()->Floors())
                if (floor) notes.Add(std::to_string(chapter) + " " + floor->Owner().GetName());
        }
        notes.Leave();
        EXPECT_EQ(own.problems, std::vector<std::string>()) << (P2PMode::IsHost ? "host" : "guest");
    };
    tests::PlayTwoGames(look, look);
    const std::set<std::string> host = Notes::Take(/*ofHost*/ true), guest = Notes::Take(/*ofHost*/ false);
    // The loop below would pass on an empty set, so the host must have noted enough first.
    EXPECT_GT(host.size(), 40u);
    // Only one direction is checked: what the host noted must be among the guest's notes. What the
    // guest alone has noted is no failure.
    for (const std::string& one : host) {
        EXPECT_TRUE(guest.contains(one)) << "the guest never saw " << one;
        if (tests::IsAsked("WHO")) std::printf("%s\n", one.c_str());
    }
}

// What one of the two devices has shown and played.
class Senses {
public:
    // Has to be called once after each frame. Objects are counted once over their whole life, but
    // a sound is recognised only during the frame in which it was played, so a skipped call loses
    // it.
    void Notice() {
        for (engine::ParticleEmitter* const one : Scenes::FindAll<engine::ParticleEmitter>())
            if (one->Name() == "Sign") Count("signs", one->Owner());
        for (Projectile* const one : Scenes::FindAll<Projectile>()) Count("shots", one->Owner());
        // A sound that is a whole frame old was counted by the previous call; the factor 0.99
        // keeps rounding from counting it twice. Several plays within one frame count as one.
        for (const char* const name : {"FootstepCarpet", "Hurt"})
            if (Assets::Get<SoundBank>(name).TimeSinceLastPlayed() < 0.99 * tests::Played::FrameTime) ++_counts[name];
    }
    void Leave() const {
        Notes notes;
        for (const auto& [what, count] : _counts) notes.Add(what + " " + std::to_string(count));
        notes.Leave();
    }
    // Undoes Leave(): "signs 12" is cut at the first space into the key "signs" and the number 12,
    // where stoi skips the leading space. A counted name must therefore hold no space itself.
    static std::map<std::string, int> Take(bool ofHost) {
        std::map<std::string, int> counts;
        for (const std::string& line : Notes::Take(ofHost))
            counts[line.substr(0, line.find(' '))] = std::stoi(line.substr(line.find(' ')));
        return counts;
    }

private:
    // The owner is renamed to mark it as counted, so the same object adds nothing in later frames.
    // Nothing that reads the old name afterwards may depend on it.
    void Count(const char* what, SceneObject& object) {
        if (object.GetName() == "Seen") return;
        object.SetName("Seen");
        ++_counts[what];
    }
    std::map<std::string, int> _counts;
};

// The enemies live on the host's device, and nothing but their poses and their health is told.
TEST(P2PGameFight, BothSeeAndHearTheSameFight) {
    const auto play = [](PlayedTogether& own) {
        Senses senses;
        own.Run(3);
        for (const char* const name : {"BasicEnemy", "RangedEnemy", "AxeEnemy", "MachineGunEnemy", "ManagerBoss"}) {
            const Template& kind = Assets::Get<Template>(name);
            if (P2PMode::IsHost) {
                // Each kind fights alone: the host clears away the former one first, and the guest
                // has to learn of it over the link.
                for (const P2PNetUnit* const enemy : Enemies()) Destroy(enemy->PoseRoot());
                for (const float x : {-3.0f, 1.0f}) {
                    SceneObject& enemy = kind.Copy(Placement{.position = {x, 0, 0}});
                    // The template goes along with the copy because a spawn message carries a
                    // number for the kind, its index in P2PConfig.
                    P2PGame::OnEnemySpawned(enemy, kind);
                    enemy.GetComponent<Health>()->maxHealth = 30;
                }
            }
            // Each kind gets 12 seconds. For the first 4 nobody strikes, so the enemies have time
            // to act; then the host fights while the guest only looks on.
            for (float t = 0; t < 12; t += tests::Played::FrameTime) {
                // Healed in each frame, so that neither hero's death cuts the comparison short.
                own.Hero().Health()->ReceiveHealing(1000);
                Experience::Instance()->CloseActivePromotionDoors();
                const bool fights = P2PMode::IsHost && t > 4;
                fights ? own.FightOn() : own.Frame();
                senses.Notice();
            }
        }
        senses.Leave();
        // Complaints that begin with these words are dropped before the check; one of another sort
        // still fails the test.
        std::erase_if(own.problems, [](const std::string& text) { return text.starts_with("How did this take"); });
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(play, play, {.delayFrames = 3, .lateShare = 0.05f});
    const std::map<std::string, int> host = Senses::Take(/*ofHost*/ true);
    // Not const, because guest[what] below adds a zero for something the guest never noticed,
    // which then fails as a difference instead of being passed over.
    std::map<std::string, int> guest = Senses::Take(/*ofHost*/ false);
    for (const auto& [what, count] : host) {
        std::printf("%s: %d there, %d here\n", what.c_str(), count, guest[what]);
        EXPECT_GT(count, 2) << what;
        const bool isSeen = what == "signs" || what == "shots";  // what a player goes by
        // The division is in whole numbers. For 40 on the host, signs and shots may differ by 2 +
        // 40 / 10 = 6, the two sounds by 2 + 40 / 4 = 12.
        EXPECT_NEAR(guest[what], count, 2 + count / (isSeen ? 10 : 4)) << what;
    }
}

// Nobody tells of a blow that meets nothing.
TEST(P2PGameFight, APartnerIsHeardWhenHeStrikesTheAirNotWhenHeRuns) {
    const auto play = [](PlayedTogether& own) {
        own.Run(2);
        // Holds the key for the given seconds and listens for 0.8 in all. With 0 seconds the key
        // is down for exactly one frame, since t > seconds is still false at t = 0.
        const auto isHeard = [&](engine::Key key, float seconds) {
            // With nobody left to hit, a swish can only belong to a stroke into the air.
            if (P2PMode::IsHost)
                for (const P2PNetUnit* const enemy : Enemies()) Destroy(enemy->PoseRoot());
            bool isPlayed = false;
            // Only the host presses the key. The guest makes the same call with false and listens,
            // so both devices are held to the same expectations.
            own.Hold(key, P2PMode::IsHost);
            for (float t = 0; t < 0.8f; t += tests::Played::FrameTime) {
                if (t > seconds) own.Hold(key, false);
                own.Frame();
                for (const char* const name : {"SwishLight", "SwishHeavy"})
                    isPlayed |= Assets::Get<SoundBank>(name).TimeSinceLastPlayed() < 0.99 * tests::Played::FrameTime;
            }
            return isPlayed;
        };
        for (const engine::Key key : {engine::Key::A, engine::Key::D}) EXPECT_FALSE(isHeard(key, 0.7f));
        int strikes = 0;
        for (int i = 0; i < 5; ++i) strikes += isHeard(engine::Key::Space, 0);
        // Each call of isHeard adds one at most, however often the sound was played; three of the
        // five strokes have to be heard.
        EXPECT_GE(strikes, 3);
    };
    tests::PlayTwoGames(play, play);
}

// With his own fists, against people who are simulated on the other device.
TEST(P2PGameFight, WhoKillsIsPaid) {
    constexpr float Seconds = 40;
    // The two parts run for the same time, so neither is left without its partner. The host never
    // strikes, and what falls can be laid to the guest.
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            for (float t = 0; t < Seconds; t += tests::Played::FrameTime) {
                host.KeepHeroAlive();
                host.Frame();
            }
            // The enemies die on this device, yet the points must not stay here: they belong to
            // whoever struck the blow.
            EXPECT_EQ(Experience::Instance()->XPPoints(), 0);
            EXPECT_EQ(host.problems, std::vector<std::string>());
        },
        [](PlayedTogether& guest) {
            for (float t = 0; t < Seconds; t += tests::Played::FrameTime) {
                guest.KeepHeroAlive();
                // After the first points the guest stops striking but goes on running frames until
                // the time is up.
                if (Experience::Instance()->XPPoints() == 0)
                    guest.FightOn();
                else
                    guest.Frame();
            }
            EXPECT_GT(Experience::Instance()->XPPoints(), 0);
            EXPECT_EQ(guest.problems, std::vector<std::string>());
        });
}

// Whatever one does to those who live on the other device: they stay where that says.
TEST(P2PGameFight, NoMoveWakesAPuppet) {
    const auto play = [](PlayedTogether& own) {
        // Gathered before the game runs; states with an empty moveName are left out.
        std::vector<Ref<CharacterMovementState>> moves;
        for (CharacterMovementState* const move : Assets::All<CharacterMovementState>())
            if (!move->moveName.empty()) moves.emplace_back(move);
        own.Run(3);
        for (const Ref<CharacterMovementState>& move : moves) {
            SCOPED_TRACE(move->GetName());
            // Forced, so that a move still running from the round before cannot keep this one from
            // starting.
            own.Hero().Movement()->PlayMovementState(move, /*forceInterrupt*/ true);
            for (int i = 0; i < 40; ++i) {
                own.Hero().Health()->ReceiveHealing(1000);
                Experience::Instance()->CloseActivePromotionDoors();
                own.FightOn();
                // A move that slows time on one device would pull the two games apart, so while
                // they are linked the scale has to stay 1. Once the link is gone it may change.
                ASSERT_TRUE(engine::Time::Scale() == 1 || !P2PSession::Instance().IsLinked()) << "both share it";
                for (const Ref<Unit>& unit : UnitManager::Instance()->allUnits) {
                    const P2PNetUnit* const mark = unit ? unit->GetComponent<P2PNetUnit>() : nullptr;
                    if (!mark || !mark->IsPuppet) continue;
                    // A puppet is led by the poses it is sent. If its own movement woke up, it
                    // would walk about by itself and contradict them.
                    ASSERT_FALSE(mark->Movement()->IsEnabled()) << unit->Owner().GetName();
                    // BodyAt gives null past the last body, which ends the loop. A body that is
                    // not kinematic would be moved by this device's own physics.
                    for (int body = 0; mark->BodyAt(body); ++body)
                        ASSERT_TRUE(mark->BodyAt(body)->IsKinematic()) << unit->Owner().GetName();
                }
            }
            // Checked after each move rather than at the end, so that the trace names the move
            // that caused the trouble.
            ASSERT_EQ(own.problems, std::vector<std::string>()) << (P2PMode::IsHost ? "host" : "guest");
        }
    };
    tests::PlayTwoGames(play, play);
}

TEST(P2PGameFight, WhatOneBreaksIsBrokenForBoth) {
    const auto play = [](PlayedTogether& own) {
        own.Run(3);
        // Both games pick their two props by distance from points far out on the left and on the
        // right, so they agree on them without a message. The Refs turn empty when the props are
        // destroyed, which is what the expectations below look at.
        const Ref<BreakableProp> hosts = P2PGame::DebugNearestProp({-100, 0, 0});
        const Ref<BreakableProp> guests = P2PGame::DebugNearestProp({100, 0, 0});
        ASSERT_TRUE(hosts && guests && hosts != guests);
        Damage blow(own.Hero(), 1, DamageType::Melee);
        blow.damageVelocity = {3, 1, 0};
        (P2PMode::IsHost ? hosts : guests)->TakeDamage(blow);
        // The partner's break has to cross the link within this second.
        own.Run(1);
        EXPECT_FALSE(hosts);
        EXPECT_FALSE(guests);
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(play, play);
}

// Or one of them would see the other walk through a whole pane, or stand on one that is gone.
TEST(P2PGameFight, APaneThatOneBreaksIsBrokenForBoth) {
    const auto play = [](PlayedTogether& own) {
        SceneObject& room = Assets::Get<Template>("Glass Offices").Copy(Placement{.position = {0, 100, 0}});
        // Both devices put the room in the same place and report it under the same index, so that
        // a pane means the same one to both.
        P2PGame::OnFloorCreated(*room.GetComponent<FloorHolder>(), /*floorListIndex*/ 30);
        own.Run(1);
        const std::vector<GlassShatter*> panes = room.GetComponentsInChildren<GlassShatter>();
        // A broken pane loses its collider but its GlassShatter stays, so the pointers in panes
        // can still be asked afterwards.
        const auto isWhole = [&](size_t pane) {
            return panes.at(pane)->GetComponent<engine::BoxCollider>()->IsEnabled();
        };
        ASSERT_EQ(panes.size(), 3u);
        for (const size_t pane : {0u, 1u, 2u}) ASSERT_TRUE(isWhole(pane));
        Damage blow(own.Hero(), 1, DamageType::Melee);
        blow.damageVelocity = {3, 0, 0};
        // The host breaks pane 0 and the guest pane 1, so each device must learn of one break from
        // the other. Pane 2 is touched by nobody and shows that no break spreads.
        panes[P2PMode::IsHost ? 0 : 1]->TakeDamage(blow);
        own.Run(1);
        EXPECT_FALSE(isWhole(0));
        EXPECT_FALSE(isWhole(1));
        EXPECT_TRUE(isWhole(2));
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(play, play);
}

// Or one of them would walk through what stands elsewhere for him.
TEST(P2PGameFight, WhatOnePushesAwayIsGoneForBoth) {
    // Played once with each of the two pushing, since what the guest moves takes another way than
    // what the host moves.
    for (const bool hostPushes : {true, false}) {
        const auto play = [=](PlayedTogether& own) {
            // Searched for again at each call instead of kept; it needs at least one BonusChest in
            // the scene.
            const auto chest = [] {
                const BonusChest* const found = Scenes::FindAll<BonusChest>().front();
                return found->Owner().Position();
            };
            // The host removes the enemies before each frame, so that only the hero who pushes can
            // move the chest.
            const auto wait = [&](float seconds) {
                for (float t = 0; t < seconds; t += tests::Played::FrameTime) {
                    for (const P2PNetUnit* const enemy : Enemies())
                        if (P2PMode::IsHost) Destroy(enemy->PoseRoot());
                    own.Frame();
                }
            };
            wait(3);
            const float before = chest().x;
            // True on just one device: on the host when hostPushes is set, on the guest when it is
            // not.
            own.Hold(engine::Key::A, P2PMode::IsHost == hostPushes);
            wait(2.5f);
            own.Hold(engine::Key::A, false);
            // The last stretch of the way has to arrive despite the delay before the two places
            // are compared.
            wait(3);
            EXPECT_LT(chest().x, before - 1);
            // Still on its floor: it was neither lifted nor pressed into the ground on either
            // device.
            EXPECT_NEAR(chest().y, 0, 0.1f);
            Notes notes;
            notes.Add(std::to_string(chest().x));
            notes.Leave();
            EXPECT_EQ(own.problems, std::vector<std::string>());
        };
        tests::PlayTwoGames(play, play, {.delayFrames = 4, .lateShare = 0.05f});
        const std::set<std::string> host = Notes::Take(/*ofHost*/ true), guest = Notes::Take(/*ofHost*/ false);
        // An empty set would make *begin() below undefined, so this has to be an ASSERT. Each set
        // holds exactly one line, the x of the chest.
        ASSERT_TRUE(!host.empty() && !guest.empty());
        EXPECT_NEAR(std::stof(*host.begin()), std::stof(*guest.begin()), 0.2f);
    }
}

TEST(P2PGameFight, WhatFallsThroughAHatchLiesBelowForBoth) {
    const auto play = [](PlayedTogether& own) {
        own.Run(3);
        SceneObject& chest = LevelGenerator::Instance()->GetFloor(3)->GetComponentInChildren<BonusChest>()->Owner();
        const float before = chest.Position().y;
        // Two units down is below its own floor but not yet on the next. More than 3 is expected,
        // so the chest must really have fallen on, and the guest, who moves nothing himself, must
        // have followed.
        if (P2PMode::IsHost) chest.SetPosition(chest.Position() - Up * 2.0f);
        own.Run(4);
        EXPECT_LT(chest.Position().y, before - 3);
    };
    tests::PlayTwoGames(play, play);
}

// A chest on a slope, a balloon that rises: they never seem to move.
TEST(P2PGameFight, WhatCreepsAwayDoesSoForBoth) {
    const auto play = [](PlayedTogether& own) {
        own.Run(3);
        SceneObject& chest = LevelGenerator::Instance()->GetFloor(3)->GetComponentInChildren<BonusChest>()->Owner();
        const float before = chest.Position().x;
        // 300 steps of 0.004 make 1.2 units. No single step is worth noticing, so this fails if
        // small changes are dropped one by one instead of being measured from the last place told.
        for (int i = 0; i < 300; ++i) {
            if (P2PMode::IsHost) chest.SetPosition(chest.Position() + Right * 0.004f);
            own.Frame();
        }
        // Time for the guest to catch up with the last steps.
        own.Run(2);
        EXPECT_NEAR(chest.Position().x, before + 1.2f, 0.15f);
    };
    tests::PlayTwoGames(play, play);
}

// On the other device it hung in the air at each end of its way, and jumped to the next.
TEST(P2PGameFight, APunchBagSwingsForBoth) {
    const auto play = [](PlayedTogether& own) {
        own.Run(3);
        engine::RigidBody* bag = nullptr;
        for (engine::RigidBody* const body :
             LevelGenerator::Instance()->GetFloor(3)->GetComponentsInChildren<engine::RigidBody>())
            if (body->Name() == "Punch Bag") bag = body;
        ASSERT_TRUE(bag);
        const float rest = bag->Owner().Position().x;
        // Only the host pushes the bag; on the guest's side the swing comes over the link.
        if (P2PMode::IsHost) bag->SetVelocity(Right * 4.0f);
        float farthest = 0, before = rest;
        int stands = 0, longest = 0;  // frames
        for (int i = 0; i < 240; ++i) {
            own.Frame();
            const float x = bag->Owner().Position().x, away = std::fabs(x - rest);
            farthest = std::max(farthest, away);
            // Counts frames in a row in which the bag is more than 0.5 from rest and has moved by
            // less than 0.003. A frame that breaks either condition sets the count back to zero.
            stands = away > 0.5f && std::fabs(x - std::exchange(before, x)) < 0.003f ? stands + 1 : 0;
            longest = std::max(longest, stands);
        }
        EXPECT_GT(farthest, 1);
        // A bag is slow for a moment at the turn of its swing, so a few still frames are allowed,
        // but not twelve.
        EXPECT_LT(longest, 12);
    };
    tests::PlayTwoGames(play, play);
}

// ---- what it costs

// Twelve in the fight, for ten seconds. Milliseconds of work a frame.
double FightTwelve(
    tests::Played& own, const std::function<void()>& beforeFrame = [] {}) {
    // Holds for the host and for somebody who plays alone. A guest skips it and gets the twelve
    // over the link.
    if (!P2PMode::IsClient()) {
        // Goes through a copy of the list, since Destroy may change allUnits during the loop.
        for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
            if (unit->Faction() == FactionType::Enemy) Destroy(&unit->Owner());
        const Template& kind = Assets::Get<Template>("BasicEnemy");
        for (int i = 0; i < 12; ++i) {
            // Twelve in a row, one unit apart, from x = -5.5 to 5.5.
            SceneObject& enemy = kind.Copy(Placement{.position = {static_cast<float>(i) - 5.5f, 0, 0}});
            P2PGame::OnEnemySpawned(enemy, kind);
            // With this much health they last through the measurement, so the number of fighters
            // stays about the same.
            enemy.GetComponent<Health>()->maxHealth = 1000;
        }
    }
    own.Run(2);
    // The clock starts only after two seconds of play, so setting up the fight is not measured.
    // What beforeFrame does is included.
    const double start = tests::Milliseconds();
    for (int i = 0; i < 600; ++i) {
        own.Hero().Health()->ReceiveHealing(1000);
        beforeFrame();
        own.FightOn();
    }
    return (tests::Milliseconds() - start) / 600;
}

TEST(P2PGameFight, TellsTheOtherDeviceLittle) {
    const auto fight = [](PlayedTogether& own) {
        own.Run(3);
        const size_t before = own.BytesSent();
        FightTwelve(own);
        // FightTwelve plays 2 seconds before its 10 seconds of fight, and bytes are counted from
        // its start, hence 12.
        const size_t bytes = (own.BytesSent() - before) / 12;
        std::printf("%s: %zu bytes a second\n", P2PMode::IsHost ? "host" : "guest", bytes);
        // The host tells of the twelve enemies as well as of its hero and is allowed ten times as
        // much.
        EXPECT_LT(bytes, P2PMode::IsHost ? 50000u : 5000u);
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(fight, fight);
}

// For a person who measures: COSTS=1 build/play/test_game_fight --gtest_filter=P2PGameFight.Costs*
TEST(P2PGameFight, CostsLittleMoreThanAlone) {
    if (!tests::IsAsked("COSTS")) GTEST_SKIP() << "only when asked for, on a quiet machine";
    // Five rounds are printed for somebody to compare. Nothing is expected of the numbers, which
    // depend on the machine.
    for (int i = 0; i < 5; ++i) {
        double alone, together;
        {
            // Each game lives in a block of its own, so the first is gone before the second
            // begins.
            tests::Played run("BuildingScene");
            run.Run(3);
            alone = FightTwelve(run);
        }
        {
            tests::PlayedWithFriend run;
            run.Meet();
            together = FightTwelve(run.game, [&] {
                // The friend speaks in one frame out of three. What was sent to him is thrown away
                // each frame, or the pile would grow over the 600 frames and weigh on the
                // measurement.
                if (Time::Frame() % 3 == 0) run.SayWhereHeIs();
                run.mate.sent.clear();
            });
        }
        std::printf("alone %.2f ms a frame, of two devices the host %.2f\n", alone, together);
    }
}

// ---- the other device lies

constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();

// The defaults describe an enemy who can be believed, so each lie below changes only the one field
// it is about.
struct SaidEnemy {
    const char* what;
    int id = 200, kind = 0;
    Vec3 place{0, 1, 0};
    float size = 1;
};
// The order and widths of the fields are the message format. The casts keep 16 bits, so 65535 is
// the highest number that can be said.
void Say(tests::PlayedWithFriend& run, const SaidEnemy& enemy) {
    run.mate.Say(P2PProtocol::SpawnEnemy, [&](P2PWriter& writer) {
        writer.WriteUShort(static_cast<uint16_t>(enemy.id));
        writer.WriteUShort(static_cast<uint16_t>(enemy.kind));
        writer.WriteVector3(enemy.place);
        writer.WriteQuaternion(Quat(1, 0, 0, 0));
        writer.WriteFloat(enemy.size);
    });
}
// Serves UnitDied and Despawn alike; the killer byte is written for both.
void SayId(tests::PlayedWithFriend& run, uint8_t kind, int id, int killer = 0) {
    run.mate.Say(kind, [=](P2PWriter& writer) {
        writer.WriteUShort(static_cast<uint16_t>(id));
        writer.WriteByte(static_cast<uint8_t>(killer));
    });
}

// Nobody has been hurled out of the world, which is what a wrong number does to the physics.
void ExpectSoundWorld(tests::PlayedWithFriend& run) {
    // A bad number needs some steps of the physics before it shows in the positions.
    run.Play(1);
    for (const RigidBody* const body : Scenes::FindAll<RigidBody>()) {
        const Vec3 place = body->Owner().Position();
        // A comparison with NaN is false, so a body whose place is no number fails here just like
        // one that is too far away.
        ASSERT_LT(Length(place), 1000) << body->Owner().GetName();
    }
    EXPECT_TRUE(run.game.Hero().Movement());
}

TEST(P2PGameFightLies, AGuestBelievesInEnemiesWhoCanBe) {
    // The test is the guest here, so what run.mate says counts as the host's word.
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    const SaidEnemy lies[] = {
        {.what = "the guest's own number", .id = 2},
        {.what = "the host's", .id = 1},
        {.what = "somebody's who stands on a floor", .id = P2PGame::FirstEmbeddedId},
        {.what = "the last number", .id = 65535},
        {.what = "a kind that nobody knows", .kind = 65535},
        {.what = "no place", .place = {NoNumber, 0, 0}},
        {.what = "a place beyond the world", .place = {0, 1e30f, 0}},
        {.what = "no size", .size = 0},
        {.what = "not a size", .size = NoNumber},
        {.what = "a giant", .size = 1e9f},
    };
    for (const SaidEnemy& lie : lies) {
        Say(run, lie);
        // One frame is enough for the message to be read; a lie must leave nobody behind.
        run.game.Frame();
        EXPECT_EQ(Enemies().size(), 0u) << lie.what;
    }
    Say(run, {.what = "an enemy"});
    run.game.Frame();
    ASSERT_EQ(Enemies().size(), 1u);
    const Ref<P2PNetUnit> enemy = Enemies().front();
    // The first pose must be refused without spoiling the second: if any of it stuck, x would not
    // be exactly 3.
    run.SayPose(*enemy, 200, {NoNumber, 0, 0}, 5);
    run.SayPose(*enemy, 200, {3, 1, 0}, 5);
    run.game.Frame();
    EXPECT_EQ(enemy->ReferencePosition().x, 3);

    const int xp = Experience::Instance()->XPPoints();
    // Number 2 is this guest, so the kill is his. The same death is told five times and may add
    // the enemy's points only once.
    for (int i = 0; i < 5; ++i) SayId(run, P2PProtocol::UnitDied, 200, /*killer*/ 2);
    // 1 and 2 are the heroes and 65535 is nobody. Neither a death nor a despawn told this way may
    // touch the heroes.
    for (const int id : {1, 2, 65535}) {
        SayId(run, P2PProtocol::UnitDied, id, 2);
        SayId(run, P2PProtocol::Despawn, id);
    }
    run.game.Frame();
    // Dead but not gone: the Ref stays valid until the Despawn below is read, so his health can
    // still be asked for its points.
    EXPECT_FALSE(enemy->IsAlive());
    EXPECT_EQ(Experience::Instance()->XPPoints(), xp + enemy->Health()->XPPoints()) << "once";
    EXPECT_TRUE(run.game.Hero().IsAlive());
    EXPECT_TRUE(P2PGame::Find()->PeerHero());
    SayId(run, P2PProtocol::Despawn, 200);
    run.game.Frame();
    EXPECT_FALSE(enemy);

    // 2900 different numbers arrive before a single frame runs, and at most 100 enemies may stand
    // afterwards.
    for (int id = 100; id < 3000; ++id) Say(run, {.what = "a flood", .id = id});
    run.game.Frame();
    EXPECT_LE(Enemies().size(), 100u);
    ExpectSoundWorld(run);
}

TEST(P2PGameFightLies, WhoFallsAgainAndAgainPaysOnce) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    const auto coins = [] { return Scenes::FindAll<BonusPresent>().size(); };
    Say(run, {.what = "an enemy"});
    run.game.Frame();
    ASSERT_EQ(Enemies().size(), 1u);
    P2PNetUnit& enemy = *Enemies().front();
    // Health goes 0, 5, 0, 5 and so on, so he seems to fall and rise twenty times. The reference
    // to him stays good, as no Despawn has been said yet.
    for (int i = 0; i < 20; ++i)
        for (const int health : {0, 5}) run.SayPose(enemy, enemy.NetId, {0, 1, 0}, health);
    run.game.Frame();
    EXPECT_EQ(coins(), 1u);
    SayId(run, P2PProtocol::Despawn, enemy.NetId);

    // 2700 enemies come, fall and go under new numbers, so remembering who has already paid does
    // not help; the coins themselves have to be limited.
    for (int id = 300; id < 3000; ++id) {
        Say(run, {.what = "one who comes only to fall", .id = id});
        SayId(run, P2PProtocol::UnitDied, id, /*killer*/ 2);
        SayId(run, P2PProtocol::Despawn, id);
    }
    run.Play(1);
    EXPECT_LT(coins(), 150u) << "a flood of them";
}

// Whom it hits, the host says.
TEST(P2PGameFight, AShotFromTheOtherDeviceIsOnlySeen) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    const Vec3 hero = run.game.Hero().Position();
    const int kind = P2PConfig::Find()->IndexOfEnemyPrefab(&Assets::Get<Template>("MachineGunEnemy"));
    // Two units to the left of the hero; the shots start between the two and fly to the right, at
    // three heights, so that they cross him.
    Say(run, {.what = "an enemy", .kind = kind, .place = {hero.x - 2, 0, 0}});
    run.game.Frame();
    ASSERT_EQ(Enemies().size(), 1u);
    const Template& bullet = Assets::Get<Template>("Enemy Machine Gun Bullet");
    for (const float height : {0.6f, 0.9f, 1.2f}) {
        SceneObject& shot = bullet.Copy(
            {.position = {hero.x - 1, height, 0}, .rotation = engine::LookRotation(engine::Right, engine::Up)});
        shot.GetComponent<Projectile>()->Setup(*Enemies().front()->Movement());
        run.Play(0.5f);
    }
    // Exactly 1: not even a scratch counts as harmless.
    EXPECT_EQ(run.game.Hero().Health()->NormalizedHealth(), 1);
}

TEST(P2PGameFightLies, NothingIsPutOutOfTheWorld) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    const float hero = run.game.Hero().X();
    // The last place is inside the hero himself, where a thing put there would push him away;
    // hence the look at his x at the end.
    const Vec3 lies[] = {{0, NoNumber, 0}, {0, -100, 0}, {1e30f, 0, 0}, {50, 0, 0}, {0, 0, 50}, {hero, 0.5f, 0}};
    // Goes through the numbers of five floors, whether or not a thing stands behind each of them.
    for (int id = P2PThings::FirstId; id < P2PThings::FirstId + 5 * P2PThings::PerFloor; ++id)
        for (const Vec3& place : lies)
            run.mate.Say(P2PProtocol::Poses, [&](P2PWriter& writer) {
                writer.WriteByte(1);
                writer.WriteUShort(static_cast<uint16_t>(id));
                for (const uint8_t byte : {1, 0, 0, 0, 0, 1}) writer.WriteByte(byte);
                writer.WriteVector3(place);
            });
    run.Play(2);
    ExpectSoundWorld(run);
    EXPECT_NEAR(run.game.Hero().X(), hero, 1) << "everything stands in his place";
}

TEST(P2PGameFightLies, ABlowIsABlow) {
    tests::PlayedWithFriend run(/*isHost*/ true);
    run.Meet();
    // Nobody is placed by hand: up to 20 seconds are given for the first enemy to come.
    for (float t = 0; t < 20 && Enemies().empty(); t += 1) run.Play(1);
    ASSERT_FALSE(Enemies().empty());
    const Ref<P2PNetUnit> enemy = Enemies().front();
    // The defaults are an ordinary blow of 1 from the guest, number 2, so that each entry is wrong
    // only where it says so.
    struct Lie {
        const char* what;
        int target, attacker = 2;
        float amount = 1;
        int type = 1, body = 0;
        Vec3 point{0, 1, 0}, velocity{1, 0, 0};
        float explosion = 0;
    };
    const int own = P2PGame::LocalHeroId();
    // The order matters. The hero has to live through the earlier entries; the last but one kills
    // him, and the last strikes him when he is dead.
    const Lie lies[] = {
        {.what = "nobody's number", .target = 65535, .attacker = 65535},
        {.what = "at himself", .target = P2PGame::PeerHeroId()},
        {.what = "not a number", .target = enemy->NetId, .amount = NoNumber},
        {.what = "not a place", .target = enemy->NetId, .point = {0, NoNumber, 0}},
        {.what = "not a speed", .target = enemy->NetId, .velocity = {0, 0, NoNumber}},
        {.what = "not a force", .target = enemy->NetId, .explosion = NoNumber},
        {.what = "faster than anything", .target = enemy->NetId, .velocity = {9999, 9999, -9999}, .explosion = 9999},
        {.what = "an unknown kind", .target = own, .type = 255, .body = 254},
        {.what = "faster than anything", .target = own, .amount = 0, .velocity = {9999, 0, 9999}, .explosion = -9999},
        {.what = "the last", .target = own, .amount = 9999},
        {.what = "at the dead", .target = own, .amount = 9999, .velocity = {0, 9999, 0}},
    };
    for (const Lie& lie : lies) {
        SCOPED_TRACE(lie.what);
        // Fields are written in the order in which the message is read, so a new field has to be
        // added in the same place on both sides.
        run.mate.Say(P2PProtocol::Damage, [&](P2PWriter& writer) {
            writer.WriteUShort(static_cast<uint16_t>(lie.target));
            writer.WriteUShort(static_cast<uint16_t>(lie.attacker));
            writer.WriteFloat(lie.amount);
            writer.WriteByte(static_cast<uint8_t>(lie.type));
            writer.WriteByte(static_cast<uint8_t>(lie.body));
            writer.WriteVector3(lie.point);
            writer.WriteVector3(lie.velocity);
            writer.WriteFloat(lie.explosion);
        });
        run.game.Frame();
        ExpectSoundWorld(run);
        // The flag must be down again after each blow, refused ones included.
        EXPECT_FALSE(P2PMode::ApplyingRemoteDamage);
    }
    EXPECT_TRUE(P2PGame::IsLocalHeroDead());
}

// Thousands would hold up the game for a second.
TEST(P2PGameFightLies, ARainOfBlowsHasAnEnd) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    Health& own = *run.game.Hero().Health();
    // More than all the blows together, so the hero cannot die and his loss stays a true count of
    // the blows that were let through.
    own.maxHealth = 10000;
    own.SetCurrentHealth(own.maxHealth);
    // Each blow costs 1, so the health lost is the number of blows that counted.
    const auto strike = [&](int blows) {
        const float before = own.CurrentHealth();
        for (int i = 0; i < blows; ++i)
            run.mate.Say(P2PProtocol::Damage, [](P2PWriter& writer) {
                // The message ends after the amount. The type, body, point, velocity and explosion
                // that ABlowIsABlow writes are left out, and the blow still has to count.
                writer.WriteUShort(static_cast<uint16_t>(P2PGame::LocalHeroId()));
                writer.WriteUShort(0);
                writer.WriteFloat(1);
            });
        run.Play(0.5f);
        return before - own.CurrentHealth();
    };
    EXPECT_EQ(strike(200), 200) << "a fight that was held up on its way";
    // 5000 at once are cut to fewer than 400, though the 200 before them all counted.
    EXPECT_LT(strike(5000), 400);
    // The limit has to recover with time, or an honest partner would be ignored after one bad
    // moment.
    run.Play(12);
    EXPECT_EQ(strike(20), 20);
}

TEST(P2PGameFightLies, BreaksOfFloorsToComeHaveAnEnd) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    LevelGenerator& tower = *LevelGenerator::Instance();
    // Indices start at 0, so the number of floors is the index of the first one not built yet.
    const int next = static_cast<int>(std::ssize(tower.Floors()));
    // A prop's number is its floor's index times PropsPerFloor plus its place there, so this names
    // the first prop of the next floor. The break has to wait until that floor is built.
    P2PGame::DebugReceiveFakePropBreak(next * P2PGame::PropsPerFloor, {1, 0, 0});
    P2PGame::DebugReceiveFakePropBreak((next + 1) * P2PGame::PropsPerFloor, {NoNumber, 0, 0});
    // Numbers this high belong to floors far beyond reach, and none of them may take up room among
    // the waiting breaks.
    for (int id = -100; id < 20000; ++id) P2PGame::DebugReceiveFakePropBreak(2000000000 + id, {1, 0, 0});
    // Of all these only the first waits. The spaces in the searched text keep 1 from matching 10
    // or 100.
    EXPECT_NE(P2PGame::PropDebug().find(" pendingRemoteBreaks=1 "), std::string::npos) << P2PGame::PropDebug();
    // 20000 more that could be believed fill the list up to its limit of 4096. The first one must
    // not be pushed out, as it is needed below.
    for (int id = 500000; id < 520000; ++id) P2PGame::DebugReceiveFakePropBreak(id, {1, 0, 0});
    EXPECT_NE(P2PGame::PropDebug().find(" pendingRemoteBreaks=4096 "), std::string::npos) << P2PGame::PropDebug();

    // Throws away what was sent so far, so that the last loop sees only what building the floors
    // caused.
    run.mate.TakeFrames();
    // Heights are 4 units a storey, so next + 2 storeys bring both next and next + 1 into being.
    tower.GenerateBuildingUntil(4 * static_cast<float>(next + 2));
    run.game.Frame();
    const auto isThere = [&](int floor) {
        // Searches inactive props too, so one that is merely switched off still counts as there.
        for (const BreakableProp* const prop :
             tower.GetFloorByIndex(floor)->GetComponentsInChildren<BreakableProp>(/*includeInactive*/ true))
            if (prop->P2PId == floor * P2PGame::PropsPerFloor) return true;
        return false;
    };
    EXPECT_FALSE(isThere(next)) << "he broke it before this floor stood";
    EXPECT_TRUE(isThere(next + 1));
    // A break that came from the partner must not be told back to him when it is finally carried
    // out.
    for (const tests::Friend::Frame& frame : run.mate.TakeFrames())
        EXPECT_NE(frame.kind, P2PProtocol::PropBroken) << "he knows";
}

}  // namespace
