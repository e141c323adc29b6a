// Who says what, when, and for how long.
#include <gtest/gtest.h>

#include "engine/window/screen.h"
#include "game/progression/experience.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/speech/chat_bubble.h"
#include "game/ui/speech/delayed_talking.h"
#include "game/ui/speech/floor_checkpoint_hint.h"
#include "game/ui/speech/speech_bubble.h"
#include "game/ui/speech/talking_head.h"
#include "game/ui/speech/thumb_tips.h"
#include "tests/game/app/duel.h"

using namespace engine;

TEST(Speech, ABubbleStaysAsLongAsTheMouthMoves) {
    tests::Duel room;
    room.Meet("Office Worker", 1, 3);
    // The same holds for an enemy and for the hero.
    for (const game::Unit* const speaker : {&room.Enemy(), &room.Hero()}) {
        SCOPED_TRACE(speaker->Owner().GetName());
        auto* const head = speaker->GetComponentInChildren<game::TalkingHead>();
        ASSERT_TRUE(head);
        // Ä takes two bytes in UTF-8, so the text has 21 bytes but 20 letters. The bubble has to
        // last longer than 1.3 and be gone by 1.5.
        head->Talk(std::string("Ä letter counts once"));  // twenty of them
        const auto bubbles = speaker->GetComponentsInChildren<game::SpeechBubble>();
        ASSERT_EQ(bubbles.size(), 1u);
        EXPECT_EQ(bubbles[0]->text->Text(), "Ä letter counts once");
        room.Run(1.3f);
        EXPECT_TRUE(head->IsTalking() && bubbles[0]->Owner().IsActive());
        room.Run(0.2f);
        EXPECT_FALSE(head->IsTalking() || bubbles[0]->Owner().IsActive());
    }
}

TEST(Speech, SomebodySpeaksOnceTheHeroIsThere) {
    tests::Duel room;
    room.Meet("Office Worker", 1, 3);
    const auto* const head = room.Enemy().GetComponentInChildren<game::TalkingHead>();
    auto& line = room.Enemy().Owner().AddComponent<game::DelayedTalking>();
    line.message = "Hello";
    int frames = 0;
    // Thirty frames of 0.1 make a delay of about 3. The limit of 60 ends the loop if nobody ever
    // speaks.
    for (; frames < 60 && !head->IsTalking(); ++frames) room.Frame(0.1f);
    EXPECT_NEAR(frames, 30, 2);  // a stuttering start swallows no line
}

TEST(Speech, TipsGoOnWhereTheyEnded) {
    tests::Played game("Practice");
    game.Frame();
    // The template exists only for this test and gives each copy the same three tips.
    const AddedAssets assets(R"({ "type": "Template", "name": "Thumb", "components": {
        "Label": {}, "ThumbTips": { "TMProText": ".", "_tips": ["a", "b", "c"] } } })",
                             "Thumb.json");
    std::string shown;
    // Every round makes a new copy, so the place in the list has to outlive the single object:
    // five copies show a, b, c and then a, b again.
    for (int i = 0; i < 5; ++i) {
        const SceneObject& thumb = Assets::Get<Template>("Thumb").Copy();
        game.Frame();
        shown += thumb.GetComponent<Label>()->Text();
    }
    EXPECT_EQ(shown, "abcab");

    // The sixth copy continues with c, and switching it off and on moves to the next tip, which is
    // a again.
    SceneObject& kept = Assets::Get<Template>("Thumb").Copy();  // the loading screen stays, and is shown again
    EXPECT_EQ(kept.GetComponent<Label>()->Text(), "c");
    kept.SetActive(false);
    kept.SetActive(true);
    EXPECT_EQ(kept.GetComponent<Label>()->Text(), "a");
}

TEST(Speech, HintsAreForTheTopFloorsOfLevels) {
    // These floors leave 2 when divided by 3, as 104 = 3 * 34 + 2 does.
    for (const int floor : {2, 5, 104}) EXPECT_TRUE(game::FloorCheckpointHint::IsCheckpointFloor(floor)) << floor;
    // 107 would fit the same pattern but lies beyond the last hint, and -1, three below 2, lies
    // before the first.
    for (const int floor : {-1, 1, 3, 4, 105, 107})
        EXPECT_FALSE(game::FloorCheckpointHint::IsCheckpointFloor(floor)) << floor;
}

