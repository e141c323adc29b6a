// Two players at one device: each has keys, a bar of moves and a cursor of his own.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/fade_group.h"
#include "engine/window/screen.h"
#include "game/character/character_physics.h"
#include "game/character/player_input.h"
#include "game/combat/damage.h"
#include "game/combat/special/special_abilities.h"
#include "game/foundation/device_platform.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_settings.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/mutate_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/passive_ui.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "game/ui/settings/pause_menu.h"
#include "game/ui/speech/chat_bubble.h"
#include "tests/game/app/in_tower.h"

using namespace game;
using engine::Key;

namespace {

// Fixture for two players in the building scene. The first moves his cursor with A, D, W and S and
// chooses with Space; the second uses the arrows and I. Most tests open a screen with Promote,
// press with Tap, and then read ChosenBy and Moves. A menu has to stay open until both living
// players have chosen, so many tests end by asking whether it has closed.
struct TwoPlayers : testing::Test {
    TwoPlayers() {
        // The scene is loaded after the second player has been added, so that it begins with both
        // heroes. Tests that change the level, the device mode or the number of players load it
        // again for the same reason. The member game is declared last but is still constructed
        // before this body runs.
        GameProgressManager::Instance()->AddSecondPlayer(nullptr);
        Scenes::Load("BuildingScene");
        game.Run(1);
    }
    // Level 0 deals cards and level 2 lets moves be upgraded. The run of 1.1 seconds carries the
    // test past the time in which the open screen refuses presses, so a Tap straight after Promote
    // counts. Tests about that refusal call ReceivePromotion themselves.
    void Promote(int level) {
        PlayerPromotion::Instance()->promotionLevel = level;
        Experience::Instance()->ReceivePromotion(true);
        game.Run(1.1f);
    }
    // The extra frame lets the effect of the press settle before the caller looks at cursors,
    // moves or screens.
    void Tap(Key key) {
        game.Tap(key);
        game.Frame();
    }
    // Returns the scene object under the player's cursor, or null when he has no selection.
    // Objects are compared by address, so two cards of equal content remain different choices.
    // Callers that go on to GetName need a cursor that stands on something.
    static const SceneObject* ChosenBy(size_t player) {
        const Control* const control =
            MoveUIManager::Instance()->individualPlayerUIControllers.at(player)->CurrentSelection();
        return control ? &control->Owner() : nullptr;
    }
    // Strikes the player down with far more damage than his health can hold, then runs a frame so
    // that the screens learn of it. It looks him up in the list of living players, so he has to be
    // there when it is called.
    void Fell(size_t player) {
        Unit& unit = *PlayerManager::Instance()->players.at(player);
        unit.Health()->TakeDamage(*std::make_unique<Damage>(unit, 10000.0f, DamageType::OutOfBounds));
        game.Frame();
    }
    static MoveListObject& Moves(int player) { return *MoveManager::Instance()->GetMoveList(player); }
    // Needs a bar with at least one move. It returns a reference into the last entry, so a caller
    // that wants to compare later, after the bar has changed, has to copy the Ref.
    static const Ref<CharacterMovementState>& Last(int player) {
        return Moves(player).moves.back()->characterMovementState;
    }

    tests::InTower game;
};

}  // namespace

// Both cursors move over the same three cards. The first player takes the second card and the
// second player the first one, and the menu may close only after both have taken theirs.
TEST_F(TwoPlayers, EachTakesACardOfHisOwn) {
    const auto widthOfBars = [] { return engine::RectTransform::Of(MoveUIManager::Instance()->Owner()).Size().x; };
    const float width = widthOfBars();
    Promote(0);
    // Copied, together with the two moves below, because the manager's own list may change as soon
    // as a card is taken, while the comparisons come afterwards.
    const std::vector<Ref<UpgradeCard>> cards = UpgradeManager::Instance()->currentUpgradesList;
    ASSERT_EQ(cards.size(), 3u);
    const Ref<CharacterMovementState> first = cards[0]->moveSet, second = cards[1]->moveSet;
    EXPECT_EQ(ChosenBy(0), &cards[0]->Owner());
    EXPECT_FLOAT_EQ(MoveUIManager::Instance()->Card(0, 1)->Owner().LocalScale().x, 1) << "there is nothing to roll for";
    // From the first card the cursor goes to index 1, then 2, then back to 1. The third card has
    // thus been visited and left, and has to shrink to its normal scale again, while the second
    // player's cursor stays at index 0.
    for (const Key key : {Key::D, Key::D, Key::A}) Tap(key);
    game.Run(0.3f);
    EXPECT_EQ(ChosenBy(0), &cards[1]->Owner());
    EXPECT_EQ(ChosenBy(1), &cards[0]->Owner());
    EXPECT_GT(cards[1]->Owner().LocalScale().x, 1);
    EXPECT_FLOAT_EQ(cards[2]->Owner().LocalScale().x, 1) << "nobody is there any more";
    // Counted in the second player's bar but used below for the first one's as well, which relies
    // on both starting with equally many moves.
    const int before = Moves(1).MovesCount();
    Tap(Key::Space);
    game.Run(0.5f);
    EXPECT_EQ(Last(0), second);
    EXPECT_EQ(Moves(1).MovesCount(), before);
    ASSERT_TRUE(PauseMenuContoller::IsOpen()) << "the other one still chooses";
    Tap(Key::Space);  // he has had his
    Tap(Key::I);
    game.Run(1.5f);
    EXPECT_EQ(Last(1), first);
    // One more and not two: the second press of Space, made while the other player was still
    // choosing, must not have given him another move.
    EXPECT_EQ(Moves(0).MovesCount(), before + 1);
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(widthOfBars(), width) << "or many moves would stand before the fight, in three rows";
}

// Goes through both kinds of screen, cards at level 0 and upgrades at level 2, with keys pressed
// as in a fight while the screen appears. None of these presses may choose anything, and after a
// short rest one press from each player has to be enough.
TEST_F(TwoPlayers, NobodyTakesWhatHeMeantForTheFight) {
    for (const int level : {0, 2}) {
        SCOPED_TRACE(level);
        PlayerPromotion::Instance()->promotionLevel = level;
        // Promote is not used here, as its long run would pass the very moments that are tested.
        Experience::Instance()->ReceivePromotion(true);
        // Eight rounds of three keys with 0.05 seconds after each make 1.2 seconds and some
        // frames, longer than the 1.1 of Promote. Time since the opening is therefore not enough
        // to make a press count: the keys also have to have been at rest.
        for (int i = 0; i < 8; ++i)
            for (const Key key : {Key::Space, Key::I, Key::D}) {
                Tap(key);
                game.Run(0.05f);
            }
        EXPECT_EQ(PauseMenuContoller::Instance()->numberOfClicks, 0);
        // Half a second without a press ends the refusal, so the next Space belongs to the menu.
        game.Run(0.5f);
        Tap(Key::Space);
        game.Run(0.5f);
        Tap(Key::I);
        game.Run(1.5f);
        EXPECT_FALSE(PauseMenuContoller::IsOpen());
    }
}

