// What the screen says about the fight, for the eyes of a player.
#include <gtest/gtest.h>

#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/text_in_world.h"
#include "engine/window/screen.h"
#include "game/character/character_physics.h"
#include "game/combat/combo_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/hud/climb_sign.h"
#include "game/ui/hud/health_bar.h"
#include "game/ui/hud/hero_badge.h"
#include "tests/game/app/duel.h"
#include "tests/game/app/played.h"

using namespace engine;

// The counter stays unseen after the first hit and fades in with the second; 0.3 seconds is enough
// for the fade to be over, so the alpha can be compared exactly.
TEST(FightHud, OneHitIsNoCombo) {
    tests::Duel room;
    room.Run(0.5f);
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    const FadeGroup& shown = *combo.GetComponent<FadeGroup>();
    combo.IncreaseComboCount(1);
    room.Run(0.3f);
    EXPECT_EQ(shown.alpha, 0);
    combo.IncreaseComboCount(1);
    room.Run(0.3f);
    EXPECT_EQ(shown.alpha, 1);
}

TEST(FightHud, ShowsTheFaceOfTheChosenHero) {
    tests::Played game("BuildingScene");
    game::DataManager& profile = *game::DataManager::Instance();
    constexpr int goldenCloak = 1;
    profile.SetCurrentHero(goldenCloak);
    // The scene is loaded anew, because the hero was chosen after the first one had begun.
    Scenes::Load("BuildingScene");
    game.Run(0.1f);
    const auto* const badge = Scenes::Find<game::HeroBadge>();
    ASSERT_TRUE(badge);
    EXPECT_EQ(badge->GetComponent<ui::Image>()->GetPicture(), profile.listHeroData[goldenCloak].icon);
}

// A sign counts when its text is active and enabled, not because the object exists; null means
// that none is showing.
static const game::ClimbSign* SignThatTellsHowToClimb() {
    const std::vector<game::ClimbSign*> signs = Scenes::FindAll<game::ClimbSign>();
    const auto found = std::find_if(signs.begin(), signs.end(), [](const game::ClimbSign* sign) {
        return sign->GetComponent<TextInWorld>()->IsActiveAndEnabled();
    });
    return found == signs.end() ? nullptr : *found;
}

TEST(FightHud, TellsANewPlayerHowToClimb) {
    tests::Played game("BuildingScene");
    const auto isTold = [] { return SignThatTellsHowToClimb() != nullptr; };
    game.Run(4);
    EXPECT_TRUE(isTold());
    Screen::SetSize({1080, 2400});  // too narrow to show the ladder
    Screen::SetSafeArea({0, 0, 1080, 2400});
    game.Run(0.5f);
    EXPECT_FALSE(isTold()) << "before the fight is over";
    // The loop goes over a copy, so units may leave the manager's list while they are destroyed.
    // With the hero alone the fight is over.
    for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
        if (unit && unit != &game.Hero()) Destroy(&unit->Owner());
    game.Run(0.1f);
    EXPECT_TRUE(isTold());
    game::DataManager::Instance()->SetHighLestFloor(1);
    game.Run(0.1f);
    EXPECT_FALSE(isTold()) << "he has come up already";
}

TEST(FightHud, TellsHowToClimbUntilHeIsUp) {
    tests::Played game("BuildingScene");
    game.Run(4);
    for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
        if (unit && unit != &game.Hero()) Destroy(&unit->Owner());
    ASSERT_TRUE(SignThatTellsHowToClimb());
    const float ladder = SignThatTellsHowToClimb()->Owner().Parent()->Position().x;
    // Puts the hero at the ladder, gives him 0.4 seconds to come to rest, and holds W for the
    // given time. He must still be climbing when the key is let go.
    const auto takeLadderFor = [&](float seconds) {
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({ladder, 0.85f, 0});
        game.Run(0.4f);
        game.Hold(Key::W, true);
        game.Run(seconds);
        EXPECT_TRUE(game.Hero().Movement()->IsClimbingLadder());
        game.Hold(Key::W, false);
    };
    // A quarter of a second on the ladder and a jump away does not count as having learnt it; 0.9
    // seconds does. To take the sign away at the first touch would break this.
    takeLadderFor(0.25f);
    game.Hold(Key::D, true);
    game.Run(1);
    game.Hold(Key::D, false);
    EXPECT_TRUE(SignThatTellsHowToClimb()) << "he has only brushed it as he jumped";
    takeLadderFor(0.9f);
    EXPECT_FALSE(SignThatTellsHowToClimb());
}

TEST(FightHud, NamesTheKeysOfWhatThePlayerHolds) {
    tests::Played game("BuildingScene");
    game.Run(0.1f);
    const Label& jump =
        *Scenes::Find<game::HealthBar>()->Owner().FindChild("Move Keys/Up/Letter")->GetComponent<Label>();
    EXPECT_EQ(jump.Text(), "W");
    // The letter must change in the running scene, both when the controller comes and when it
    // goes; each time 0.1 seconds pass for the label to catch up.
    Input::PlugController(0);
    game.Run(0.1f);
    EXPECT_EQ(jump.Text(), "A");
    Input::UnplugController(0);
    game.Run(0.1f);
    EXPECT_EQ(jump.Text(), "W");
}
