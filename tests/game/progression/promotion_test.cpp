// Promotions in the real tower, chosen as a player would.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/event_system.h"
#include "engine/window/screen.h"
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_settings.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/passive_manager.h"
#include "game/progression/passive_ui.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/re_roll_button.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::UpgradeCard;

namespace {

// Plays the promotion screen through its buttons. The usual way is Open, a press on a card, SELECT
// to take it, then No to refuse the second card, and some time for the screen to close. Screen,
// Moves and IsOpen ask their singletons again at each call, so they still hold good after a scene
// has been loaded, which a stored reference would not.
class Promotion : public testing::Test {
protected:
    Promotion() { _game.Run(0.5f); }

    static game::UpgradeManager& Screen() { return *game::UpgradeManager::Instance(); }
    static bool IsOpen() { return game::PauseMenuContoller::Instance()->isMenuOpen; }
    static game::MoveListObject& Moves() { return *game::MoveManager::Instance()->moveLists.at(0); }
    static SceneObject* Shown(const std::string& button) { return tests::Played::Shown(button); }
    // Selects before it clicks, as a pointer would, and runs one frame so that the screen can
    // react. ASSERT leaves only this helper: when the button is not there, the failure is noted
    // and the test itself goes on.
    void Press(SceneObject* object) {
        ASSERT_TRUE(object);
        EventSystem::Select(object);
        EventSystem::Click(*object);
        _game.Frame();
    }
    // The level has to be set first, as it decides what is dealt. The 0.7 seconds afterwards
    // outlast the half second in which cards can't be used yet.
    void Open(int level) {
        game::PlayerPromotion::Instance()->promotionLevel = level;
        game::Experience::Instance()->ReceivePromotion(true);
        _game.Run(0.7f);
    }
    void ComeBack() {  // he has been at home
        for (const char* const scene : {"MenuSceneQuillmoor", "BuildingScene"}) {
            Scenes::Load(scene);
            _game.Run(0.5f);
        }
    }

    tests::Played _game{"BuildingScene"};
};

TEST_F(Promotion, ComesThroughTheDoorThatAFullBarOpens) {
    game::Experience& experience = *game::Experience::Instance();
    experience.AddExperience(experience.MaxXPPoints());
    ASSERT_TRUE(experience.AnyPromotionDoorsActive());
    const int cap = experience.MaxXPPoints(), moves = Moves().MovesCount();
    // The index runs on past the end of the list and is taken modulo its length. With 4 moves, 7
    // stands for 3; with a fifth move the same 7 would stand for 2. The check at the end wants 3
    // to remain.
    _game.Hero().Movement()->SetMoveListIndexTo(moves + 3);

    experience.EnterPromotionDoor(
        *experience.GetPromotionDoor(game::LevelGenerator::Instance()->GetFloor(_game.Hero().Floor())->indexFloor));
    _game.Run(0.7f);
    ASSERT_TRUE(IsOpen());
    EXPECT_TRUE(_game.Hears("promotion"));
    ASSERT_EQ(Screen().currentUpgradesList.size(), 3u);
    // Kept before the presses, because the list of cards belongs to the screen and may be dealt
    // anew, while the move is still needed for the comparison.
    const Ref<game::CharacterMovementState> chosen = Screen().currentUpgradesList[1]->moveSet;
    Press(&Screen().currentUpgradesList[1]->Owner());
    Press(Shown("SELECT"));
    EXPECT_EQ(Moves().MovesCount(), moves) << "a second card may still be won";
    Press(Shown("No"));
    // Leaves time for the screen to close and for the game to return to full speed, which the next
    // checks look at.
    _game.Run(2);
    EXPECT_FALSE(IsOpen());
    EXPECT_FLOAT_EQ(Time::Scale(), 1);
    ASSERT_EQ(Moves().MovesCount(), moves + 1);
    EXPECT_TRUE(Moves().moves.back()->characterMovementState == chosen);
    EXPECT_EQ(_game.Hero().Movement()->GetCurrentMoveListIndex(), 3) << "the longer list changes what comes next";
    EXPECT_EQ(experience.MaxXPPoints(), cap + 20) << "for the card, and for the no behind it";
}

// The door is in the wall behind the fight: from the side it is not seen where it stands.
TEST_F(Promotion, AwaitsWhoeverIsSeenInTheDoorway) {
    game::Experience& experience = *game::Experience::Instance();
    const Camera& eye = *game::CameraManager::Instance()->MainCamera();
    const Ref<game::PromotionDoor> door =
        experience.GetPromotionDoor(game::LevelGenerator::Instance()->GetFloor(0)->indexFloor);
    // Puts him where he covers a point beside the door in the picture. The point is projected to
    // the screen and back again at the depth of the plane z = 0 in which he fights: with the
    // camera at z = -10 that depth is 10. Enemies are removed first, or their blows could move
    // him.
    const auto stand = [&](float beside) {
        for (game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&_game.Hero(), false))
            Destroy(&enemy->Owner());
        const Vec3 seen = eye.WorldToScreen(door->Owner().Position() + Vec3(beside, 0.85f, 0));
        const Vec3 place = eye.ScreenToWorld({seen.x, seen.y, -eye.Owner().Position().z});
        _game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({place.x, 0.85f, 0});
        _game.Run(1);
    };
    for (const Vec2Int& size : {Vec2Int(1280, 720), Vec2Int(1080, 1920)})
        for (const float wall : {-6.0f, 6.0f})
            for (const float beside : {-0.75f, -0.4f, 0.4f, 0.75f}) {
                SCOPED_TRACE(testing::Message() << size.x << " wide, door at " << wall << ", he beside by " << beside);
                engine::Screen::SetSize(size);
                door->Owner().SetPosition({wall, 0, 2.4f});
                stand(beside);  // the picture goes with him
                stand(beside);
                experience.RevealPromotionDoor(door);
                _game.Run(2);
                // Of the distances tried, 0.4 lies within the doorway and 0.75 outside it, on both
                // sides alike. The limit of 0.5 only separates the two and is not measured itself.
                EXPECT_EQ(IsOpen(), std::fabs(beside) < 0.5f);
                if (IsOpen()) Press(Shown("No"));
                // Closes the door also when he was not let in, so that the next place begins with
                // a closed one.
                experience.CloseActivePromotionDoors();
                _game.Run(1);
            }
}