static bool IsTold() {
    return Scenes::Find<game::ChatBubble>()->Mode() == game::ChatBubble::BubbleMode::Player;
}

// He climbs to the top of the level past somebody.
static void LeaveBelow(tests::Played& game, const char* left, int storey) {
    game.Run(2);
    for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
        if (unit != &game.Hero()) Destroy(&unit->Owner());
    // Storeys are 4 apart, so storey 1 begins at height 4, and the hero's new height of 9 is on
    // storey 2.
    if (*left) Assets::Get<Template>(left).Copy(Placement{.position = {0, 4 * static_cast<float>(storey), 0}});
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({3, 9, 0});
    // Enemies up there may appear late, so they are removed again after each of 30 frames;
    // otherwise it would not be clear whom he hears about.
    for (int i = 0; i < 30; ++i) {  // whoever works up there comes first
        game.Frame();
        for (game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&game.Hero(), false))
            Destroy(&enemy->Owner());
    }
    game.Run(0.1f);
}

// The elevator waits for them.
TEST(Speech, AtTheTopOfALevelTheHeroHearsOfWhomHeLeftBelow) {
    const struct {
        const char* left;
        int storey;
        bool isTold;
    } cases[] = {{"", 0, false}, {"BasicEnemy", 0, true}, {"Bystander", 0, true}, {"Bystander", 1, true}};
    // Each case plays its own game, so no bubble from the case before can count.
    for (const auto& [left, storey, isTold] : cases) {
        SCOPED_TRACE(std::string(left) + " on " + std::to_string(storey));
        tests::Played game("BuildingScene");
        LeaveBelow(game, left, storey);
        EXPECT_EQ(IsTold(), isTold);
    }
}

TEST(Speech, WhoIsPromotedMeanwhileHearsOfThemAfterwards) {
    tests::Played game("BuildingScene");
    LeaveBelow(game, "BasicEnemy", 0);
    game::Experience::Instance()->ReceivePromotion(false);
    // Long enough for the message to have come if the cards did not hold it back.
    game.Run(4);
    EXPECT_FALSE(IsTold()) << "his cards lie over it";
    game.LeadKeysTo(*game.Shown("No"));
    game.Tap(Key::Return);
    game.Run(1);
    EXPECT_TRUE(IsTold());
}

// They stand beside him, but he takes them for friends.
TEST(Speech, AtTheTopOfALevelTheHeroHearsOfHisHelpers) {
    // Without a helper the same course must stay silent, which shows that the message is about him
    // and not about the floor.
    for (const bool isHelped : {false, true}) {
        SCOPED_TRACE(isHelped);
        tests::Played game("BuildingScene");
        game.Run(2);
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({3, 9, 0});
        game.Run(0.1f);
        if (isHelped) Assets::Get<Template>("Bystander").Copy(Placement{.position = {-3, 8, 0}});
        const game::FloorHolder& top = *game::LevelGenerator::Instance()->GetFloor(2);
        // Removes only units of the enemy faction, so a helper stays. The hero is kept alive
        // because this goes on for a long time.
        const auto strikeEnemies = [&] {
            game.KeepHeroAlive();
            for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
                if (unit->Faction() == game::FactionType::Enemy) Destroy(&unit->Owner());
            game.Run(0.1f);
        };
        // Waits until the floor has sent all its late enemies, at most 600 rounds of 0.1, since
        // the message may depend on them.
        for (int i = 0; i < 600 && !top.HaveAllDelayedEnemiesSpawned(); ++i) strikeEnemies();
        bool isTold = false;
        for (int i = 0; i < 60; ++i) {
            strikeEnemies();
            // The bubble may come and go within these 60 rounds, so having seen it once is enough.
            isTold |= Scenes::Find<game::ChatBubble>()->Mode() == game::ChatBubble::BubbleMode::Player;
        }
        EXPECT_EQ(isTold, isHelped);
    }
}

