// A player who does everything wrong, and what must hold all the same. For longer runs:
//     SOAK_SEED=7 SOAK_MINUTES=60 build/play/test_game_app --gtest_filter=Soak.*
#include <gtest/gtest.h>

#include <random>

#include "engine/audio/audio_source.h"
#include "engine/ui/label.h"
#include "engine/window/screen.h"
#include "game/character/player_input.h"
#include "game/combat/time_manager.h"
#include "game/foundation/device_platform.h"
#include "game/moves/character_movement_state.h"
#include "game/ui/hud/health_bar.h"
#include "tests/asked.h"
#include "tests/game/app/brawl.h"

using namespace engine;

namespace {

// Changes his mind every few seconds. He has dice of his own, so that the fight's stay the fight's.
class Fool {
public:
    Fool(tests::Brawl& game, int seed) : _game(game), _dice(static_cast<uint32_t>(seed)) {}

    // Spends one frame per call: Fights hands the frame length to FightOn and returns, while the
    // other moods feed their input first and then reach Frame at the end.
    void Act() {
        if (--_framesLeft <= 0) ChangeMind();
        Meddle();
        switch (_mood) {
            case Fights:
                return _game.FightOn(FrameTime());
            case Mashes:
                // Of the 14 keys about three or four get a new state each frame, down or up with
                // equal chance, so the rest keep what they had.
                for (const Key key : keys)
                    if (OneIn(4)) _game.Hold(key, OneIn(2));
                break;
            case Touches:
                if (OneIn(3)) Input::FeedTouch(Number(0, 2), AnyPoint(), !OneIn(3));
                if (OneIn(5)) Input::FeedMouse(AnyPoint());
                if (OneIn(5)) Input::FeedMouseButton(Number(0, 2), OneIn(2));
                break;
            case Steers:
                if (OneIn(10)) Input::FeedController(0, static_cast<ControllerStick>(Number(0, 1)), {Way(), Way()});
                if (OneIn(3)) Input::FeedController(0, static_cast<ControllerButton>(Number(0, 15)), OneIn(2));
                break;
            default:  // whatever is pressed stays so
                break;
        }
        _game.Frame(FrameTime());
    }

private:
    // MoodCount must stay last, since ChangeMind draws from 0 to MoodCount - 1. Holds and Sleeps
    // have no case of their own in Act and feed nothing there.
    enum Mood { Fights, Mashes, Touches, Steers, Holds, Sleeps, MoodCount };
    static constexpr Key keys[] = {Key::A,          Key::D,       Key::W,         Key::S,     Key::Space,
                                   Key::X,          Key::Return,  Key::Escape,    Key::Tab,   Key::LeftArrow,
                                   Key::RightArrow, Key::UpArrow, Key::DownArrow, Key::PageUp};

    // Both ends are included, and least must not exceed most, so OneIn needs a count of at least
    // 1.
    int Number(int least, int most) { return std::uniform_int_distribution<int>(least, most)(_dice); }
    bool OneIn(int count) { return Number(1, count) == 1; }
    float Way() { return static_cast<float>(Number(-100, 100)) / 100; }
    Vec2 AnyPoint() {  // often on the stick, the button for blows or the one to play again
        constexpr Vec2 places[] = {{0.12f, 0.2f}, {0.9f, 0.2f}, {0.5f, 0.22f}};
        // Places are fractions of the screen. On a width of 1280 the first lies at 0.12 * 1280 =
        // 154, give or take 64. One time in four it is anywhere, and the last shake may push it
        // just over the edge, up to 1.05.
        const Vec2 place = OneIn(4) ? Vec2(0.5f) + Vec2{Way(), Way()} * 0.5f : places[Number(0, 2)];
        return (place + Vec2{Way(), Way()} * 0.05f) * Vec2(Screen::Size());
    }

    void ChangeMind() {
        _mood = static_cast<Mood>(Number(0, MoodCount - 1));
        _frame = OneIn(5) ? std::array{0.001f, 0.033f, 0.1f, 0.5f}[static_cast<size_t>(Number(0, 3))] : 1 / 60.0f;
        // The frame length has to be drawn first, because long frames get fewer turns: at 0.5 a
        // mood lasts 5 to 20 seconds, at 1/60 up to 10.
        _framesLeft = Number(10, _frame > 0.05f ? 40 : 600);
        // Half the time the old keys stay down into the next mood. Holds must go on to the loop,
        // which presses about one key in five and lets go of the others; for other moods the loop
        // only lets go. Controller buttons and touches are not released here.
        if (_mood != Holds && OneIn(2)) return;
        for (const Key key : keys) _game.Hold(key, _mood == Holds && OneIn(5));
    }
    float FrameTime() {
        // A single odd frame, of no length, almost none or two seconds; _frame is kept, so the
        // next one is usual again.
        return OneIn(200) ? std::array{0.0f, 0.0001f, 2.0f}[static_cast<size_t>(Number(0, 2))] : _frame;
    }