// With a partner on another device the fight goes on meanwhile, and throws him into the doorway. None of the cards
// could be taken, and all went with his answer.
TEST_F(Promotion, AwaitsWhoeverIsStillAskedSomethingElse) {
    game::Experience& experience = *game::Experience::Instance();
    const Ref<game::PromotionDoor> door =
        experience.GetPromotionDoor(game::LevelGenerator::Instance()->GetFloor(0)->indexFloor);
    experience.RevealPromotionDoor(door);
    _game.Run(2);
    Screen().OpenSubScreen(game::UpgradeScreenStates::Swap, /*isOnePlayer*/ true);
    // Collect is called in both rounds. In the first the question about the swap is still open, so
    // nothing may happen and the door has to stay open for him; in the second he has answered it,
    // and the same call opens the cards.
    for (const bool hasAnswered : {false, true}) {
        if (hasAnswered) Press(Shown("No"));
        ASSERT_TRUE(door->IsOpen());
        door->Collect(*_game.Hero().Movement());
        _game.Run(1);
        EXPECT_EQ(IsOpen(), hasAnswered);
    }
}

// A blow that was on its way still lands. His bar was full again, and he was knocked out all the same.
TEST_F(Promotion, BringsBackWhoFallsBehindTheCardsAndTakesFullHealth) {
    game::Health& health = *_game.Hero().Health();
    // Low health is what brings the FullHealth card. At the same level a healthy hero gets
    // ExtraRerolls in this place, as the table of deals further down shows.
    health.SetCurrentHealth(1);
    Open(1);
    UpgradeCard& card = *Screen().currentUpgradesList.at(0);
    ASSERT_EQ(card.upgradeCardTypes, UpgradeCard::UpgradeCardTypes::FullHealth);
    // One point is exactly what he has left, so this blow knocks him out while the cards are open.
    game::Damage blow(nullptr, 1, game::DamageType::None);
    health.TakeDamage(blow);
    ASSERT_FALSE(health.IsAlive());
    Press(&card.Owner());
    Press(Shown("SELECT"));
    Press(Shown("No"));
    _game.Run(3);
    EXPECT_TRUE(health.IsAlive());
    EXPECT_FALSE(game::GameOverUI::Instance()->IsOpen());
    EXPECT_FLOAT_EQ(Time::Scale(), 1);
    // The y of his up axis is the cosine of his tilt: 1 is upright, 0 is lying down, and 0.9
    // allows about 25 degrees.
    EXPECT_GT(_game.Hero().Movement()->Torso()->Owner().UpAxis().y, 0.9f) << "he stands";
}

TEST_F(Promotion, IsKeptByWhoGoesHomeBeforeTheNextRide) {
    for (const char* const career : {"", "Jogger"}) {
        SCOPED_TRACE(career);
        // The career is saved under a key that ends in the player's number, here 0. It is written
        // before ComeBack, since the tower has to be loaded with it. Both a hero with no career
        // and one with a career must keep the new move.
        game::GamePrefs::SetString(game::SavedKeys::careerWorker + std::string("0"), career);
        game::DataManager::Instance()->ClearDataNew();
        game::DataManager::Instance()->SetRoll(1);  // he is not asked for his moves again
        ComeBack();
        // Counted after the scenes have been loaded, so that the moves of a fresh run are the
        // starting point, whatever the round before has added.
        const int before = Moves().MovesCount();
        Open(0);
        const Ref<game::CharacterMovementState> chosen = Screen().currentUpgradesList[0]->moveSet;
        Press(&Screen().currentUpgradesList[0]->Owner());
        Press(Shown("SELECT"));
        Press(Shown("No"));
        _game.Run(2);
        ComeBack();
        ASSERT_EQ(Moves().MovesCount(), before + 1);
        EXPECT_TRUE(Moves().moves.back()->characterMovementState == chosen);
    }
}

TEST_F(Promotion, LeavesWhatWasRolledToWhoGoesHomeBeforeTheFirstRide) {
    ComeBack();
    game::MoveUIManager::Instance()->RandomSkill();
    // Gives the reels time to stop before the fight begins with what they show.
    _game.Run(8);
    game::MoveUIManager::Instance()->Fight();
    _game.Run(1);
    // Compares names in their order, because the move objects themselves are made anew with the
    // scene.
    const auto names = [&] {
        std::vector<std::string> all;
        for (const Ref<game::MoveObject>& move : Moves().moves) all.push_back(move->characterMovementState->Name());
        return all;
    };
    const std::vector<std::string> rolled = names();
    ComeBack();
    EXPECT_EQ(names(), rolled) << "and he is not asked again";
}

TEST_F(Promotion, HasASpecialCardAtEveryOtherLevel) {
    using enum UpgradeCard::UpgradeCardTypes;
    // Each pair is a level and its three cards from left to right; the order is checked too. Level
    // 0 deals moves alone, level 3 three special cards, and the other odd levels put one special
    // card first. Level 2 is not here: there a move he already has is upgraded.
    const std::vector<std::pair<int, std::vector<UpgradeCard::UpgradeCardTypes>>> deals{
        {0, {Move, Move, Move}},         {1, {ExtraRerolls, Move, Move}}, {3, {ExtraXP, Purge, Swap}},
        {5, {ExtraRerolls, Move, Move}}, {7, {ExtraXP, Move, Move}},      {9, {Purge, Move, Move}}};
    for (const auto& [level, cards] : deals) {
        game::PlayerPromotion::Instance()->promotionLevel = level;
        Screen().Choose3UpgradeCards(false);
        ASSERT_EQ(Screen().currentUpgradesList.size(), 3u);
        for (size_t i = 0; i < 3; ++i)
            EXPECT_EQ(Screen().currentUpgradesList[i]->upgradeCardTypes, cards[i])
                << "level " << level << " card " << i;
    }
}

