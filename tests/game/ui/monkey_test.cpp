// Somebody who presses whatever he sees, in the menu and in the tower, and fights in between. Whatever he does, the
// game goes on: no error, and never a screen that nothing leads out of.
//     MONKEY=600 MONKEY_SEED=7 build/play/test_game_fight --gtest_filter=Monkey.*      so many seconds
//     MONKEY_PLAYERS=2 ...                                                             two at one keyboard
//     MONKEY_SCENE="Company Editor" ...                                                where he begins, and goes
//     instead of to the menu
#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect_transform.h"
#include "engine/window/screen.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/save/game_prefs.h"
#include "game/save/saved_keys.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"
#include "tests/game/customgame/own_folder.h"

using namespace engine;

namespace {

struct Target {
    SceneObject* button;
    Vec2 middle;
};

// What a finger reaches: nothing covers its middle.
std::vector<Target> WithinReach() {
    std::vector<SceneObject*> things;
    for (Button* const button : Scenes::FindAll<Button>())
        if (button->IsEnabled() && button->IsInteractable()) things.push_back(&button->Owner());
    for (game::MoveUIPlacement* const card : Scenes::FindAll<game::MoveUIPlacement>()) things.push_back(&card->Owner());

    const Vec2Int screen = Screen::Size();
    const Rect seen(0, 0, static_cast<float>(screen.x), static_cast<float>(screen.y));
    std::vector<Target> targets;
    for (SceneObject* const thing : things) {
        const RectTransform* const rect = thing->GetComponent<RectTransform>();
        if (!rect) continue;
        const auto corners = rect->WorldCorners();
        const Vec2 middle = Vec2(corners[0] + corners[2]) / 2.0f;
        const auto hits = EventSystem::HitsAt(middle);
        const SceneObject* object = hits.empty() || !seen.Contains(middle) ? nullptr : &hits.front().graphic->Owner();
        while (object && object != thing) object = object->Parent();
        if (object) targets.push_back({thing, middle});
    }
    return targets;
}

// The hands of the second player, and of the first where each chooses with a cursor of his own.
void Fidget(tests::Played& game) {
    const auto press = [&](std::initializer_list<Key> keys) {
        for (const Key key : keys)
            if (Random::Range(0, 12) == 0) game.Hold(key, Random::Range(0, 3) == 0);
    };
    press({Key::LeftArrow, Key::RightArrow, Key::UpArrow, Key::DownArrow, Key::I, Key::O, Key::Return});
    if (game::PauseMenuContoller::IsOpen()) press({Key::A, Key::D, Key::W, Key::S, Key::Space, Key::E});
}

void WriteIntoFields() {
    static const std::vector<std::string> words = {"a", "Monkey", " & ", "../", "\u00e9", "7", "<b>", "\""};
    for (InputField* const field : Scenes::FindAll<InputField>())
        if (field->IsEditing())
            Input::FeedText(words[static_cast<size_t>(Random::Range(0, static_cast<int>(words.size())))]);
}

// One that he can play, change and close.
void FoundCompany() {
    game::CustomGameData company;
    company.saveName = "bananas";
    company.playerMoves = {"Punch", "Kick"};
    company.floors = {{{{"BasicEnemy", 2, game::SpawnLocationType::Random}}},
                      {{{"FatEnemy", 1, game::SpawnLocationType::Elevator}}}};
    game::CustomGameManager::SaveCustomGameData(company);
}

// What may happen to somebody who presses anything: he lies in the doorway, or has walked too far from the elevator.
bool IsHisOwnFault(const std::string& problem) {
    return problem.starts_with("How did this take this long?") || problem.starts_with("[MenuControl] Hero khong toi");
}

}  // namespace

TEST(Monkey, NeverGetsStuck) {
    const float seconds = tests::Asked("MONKEY", 20.0f);
    const std::string home = tests::Asked("MONKEY_SCENE", "Boot");
    const OwnFolder files;
    tests::Played game(home, {.headless = true}, tests::Asked("MONKEY_SEED", 5), FoundCompany);
    game.Frame();
    game::GamePrefs::SetInt(game::SavedKeys::unlockedCustomGame, 1);  // he has beaten many bosses
    const bool isPair = tests::Asked("MONKEY_PLAYERS", 1) > 1;
    if (isPair) {
        game.Run(4);
        game::GameProgressManager::Instance()->AddSecondPlayer(nullptr);
        Scenes::Load("BuildingScene");
    }
    std::vector<std::string> last;
    float still = 0;     // seconds with slow time and nothing to press
    float choosing = 0;  // seconds that a pair has spent on its cards
    for (float t = 0; t < seconds;) {
        const std::vector<Target> buttons = WithinReach();
        if (Random::Range(0, 3) > 0) {  // where there is no button he taps into the blue
            const Target target =
                buttons.empty() ? Target{nullptr, {Random::Range(0.0f, 1280.0f), Random::Range(0.0f, 720.0f)}}
                                : buttons[static_cast<size_t>(Random::Range(0, static_cast<int>(buttons.size())))];
            std::string path;
            for (const SceneObject* o = target.button; o; o = o->Parent()) path = o->GetName() + "/" + path;
            last.push_back(Scenes::Active()->Name() + ": " + path);
            if (tests::IsAsked("MONKEY")) std::printf("press %s\n", last.back().c_str());
            if (last.size() > 12) last.erase(last.begin());
            Input::FeedMouse(target.middle);
            game.Frame();
            Input::FeedMouseButton(0, true);
            game.Frame();
            Input::FeedMouseButton(0, false);
            game.Frame();
        }
        WriteIntoFields();
        if (home != "Boot" && Scenes::Active()->Name().starts_with("MenuScene")) Scenes::Load(home);
        const std::string& scene = Scenes::Active()->Name();
        game::Unit* const hero = game::UnitManager::HasInstance() && (scene == "BuildingScene" || scene == "Company")
                                     ? game::UnitManager::Instance()->GetHero()
                                     : nullptr;
        const bool isStopped = isPair && Time::Scale() < 0.5f;
        if (isStopped) {
            // one screen at a time
        } else if (hero && hero->IsAlive() && Random::Range(0, 8) == 0) {  // what takes long to come about by fighting
            game::PlayerPromotion::Instance()->promotionLevel = Random::Range(0, 30);
            game::Experience::Instance()->ReceivePromotion(true);
        } else if (hero && hero->IsAlive() && Random::Range(0, 12) == 0) {
            game::Damage blow(*hero, 10000, game::DamageType::Force);
            blow.damagePoint = hero->Position();
            hero->Health()->TakeDamage(blow);
        }
        const float pause = Random::Range(0.05f, 1.5f);
        for (float p = 0; p < pause; p += tests::Played::FrameTime) {
            if (isPair) Fidget(game);
            const bool isChoosing = isPair && game::PauseMenuContoller::IsOpen();
            if (hero && !isChoosing && game::UnitManager::HasInstance() && game::UnitManager::Instance()->GetHero())
                game.FightOn();
            else
                game.Frame();
        }
        t += pause;
        choosing = isPair && game::PauseMenuContoller::IsOpen() ? choosing + pause : 0;
        still = Time::Scale() < 0.05f && WithinReach().empty() ? still + pause : 0;
        std::string story;
        for (const std::string& press : last) story += "\n  " + press;
        ASSERT_LT(still, 12) << "stuck after" << story;
        ASSERT_LT(choosing, 120) << "somebody can't choose after" << story;
        for (const std::string& problem : game.problems)
            if (!IsHisOwnFault(problem)) ADD_FAILURE() << problem << story;
        game.problems.clear();
    }
}