TEST(Speech, AHintIsTypedAndGoes) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const auto isShown = [] {
        return Scenes::Find<game::ChatBubble>()->Mode() == game::ChatBubble::BubbleMode::Player;
    };
    for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
        if (unit != &game.Hero()) Destroy(&unit->Owner());
    game::FloorCheckpointHint& hint = *Scenes::Find<game::FloorCheckpointHint>();
    hint.ShowHint("First");
    game.Run(2);
    // The second hint replaces the first and has to be typed while game time stands still: about
    // 20 of its 40 letters after 0.5.
    Time::SetScale(0);
    hint.ShowHint(std::string(40, 'x'));
    game.Run(0.5f);
    const Label& text = *game.Hero().GetComponentInChildren<ui::Canvas>()->GetComponentInChildren<Label>();
    EXPECT_EQ(text.Text(), std::string(40, 'x'));
    EXPECT_NEAR(text.VisibleLetters(), 20, 2);
    game.Run(2);
    EXPECT_TRUE(isShown());
    Time::SetScale(1);
    // The enemy is put at the hero's feet, on the same floor, which must end the hint early.
    Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {0, game.Hero().Position().y - 0.8f, 0}});
    game.Run(0.1f);
    EXPECT_FALSE(isShown()) << "nobody reads in a fight";
}

// He takes the card with him that was above him.
TEST(Speech, AHintIsReadAlsoAfterOneOfTwoPlayersHasDied) {
    tests::Played game("Practice");
    game.Frame();
    game::Unit& second = *Assets::Get<Template>("Hero").Copy().GetComponent<game::Unit>();
    const Ref<game::ChatBubble> bubble =
        game::ChatBubble::Create("Hint", Assets::Find<game::HowToPlayAssets>("HowToPlayAssets"));
    bubble->ShowAbovePlayer([&] { return second.Movement(); });
    game.Frame();
    bubble->Hide();
    Destroy(&second.Owner());
    game.Frame();
    // The bubble outlives the player it was shown above, and must have a card again for the one
    // who is left.
    bubble->ShowAbovePlayer([&] { return game.Hero().Movement(); });
    EXPECT_TRUE(game.Hero().Owner().FindBelow("ChatBubbleCard"));
}

TEST(Speech, ACardPointsAtAPartOfTheInterface) {
    tests::Played game("Practice");
    game.Frame();
    SceneObject& sheet = SceneObject::Create("Sheet");
    sheet.AddComponent<ui::Canvas>().Fit();
    RectTransform& target = RectTransform::Of(SceneObject::Create("Target", &sheet));
    const Ref<game::ChatBubble> bubble =
        game::ChatBubble::Create("Hint", Assets::Find<game::HowToPlayAssets>("HowToPlayAssets"));
    const SceneObject& card = *bubble->Owner().FindBelow("ChatBubbleCard");
    // Puts the target at a pixel, shows the card above it and returns where the card stands one
    // frame later.
    const auto place = [&](Vec2 pixel) {
        target.Owner().SetPosition(Vec3(pixel, 0));
        bubble->ShowAboveRect(&target);
        game.Frame();
        return Vec2(card.Position());
    };
    EXPECT_FALSE(card.IsActive());
    // The card is 640 pixels wide here, and its tip stands 40 above the target.
    const auto isNear = [](Vec2 a, Vec2 b) { return Length(a - b) < 0.1f; };
    // In the middle nothing holds the card back, so it is only raised by 40.
    EXPECT_TRUE(isNear(place({640, 100}), {640, 140}));
    // Half the card is 320 wide, so on a screen of 1280 its centre can go no further right than
    // 960, and no further left than 320.
    EXPECT_TRUE(isNear(place({1270, 100}), {960, 140}));
    EXPECT_TRUE(isNear(place({5, 300}), {320, 340}));
    engine::Screen::SetSafeArea({100, 0, 1180, 720});
    // The safe area begins at 100, which moves the leftmost centre to 100 + 320 = 420.
    EXPECT_TRUE(isNear(place({5, 300}), {420, 340})) << "beside a notch";
    engine::Screen::SetSafeArea({400, 0, 500, 720});
    // Only 500 pixels are left for a card of 640, so it is centred in them: 400 + 250 = 650.
    EXPECT_TRUE(isNear(place({5, 300}), {650, 340})) << "as much of it as there is room for, on both sides";
    EXPECT_TRUE(card.IsActiveInHierarchy());
    bubble->Hide();
    EXPECT_FALSE(card.IsActive());
}