// Corners 0 and 2 lie opposite each other, so their differences are width and height. The result
// is compared with Screen::Size() and fed to touches, which means that a unit of the interface is
// taken as a pixel.
static Rect OnScreen(const SceneObject& object) {
    const std::array<Vec3, 4> corners = object.GetComponent<RectTransform>()->WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

TEST_F(Promotion, ShowsAnyNumberOfMovesBesideItsButtons) {
    game::MoveUIManager& bar = *game::MoveUIManager::Instance();
    const auto expectOnScreen = [](const Rect& card, int i) {
        ASSERT_GE(card.x, 0) << i;
        ASSERT_LE(card.XMax(), engine::Screen::Size().x) << i;
    };
    const auto expectRoom = [&](const char* what) {
        // Falls back to a search by name below the root for things that Shown does not find, such
        // as a text. A name found by neither fails instead of being passed over.
        const SceneObject* const other = Shown(what) ? Shown(what) : Screen().Owner().Root().FindBelow(what);
        ASSERT_TRUE(other) << what;
        const Rect taken = OnScreen(*other);
        for (int i = 0; i < Moves().MovesCount(); ++i) {
            const Rect card = OnScreen(bar.Card(0, i)->Owner());
            expectOnScreen(card, i);
            // Two rectangles are apart as soon as one lies wholly past an edge of the other.
            // Touching is allowed: a card that ends at 180 is beside a button that begins at 180.
            const bool isBeside =
                card.x >= taken.XMax() || card.XMax() <= taken.x || card.y >= taken.YMax() || card.YMax() <= taken.y;
            ASSERT_TRUE(isBeside) << "move " << i << " and " << what;
        }
    };
    for (const Vec2Int& size : {Vec2Int(1280, 720), Vec2Int(1080, 1920)})
        for (const int count : {17, 28, 36, 50}) {
            SCOPED_TRACE(std::to_string(count) + " moves, " + std::to_string(size.x) + " wide");
            engine::Screen::SetSize(size);
            while (Moves().MovesCount() > count) Moves().moves.pop_back();
            while (Moves().MovesCount() < count) Moves().AddMove(Assets::Get<game::CharacterMovementState>("Kick"));
            // The list was lengthened or cut directly, so the bar has to be laid out again before
            // its cards are measured.
            bar.ResetMoveListUI();
            _game.Run(0.4f);
            for (int i = 0; i < count; ++i) expectOnScreen(OnScreen(bar.Card(0, i)->Owner()), i);  // in the fight
            Open(0);
            expectRoom("No");
            expectRoom("Reroll");
            Press(Shown("No"));
            _game.Run(1);
            Open(2);  // one of them becomes a better one
            expectRoom("No");
            expectRoom("SELECT");
            expectRoom("Description");
            // Turns the screen while the question is open and then back again. The last size is
            // the one the round began with, so the following checks and rounds keep their proper
            // shape.
            for (const Vec2Int& turned : {Vec2Int(size.y, size.x), size}) {
                engine::Screen::SetSize(turned);
                _game.Run(0.4f);
                expectRoom("Description");
                EXPECT_GT(bar.Card(0, 0)->Owner().LocalScale().x, 1.2f) << "the pick is still the large one";
            }
            Press(Shown("No"));
            _game.Run(1);
        }
}

// When a run went on, the pictures of many moves were larger than their cards.
TEST_F(Promotion, ShowsManyMovesAsBeforeToWhoComesBack) {
    while (Moves().MovesCount() < 36) Moves().AddMove(Assets::Get<game::CharacterMovementState>("Kick"));
    // Level and moves are stored before he leaves, so that coming back continues this run with all
    // 36 moves instead of beginning a new one.
    game::DataManager::Instance()->SetCurrentLevel(5);
    game::MoveManager::Instance()->KeepMoves();
    ComeBack();
    ASSERT_EQ(Moves().MovesCount(), 36);
    const SceneObject& card = game::MoveUIManager::Instance()->Card(0, 20)->Owner();
    EXPECT_LT(OnScreen(*card.FindBelow("Icon")).width, 0.8f * OnScreen(card).width);
}

TEST_F(Promotion, OffersHabitsToWhomMovesDoNotInterest) {
    const game::PassiveManager& passives = *game::PassiveManager::Instance();
    const int moves = Moves().MovesCount();
    Open(0);
    // Collects the visible cards in their order as pointers. Comparing two such lists therefore
    // shows whether the very same cards are back, not merely as many of them.
    const auto cards = [] {
        std::vector<const SceneObject*> shown;
        for (const SceneObject* const card : Screen().upgradeCardsParent->Children())
            if (card->IsActive()) shown.push_back(card);
        return shown;
    };
    const std::vector<const SceneObject*> dealt = cards();
    // A card is picked before he changes to the habits, so that SELECT is there and the change has
    // to take it away again.
    Press(&Screen().currentUpgradesList[0]->Owner());
    Press(Shown("Habits"));
    EXPECT_FALSE(Shown("SELECT")) << "for a card that nobody sees";
    _game.Run(0.7f);
    const std::vector<const SceneObject*> habits = cards();
    ASSERT_EQ(habits.size(), 3u);
    Press(Shown("Moves"));
    EXPECT_EQ(cards(), dealt) << "he only had a look";
    Press(Shown("Habits"));
    EXPECT_EQ(cards(), habits) << "or they could be dealt again and again";
    _game.Run(0.7f);
    // A reroll among the habits leads back to moves and empties the list of habits. The next look
    // at them deals three new ones, which is why the cards are fetched again below.
    Press(Shown("Reroll"));
    _game.Run(0.7f);
    EXPECT_EQ(Screen().currentUpgradesList.size(), 3u) << "moves are back";
    EXPECT_TRUE(passives.activePassiveList.empty());

    Press(Shown("Habits"));
    _game.Run(0.7f);
    ASSERT_EQ(passives.activePassiveList.size(), 3u);
    const auto habit = [&](size_t i) { return passives.activePassiveList[i]->GetComponent<game::PassiveUI>(); };
    // The stats are stored first, as the cards on the screen may be gone by the time the manager
    // is asked for them.
    const Ref<game::PassiveCards> first = habit(1)->passiveCardstats, second = habit(2)->passiveCardstats;
    Press(&habit(1)->Owner());
    Press(Shown("SELECT"));
    Press(&habit(2)->Owner());
    Press(Shown("SELECT"));  // for a video
    // Long enough for the video to end and the screen to close behind the second card.
    _game.Run(20);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Moves().MovesCount(), moves);
    EXPECT_TRUE(passives.AlreadyHasPassive(*first));
    EXPECT_TRUE(passives.AlreadyHasPassive(*second));
}