    void Meddle() {
        const bool hasLost = !_game.Hero().IsAlive();
        // At 60 frames a second that is a new scene about every 8 seconds once he has lost, but
        // only about every 167 while he lives.
        if (OneIn(hasLost ? 500 : 10000)) {
            game::DevicePlatform::SetIsDesktopMode(OneIn(2));
            Scenes::Load("Practice");
        }
        // Five of 2500 numbers do something, so one frame in 500 on average is disturbed.
        switch (Number(1, 2500)) {
            case 1:
                World::SetPaused(true);
                return World::SetPaused(false);
            case 2:
                return Screen::SetSize(OneIn(2) ? Vec2Int(1280, 720) : Vec2Int(Number(1, 3000), Number(1, 3000)));
            case 3:
                return Input::PlugController(0);
            case 4:
                return Input::UnplugController(0);
            case 5:
                return Pause(Number(1, 100));
            default:
                return;
        }
    }
    // The frozen frames all pass within one Act, so Watch looks only after the last of them. The
    // freeze has to be lifted before returning, as nothing else here does it.
    void Pause(int frames) {
        game::TimeManager::Instance()->FreezeTime();
        while (frames-- > 0) _game.Frame();
        game::TimeManager::Instance()->UnfreezeTime();
    }

    tests::Brawl& _game;
    std::minstd_rand _dice;
    Mood _mood = Fights;
    // Zero makes the first Act choose a mood at once, before _mood is used.
    int _framesLeft = 0;
    float _frame = 1 / 60.0f;
};

class Watch {
public:
    void Look(const game::Unit& hero) {
        for (const game::Unit* const unit : Scenes::FindAll<game::Unit>()) {
            SCOPED_TRACE(unit->Owner().GetName());
            // A failed ASSERT leaves only the function it stands in, so the other looks still run
            // in this frame and may add their own failures.
            LookAtBody(*unit);
            if (unit->IsAlive()) LookAtFighter(*unit);
        }
        LookAtButtons(hero);
        LookAtScreen(hero);
        LookAtFight(hero);
    }

private:
    // Whether something has been so for longer than it may, without a break.
    bool Lasts(const char* what, const Object& whose, bool isSo, float limit, float seconds) {
        // The clock belongs to one complaint about one object and starts at zero when first asked
        // for. A single frame in which it is not so sets it back.
        float& time = _lasting[{what, whose.Id()}];
        time = isSo ? time + seconds : 0;
        return time > limit;
    }
    // In the time that physics has seen: long frames hand it only a part of theirs.
    bool Lasts(const char* what, const Object& whose, bool isSo, float limit) {
        // A frame of two seconds counts as 0.08, so a limit of 10 takes at least 125 frames
        // however long they are.
        return Lasts(what, whose, isSo, limit, std::min(Time::Delta(), 0.08f));
    }

    void LookAtBody(const game::Unit& unit) {
        for (const Ref<RigidBody>& body : unit.Movement()->AllBodies()) {
            const Vec3 place = body->WorldCentreOfMass();
            // Lengths are never negative and so cannot cancel out: one bad number in any of the
            // three spoils the sum.
            ASSERT_TRUE(std::isfinite(Length(place) + Length(body->Velocity()) + Length(body->AngularVelocity())));
            ASSERT_LT(std::fabs(place.x), 8.3f);
            ASSERT_GT(place.y, -0.3f);
            ASSERT_LT(place.y, 5);
        }
    }

    void LookAtFighter(const game::Unit& unit) {
        const game::CharacterMovement& fighter = *unit.Movement();
        ASSERT_TRUE(fighter.CurrentMovementState());
        const std::string state = fighter.CurrentMovementState()->prefab->GetName();
        SCOPED_TRACE(state);
        const Vec3 place = unit.Position();
        EXPECT_FALSE(Lasts("lies", unit, place.y < 0.6f && state != "Ducking", 10));
        EXPECT_FALSE(Lasts("hangs in the air", unit, place.y > 1.6f && fighter.IsInAir(1), 6));  // not on a head
        // Only those with an AI are blamed for it below, since the fool may well hold a key that
        // runs his hero against something.
        const bool runsOnTheSpot = fighter.IsRunning() && std::fabs(fighter.Torso()->Velocity().x) < 0.3f;
        EXPECT_FALSE(Lasts("runs on the spot", unit, runsOnTheSpot && unit.AI(), 8));
    }

