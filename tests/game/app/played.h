// The whole game, played by a script through the same keys that a player has.
#pragma once

#include <functional>
#include <set>
#include <vector>

#include "engine/app/app.h"
#include "engine/audio/audio_source.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/services/web.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect_transform.h"
#include "game/app/game.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/presents/item_support_unstoppable.h"
#include "tests/asked.h"
#include "tests/frame_costs.h"

namespace tests {

// Every address answers, and so tells the time.
class NoNetwork final : public engine::Web {
    void Send(engine::WebRequest, std::function<void(const engine::WebAnswer&)> answer) override {
        engine::AnswerAfter(0.05f, [answer] {
            answer({.status = 200, .headers = {{"date", "Wed, 02 Jan 2030 12:00:00 GMT"}}});
        });
    }
};

class Played {
public:
    static constexpr float FrameTime = 1 / 60.0f;

    explicit Played(
        const std::string& scene, engine::Options options = {.headless = true}, int seed = 5,
        std::function<void()> prepare = [] {})  // once the profile can be written
        : _listener(engine::Log::SetListener([this](engine::LogLevel level, const std::string& text) {
              if (level == engine::LogLevel::Error || level == engine::LogLevel::Warning) problems.push_back(text);
          })) {
        engine::Random::Seed(seed);
        engine::Program program;
        engine::AddEngine(program, options);
        game::AddGame(program);
        program.start.push_back({engine::Program::Step::BeforeFirstScene, [=] {
                                     engine::Web::Use(std::make_unique<NoNetwork>());
                                     prepare();
                                     engine::Scenes::Load(scene);
                                 }});
        _world = std::make_unique<engine::World>(program);
        _world->Start();
    }
    ~Played() {
        _world.reset();
        engine::Log::SetListener(std::move(_listener));
    }

    void Frame(float seconds = FrameTime) {
        _costs.Watch([&] { _world->Frame(seconds); });
    }
    void Run(float seconds) {
        for (float t = 0; t < seconds - FrameTime / 2; t += FrameTime) Frame();
    }
    void Hold(engine::Key key, bool down) {
        bool& held = _held[key];
        if (held != down) engine::Input::FeedKey(key, held = down);
    }
    void Tap(engine::Key key) {
        Hold(key, true);
        Frame();
        Hold(key, false);
    }

    // Keys have been there for long enough to be meant.
    void LeadKeysTo(engine::SceneObject& button) {
        engine::EventSystem::Select(&button);
        Run(0.7f);
    }

    void TapTwice(const engine::SceneObject& button, float pause = 0.06f) {  // with a finger, as who is in a hurry does
        const std::array<engine::Vec3, 4> corners = button.GetComponent<engine::RectTransform>()->WorldCorners();
        for (const bool isDown : {true, false, true, false}) {
            engine::Input::FeedTouch(0, engine::Vec2((corners[0] + corners[2]) / 2.0f), isDown);
            Run(isDown ? 0.06f : pause);
        }
    }

    static bool Hears(const std::string& clip) {
        const std::vector<engine::AudioSource*> all = engine::Scenes::FindAll<engine::AudioSource>();
        return std::any_of(all.begin(), all.end(), [&](const engine::AudioSource* source) {
            return source->IsPlaying() && source->clip && source->clip->Name().ends_with(clip);
        });
    }

    static engine::SceneObject& Find(std::string_view name) {
        for (const engine::Scene* const scene : engine::Scenes::Open())
            for (const engine::SceneObject* const root : scene->Roots())
                if (engine::SceneObject* const found = root->FindBelow(name)) return *found;
        throw std::runtime_error("There is no " + std::string(name));
    }
    // A button of this name that is on the screen; or none.
    static engine::SceneObject* Shown(const std::string& button) {
        for (const engine::Button* const one : engine::Scenes::FindAll<engine::Button>())
            if (one->Owner().GetName() == button && one->Owner().IsActiveInHierarchy()) return &one->Owner();
        return nullptr;
    }