TEST_F(Promotion, BeginsARunWithTheMovesThatTheReelsShow) {
    // Both values are reset so that he is asked for his moves as on a first run; otherwise there
    // would be no reels to look at.
    game::DataManager::Instance()->SetRoll(0);
    game::DataManager::Instance()->SetSkipFightOrRollFirstRun(0);
    game::MoveUIManager& bar = *game::MoveUIManager::Instance();
    bar.ChooseSkill();
    _game.Run(1);
    Press(Shown("Roll"));
    // While the reels turn, the fight can't begin, or he would start with moves that are not
    // settled yet.
    EXPECT_FALSE(Shown("Fight")->GetComponent<Button>()->IsInteractable());
    _game.Run(1);
    EXPECT_TRUE(_game.Hears("spin_loop"));
    _game.Run(9);
    EXPECT_FALSE(_game.Hears("spin_loop")) << "it would go on for the whole run";
    std::vector<const game::CharacterMovementState*> rolled;
    // Card gives null behind the last move, which ends the loop without knowing their number.
    for (int i = 0; game::MoveUI* const card = bar.Card(0, i); ++i) {
        EXPECT_FALSE(card->isAnimation);
        rolled.push_back(card->move());
        const auto pictures = card->Owner().FindChild("Reel")->GetComponentsInChildren<ui::Image>();
        EXPECT_TRUE(std::any_of(pictures.begin(), pictures.end(),
                                [&](const ui::Image* picture) {
                                    // A reel holds several pictures one above the other. The one
                                    // resting at height 0 is what he sees, and it has to be the
                                    // picture of the move that the card will give him.
                                    return picture->Owner().LocalPosition().y == 0 &&
                                           picture->GetPicture() == card->move()->iconNew();
                                }))
            << "reel " << i << " shows another move than he gets";
    }
    Press(Shown("Fight"));
    _game.Run(1);
    EXPECT_FLOAT_EQ(Time::Scale(), 1);
    ASSERT_EQ(Moves().moves.size(), rolled.size());
    for (size_t i = 0; i < rolled.size(); ++i) EXPECT_EQ(Moves().moves[i]->characterMovementState.Get(), rolled[i]);
}

TEST_F(Promotion, LetsWhoWantsToPlaceHisNewMove) {
    // A static setting that outlives the fixture, so it is put back at the end; otherwise the
    // tests after this one would be asked for a place as well.
    game::MoveSettings::_canPlaceMoves = true;
    for (const bool byFinger : {false, true}) {
        SCOPED_TRACE(byFinger ? "with a finger" : "with keys");
        Open(0);
        const Ref<game::CharacterMovementState> chosen = Screen().currentUpgradesList[0]->moveSet;
        // The new move begins behind the last one, at index moves. Two steps to the left lead to
        // moves - 2: with 4 moves from 4 over 3 to 2. The finger is dragged to that same card, so
        // both ways share the checks below.
        const int moves = Moves().MovesCount();
        Press(&Screen().currentUpgradesList[0]->Owner());
        Press(Shown("SELECT"));
        Press(Shown("No"));
        _game.Run(0.6f);
        ASSERT_TRUE(game::MoveUIPlacement::IsAnyOpen());
        EXPECT_TRUE(IsOpen()) << "the fight waits";
        game::MoveUIPlacement& card = *Scenes::Find<game::MoveUIPlacement>();
        if (byFinger) {
            card.OnDrag({.position = Vec2(game::MoveUIManager::Instance()->Card(0, moves - 2)->Owner().Position())});
            _game.Frame();
            // Letting go after a drag also arrives as a click and must not place the move. Only
            // the click without a drag does.
            card.OnClick({.isDrag = true});  // he has only let go
            ASSERT_TRUE(game::MoveUIPlacement::IsAnyOpen());
            card.OnClick({});
        } else {
            for (const Key key : {Key::A, Key::A, Key::Space}) {
                _game.Tap(key);
                _game.Frame();
            }
        }
        _game.Run(1.5f);
        ASSERT_EQ(Moves().MovesCount(), moves + 1);
        EXPECT_EQ(Moves().moves[static_cast<size_t>(moves - 2)]->characterMovementState, chosen);
        // The index points at the place of the new move, so his next blow is the one he has just
        // put there.
        EXPECT_EQ(_game.Hero().Movement()->GetCurrentMoveListIndex(), moves - 2) << "it comes next";
        EXPECT_FALSE(IsOpen());
        EXPECT_FLOAT_EQ(Time::Scale(), 1);
    }
    game::MoveSettings::_canPlaceMoves = false;
}

TEST_F(Promotion, LetsWhoPressesNoThanksTwiceStillPlaceHisNewMove) {
    game::MoveSettings::_canPlaceMoves = true;
    Open(0);
    Press(&Screen().currentUpgradesList[0]->Owner());
    Press(Shown("SELECT"));
    _game.LeadKeysTo(*Shown("No"));
    // The presses come 0.2 seconds apart. The first refuses the second card and brings up the
    // question of the place; the next must not answer it. After a further pause a press counts,
    // and the one below places the move.
    for (int press = 0; press < 2; ++press) {
        _game.Tap(Key::Space);
        _game.Run(0.2f);
    }
    EXPECT_TRUE(game::MoveUIPlacement::IsAnyOpen()) << "he has not read the question yet";
    _game.Run(0.4f);
    _game.Tap(Key::Space);
    _game.Frame();
    EXPECT_FALSE(game::MoveUIPlacement::IsAnyOpen());
    game::MoveSettings::_canPlaceMoves = false;
}