    void LookAtButtons(const game::Unit& hero) {
        const game::PlayerInput& input = *hero.PlayerInput();
        const auto& pads = Input::ConnectedControllers();
        const bool isHeld = Input::AnyHeld() || std::any_of(pads.begin(), pads.end(), [](const auto& pad) {
                                // Both sticks are added up, so 0.25 on each already counts as
                                // held.
                                return Length(pad->LeftStick().value) + Length(pad->RightStick().value) > 0.4f;
                            });
        const bool isPressed = input.left || input.right || input.up || input.down || input.jump || input.primary;
        // The flags may outlast the keys by half a second, in unscaled time, so that slow motion
        // does not stretch it.
        EXPECT_FALSE(Lasts("presses itself", hero, isPressed && !isHeld, 0.5f, Time::UnscaledDelta()));
        EXPECT_FALSE(Lasts("hears nothing", hero, hero.IsAlive() && !input.isControl, 4));
    }

    void LookAtScreen(const game::Unit& hero) {
        const SceneObject& screen = game::HealthBar::Instance()->Owner();
        // The text shows whole points rounded down and never less than none: 12.7 reads 12, and
        // -3.2 reads 0.
        const int health = std::max(0, static_cast<int>(std::floor(hero.Health()->CurrentHealth())));
        EXPECT_EQ(screen.FindChild("Health Bar 0/Health Text")->GetComponent<Label>()->Text(), std::to_string(health));
        const bool isOver = screen.Parent()->FindChild("Game Over")->IsActive();
        EXPECT_FALSE(isOver && hero.IsAlive());
        EXPECT_FALSE(Lasts("has no end", hero, !hero.IsAlive() && !isOver, 9, Time::UnscaledDelta()));
    }

    void LookAtFight(const game::Unit& hero) {
        const game::UnitManager& units = *game::UnitManager::Instance();
        float health = 0;
        for (const game::Unit* const unit : Scenes::FindAll<game::Unit>()) health += unit->Health()->CurrentHealth();
        // The hero's health stands apart from the sum, so that a blow to him still shows if
        // another gains as much.
        const std::tuple now(units.allUnits.size(), health, hero.Health()->CurrentHealth());
        // Stores this frame's numbers while comparing them with the last ones; any difference
        // starts the 60 seconds anew.
        const bool isSame = std::exchange(_fight, now) == now;
        EXPECT_FALSE(Lasts("nothing happens", units, isSame && hero.IsAlive(), 60));
        EXPECT_FALSE(Lasts("slow", units, hero.IsAlive() && Time::Scale() < 0.9f, 8, Time::UnscaledDelta()));
        const std::vector<AudioSource*> sounds = Scenes::FindAll<AudioSource>();
        EXPECT_LT(std::count_if(sounds.begin(), sounds.end(), [](const AudioSource* s) { return s->IsPlaying(); }), 40);
    }

    // Kept for the whole test, through scene loads too.
    std::map<std::pair<std::string, int64_t>, float> _lasting;
    std::tuple<size_t, float, float> _fight;
};

}  // namespace

TEST(Soak, AFoolAtTheKeysBreaksNothing) {
    const int seed = tests::Asked("SOAK_SEED", 1);
    tests::Brawl game(seed);
    Fool fool(game, seed);
    Watch watch;
    // A failed EXPECT does not leave the test by itself, so the loop asks HasFailure and stops
    // after the frame that failed.
    while (Time::UnscaledNow() < 60 * tests::Asked("SOAK_MINUTES", 5) && !HasFailure()) {
        if (Scenes::Active()->Name() != "Practice") {  // he has found the way out
            Scenes::Load("Practice");
            game.Frame();
        }
        game.Refill(4);
        fool.Act();
        // Act may have led out of the scene, and the looks below need its hero and health bar.
        if (Scenes::Active()->Name() != "Practice") continue;
        const int second = static_cast<int>(Time::UnscaledNow());
        // He is kept alive for two minutes of three: second 130 is in minute 2 and he may die,
        // second 200 is in minute 3 and he is helped again.
        if (second / 60 % 3 != 2) game.KeepHeroAlive();  // or he would never fight long
        SCOPED_TRACE("second " + std::to_string(second) + " of seed " + std::to_string(seed));
        if (Time::SinceSceneLoad() > 0) watch.Look(game.Hero());  // else it has not begun
        // Comparing with an empty list, instead of asking whether it is empty, makes the failure
        // print the problems themselves.
        ASSERT_EQ(game.problems, std::vector<std::string>());
    }
}