// One press takes a card. Every third one was gone unread.
TEST_F(TwoPlayers, WhoPausesForABreathInHisFightHasNotTakenACard) {
    // A blow struck just before the promotion, so that the first press on the screen is not the
    // first one of the fight.
    Tap(Key::Space);
    Experience::Instance()->ReceivePromotion(true);
    // The loop value is also the expected number of clicks. The press half a second after the
    // opening is still refused, which gives 0; the one half a second later is taken, which gives
    // 1.
    for (const int taken : {0, 1}) {
        game.Run(0.5f);
        Tap(Key::Space);
        EXPECT_EQ(PauseMenuContoller::Instance()->numberOfClicks, taken);
    }
}

TEST_F(TwoPlayers, WhoPressesTwiceOnACardStillLooksForItsPlace) {
    // The setting is static and outlives the test, so it is put back below before the first ASSERT
    // that could leave the function early. With it on, a taken card does not enter the bar until
    // its owner has confirmed a place.
    MoveSettings::_canPlaceMoves = true;
    Promote(0);
    const int moves = Moves(0).MovesCount();
    const Ref<CharacterMovementState> won = UpgradeManager::Instance()->currentUpgradesList[0]->moveSet;
    // The first press takes the card. The second follows 0.1 seconds later and must not confirm
    // the place as well, which is why the number of moves has to be the same after both.
    for (int press = 0; press < 2; ++press) {
        Tap(Key::Space);
        game.Run(0.1f);
    }
    EXPECT_EQ(Moves(0).MovesCount(), moves);
    game.Run(0.5f);
    // The new move starts at the end of the bar, and A shifts it one place to the left. With five
    // old moves it would stand at index 5 and goes to index 4, which is moves - 1 in the last
    // check.
    for (const Key key : {Key::A, Key::Space}) Tap(key);
    MoveSettings::_canPlaceMoves = false;
    ASSERT_EQ(Moves(0).MovesCount(), moves + 1);
    EXPECT_EQ(Moves(0).moves[static_cast<size_t>(moves - 1)]->characterMovementState, won);
}