// The card that removes one may be won beside it.
TEST_F(Promotion, AsksForThePlaceOfANewMoveOnceAnotherHasGone) {
    game::MoveSettings::_canPlaceMoves = true;
    Open(0);
    Press(&Screen().currentUpgradesList[0]->Owner());
    Press(Shown("SELECT"));
    Press(Shown("No"));
    _game.Run(0.6f);
    const SceneObject& question = tests::Played::Find("Place Text");
    EXPECT_TRUE(question.IsActiveInHierarchy());
    // Opens a second question while the first is still waiting. Until this one is answered,
    // neither a key nor a click may place the new move, and its text has to be hidden.
    Screen().OpenSubScreen(game::UpgradeScreenStates::Purge, /*isOnePlayer*/ true);
    _game.Frame();
    EXPECT_FALSE(question.IsActiveInHierarchy()) << "it would stand in the other question";
    const int moves = Moves().MovesCount();
    _game.Tap(Key::Space);
    _game.Frame();
    ASSERT_TRUE(game::MoveUIPlacement::IsAnyOpen()) << "the first question would be over with it";
    Scenes::Find<game::MoveUIPlacement>()->OnClick({});
    EXPECT_EQ(Screen().upgradeScreenStates, game::UpgradeScreenStates::Purge);
    _game.LeadKeysTo(game::MoveUIManager::Instance()->Card(0, 1)->Owner());
    for (int presses = 0; presses < 2; ++presses) {  // to SELECT, and on it
        _game.Tap(Key::Space);
        _game.Run(0.7f);
    }
    EXPECT_TRUE(question.IsActiveInHierarchy()) << "the press that let one go must not place the other";
    EXPECT_LT(Time::Scale(), 0.1f) << "somebody would strike him while he reads";
    const SceneObject& card = Scenes::Find<game::MoveUIPlacement>()->Owner();
    // With as many moves as MovesCount() says, their cards take the indices from 0 to one below
    // it, so this index is the place behind them all.
    EXPECT_EQ(card.SiblingIndex(), static_cast<size_t>(Moves().MovesCount())) << "where it would be put";
    _game.Tap(Key::Space);
    _game.Run(1);
    // One move has gone and one has come, so the number is the same as before the removal.
    EXPECT_EQ(Moves().MovesCount(), moves);
    EXPECT_FALSE(IsOpen());
    game::MoveSettings::_canPlaceMoves = false;
}

TEST_F(Promotion, IsNotTakenByWhoStillHammersHisKey) {
    const auto strike = [&](float pause) {
        _game.Tap(Key::Space);
        _game.Run(pause);
    };
    const int moves = Moves().MovesCount();
    // One blow lands before the screen opens, so the first press on the cards is already part of a
    // series.
    strike(0.2f);
    Open(0);
    for (int i = 0; i < 15; ++i) strike(0.2f);
    ASSERT_TRUE(IsOpen());
    // isOK is 0 while no card has been taken and 1 after the first. Fifteen strikes at 0.2 seconds
    // last 3 seconds, so waiting half a second once is not enough: the screen has to wait until
    // the hammering stops.
    EXPECT_EQ(Screen().isOK, 0) << "he has not even seen the cards";
    _game.Run(0.3f);
    // After the pause the presses count again: the first picks the card, the second is on SELECT.
    strike(0.1f);
    strike(0.1f);
    EXPECT_EQ(Screen().isOK, 1);
    Press(Shown("No"));
    _game.Run(1);
    EXPECT_EQ(Moves().MovesCount(), moves + 1);
}

// The cards cannot be used for half a second, so his keys went to the buttons below them.
TEST_F(Promotion, IsNotThrownAwayByWhoStillFights) {
    // Each round is three keys and takes three pauses, and rounds go on for 2 seconds: 14 of them
    // at 0.05 seconds, 6 at 0.13. S and D move the selection, so Space does not keep hitting the
    // same thing.
    const auto fight = [&](float pause) {
        for (float t = 0; t < 2; t += 3 * pause)
            for (const Key key : {Key::S, Key::Space, Key::D}) {
                _game.Tap(key);
                _game.Run(pause);
            }
    };
    for (const float pause : {0.05f, 0.13f})
        for (const int level : {0, 2}) {
            SCOPED_TRACE("level " + std::to_string(level) + ", a key after " + std::to_string(pause));
            // Read before the screen opens, as a reroll that slips through during the fight would
            // lower it.
            const int rerolls = Screen().numberOfReRolls;
            game::PlayerPromotion::Instance()->promotionLevel = level;
            game::Experience::Instance()->ReceivePromotion(true);
            fight(pause);
            ASSERT_TRUE(IsOpen());
            EXPECT_EQ(Screen().isOK, 0);
            EXPECT_EQ(Screen().numberOfReRolls, rerolls);
            Press(Shown("No"));
            _game.Run(1);
        }
    const int moves = Moves().MovesCount();
    Screen().OpenSubScreen(game::UpgradeScreenStates::Purge, /*isOnePlayer*/ true);  // as a present does
    // The keys begin at once, without the pause that Open allows, because this is the time in
    // which a move could be lost.
    fight(0.13f);
    EXPECT_EQ(Screen().upgradeScreenStates, game::UpgradeScreenStates::Purge);
    EXPECT_EQ(Moves().MovesCount(), moves);
}

// From the first move a step led to SELECT until the others could be chosen, and his next blow upgraded it.
TEST_F(Promotion, LeadsNobodyPastTheMovesThatHeMayChooseSoon) {
    game::PlayerPromotion::Instance()->promotionLevel = 2;
    game::Experience::Instance()->ReceivePromotion(true);
    _game.Run(0.4f);
    // The first step comes after 0.4 seconds, when the moves can't be chosen yet, and has to stop
    // at move 0. Half a second later the same key must go on to move 1 and not to SELECT.
    for (const int chosen : {0, 1}) {
        _game.Tap(Key::D);
        EXPECT_EQ(EventSystem::Selected(), &game::MoveUIManager::Instance()->Card(0, chosen)->Owner());
        _game.Run(0.5f);
    }
}

TEST_F(Promotion, IsNotTakenByWhoStrikesThreeTimesASecond) {
    game::PlayerPromotion::Instance()->promotionLevel = 0;
    _game.Tap(Key::Space);
    game::Experience::Instance()->ReceivePromotion(true);
    for (int i = 0; i < 8; ++i) {
        // A third of a second is slower than the hammering in the other tests, and still has to
        // count as one fight. The blow before the promotion belongs to it.
        _game.Run(0.33f);
        _game.Tap(Key::Space);
    }
    ASSERT_TRUE(IsOpen());
    EXPECT_EQ(Screen().isOK, 0);
}

