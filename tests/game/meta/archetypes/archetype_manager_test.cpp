// The choice of a worker, by one player with the keyboard and by two with a cursor each.
#include "game/meta/archetypes/archetype_manager.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/storage/settings.h"
#include "game/foundation/device_platform.h"
#include "game/meta/archetypes/archetype_card.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/player_promotion.h"
#include "game/tower/player_manager.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::ArchetypeCard;
using game::ArchetypeManager;
using game::GameProgressManager;
using game::OfficeArchitype;

namespace {

// Puts the selection screen into a running game and works it through clicks, touches and keys.
// Each test gets its own fixture. What the screen should find, such as unlocks, settings and the
// device mode, is arranged before Open.
class WorkerScreen : public testing::Test {
protected:
    // The first frame lets the managers come up before their instances are used. A second player
    // has to join before the screen is copied, and the run at the end gives it time to settle.
    void Open(int players = 1) {
        _game.Frame();
        if (players == 2) {
            GameProgressManager::Instance()->AddSecondPlayer(nullptr);
            game::PlayerManager::Instance()->totalPlayers = 2;
        }
        SceneObject& canvas = Assets::Get<Template>("Screen Canvas").Copy();
        Assets::Get<Template>("Worker Screen").Copy(&canvas).SetActive(true);
        _game.Run(0.7f);
    }
    // Unlocking changes the worker; the manager has to load the unlocks again to know of it.
    void Unlock(OfficeArchitype& worker) {
        _game.Frame();
        worker.Unlock();
        game::UnlockManager::Instance()->LoadUnlocks();
    }
    // Cards are matched by the address of their worker, not by name. A missing card throws, which
    // ends the test instead of handing back a null.
    static ArchetypeCard& CardOf(const OfficeArchitype& worker) {
        for (ArchetypeCard* const card : Scenes::FindAll<ArchetypeCard>())
            if (card->officeArchitype == &worker) return *card;
        throw std::out_of_range(worker.Name());
    }
    static const std::string& Heading(size_t player = 0) {
        return ArchetypeManager::Instance()->archetypeName.at(player)->Text();
    }
    static const std::string& Words(size_t player = 0) {
        return ArchetypeManager::Instance()->archetypeDescription.at(player)->Text();
    }
    // Empty until the player, counted from 0, has taken somebody.
    static Ref<OfficeArchitype> Chosen(int player) {
        return GameProgressManager::CurrentGameState()->Player(player)->architype;
    }
    // Press and release each get 0.1 seconds, so one touch takes 0.2 seconds of game time.
    void Touch(const SceneObject& what) {
        for (const bool down : {true, false}) {
            Input::FeedTouch(0, Vec2(what.Position()), down);
            _game.Run(0.1f);
        }
    }
    void Tap(Key key) {
        _game.Tap(key);
        _game.Run(0.1f);
    }