// The two players part ways in one promotion: the first takes a move card, while the second opens
// the habits and takes one of those. The menu has to follow both and close once each has his
// reward.
TEST_F(TwoPlayers, OneTakesAMoveAndTheOtherAHabit) {
    Promote(0);
    const int moves = Moves(0).MovesCount();
    Tap(Key::Space);
    game.Run(0.5f);
    // Two steps reach the habits because the first player's card has already left the row. With
    // all three cards still there, the next test needs three steps.
    Tap(Key::RightArrow);
    Tap(Key::RightArrow);
    ASSERT_EQ(ChosenBy(1)->GetName(), "Habits");
    Tap(Key::I);
    game.Run(0.8f);
    const PassiveManager& passives = *PassiveManager::Instance();
    ASSERT_EQ(passives.activePassiveList.size(), 3u);
    // Read from the first dealt card before it is taken, since the second player's cursor begins
    // there and the active list may change with his press.
    const PassiveCards& habit = *passives.activePassiveList[0]->GetComponent<PassiveUI>()->passiveCardstats;
    // The first player has nothing more to choose, so his Space must not take the habit that lies
    // under the other one's cursor.
    Tap(Key::Space);  // he has had his card
    Tap(Key::I);
    game.Run(1.5f);
    EXPECT_EQ(Moves(0).MovesCount(), moves + 1);
    EXPECT_EQ(Moves(1).MovesCount(), moves);
    EXPECT_TRUE(passives.AlreadyHasPassive(habit));
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

// A company may offer no habits. He was left without a card, and time stood still for good.
TEST_F(TwoPlayers, WhoFindsTheLastHabitGoneStillHasHisMove) {
    // With no habits left to draw from, the habit screen deals a single card. Both cursors share
    // it, so when the first player takes it the second has nothing under his.
    PassiveManager::Instance()->passiveList.clear();
    Promote(0);
    for (const Key key : {Key::D, Key::D, Key::D, Key::Space}) Tap(key);
    game.Run(0.8f);
    ASSERT_EQ(PassiveManager::Instance()->activePassiveList.size(), 1u);
    ASSERT_EQ(ChosenBy(0), ChosenBy(1));
    const int moves = Moves(1).MovesCount();
    Tap(Key::Space);
    for (int i = 0; i < 2; ++i) {  // back to the moves, and one of them
        game.Run(0.8f);
        Tap(Key::I);
    }
    game.Run(1.5f);
    EXPECT_EQ(Moves(1).MovesCount(), moves + 1);
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

// Follows the two steps of a promotion with placing switched on. While the second player still
// chooses, the cards stay and the question about the place is held back, even though the first
// player has already taken his card. Once both have a card the two screens change over, and each
// player confirms his place with his own key.
TEST_F(TwoPlayers, EachFindsAPlaceForHisMoveAndNothingIsSaidOverTheOthersCards) {
    MoveSettings::_canPlaceMoves = true;
    Promote(0);
    const SceneObject &cards = tests::Played::Find("Card Screen"), &question = tests::Played::Find("Place Text");
    Tap(Key::Space);
    game.Run(0.5f);
    EXPECT_TRUE(cards.IsActive());
    EXPECT_FALSE(question.IsActive());
    Tap(Key::I);
    game.Run(0.5f);
    EXPECT_FALSE(cards.IsActive());
    EXPECT_TRUE(question.IsActive());
    for (const Key key : {Key::Space, Key::I}) Tap(key);
    game.Run(1.5f);
    MoveSettings::_canPlaceMoves = false;
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

// Who has a controller was told to strike, which did nothing: time stood still for good.
TEST_F(TwoPlayers, EachReadsWhatTakesHisMoveAndWhatKeepsItInItsPlace) {
    MoveSettings::_canPlaceMoves = true;
    // Presses whatever the screen tells this player to press, so a label that names a useless key
    // leaves the menu open and fails the test. The ASSERT inside leaves just the lambda and not
    // the test, which is why the setting is still put back at the end.
    const auto press = [&](const char* screen, int player) {
        const SceneObject* const cap =
            tests::Played::Find(screen).FindChild("Keys " + std::to_string(player) + "/Take");
        ASSERT_TRUE(cap) << screen << " names no key";
        const std::string key = cap->GetComponentInChildren<Label>(/*includeInactive*/ true)->Text();
        if (key == "SPACE") Tap(Key::Space);
        if (key == "I") Tap(Key::I);
        // Controllers are counted from 1 and players from 0, hence player + 1. The button is held
        // for one frame and released for another, and the two frames also pass when the label
        // names a key of the keyboard.
        for (const bool down : {true, false}) {
            if (key == "A") engine::Input::FeedController(player + 1, engine::ControllerButton::Action1, down);
            game.Frame();
        }
        game.Run(0.5f);
    };
    // The controllers add up: none in the first round, number 1 in the second, numbers 1 and 2 in
    // the third. This covers two players at the keyboard, one of each kind, and two with
    // controllers.
    for (int controllers = 0; controllers < 3; ++controllers) {
        SCOPED_TRACE(controllers);
        if (controllers > 0) engine::Input::PlugController(controllers);
        Promote(0);
        // The screen is the outer loop because the question about the place does not come up until
        // both have taken a card. That makes four presses a round, and the menu has to be open
        // before each of them.
        for (const char* const screen : {"Card Screen", "Place Text"})
            for (const int player : {0, 1}) {
                EXPECT_TRUE(PauseMenuContoller::IsOpen());
                press(screen, player);
            }
        game.Run(1);
        EXPECT_FALSE(PauseMenuContoller::IsOpen());
    }
    MoveSettings::_canPlaceMoves = false;
}

// With two controllers they may play on a phone, and a tap takes no card there: it is nobody's.
TEST_F(TwoPlayers, EachReadsHisKeysOnATouchScreenToo) {
    for (const int controller : {1, 2}) engine::Input::PlugController(controller);
    DevicePlatform::SetIsDesktopMode(false);
    // Loaded again after the switch, so that the scene is built for a touch screen with two
    // controllers already plugged in.
    Scenes::Load("BuildingScene");
    game.Run(1);
    EXPECT_TRUE(tests::Played::Find("Move Keys").IsActiveInHierarchy());
    EXPECT_FALSE(tests::Played::Find("joystick").IsActiveInHierarchy()) << "it steers nobody";
    Promote(0);
    for (const char* const keys : {"Keys 0", "Keys 1"})
        EXPECT_TRUE(tests::Played::Find("Card Screen").FindChild(keys)->IsActiveInHierarchy()) << keys;
    // The device mode is shared by the whole program, so it goes back to desktop for the tests
    // that follow.
    DevicePlatform::SetIsDesktopMode(true);
}

// One press on Back leaves the settings. The others follow 0.1 seconds apart and fall into the
// change of screens, where they must neither lead out of the building nor end the pause.
TEST_F(TwoPlayers, WhoeverGoesBackTwiceFromTheSettingsStillPlays) {
    Tap(Key::Escape);
    game.Run(0.5f);
    EventSystem::Click(*tests::Played::Shown("Graphics"));
    game.Run(0.5f);
    Tap(Key::W);
    ASSERT_EQ(ChosenBy(0)->GetName(), "Back");
    for (int press = 0; press < 3; ++press) {
        Tap(Key::Space);
        game.Run(0.1f);
    }
    game.Run(1);
    EXPECT_EQ(Scenes::Active()->Name(), "BuildingScene");
    EXPECT_TRUE(PauseMenu::Instance()->isPaused);
}

// He went on to a card that was on its way out, and was left with none: time stood still for good.
TEST_F(TwoPlayers, WhoMovesOnAsTheOtherAsksForNewCardsStillChooses) {
    Promote(0);
    Tap(Key::S);
    ASSERT_EQ(ChosenBy(0)->GetName(), "Reroll");
    // Space is held down while the left arrow is tapped, so that the request for new cards and the
    // step of the other cursor come together. Two taps in a row would leave frames between them
    // and miss the case.
    game.Hold(Key::Space, true);
    Tap(Key::LeftArrow);
    game.Hold(Key::Space, false);
    game.Run(0.8f);
    EXPECT_NE(ChosenBy(0), nullptr);
    EXPECT_NE(ChosenBy(1), nullptr);
}

TEST_F(TwoPlayers, NobodyTakesACardBehindThePosterThatTheOtherWatches) {
    Promote(0);
    // With no rerolls left, the Reroll button opens a poster with a Close button instead of
    // dealing new cards.
    UpgradeManager::Instance()->numberOfReRolls = 0;
    Tap(Key::A);
    ASSERT_EQ(ChosenBy(0)->GetName(), "Reroll");
    game.Run(0.5f);
    Tap(Key::Space);
    game.Run(1);
    ASSERT_TRUE(tests::Played::Shown("Close"));
    // The second player's cursor still stands on a card behind the poster, but his press must not
    // count. Once the poster is closed the same key has to work, which shows that his cursor has
    // survived.
    Tap(Key::I);
    EXPECT_EQ(PauseMenuContoller::Instance()->numberOfClicks, 0);
    EventSystem::Click(*tests::Played::Shown("Close"));
    game.Run(1);
    Tap(Key::I);
    EXPECT_EQ(PauseMenuContoller::Instance()->numberOfClicks, 1);
}

// He meant the poster's button, and had placed it without seeing where.
TEST_F(TwoPlayers, NobodyPlacesHisMoveBehindThePosterThatTheOtherWatches) {
    MoveSettings::_canPlaceMoves = true;
    Promote(0);
    UpgradeManager::Instance()->numberOfReRolls = 0;
    // Counted before he takes his card. A card that has been taken but not placed leaves the
    // number unchanged, so it must still be the same after his press behind the poster, and one
    // higher after the press that follows its closing.
    const int moves = Moves(1).MovesCount();
    Tap(Key::I);
    game.Run(0.5f);
    Tap(Key::A);
    Tap(Key::Space);
    game.Run(1);
    // From here on the setting is no longer needed, as he is already looking for a place, and the
    // ASSERT below may end the test.
    MoveSettings::_canPlaceMoves = false;
    ASSERT_TRUE(tests::Played::Shown("Close"));
    Tap(Key::I);
    EXPECT_EQ(Moves(1).MovesCount(), moves);
    EventSystem::Click(*tests::Played::Shown("Close"));
    game.Run(1);
    Tap(Key::I);
    EXPECT_EQ(Moves(1).MovesCount(), moves + 1);
}

// He was put back before the elevator whenever he came near the ladder.
TEST_F(TwoPlayers, WhoIsLeftBehindComesAfterByHimself) {
    game.Run(2);
    // Puts a player's body at a point in the world. Its height is 0.85 above the feet, so y = 0.85
    // stands on the ground floor and y = 12.85 three storeys of four metres higher.
    const auto place = [](int player, Vec3 at) {
        PlayerManager::Instance()
            ->players.at(static_cast<size_t>(player))
            ->Movement()
            ->CharacterPhysics()
            ->TeleportToWorldPosition(at);
    };
    const Unit& second = *PlayerManager::Instance()->players.at(1);
    place(0, {0, 12.85f, 0});
    game.Run(4);
    place(1, {-4, 0.85f, 0});
    game.Run(1);
    // He has to be well below the picture for the test to mean anything. The next line then shows
    // that he was left where he stood, at x = -4, and was not fetched to another place.
    EXPECT_LT(second.Position().y, CameraManager::Instance()->MinY() - 2) << "the picture has gone on";
    EXPECT_NEAR(second.X(), -4, 1);
}

// Puts an enemy that waits on the storey above both players, and then brings just the second
// player up to it. The enemy has to wake for him although the first player is still on the ground.
TEST_F(TwoPlayers, EitherWakesThoseWhoWaitOnAFloor) {
    game.Run(2);
    const Unit& waiting = *engine::Assets::Get<engine::Template>("BasicEnemy Idling")
                               .Copy(engine::Placement{.position = {3, 4, 0}})
                               .GetComponent<Unit>();
    game.Run(0.5f);
    // Checked before anybody comes up, as an enemy that was awake from the beginning would pass
    // the last check without proving anything.
    EXPECT_FALSE(waiting.Movement()->IsEnabled());
    PlayerManager::Instance()->players.at(1)->Movement()->CharacterPhysics()->TeleportToWorldPosition({-3, 4.85f, 0});
    game.Run(0.5f);
    EXPECT_TRUE(waiting.Movement()->IsEnabled()) << "the first player is still below";
}

TEST_F(TwoPlayers, WhoComesBackStillHasTheHealthOfHisHabits) {
    // Asks again at each call, because the hero who falls is gone afterwards and another unit
    // comes back in his place. A kept reference would point to the dead one.
    const auto second = [] { return UnitManager::Instance()->GetHero(1); };
    PassiveManager::Instance()->TakeCard(Assets::Get<PassiveCards>("Private Insurance"), 1);
    // Measured with the habit already taken, so the hero who comes back reaches it only if the
    // habit is counted for him too.
    const float before = second()->Health()->maxHealth;
    second()->Health()->TakeDamage(*std::make_unique<Damage>(*second(), 10000.0f, DamageType::OutOfBounds));
    game.Run(2);
    ASSERT_FALSE(second());
    PlayerManager& players = *PlayerManager::Instance();
    // SpawnPlayer is a routine that runs over several frames, so it is handed to StartRoutine and
    // given a second before the hero is looked for. He comes back on the floor where the first one
    // stands.
    players.StartRoutine(players.SpawnPlayer(LevelGenerator::Instance()->GetFloor(game.Hero().Floor())));
    game.Run(1);
    ASSERT_TRUE(second());
    EXPECT_FLOAT_EQ(second()->Health()->maxHealth, before);
}

TEST_F(TwoPlayers, WhoGoesOnAloneIsAsWellAsBefore) {
    const Health& both = *game.Hero().Health();
    EXPECT_FLOAT_EQ(both.CurrentHealth(), both.maxHealth);
    // Copied as a number, since the reference above belongs to a hero that goes with the old
    // scene.
    const float share = both.maxHealth;
    DataManager::Instance()->SetCurrentLevel(1);  // else all begins anew
    GameProgressManager::Instance()->ClearProgress();
    Scenes::Load("BuildingScene");
    game.Run(1);
    const Health& alone = *game.Hero().Health();
    // Two players have half the health each. If a share were 50, the one who goes on alone would
    // have to get 100, with 1 allowed for rounding, and he has to begin with all of it.
    EXPECT_NEAR(alone.maxHealth, 2 * share, 1);
    EXPECT_FLOAT_EQ(alone.CurrentHealth(), alone.maxHealth);
}

TEST_F(TwoPlayers, NobodyStandsWithinTheOther) {
    game.Run(2);
    const auto& players = PlayerManager::Instance()->players;
    // Both are put on exactly the same point, so whatever distance is measured later comes from
    // their being pushed apart.
    for (const Ref<Unit>& player : players)
        player->Movement()->CharacterPhysics()->TeleportToWorldPosition({-5, 8.85f, 0});
    game.Run(0.5f);
    float apart = 0;  // on average: they sway
    constexpr int frames = 120;
    for (int frame = 0; frame < frames; ++frame) {
        game.Frame();
        // Adds a 120th part of the distance in each of 120 frames, which gives the average. If
        // they stood 0.2 apart in half of the frames and 0.6 in the others, the sum would be 0.4
        // and pass.
        apart += std::fabs(players[0]->X() - players[1]->X()) / frames;
    }
    EXPECT_GT(apart, 0.3f);
}

TEST_F(TwoPlayers, WhoIsLeftIsToldThatTheOtherComesBack) {
    game.Run(2);
    Unit& second = *PlayerManager::Instance()->players.at(1);
    second.Health()->TakeDamage(*std::make_unique<Damage>(second, 10000.0f, DamageType::OutOfBounds));
    // Goes through a copy, because destroying units may change the list itself. With the enemies
    // gone, the floor is empty but for the one hero who is left.
    for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
        if (unit->Faction() != FactionType::Hero) Destroy(&unit->Owner());
    game.Run(0.1f);
    EXPECT_EQ(Scenes::Find<ChatBubble>()->Mode(), ChatBubble::BubbleMode::Player);
}

TEST_F(TwoPlayers, EachReadsHisOwnKeyAtTheFullBar) {
    // The index is the number of controllers. The first player's Q gives way to Y when one is
    // plugged in, then the second player's O does the same, and as both then press Y it is named
    // just once.
    const char* const keys[] = {"Press Q or O", "Press Y or O", "Press Y"};
    for (int controllers = 0; controllers < 3; ++controllers) {
        if (controllers > 0) engine::Input::PlugController(controllers);
        game.Frame();
        SpecialAbilities::Instance()->UpdateAbilityBar(1);
        EXPECT_EQ(tests::Played::Find("Button Hint").GetComponent<Label>()->Text(), keys[controllers]);
    }
}

TEST_F(TwoPlayers, EachReadsWhatHeStrikesWith) {
    const auto letter = [](const char* keys, const char* key) {
        return tests::Played::Find(keys).FindBelow(key)->GetComponentInChildren<Label>()->Text();
    };
    // The row is the number of controllers and the column the player: the hint under Move Keys
    // belongs to the first, the one under Strike Key to the second.
    const char* const expected[][2] = {{"SPACE", "I"}, {"X", "I"}, {"X", "X"}};  // the first takes the controller
    for (int controllers = 0; controllers < 3; ++controllers) {
        SCOPED_TRACE(controllers);
        if (controllers > 0) engine::Input::PlugController(controllers);
        game.Frame();
        game.Frame();
        EXPECT_EQ(letter("Move Keys", "Down"), expected[controllers][0]);
        EXPECT_EQ(letter("Strike Key", "Hit"), expected[controllers][1]);
    }
}

// Both had fallen asleep, and the second one was the first to wake up: it steered both heroes, the other one nobody.
TEST_F(TwoPlayers, EachHasAControllerOfHisOwn) {
    engine::Input::PlugController(1, "Red", "red");
    engine::Input::PlugController(2, "Blue", "blue");
    game.Frame();
    engine::Input::UnplugController(1);
    // Added while just the blue controller is awake, so blue falls to the first player. Red wakes
    // after the scene has begun and has to go to the second, who has none yet.
    GameProgressManager::Instance()->AddSecondPlayer(nullptr);
    Scenes::Load("BuildingScene");
    game.Run(2);
    engine::Input::PlugController(1, "Red", "red");
    game.Frame();
    // Pushes one controller's stick to the left and returns the numbers of the players who react.
    // A controller that steers both would give {0, 1} and one that steers nobody an empty list, so
    // the exact comparison below catches either. The stick is centred again so that the next call
    // does not see this push.
    const auto whoGoesLeft = [&](int controller) {
        engine::Input::FeedController(controller, engine::ControllerStick::Left, {-1, 0});
        game.Run(0.1f);
        std::vector<int> players;
        for (const Ref<Unit>& unit : PlayerManager::Instance()->players)
            if (unit->PlayerInput()->left) players.push_back(unit->PlayerInput()->_playerNumber);
        engine::Input::FeedController(controller, engine::ControllerStick::Left, {0, 0});
        game.Run(0.1f);
        return players;
    };
    EXPECT_EQ(whoGoesLeft(2), std::vector{0});
    EXPECT_EQ(whoGoesLeft(1), std::vector{1});
}

// The second player owns the blue controller when red falls asleep. His new hero appears while
// blue is the only one awake, and it has to be given to him again and not to the first player.
TEST_F(TwoPlayers, WhoComesBackKeepsHisControllerWhileTheOtherOneSleeps) {
    engine::Input::PlugController(1, "Red", "red");
    engine::Input::PlugController(2, "Blue", "blue");
    game.Frame();
    engine::Input::UnplugController(1);
    Fell(1);
    game.Run(2);
    PlayerManager& players = *PlayerManager::Instance();
    players.StartRoutine(players.SpawnPlayer(LevelGenerator::Instance()->GetFloor(game.Hero().Floor())));
    game.Run(1);
    ASSERT_EQ(players.players.size(), 2u);
    engine::Input::FeedController(2, engine::ControllerStick::Left, {-1, 0});
    game.Run(0.1f);
    EXPECT_TRUE(players.players[1]->PlayerInput()->left);
}

TEST_F(TwoPlayers, ThePictureKeepsBothWhileTheyAreUpToTwoStoreysApart) {
    game.Run(2);
    // The heights of the first and the second player's feet in metres. A storey is four metres
    // high, so the last pair stands two storeys apart.
    const std::pair<float, float> feet[] = {{4, 0}, {0, 4}, {0, 8}};  // nobody falls eight metres between two of them
    // One wide and one tall screen, each with the part of its height that the moves cover at the
    // bottom: 0.15 of 720 is 108 pixels, and 0.24 of 1920 is about 461.
    for (const auto& [screen, moves] : {std::pair(engine::Vec2Int(1280, 720), 0.15f), {{1080, 1920}, 0.24f}})
        for (const auto& [first, second] : feet) {
            SCOPED_TRACE(std::to_string(screen.x) + " " + std::to_string(second));
            engine::Screen::SetSize(screen);
            for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
                if (unit->Faction() != FactionType::Hero) Destroy(&unit->Owner());
            for (const size_t player : {0u, 1u}) {
                const Unit& hero = *PlayerManager::Instance()->players.at(player);
                // Keeps both alive through the six seconds that the camera gets to settle, as a
                // fallen hero would no longer count for the picture.
                hero.Health()->SetInvulnerable(100);
                hero.Movement()->CharacterPhysics()->TeleportToWorldPosition(
                    {0, (player == 0 ? first : second) + 0.85f, 0});
            }
            game.Run(6);
            const auto& eye = CameraManager::Instance()->MainCamera();
            const float height = static_cast<float>(screen.y);
            EXPECT_GT(eye->WorldToScreen({0, 0, 0}).y, moves * height) << "his feet are behind the moves";
            // Screen heights grow upwards. The highest head is taken as 1.9 metres above the
            // higher feet, 9.9 for the last pair, and has to stay under 0.79 of the screen, which
            // is about 569 pixels of 720.
            EXPECT_LT(eye->WorldToScreen({0, std::max(first, second) + 1.9f, 0}).y, 0.79f * height)
                << "behind the bars";
        }
}

TEST_F(TwoPlayers, ThePictureBeginsWhereTheyDo) {
    DataManager::Instance()->SetCurrentLevel(4);
    Scenes::Load("BuildingScene");
    // Looks ten times in two seconds and not just at the end, so a camera that starts elsewhere
    // and travels to its place fails at the first look.
    for (int i = 0; i < 10; ++i) {
        game.Run(0.2f);
        EXPECT_NEAR(CameraManager::Instance()->MinY(), 48 - 2.25f, 0.1f);
    }
}

// His new move would wait for its place in a bar that is hidden, and the fight with it.
TEST_F(TwoPlayers, TheDeadChooseNothing) {
    Damage blow(game.Hero(), 10000, DamageType::Force);
    blow.damagePoint = game.Hero().Position();
    game.Hero().Health()->TakeDamage(blow);
    game.Run(0.5f);
    Promote(0);
    ASSERT_TRUE(PauseMenuContoller::IsOpen());
    // The dead player gets no cursor, so the menu waits for the second one alone and has to close
    // after his single press.
    EXPECT_EQ(ChosenBy(0), nullptr);
    EXPECT_NE(ChosenBy(1), nullptr);
    Tap(Key::I);
    game.Run(1.5f);
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

// The other one, who had chosen or still had to, would have waited for ever.
TEST_F(TwoPlayers, NobodyWaitsForWhoFallsBehindTheCards) {
    for (const int level : {0, 2})  // cards, and an upgrade
        for (const bool isLast : {false, true}) {
            SCOPED_TRACE("level " + std::to_string(level) + (isLast ? ", the other has chosen" : ""));
            // Each of the four rounds ends with the second player dead, so the next one needs him
            // added again and a new scene.
            GameProgressManager::Instance()->AddSecondPlayer(nullptr);
            Scenes::Load("BuildingScene");
            game.Run(1);
            Promote(level);
            if (isLast) Tap(Key::Space);
            Fell(1);
            game.Run(0.1f);
            // If the first player had already chosen, the fall itself has to close the menu. If
            // not, the menu has to stay open, ignore the dead one's key and close with the first
            // player's Space.
            if (!isLast) {
                Tap(Key::I);  // the dead choose nothing
                game.Run(0.5f);
                ASSERT_TRUE(PauseMenuContoller::IsOpen());
                Tap(Key::Space);
            }
            game.Run(1.5f);
            EXPECT_FALSE(PauseMenuContoller::IsOpen());
            EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
        }
}

// He had won a move, looked for its place, and took the other one's cards with him.
TEST_F(TwoPlayers, WhoFallsBesideHisNewMoveLeavesTheOtherHisCards) {
    MoveSettings::_canPlaceMoves = true;
    Promote(0);
    const int before = Moves(0).MovesCount();
    // The second player takes his card and falls while he looks for its place. The first player
    // has not chosen yet, so the cards have to stay for him.
    Tap(Key::I);
    game.Run(0.5f);
    Fell(1);
    game.Run(1);
    ASSERT_TRUE(PauseMenuContoller::IsOpen());
    for (int press = 0; press < 2; ++press) {  // his card, and its place
        Tap(Key::Space);
        game.Run(1);
    }
    MoveSettings::_canPlaceMoves = false;
    EXPECT_EQ(Moves(0).MovesCount(), before + 1);
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

// The other's cards were still there, with a frame that his keys moved: the press that was to take one placed his move.
TEST_F(TwoPlayers, WhoLooksForAPlaceSeesNoCardsOnceTheOtherHasFallen) {
    MoveSettings::_canPlaceMoves = true;
    Promote(0);
    Tap(Key::Space);
    game.Run(0.5f);
    // The second player was the last to need the cards. With his fall the screen has to move on to
    // the question about the place, so that the next Space plainly answers that and closes the
    // menu.
    Fell(1);
    game.Run(0.5f);
    EXPECT_FALSE(tests::Played::Find("Card Screen").IsActive());
    EXPECT_TRUE(tests::Played::Find("Place Text").IsActive());
    Tap(Key::Space);
    game.Run(1.5f);
    MoveSettings::_canPlaceMoves = false;
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

TEST_F(TwoPlayers, HabitsDoGoodToWhoHasThem) {
    PassiveManager& passives = *PassiveManager::Instance();
    Health *const first = game.Hero().Health(), *const second = UnitManager::Instance()->GetHero(1)->Health();
    // Both begin with very little health, so that healing is not cut off by the maximum and shows
    // up in full.
    for (Health* const health : {first, second}) health->SetCurrentHealth(2);
    passives.TakeCard(Assets::Get<PassiveCards>("Private Insurance"), 0);
    const float healed = first->CurrentHealth();
    EXPECT_GT(healed, 2);
    EXPECT_FLOAT_EQ(second->CurrentHealth(), 2);
    // Works out the maximum again without a new card. Healing must not be repeated here, or each
    // later card would heal for the earlier ones too.
    passives.CalculateHeroMaxHealth();  // as with every further card
    EXPECT_FLOAT_EQ(first->CurrentHealth(), healed) << "once is enough";

    passives.TakeCard(Assets::Get<PassiveCards>("Flow"), 1);
    // Reports the same move ten times to each player. The first has no Flow and gains nothing. The
    // second gains 0.1 once and ends at 2.1; if each report counted he would be at 3.
    for (int i = 0; i < 10; ++i) {  // frames in which both are far on in their moves
        passives.IncreaseHealthCombo(7, 0);
        passives.IncreaseHealthCombo(9, 1);
    }
    EXPECT_FLOAT_EQ(first->CurrentHealth(), healed);
    EXPECT_FLOAT_EQ(second->CurrentHealth(), 2.1f) << "for one move";
}

// Upgrades the second player's first move until it has nothing further to become. His cursor then
// has to begin at index 1, while the first player's bar is untouched and his begins at index 0.
TEST_F(TwoPlayers, EachBeginsAtAMoveThatCanBecomeBetter) {
    while (Moves(1).moves[0]->characterMovementState->combinedMove) Moves(1).moves[0]->Mutate();
    ASSERT_TRUE(Moves(1).moves[1]->characterMovementState->combinedMove);
    Promote(2);
    EXPECT_EQ(ChosenBy(0), &MoveUIManager::Instance()->Card(0, 0)->Owner());
    EXPECT_EQ(ChosenBy(1), &MoveUIManager::Instance()->Card(1, 1)->Owner());
}

TEST_F(TwoPlayers, EachUpgradesAMoveInHisOwnBar) {
    Promote(2);
    ASSERT_TRUE(MutateManager::Instance()->isMutation);
    for (int player = 0; player < 2; ++player)
        EXPECT_EQ(ChosenBy(static_cast<size_t>(player)), &MoveUIManager::Instance()->Card(player, 0)->Owner());
    // Kept before the upgrade, because each of these states names in combinedMove what has to
    // stand in its place afterwards. The players choose different places, 0 and 1, so a mix-up of
    // the bars would show.
    const Ref<CharacterMovementState> wasFirst = Moves(0).moves[0]->characterMovementState,
                                      wasSecond = Moves(1).moves[1]->characterMovementState;
    Tap(Key::Space);
    Tap(Key::RightArrow);
    Tap(Key::I);
    game.Run(1.5f);
    EXPECT_EQ(Moves(0).moves[0]->characterMovementState, wasFirst->combinedMove);
    EXPECT_EQ(Moves(1).moves[1]->characterMovementState, wasSecond->combinedMove);
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
}

// Both lost their cursors with the cards that were dealt anew, and time stood still.
TEST_F(TwoPlayers, WhoWalksIntoAPromotionTakesNothingElseWithTheSamePress) {
    const Unit& hero = *PlayerManager::Instance()->players[0];
    PromotionDoor& door =
        *Experience::Instance()->GetPromotionDoor(LevelGenerator::Instance()->GetFloor(hero.Floor())->indexFloor);
    PlayerPromotion::Instance()->promotionLevel = 2;
    Experience::Instance()->RevealPromotionDoor(door);
    game.Run(3);
    ASSERT_FALSE(PauseMenuContoller::IsOpen());
    const Vec3 place = CameraManager::Instance()->InFrontOf(door.Owner().Position());
    // An axe lies at the very place of the door, so that one press of E has two things within
    // reach. The promotion has to open and to keep the cursors of both players.
    engine::Assets::Get<engine::Template>("Forgotten Axe").Copy({.parent = nullptr, .position = place});
    hero.Movement()->CharacterPhysics()->TeleportToPosition(engine::Quat(1, 0, 0, 0), place + engine::Up * 0.8f);
    Tap(Key::E);
    game.Run(0.8f);
    ASSERT_TRUE(MutateManager::Instance()->isMutation);
    for (const size_t player : {0u, 1u}) EXPECT_TRUE(ChosenBy(player));
}

TEST_F(TwoPlayers, WhoWalksIntoAPresentThatAsksTakesNothingElseWithTheSamePress) {
    const engine::Vec3 place{3, 0, 0};
    const auto put = [&](const char* thing) -> SceneObject& {
        return engine::Assets::Get<engine::Template>(thing).Copy({.parent = nullptr, .position = place});
    };
    put("Forgotten Axe");
    const SceneObject& present = put("Purge Present");
    // The second player is sent away, so that the first one alone stands at the present.
    PlayerManager::Instance()->players[1]->Movement()->CharacterPhysics()->TeleportToWorldPosition({-5, 0.85f, 0});
    game.Run(1.5f);
    // The present's own position is read now, after it has had 1.5 seconds to come to rest, and
    // not taken from where it was put.
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({present.Position().x, 0.85f, 0});
    Tap(Key::E);
    game.Run(0.8f);
    ASSERT_EQ(UpgradeManager::Instance()->upgradeScreenStates, UpgradeScreenStates::Purge);
    EXPECT_TRUE(ChosenBy(0));
}

// Whatever took it from under his cursor, time would stand still for good.
TEST_F(TwoPlayers, WhoStillHasToChooseFindsAnotherThingWhenHisHasGone) {
    // Pairs a promotion level with a way to lose what is under the second player's cursor: at
    // level 0 his card is destroyed, at level 2 the bar is built anew. The list is read when the
    // function is called, so its first card is the one left after the first player's choice.
    const std::pair<int, std::function<void()>> losses[] = {
        {0, [] { Destroy(&UpgradeManager::Instance()->currentUpgradesList[0]->Owner()); }},
        {2, [] { MoveUIManager::Instance()->ResetMoveListUI(); }},
    };
    for (const auto& [level, lose] : losses) {
        SCOPED_TRACE(level);
        Promote(level);
        Tap(Key::Space);
        game.Run(0.5f);
        lose();
        game.Run(0.8f);
        ASSERT_FALSE(ChosenBy(1));
        // Both press a direction, but a cursor may come back just for the one who still has to
        // choose. The first player must not get another turn in this way.
        for (const Key key : {Key::D, Key::RightArrow}) Tap(key);
        EXPECT_FALSE(ChosenBy(0)) << "he has had his";
        ASSERT_TRUE(ChosenBy(1));
        game.Run(0.5f);
        Tap(Key::I);
        game.Run(1.5f);
        EXPECT_FALSE(PauseMenuContoller::IsOpen());
        EXPECT_TRUE(EventSystem::IsNavigating());
    }
    // The same loss once more, but now the second player falls before any key has given him a
    // cursor again. The menu must not wait for him.
    Promote(0);
    Tap(Key::Space);
    game.Run(0.5f);
    losses[0].second();
    game.Frame();
    Fell(1);
    game.Run(1.5f);
    EXPECT_FALSE(PauseMenuContoller::IsOpen()) << "nobody waits for who falls before he has found one";
}

// Whoever left the row of those that can become better did not find back with the keys that he read of, and time stood
// still.
TEST_F(TwoPlayers, LeftAndRightLeadToEachMoveAlsoInTwoRows) {
    while (Moves(1).MovesCount() < 11) Moves(1).AddMove(*Last(1));
    // The moves were added straight to the list, so the bar has to be built anew to show all
    // eleven, which take two rows.
    MoveUIManager::Instance()->ResetMoveListUI();
    for (const Key key : {Key::RightArrow, Key::LeftArrow}) {
        Promote(2);
        std::set<const SceneObject*> chosen;
        for (int i = 0; i < 11; ++i) {
            chosen.insert(ChosenBy(1));
            Tap(key);
        }
        EXPECT_EQ(chosen.size(), 11u);
        Tap(Key::Space);
        Tap(Key::I);
        game.Run(1.5f);
        EXPECT_FALSE(PauseMenuContoller::IsOpen());
    }
}

// They stayed in the upper row, and never led to REROLL nor to NO THANKS.
TEST_F(TwoPlayers, LeftAndRightLeadToAllThatIsOnTheScreen) {
    while (Moves(1).MovesCount() < 11) Moves(1).AddMove(*Last(1));
    MoveUIManager::Instance()->ResetMoveListUI();
    UpgradeManager& screen = *UpgradeManager::Instance();
    // Each case opens a screen and says how often a thing of each name has to be met on a walk
    // through it: five things with the cards, and twelve on the screens that show the bar.
    const struct {
        std::function<void()> open;
        std::map<std::string, int> all;
    } cases[] = {
        {[&] { Promote(0); }, {{"Upgrade Card", 3}, {"Habits", 1}, {"Reroll", 1}}},
        {[&] { screen.OpenSubScreen(UpgradeScreenStates::Purge, false, 1); }, {{"Bar Card", 11}, {"No", 1}}},
        {[&] { screen.OpenSubScreen(UpgradeScreenStates::Swap, false, 1); }, {{"Bar Card", 11}, {"No", 1}}},
    };
    for (const auto& [open, all] : cases) {
        open();
        game.Run(1.5f);
        for (const Key key : {Key::RightArrow, Key::LeftArrow}) {
            std::map<std::string, int> chosen;
            std::set<const SceneObject*> seen;
            // The insert fails at the first thing that is met again, which ends the walk. A cursor
            // that stays in one row therefore stops early, and the missing names show up in the
            // comparison.
            while (seen.insert(ChosenBy(1)).second) {
                ++chosen[ChosenBy(1)->GetName()];
                Tap(key);
            }
            EXPECT_EQ(chosen, all);
        }
        screen.DenyCard();
        game.Run(2);
    }
}

// With the first one dead, his moves were offered to nobody, and time stood still.
TEST_F(TwoPlayers, WhoFindsAPresentChangesThePlacesOfHisMoves) {
    // The first three keys choose the first move, step to the second and choose that, which
    // exchanges the two. The last two step down and press there, after which the screen has to be
    // gone. The second player does the same with the first one dead.
    const struct {
        int player;
        std::array<Key, 5> keys;
    } cases[] = {{0, {Key::Space, Key::D, Key::Space, Key::S, Key::Space}},
                 {1, {Key::I, Key::RightArrow, Key::I, Key::DownArrow, Key::I}}};
    for (const auto& [player, keys] : cases) {
        SCOPED_TRACE(player);
        if (player == 1) Fell(0);
        const Ref<CharacterMovementState> first = Moves(player).moves[0]->characterMovementState,
                                          second = Moves(player).moves[1]->characterMovementState;
        // The second round opens the screen for one player alone, as the other has fallen by then.
        UpgradeManager::Instance()->OpenSubScreen(UpgradeScreenStates::Swap, /*isOnePlayer*/ player == 1, player);
        game.Run(0.8f);
        for (int i = 0; i < 2; ++i) Tap(Key::Escape);  // a break takes his cursor away for a while
        game.Run(0.6f);
        for (const Key key : keys) Tap(key);
        game.Run(1.5f);
        EXPECT_EQ(UpgradeManager::Instance()->upgradeScreenStates, UpgradeScreenStates::Normal);
        EXPECT_EQ(Moves(player).moves[0]->characterMovementState, second);
        EXPECT_EQ(Moves(player).moves[1]->characterMovementState, first);
        EXPECT_TRUE(EventSystem::IsNavigating());
    }
}

// He has walked into the present in a fight, and one press lets a move go.
TEST_F(TwoPlayers, WhoStrikesOnLosesNoMoveBeforeHeCanRead) {
    for (const auto& [player, strike] : {std::pair{0, Key::Space}, {1, Key::I}}) {
        SCOPED_TRACE(player);
        const int before = Moves(player).MovesCount();
        UpgradeManager::Instance()->OpenSubScreen(UpgradeScreenStates::Purge, /*isOnePlayer*/ false, player);
        // The blows come about 0.42 and 0.84 seconds after the opening, and both have to be
        // ignored. After a rest of 0.6 seconds the same key lets go of exactly one move.
        for (int i = 0; i < 2; ++i) {
            game.Run(0.42f);
            Tap(strike);
        }
        EXPECT_EQ(Moves(player).MovesCount(), before);
        game.Run(0.6f);
        Tap(strike);
        game.Run(1.5f);
        EXPECT_EQ(Moves(player).MovesCount(), before - 1);
    }
}

// His cursor begins at the only one that he has to keep. His promotion was gone, and all his moves were still there.
TEST_F(TwoPlayers, WhoChoosesAMoveThatHasToStayMayChooseAnother) {
    for (const auto& [player, take, aside] : {std::tuple{0, Key::Space, Key::D}, {1, Key::I, Key::RightArrow}}) {
        SCOPED_TRACE(player);
        // The bar is cut down to its first move, since index 1 is removed until one is left, and
        // then gets the cup behind it. The cursor begins at index 0, the move that has to stay.
        MoveListObject& moves = Moves(player);
        while (moves.MovesCount() > 1) moves.RemoveMoveAt(1);
        moves.AddMove(engine::Assets::Get<CharacterMovementState>("Coffee Cup"));
        UpgradeManager::Instance()->OpenSubScreen(UpgradeScreenStates::Purge, /*isOnePlayer*/ false, player);
        game.Run(1);
        Tap(take);
        game.Run(1);
        // The refused press must leave the screen open, so that he can step aside and give up the
        // cup instead.
        EXPECT_EQ(UpgradeManager::Instance()->upgradeScreenStates, UpgradeScreenStates::Purge);
        Tap(aside);
        Tap(take);
        game.Run(1.5f);
        EXPECT_EQ(UpgradeManager::Instance()->upgradeScreenStates, UpgradeScreenStates::Normal);
        ASSERT_EQ(moves.MovesCount(), 1);
        EXPECT_EQ(moves.moves[0]->maxAmmo, 0);
    }
}

// Whoever had said NO THANKS once said so for the other, too, with his next blow.
TEST_F(TwoPlayers, OnlyWhoHasFoundThePresentAnswersAndReadsHow) {
    // Joins the numbers of the players whose hint can be seen: nothing when no question is open,
    // "1" when it is put to the second player alone.
    const auto reading = [] {
        std::string players;
        for (const char* const player : {"0", "1"})
            if (engine::Fade::At(tests::Played::Find(std::string("Keys Of Asked ") + player)).alpha > 0)
                players += player;
        return players;
    };
    for (const UpgradeScreenStates state : {UpgradeScreenStates::Purge, UpgradeScreenStates::Swap}) {
        UpgradeManager& screen = *UpgradeManager::Instance();
        screen.OpenSubScreen(state, /*isOnePlayer*/ false, 0);
        game.Run(2);
        Tap(Key::S);
        ASSERT_EQ(ChosenBy(0)->GetName(), "No");
        Tap(Key::Space);
        game.Run(1.5f);
        ASSERT_EQ(screen.upgradeScreenStates, UpgradeScreenStates::Normal);
        EXPECT_EQ(reading(), "");
        screen.OpenSubScreen(state, /*isOnePlayer*/ false, 1);
        game.Run(2);
        // The first player answered the question before this one. His Space must now leave the
        // second player's screen as it is, until that one steps down to No himself.
        Tap(Key::Space);
        game.Run(0.5f);
        EXPECT_EQ(screen.upgradeScreenStates, state);
        EXPECT_EQ(reading(), "1");
        Tap(Key::DownArrow);
        Tap(Key::I);
        game.Run(1.5f);
        EXPECT_EQ(screen.upgradeScreenStates, UpgradeScreenStates::Normal);
        EXPECT_TRUE(EventSystem::IsNavigating());
    }
}

// His cursor stayed on a move, and once both had fallen no key chose anything.
TEST_F(TwoPlayers, WhoClicksOnNoThanksLeavesNoCursorBehind) {
    for (const UpgradeScreenStates state : {UpgradeScreenStates::Purge, UpgradeScreenStates::Swap}) {
        UpgradeManager::Instance()->OpenSubScreen(state, /*isOnePlayer*/ false, 1);
        game.Run(2);
        // While the players have cursors of their own, the shared selection is switched off. It
        // has to come back once the screen closes, even if it was closed by a click and not
        // through the cursor.
        EXPECT_FALSE(EventSystem::IsNavigating());
        EventSystem::Click(tests::Played::Find("No"));
        game.Run(1.5f);
        EXPECT_TRUE(EventSystem::IsNavigating());
    }
}

TEST_F(TwoPlayers, EitherEndsThePauseWithHisCursor) {
    for (const auto& [player, key] : {std::pair{0u, Key::Space}, {1u, Key::I}}) {
        SCOPED_TRACE(player);
        Tap(Key::Escape);
        ASSERT_TRUE(PauseMenu::Instance()->isPaused);
        EXPECT_EQ(ChosenBy(player), PauseMenu::Instance()->resumeButton.Get());
        EXPECT_FALSE(EventSystem::IsNavigating());
        game.Run(0.3f);
        Tap(key);
        EXPECT_FALSE(PauseMenu::Instance()->isPaused);
        // The pause is over, so the same key now belongs to the fight and must not reach the menu
        // again.
        Tap(key);
        EXPECT_FALSE(PauseMenu::Instance()->isPaused) << "he strikes";
        EXPECT_TRUE(EventSystem::IsNavigating()) << "all other screens have one selection for both";
    }
}