TEST_F(Promotion, IsNotThrownAwayByThumbsThatStillFight) {
    // Finger down and finger up are fed in frames of their own, so that both are seen as separate
    // events.
    const auto tap = [&](Vec2 place) {
        for (const bool isDown : {true, false}) {
            Input::FeedTouch(0, place, isDown);
            _game.Frame();
        }
    };
    const auto fight = [&](const char* what) {
        // Searched by name from the root, because the controls of the fight need not be visible
        // while the cards are open, and their place is still where his thumbs are.
        const Rect round = OnScreen(*Screen().Owner().Root().FindBelow(what));
        // The middle and four points at 0.45 of the width from it, close to the rim, which is at
        // 0.5. Buttons that reach into the edge of a control are hit as well.
        for (const Vec2& way : {Vec2(0, 0), Vec2(-1, 0), Vec2(1, 0), Vec2(0, -1), Vec2(0, 1)})
            tap(round.Centre() + way * 0.45f * round.width);
    };
    for (const Vec2Int& size : {Vec2Int(1280, 720), Vec2Int(1024, 768), Vec2Int(1080, 1920), Vec2Int(1080, 2400)})
        for (const int level : {0, 2}) {
            SCOPED_TRACE(std::to_string(size.x) + " x " + std::to_string(size.y) + ", level " + std::to_string(level));
            engine::Screen::SetSize(size);
            _game.Frame();
            const int rerolls = Screen().numberOfReRolls;
            Open(level);
            fight("Stick");
            fight("Button attack");
            EXPECT_TRUE(Shown("No"));
            EXPECT_EQ(Screen().numberOfReRolls, rerolls);
            if (Shown("No")) Press(Shown("No"));
            _game.Run(1);
        }
}

// The fist comes to his thumb, which may strike just where a button appears.
TEST_F(Promotion, WaitsForAThumbThatStrikesOn) {
    engine::Screen::SetSize({1080, 2340});
    Open(0);
    // The screen is opened once only to learn where the button will be, and closed again before
    // the strikes begin.
    const Vec2 place = OnScreen(*Shown("Reroll")).Centre();
    Press(Shown("No"));
    _game.Run(1);
    // One strike takes 0.16 seconds, half of it with the finger down. Five last 0.8 seconds, so
    // the later ones fall after the half second in which cards are locked, and may still not use
    // up a reroll.
    const auto strike = [&] {
        for (const bool isDown : {true, false}) {
            Input::FeedTouch(0, place, isDown);
            _game.Run(0.08f);
        }
    };
    const int rerolls = Screen().numberOfReRolls;
    game::PlayerPromotion::Instance()->promotionLevel = 0;
    game::Experience::Instance()->ReceivePromotion(true);
    for (int i = 0; i < 5; ++i) strike();
    EXPECT_EQ(Screen().numberOfReRolls, rerolls);
    _game.Run(0.3f);
    strike();
    EXPECT_EQ(Screen().numberOfReRolls, rerolls - 1) << "he has seen the cards";
}