    tests::Played _game{"Practice"};
};

TEST_F(WorkerScreen, TellsWhoEverybodyIs) {
    Open();
    EXPECT_EQ(Heading(), "A) First Day");
    EXPECT_FALSE(Chosen(0));
    struct Case {
        OfficeArchitype& worker;
        int promotions;
        const char *heading, *words;
    };
    // The first two rows select the same locked card, and the promotions already earned alter its
    // words. The last row moves on to another card, on which the check after the loop depends.
    const Case cases[] = {
        {OfficeArchitype::TheTemp(), 0, "LOCKED", "Get 5 Promotions To Unlock"},
        {OfficeArchitype::TheTemp(), 3, "LOCKED", "3 out of 5 Promotions To Unlock"},
        {OfficeArchitype::FirstDay(), 3, "A) First Day", "Knows where the toilets are. Roughly."},
    };
    for (const Case& c : cases) {
        game::PlayerPromotion::overallPromotionLevel = c.promotions;
        // Cleared first, so that selecting the same card again counts as a new selection. The
        // promotion level is set before that, since the words are expected to follow from the
        // selection.
        EventSystem::Select(nullptr);
        EventSystem::Select(&CardOf(c.worker).Owner());
        EXPECT_EQ(Heading(), c.heading);
        EXPECT_EQ(Words(), c.words);
        EXPECT_TRUE(CardOf(c.worker).hasIncreased);
    }
    // Selecting the next card has shrunk this one again.
    EXPECT_FALSE(CardOf(OfficeArchitype::TheTemp()).hasIncreased);
}

TEST_F(WorkerScreen, RefusesTheLockedAndLeavesWithAnother) {
    Open();
    EventSystem::Click(CardOf(OfficeArchitype::TheTemp()).Owner());
    // Longer than the two seconds or so that a departure takes below, so this shows a refusal and
    // not just a delay.
    _game.Run(3);
    EXPECT_FALSE(Chosen(0));
    EXPECT_EQ(Scenes::Active()->Name(), "Practice");
    EventSystem::Click(CardOf(OfficeArchitype::FirstDay()).Owner());
    // The choice is recorded at once; the change of scene follows between 1.9 and 2.2 seconds
    // later.
    EXPECT_EQ(Chosen(0).Get(), &OfficeArchitype::FirstDay());
    _game.Run(1.9f);
    EXPECT_EQ(Scenes::Active()->Name(), "Practice");
    _game.Run(0.3f);
    EXPECT_EQ(Scenes::Active()->Name(), "Nightmare") << "the first time";
}

TEST_F(WorkerScreen, TwoQuickPressesEndOneRun) {
    _game.Frame();
    game::DataManager& profile = *game::DataManager::Instance();
    // The level is set for whichever chapter is current, so the order counts: first level 5 in
    // chapter 1, then back to chapter 0 and its last floor.
    profile.SetCurrentChap(1);
    profile.SetCurrentLevel(5);  // waits there for him
    profile.SetCurrentChap(0);
    profile.SetCurrentLevel(profile.CountFloor);  // he comes from the last elevator
    Open();
    Tap(Key::Return);
    // Comes while the first press is still waiting for the scene to change. Ending the run once
    // leads to chapter 1, level 5; a second ending would move the profile on from there.
    Tap(Key::Return);
    EXPECT_EQ(profile.CurrentChap(), 1);
    EXPECT_EQ(profile.CurrentLevel(), 5);
}

TEST_F(WorkerScreen, AFingerLooksBeforeItTakes) {
    Unlock(OfficeArchitype::TheTemp());
    Open();
    const SceneObject& temp = CardOf(OfficeArchitype::TheTemp()).Owner();
    // The first touch looks at the worker. The second follows within the same 0.4 seconds and must
    // not count as taking him.
    for (int taps = 0; taps < 2; ++taps) Touch(temp);
    EXPECT_EQ(Heading(), "B) The Temp");
    EXPECT_FALSE(Chosen(0)) << "two quick taps would end his run";
    _game.Run(0.5f);
    Touch(temp);
    EXPECT_EQ(Chosen(0).Get(), &OfficeArchitype::TheTemp());
}

TEST_F(WorkerScreen, AFingerFindsAButtonThatTakesWhomItLooksAt) {
    Unlock(OfficeArchitype::TheTemp());
    // Set before the screen opens, so that it is built for touch.
    game::DevicePlatform::SetIsDesktopMode(false);
    Open();
    Touch(CardOf(OfficeArchitype::TaskDodger()).Owner());
    EXPECT_FALSE(tests::Played::Shown("Take")) << "nobody takes the locked";
    Touch(CardOf(OfficeArchitype::TheTemp()).Owner());
    // Asserted, because the button is dereferenced further down and a null would crash the test.
    ASSERT_TRUE(tests::Played::Shown("Take"));
    EXPECT_FALSE(Chosen(0));
    // Leaves a pause between looking and taking, as in the test before this one.
    _game.Run(0.4f);
    Touch(*tests::Played::Shown("Take"));
    EXPECT_EQ(Chosen(0).Get(), &OfficeArchitype::TheTemp());
    EXPECT_FALSE(tests::Played::Shown("Take"));
}

TEST_F(WorkerScreen, TheShirkerRunsAwayFiveTimes) {
    Unlock(OfficeArchitype::TaskDodger());
    Open();
    ArchetypeCard& card = CardOf(OfficeArchitype::TaskDodger());
    for (int i = 0; i < 5; ++i) {
        // Noted before he is selected, because selecting him is what makes him change places. The
        // selection stays at the old place and so falls on the card that has moved there.
        const size_t place = card.Owner().SiblingIndex();
        EventSystem::Select(&card.Owner());
        _game.Run(0.4f);
        EXPECT_NE(card.Owner().SiblingIndex(), place);
        EXPECT_EQ(EventSystem::Selected(), &card.Owner().Parent()->Child(place)) << "who stands there now";
        EXPECT_FALSE(card.hasIncreased);
    }
    // The sixth time he stays, and can be looked at like the others.
    EventSystem::Select(&card.Owner());
    _game.Run(0.4f);
    EXPECT_EQ(EventSystem::Selected(), &card.Owner());
    EXPECT_EQ(Heading(), "H) Task Dodger");
}

TEST_F(WorkerScreen, TheSecretOneIsThereAfterTheTraining) {
    // Written before the screen opens. Unlock is left out on purpose: the setting alone must make
    // him available.
    Settings::SetInt("Saitama_Training_Complete", 1);
    Open();
    EventSystem::Select(&CardOf(OfficeArchitype::Saitama()).Owner());
    EXPECT_EQ(Heading(), "?) Saitama");
    EventSystem::Click(CardOf(OfficeArchitype::Saitama()).Owner());
    EXPECT_EQ(Chosen(0).Get(), &OfficeArchitype::Saitama()) << "though nobody has unlocked him";
    const auto& moves = OfficeArchitype::Saitama().startingMoves;
    EXPECT_TRUE(std::any_of(moves.begin(), moves.end(), [](const auto& move) { return move->maxAmmo == 0; }))
        << "three words, and he stood among his enemies for good";
}

TEST_F(WorkerScreen, TwoChooseForThemselves) {
    Unlock(OfficeArchitype::TheTemp());
    // With this set, the run leads to BuildingScene at the end; without it, the first departure
    // goes to Nightmare, as tested above.
    Settings::SetInt(game::SavedKeys::throughNightmare, 1);
    Open(2);
    EXPECT_EQ(Heading(1), "A) First Day");
    Tap(Key::RightArrow);  // the second player
    EXPECT_EQ(Heading(0), "A) First Day");
    EXPECT_EQ(Heading(1), "B) The Temp");
    // Return takes for the second player, Space further down for the first.
    Tap(Key::Return);
    EXPECT_EQ(Chosen(1).Get(), &OfficeArchitype::TheTemp());
    Tap(Key::LeftArrow);
    EXPECT_EQ(Heading(1), "B) The Temp") << "he has chosen";
    // Again longer than a departure takes: one choice alone must not start it.
    _game.Run(3);
    EXPECT_EQ(Scenes::Active()->Name(), "Practice") << "the other has not";
    Tap(Key::Space);
    EXPECT_EQ(Chosen(0).Get(), &OfficeArchitype::FirstDay());
    _game.Run(2.2f);
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_TRUE(EventSystem::IsNavigating());
}

// They stand in two rows, and the screen names only the keys for left and right.
TEST_F(WorkerScreen, TwoGetToEverybodyWithTheKeysThatAreNamed) {
    Open(2);
    const size_t workers = Scenes::FindAll<ArchetypeCard>().size();
    // Indexed by the player number, which counts from 0: the first has A and D, the second the
    // arrows.
    const Key ways[][2] = {{Key::A, Key::D}, {Key::LeftArrow, Key::RightArrow}};
    for (const auto* const cursor : Scenes::FindAll<game::IndividualPlayerUIController>())
        for (const Key way : ways[cursor->PlayerNumber()]) {
            std::set<const Control*> seen;
            // As many presses as there are cards, with one key alone. The set reaches that size
            // only if no press lands on a card already seen, so the cursor has to cross both rows.
            // Nobody is unlocked here, so locked cards must be reachable too.
            for (size_t i = 0; i < workers; ++i) {
                Tap(way);
                seen.insert(cursor->CurrentSelection());
            }
            EXPECT_EQ(seen.size(), workers) << "player " << cursor->PlayerNumber() + 1;
        }
}

TEST_F(WorkerScreen, WhoHasNoControllerSeesHisKeys) {
    _game.Frame();
    GameProgressManager::Instance()->AddSecondPlayer(nullptr);
    // One controller for two players leaves one of them at the keyboard. It is plugged in before
    // the scene is loaded, so the screen finds it there when it starts.
    Input::PlugController(1);
    Scenes::Load("Worker Choice");
    _game.Run(0.5f);
    const SceneObject& file = tests::Played::Find("File 1");
    EXPECT_EQ(file.FindBelow("Take")->GetComponentInChildren<Label>()->Text(), "I") << "the controller is the other's";
}

}  // namespace