    static bool IsRun() {
        const std::string& scene = engine::Scenes::Active()->Name();
        return scene == "BuildingScene" || scene == "Company";
    }
    game::Unit& Hero() { return *game::UnitManager::Instance()->GetHero(); }

    // One frame of a fight: up to the nearest one, and at him; a jump, a duck or a step back now and then.
    void FightOn(float seconds = FrameTime) {
        game::Unit& hero = Hero();
        const game::Unit* const enemy = game::UnitManager::Instance()->FindNearestEnemyUnit(hero, 0, hero.Floor());
        const float way = enemy ? enemy->X() - hero.X() : 0;
        const bool isNear = enemy && std::fabs(way) < 1.1f;
        if (--_whimFrames <= 0) {
            _whim = engine::Random::Range(0, 12);
            _whimFrames = engine::Random::Range(15, 40);
        }
        const bool backsOff = _whim == 1;
        const bool looksAway = hero.Movement()->FacingDirection() * way < 0;
        const bool walks = enemy && (!isNear || backsOff || looksAway);
        Hold(engine::Key::A, walks && (way < 0) != backsOff);
        Hold(engine::Key::D, walks && (way > 0) != backsOff);
        Hold(engine::Key::W, _whim == 2);
        Hold(engine::Key::S, _whim == 3);
        Hold(engine::Key::Space, isNear && _whim > 3 && engine::Time::Frame() % 12 < 4);
        Frame(seconds);
    }

    // Something was found or won, and time waits for him: he presses whatever is offered. What makes him immune is no
    // answer: here a video is over at once, and nothing would ever hurt him again.
    void AnswerScreen() {
        for (int i = 0; i < 20; ++i) Frame();
        static const std::set<std::string> leavesRun{"Pause", "Career", "Main Menu", "Home", "Quit", "Restart"};
        std::vector<engine::Button*> offered;
        for (engine::Button* const button : engine::Scenes::FindAll<engine::Button>())
            if (button->Owner().IsActiveInHierarchy() && button->IsInteractable() &&
                !leavesRun.contains(button->Owner().GetName()) &&
                !button->Owner().GetComponentInParents<game::ItemSupportUnstoppable>())
                offered.push_back(button);
        if (offered.empty()) return;
        const int last = static_cast<int>(offered.size());
        engine::SceneObject& chosen = offered[static_cast<size_t>(engine::Random::Range(0, last))]->Owner();
        if (tests::IsAsked("WHO")) std::printf("presses %s\n", chosen.GetName().c_str());
        engine::EventSystem::Select(&chosen);
        engine::EventSystem::Click(chosen);
    }

    // He would lose some fights, and be out of them.
    void KeepHeroAlive() {
        game::Health& health = *Hero().Health();
        if (health.CurrentHealth() < health.maxHealth / 3) health.ReceiveHealing(health.maxHealth);
    }

    std::vector<std::string> problems;  // errors and warnings
    // Those since the last time, but for what somebody who presses anything brings about himself: he lies in the
    // doorway, has walked too far from the elevator, taps beside the salaries, or falls past the elevator below while a
    // promotion is open.
    std::vector<std::string> TakeProblems() {
        std::erase_if(problems, [](const std::string& problem) {
            return problem.starts_with("How did this take this long?") ||
                   problem.starts_with("[MenuControl] Hero khong toi") || problem == "Lost selection " ||
                   problem.starts_with("Promotion door inaccessible") ||
                   problem == "end game";  // he went home from the last roof: the menu ends his tower
        });
        return std::exchange(problems, {});
    }

private:
    engine::Log::Listener _listener;
    std::unique_ptr<engine::World> _world;
    FrameCosts _costs;
    std::map<engine::Key, bool> _held;
    int _whim = 0, _whimFrames = 0;
};

}  // namespace tests