TEST_F(Promotion, OffersASecondCardToWhomeverTapsTwice) {
    for (const int level : {0, 2}) {
        SCOPED_TRACE(level);
        Open(level);
        // At level 0 he chooses among new cards, at level 2 among his own moves. Behind both
        // choices the second tap on SELECT must not hit the No that appears next, and two taps on
        // No close the screen just once.
        Press(level == 0 ? &Screen().currentUpgradesList[1]->Owner()
                         : &game::MoveUIManager::Instance()->Card(0, 1)->Owner());
        _game.TapTwice(*Shown("SELECT"));
        _game.Run(1);
        EXPECT_TRUE(IsOpen());
        ASSERT_TRUE(Shown("No"));
        _game.TapTwice(*Shown("No"));
        _game.Run(1);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(Promotion, ThrowsNoMoveAwayForWhomeverPressesTwice) {
    const int moves = Moves().MovesCount();
    Screen().OpenSubScreen(game::UpgradeScreenStates::Purge, /*isOnePlayer*/ true);  // as a present does
    _game.LeadKeysTo(game::MoveUIManager::Instance()->Card(0, 1)->Owner());
    // The first press leads from the move to SELECT, and the second, 0.1 seconds later, would
    // already remove it. Only the press after the longer pause may do that.
    for (int press = 0; press < 2; ++press) {
        _game.Tap(Key::Return);
        _game.Run(0.1f);
    }
    EXPECT_EQ(Moves().MovesCount(), moves);
    _game.Run(0.3f);
    _game.Tap(Key::Return);
    _game.Run(0.5f);
    EXPECT_EQ(Moves().MovesCount(), moves - 1);
}

// Time goes on for two devices, and keys led nowhere any more.
TEST_F(Promotion, StillAsksWhichMoveShallGoWhenALentOneIsTakenBack) {
    // The lent move goes to the front, so the first step to the right selects its card. When it is
    // taken back, the selection goes with it, and the next step has to find the card that is now
    // first.
    Moves().AddMoveAtIndex(Assets::Get<game::CharacterMovementState>("Axe"), 0, /*isTemporary*/ true);
    game::MoveUIManager& bar = *game::MoveUIManager::Instance();
    bar.ResetMoveListUI();
    Screen().OpenSubScreen(game::UpgradeScreenStates::Purge, /*isOnePlayer*/ true);
    _game.Run(1);
    // Taken while the question is open. The bar has to stay at this height, although it is laid
    // out again with one card less.
    const float height = bar.Bar(0)->LocalPosition().y;
    _game.Tap(Key::RightArrow);
    game::MoveManager::Instance()->TakeBackLentMoves();
    _game.Run(1);
    _game.Tap(Key::RightArrow);
    EXPECT_EQ(EventSystem::Selected(), &bar.Card(0, 0)->Owner());
    EXPECT_FLOAT_EQ(bar.Bar(0)->LocalPosition().y, height);
}

TEST_F(Promotion, ShowsNoVideoToWhomeverHammersHisKey) {
    Open(0);
    _game.Tap(Key::RightArrow);
    // The first presses pick a card and take it. Those that follow fall on the offer of a second
    // one, which costs a video, and must not start it.
    for (int press = 0; press < 9; ++press) {
        _game.Tap(Key::Return);
        _game.Run(0.1f);
    }
    EXPECT_EQ(Screen().isOK, 1) << "he has one card, and may have another";
}

TEST_F(Promotion, CanBeTakenWithKeysOrAControllerAlone) {
    Input::PlugController(1);
    // Press and release are fed one after the other with a frame between them, or the button would
    // never be seen as held.
    const auto pad = [&](ControllerButton button) {
        Input::FeedController(1, button, true);
        _game.Frame();
        Input::FeedController(1, button, false);
        _game.Run(0.1f);
    };
    const auto key = [&](Key key) {
        _game.Tap(key);
        _game.Run(0.1f);
    };
    for (const bool byController : {false, true}) {
        SCOPED_TRACE(byController ? "controller" : "keys");
        // Sends the same step either as a key or as a button, so one walk through the screen
        // checks both devices.
        const auto move = [&](Key way, ControllerButton button) { byController ? pad(button) : key(way); };
        const auto submit = [&] { move(Key::Return, ControllerButton::Action1); };
        Open(0);
        const int moves = Moves().MovesCount();
        move(Key::RightArrow, ControllerButton::PadRight);  // to the first card
        move(Key::RightArrow, ControllerButton::PadRight);
        const Ref<game::CharacterMovementState> second = Screen().currentUpgradesList[1]->moveSet;
        EXPECT_EQ(EventSystem::Selected(), &Screen().currentUpgradesList[1]->Owner());
        // A lost selection must come back to the card he was on, not to the first one, or his next
        // press would take something else.
        EventSystem::Select(nullptr);  // as a click beside everything does
        _game.Run(0.5f);
        EXPECT_EQ(EventSystem::Selected(), &Screen().currentUpgradesList[1]->Owner());
        submit();
        EXPECT_EQ(EventSystem::Selected(), Shown("SELECT"));
        submit();
        // How many steps down lead to No is left open, but more than four would mean that it can't
        // be reached.
        for (int presses = 0; presses < 4 && EventSystem::Selected() != Shown("No"); ++presses)
            move(Key::DownArrow, ControllerButton::PadDown);
        ASSERT_EQ(EventSystem::Selected(), Shown("No")) << "he does not want another one";
        _game.Run(0.2f);
        submit();
        _game.Run(1.5f);
        EXPECT_FALSE(IsOpen());
        ASSERT_EQ(Moves().MovesCount(), moves + 1);
        EXPECT_EQ(Moves().moves.back()->characterMovementState, second);
    }
}

// As with all other cards: who has picked what he wants presses once more. Whoever presses everything twice gets there,
// too.
TEST_F(Promotion, SwapsTwoMovesForWhoOnlyPressesOn) {
    for (const int presses : {1, 2}) {
        SCOPED_TRACE(presses);
        // Read again in every round, since the round before has left the two moves exchanged.
        const Ref<game::CharacterMovementState> first = Moves().moves.at(0)->characterMovementState,
                                                second = Moves().moves.at(1)->characterMovementState;
        Screen().OpenSubScreen(game::UpgradeScreenStates::Swap, /*isOnePlayer*/ true);
        _game.Run(1);
        // To the first move, pick it, to the next one, pick it, and confirm. In the second round
        // every Return comes twice within 0.15 seconds, and the doubled presses must neither undo
        // a pick nor swap the moves back.
        for (const Key key : {Key::RightArrow, Key::Return, Key::RightArrow, Key::Return, Key::Return}) {
            for (int press = key == Key::Return ? presses : 1; press > 0; --press) {
                _game.Tap(key);
                _game.Run(0.15f);
            }
            _game.Run(0.3f);
        }
        EXPECT_EQ(Screen().upgradeScreenStates, game::UpgradeScreenStates::Normal);
        EXPECT_EQ(Moves().moves[0]->characterMovementState, second);
        EXPECT_EQ(Moves().moves[1]->characterMovementState, first);
    }
}

// Move 0 is changed into its combinedMove until there is none left, so it can't become better,
// while move 1 still can. The selection has to begin at move 1, and SELECT goes away on move 0 and
// comes back on move 1 each time.
TEST_F(Promotion, UpgradesOnlyWhatCanBecomeBetter) {
    while (Moves().moves.at(0)->characterMovementState->combinedMove) Moves().moves[0]->Mutate();
    ASSERT_TRUE(Moves().moves.at(1)->characterMovementState->combinedMove);
    Open(2);
    EXPECT_EQ(EventSystem::Selected(), &game::MoveUIManager::Instance()->Card(0, 1)->Owner()) << "the first that can";
    EXPECT_TRUE(Shown("SELECT"));
    const auto select = [](int card) { EventSystem::Select(&game::MoveUIManager::Instance()->Card(0, card)->Owner()); };
    for (int round = 0; round < 2; ++round) {
        select(1);
        EXPECT_TRUE(Shown("SELECT"));
        select(0);
        EXPECT_FALSE(Shown("SELECT"));
    }
}

// A bonus that nobody could take was offered, and many moves to look for it among.
TEST_F(Promotion, OffersNoSecondUpgradeWhenNoOtherMoveHasOne) {
    for (size_t i = 1; i < Moves().moves.size(); ++i)
        while (Moves().moves[i]->characterMovementState->combinedMove) Moves().moves[i]->Mutate();
    // Read before the upgrade, because afterwards move 0 is this better move and its own
    // combinedMove would be another one.
    const Ref<game::CharacterMovementState> better = Moves().moves[0]->characterMovementState->combinedMove;
    Open(2);
    Press(Shown("SELECT"));
    // No is not pressed here: with nothing left to upgrade, the screen has to close on its own.
    _game.Run(1);
    EXPECT_EQ(Moves().moves[0]->characterMovementState, better);
    EXPECT_FALSE(IsOpen());
    EXPECT_FLOAT_EQ(Time::Scale(), 1);
}

TEST_F(Promotion, OffersAnotherUpgradeToWhomeverPressesOn) {
    for (const float pause : {0.1f, 0.4f}) {
        SCOPED_TRACE(pause);
        Open(2);
        _game.Tap(Key::Space);
        _game.Run(0.4f);
        ASSERT_EQ(EventSystem::Selected(), Shown("SELECT"));
        // The first press takes the upgrade. The others come while the offer of another one
        // appears, and must neither accept nor refuse it, at the quick pace as well as at 0.4
        // seconds.
        for (float t = 0; t < 0.5f; t += pause) {
            _game.Tap(Key::Space);
            _game.Run(pause);
        }
        EXPECT_EQ(Screen().isOK, 1) << "he has one, and has refused no other";
        _game.Run(0.5f);
        ASSERT_TRUE(IsOpen());
        EXPECT_EQ(EventSystem::Selected(), Shown("No"));
        EventSystem::Select(nullptr);  // a click beside everything
        _game.Run(0.4f);
        _game.Tap(Key::D);
        ASSERT_TRUE(EventSystem::Selected());
        // Without a selection, the first step has to lead to one of the moves, so that he can go
        // on with keys alone.
        EXPECT_TRUE(EventSystem::Selected()->GetComponent<game::MoveUI>()) << "keys find back";
        Press(Shown("No"));
        _game.Run(1);
    }
}

// He takes the move at which his keys begin, and wants no other one.
TEST_F(Promotion, LetsOutWhoHasUpgradedAMoveWithKeysAlone) {
    Open(2);
    ASSERT_EQ(EventSystem::Selected(), &game::MoveUIManager::Instance()->Card(0, 0)->Owner());
    const Ref<game::CharacterMovementState> better = Moves().moves[0]->characterMovementState->combinedMove;
    // Half a second between the presses is enough for each of them to count, unlike the 0.15
    // seconds of the strikes below.
    for (int presses = 0; presses < 3; ++presses) {  // to SELECT, on it, on NO THANKS
        _game.Tap(Key::Space);
        _game.Run(0.5f);
    }
    _game.Run(1);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Moves().moves[0]->characterMovementState, better);
    game::Experience::Instance()->ReceivePromotion(true);
    for (int i = 0; i < 6; ++i) {
        _game.Tap(Key::Space);
        _game.Run(0.15f);
    }
    EXPECT_TRUE(IsOpen()) << "the next one comes while he still strikes";
}

// What was lent goes back at the next elevator: he stood there without any.
TEST_F(Promotion, LeavesHimAMoveOfHisOwn) {
    while (Moves().MovesCount() > 1) Moves().RemoveMoveAt(1);
    Moves().AddMoveAtIndex(Assets::Get<game::CharacterMovementState>("Axe"), 0, /*isTemporary*/ true);
    // The list is the lent move, then his own. Removing index 1 has to be refused, as only the
    // lent one would remain; index 0 may go. A single move is left, and it is his.
    for (const int index : {1, 0}) Screen().PurgeMove(index);
    ASSERT_EQ(Moves().MovesCount(), 1);
    EXPECT_FALSE(Moves().moves[0]->isTemporary);
}

TEST_F(Promotion, LetsOutWhoOnlyHasWhatWasLentToHim) {
    // Both lent moves are put in front, and everything from index 2 on is removed, so nothing of
    // his own is left.
    for (int i = 0; i < 2; ++i)
        Moves().AddMoveAtIndex(Assets::Get<game::CharacterMovementState>("Axe"), 0, /*isTemporary*/ true);
    while (Moves().MovesCount() > 2) Moves().RemoveMoveAt(2);
    game::Experience::Instance()->ReceivePromotion(true);
    _game.Run(1);
    ASSERT_TRUE(game::PauseMenuContoller::IsOpen());
    Screen().OpenSubScreen(game::UpgradeScreenStates::Purge, /*isOnePlayer*/ true);
    _game.Run(0.7f);
    EXPECT_TRUE(Shown("No")) << "he may remove neither";
}

// A worker who threw away his punch had eleven blows left, and stood before the next enemy for good.
TEST_F(Promotion, LeavesHimAMoveThatAlwaysStrikes) {
    while (Moves().MovesCount() > 1) Moves().RemoveMoveAt(1);
    for (const char* const name : {"Fart", "Coffee Cup"})
        Moves().AddMove(Assets::Get<game::CharacterMovementState>(name));
    Screen().OpenSubScreen(game::UpgradeScreenStates::Purge, /*isOnePlayer*/ true);
    _game.Run(0.7f);
    for (const int index : {0, 1}) {
        EventSystem::Select(&game::MoveUIManager::Instance()->Card(0, index)->Owner());
        _game.Run(0.1f);
        // Index 0 is his only move without limited blows, so it can't be chosen; the one at index
        // 1 runs out and may go.
        EXPECT_EQ(Shown("SELECT") != nullptr, index == 1);
    }
    // Index 0 is refused, index 1 goes, and index 0 is refused again although the list is shorter
    // now. Of three moves two remain, and the first has a maxAmmo of 0, which here means no limit.
    for (const int index : {0, 1, 0}) Screen().PurgeMove(index);
    ASSERT_EQ(Moves().MovesCount(), 2);
    EXPECT_EQ(Moves().moves[0]->maxAmmo, 0);
}

// Whatever he presses, and with a single move left too: the fight goes on.
//     PROMOTIONS=500 build/play/test_game_fight --gtest_filter=Promotion.Lets*Anything
TEST_F(Promotion, LetsOutWhoPressesAnything) {
    // Levels 0 to 13 unless PROMOTIONS asks for more. The moves won in one round are carried into
    // the next, so later levels meet longer lists.
    for (int level = 0; level < tests::Asked("PROMOTIONS", 14); ++level) {
        // At level 7, 27, 47 and so on he is left with a single move, which the screen has to cope
        // with as well.
        if (level % 20 == 7)
            while (Moves().MovesCount() > 1) Moves().RemoveMoveAt(0);
        Open(level);
        ASSERT_TRUE(IsOpen()) << "level " << level;
        for (int presses = 0; presses < 300 && IsOpen(); ++presses) {
            std::vector<SceneObject*> things;
            // SELECT stands here twice and is therefore hit twice as often, so that cards are
            // taken and not only looked at.
            for (const char* const name : {"SELECT", "SELECT", "No", "Reroll", "Habits", "Moves"})
                if (SceneObject* const button = Shown(name)) things.push_back(button);
            for (SceneObject* const card : Screen().upgradeCardsParent->Children())
                if (card->IsActiveInHierarchy()) things.push_back(card);
            for (int i = 0; game::MoveUI* const card = game::MoveUIManager::Instance()->Card(0, i); ++i)
                if (card->CanInteract()) things.push_back(&card->Owner());
            // The upper end of the range has to be excluded, as size() itself is no valid index.
            // When nothing can be pressed, the round only lets time pass.
            if (!things.empty()) Press(things[static_cast<size_t>(Random::Range(0, static_cast<int>(things.size())))]);
            _game.KeepHeroAlive();
            _game.Run(0.1f);
        }
        ASSERT_FALSE(IsOpen()) << "level " << level << ", state " << static_cast<int>(Screen().upgradeScreenStates);
        // Waits up to 16 seconds for the speed to return, and goes on as soon as it has.
        for (int i = 0; i < 160 && Time::Scale() < 0.9f; ++i) _game.Run(0.1f);  // a video may still hang there
        EXPECT_GT(Time::Scale(), 0.9f);
        EXPECT_GE(Moves().MovesCount(), 1);
    }
}

}  // namespace
