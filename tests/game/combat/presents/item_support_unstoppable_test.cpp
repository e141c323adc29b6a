// Half a minute without fear: how the item is found, used and paid for.
#include "game/combat/presents/item_support_unstoppable.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/combat/combo_manager.h"
#include "game/combat/presents/item_support_gift.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/online/max_manager.h"
#include "game/progression/experience.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// A run that begins on this level, three floors each.
struct Career : tests::Played {
    // The lambda goes to the base constructor and writes the saved keys there; the body only lets
    // a second pass afterwards. It captures level and chapter by value, and only the slot of the
    // chosen chapter gets a level.
    explicit Career(int level, int chapter = 0)
        : Played("BuildingScene", {.headless = true}, 5, [=] {
              game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);  // a profile that has been played with
              game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
              game::GamePrefs::SetInt(game::SavedKeys::roll, 1);  // he keeps his moves
              game::GamePrefs::SetInt(game::SavedKeys::currentChap, chapter);
              game::GamePrefs::SetInt(game::SavedKeys::currentLevel[chapter], level);
          }) {
        Run(1);
    }
    // Dereferenced at once, so it may be called only where the scene holds the item; Gift returns
    // a pointer, because its absence is one of the answers that are tested.
    static game::ItemSupportUnstoppable& Item() { return *Scenes::Find<game::ItemSupportUnstoppable>(); }
    static game::ItemSupportGift* Gift() { return Scenes::Find<game::ItemSupportGift>(); }
    static game::DataManager& Profile() { return *game::DataManager::Instance(); }
    // Judged by the opacity of the fade group: an item that is in the scene but faded out to 0
    // counts as hidden.
    static bool IsShown() { return Item().GetComponent<FadeGroup>()->alpha > 0; }
};

}  // namespace

TEST(Unstoppable, IsFoundInAGiftOnItsFloor) {
    for (const auto& [chapter, level, isThere] : {std::tuple{0, 3, false}, {0, 5, true}, {1, 0, true}}) {
        SCOPED_TRACE(std::to_string(chapter) + ", level " + std::to_string(level));
        Career run(level, chapter);
        run.Run(1);
        EXPECT_FALSE(run.IsShown());
        // He moves by himself while the run begins, so the gift may be gone before the test looks.
        // A count above zero then proves that it was there.
        const bool hasWalkedIntoIt = run.Profile().ItemUnstoppableCount() > 0;  // on his way out of the elevator
        ASSERT_EQ(run.Gift() || hasWalkedIntoIt, isThere);
        if (!isThere) continue;
        if (!hasWalkedIntoIt) {
            const Vec3 place = run.Gift()->Owner().Position();
            // The factor of 0 drops the depth: a gift at (x, y, z) sends him to (x, y, 0), the
            // plane he walks in.
            run.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(place * Vec3(1, 1, 0));
            run.Run(0.3f);
        }
        EXPECT_FALSE(run.Gift());
        EXPECT_EQ(run.Profile().ItemUnstoppableCount(), 1);
        EXPECT_EQ(Time::Scale(), 0) << "while he reads";
        // Time stays at scale 0 until this call, so the second that follows would otherwise show
        // nothing but a frozen game.
        run.Item().OnClickPopupOk();
        run.Run(1);
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_TRUE(run.IsShown());
        EXPECT_FALSE(run.Gift()) << "once in a career";
    }
}

// Its window lay over the cards, and keys chose among those behind it.
TEST(Unstoppable, WaitsUntilHeHasChosenACard) {
    Career run(/*level*/ 0, /*chapter*/ 1);
    // Kept as a Ref because the gift may be collected and gone before it is used again below; the
    // later check depends on that.
    const Ref<game::ItemSupportGift> gift = run.Gift();
    ASSERT_TRUE(gift);
    // The promotion has to come first: the gift is then collected while the cards are open, and
    // its OK must not appear yet.
    game::Experience::Instance()->ReceivePromotion(true);
    gift->Collect(*run.Hero().Movement());
    EXPECT_FALSE(run.Shown("OK"));
    run.Run(1);
    // Declining closes the cards, and the second after it gives the game time to go on before the
    // gift is tried again.
    EventSystem::Click(*run.Shown("No"));
    run.Run(1);
    if (gift) gift->Collect(*run.Hero().Movement());  // he may have walked into it
    EXPECT_TRUE(run.Shown("OK"));
}

// Of two players one went from his cards to its OK, and lost his cursor with it: time stood still for good.
TEST(Unstoppable, IsExplainedBeforeAPromotionBesideItBegins) {
    Career run(/*level*/ 0, /*chapter*/ 1);
    ASSERT_TRUE(run.Gift());
    const SceneObject& gift = run.Gift()->Owner();
    // Placed exactly where the gift lies, so that a single teleport brings the hero to both at
    // once.
    Assets::Get<Template>("Promotion Present").Copy({.parent = nullptr, .position = gift.Position()});
    run.Run(0.4f);
    run.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(gift.Position() * Vec3(1, 1, 0));
    run.Run(1);
    ASSERT_TRUE(run.Shown("OK"));
    // The order is the point here: the explanation is on the screen while the menu is still
    // closed, and only its OK lets the menu open.
    EXPECT_FALSE(game::PauseMenuContoller::IsOpen());
    run.Item().OnClickPopupOk();
    run.Run(1);
    EXPECT_TRUE(game::PauseMenuContoller::IsOpen());
}

TEST(Unstoppable, HarmsNobodyButTheOthers) {
    Career run(0);
    run.Profile().SetItemUnstoppableUnlocked(1);
    // Two are held so that a second click could be paid for: the count must go from 2 to 1 and not
    // to 0.
    run.Profile().SetItemUnstoppableCount(2);
    run.Run(0.1f);
    game::Health& health = *run.Hero().Health();
    run.Item().OnClickItem();
    run.Item().OnClickItem();  // it works already
    EXPECT_EQ(run.Profile().ItemUnstoppableCount(), 1);
    run.Run(1.8f);
    const float before = health.CurrentHealth();
    // A blow of 3 that nobody deals. Health is compared for equality afterwards, so even a small
    // loss would fail.
    game::Damage blow(nullptr, 3, game::DamageType::Melee);
    health.TakeDamage(blow);
    EXPECT_EQ(health.CurrentHealth(), before);
    EXPECT_EQ(game::ComboManager::Instance()->Counter(0)->GetDamageMultiplier(), 2);
    EXPECT_GT(run.Hero().Movement()->Head()->Owner().LocalScale().x, 1.1f);
    // With the 1.8 seconds above this makes 30.8, just past the half minute, so everything the
    // item changed must be back to normal.
    run.Run(29);
    EXPECT_FALSE(run.Item().IsActive());
    EXPECT_FALSE(health.IsUnstoppable());
    EXPECT_EQ(game::ComboManager::Instance()->Counter(0)->GetDamageMultiplier(), 1);
}

TEST(Unstoppable, WhoHoldsNoneWatchesAVideo) {
    Career run(0);
    run.Profile().SetItemUnstoppableUnlocked(1);
    run.Run(0.1f);
    run.Item().OnClickItem();
    // Ends with the frame in which the item begins to work. The limit of 1000 frames turns a video
    // that never pays out into a failed expectation instead of an endless loop.
    for (int i = 0; i < 1000 && !run.Item().IsActive(); ++i) run.Frame();
    EXPECT_TRUE(run.Item().IsActive());
    // The video pays for the use directly: the count does not stay at 1 afterwards.
    EXPECT_EQ(run.Profile().ItemUnstoppableCount(), 0);
}

TEST(Unstoppable, HasAKey) {
    Career run(0);
    run.Profile().SetItemUnstoppableUnlocked(1);
    run.Profile().SetItemUnstoppableCount(1);
    run.Run(0.1f);
    run.Tap(Key::F);
    EXPECT_TRUE(run.Item().IsActive());
    EXPECT_EQ(run.Profile().ItemUnstoppableCount(), 0);
    // Long enough for the first use to run out; otherwise the later checks of IsActive would be
    // met by the old effect.
    run.Run(31);
    // None is left now, so a short tap could only lead to a video, and that must not begin.
    run.Tap(Key::F);
    run.Run(0.7f);
    EXPECT_EQ(Time::Scale(), 1) << "a slip of the finger has begun a video";
    Input::PlugController(0);
    // Pressed and never released, so the button counts as held through the whole loop, unlike the
    // tap before it.
    Input::FeedController(0, ControllerButton::RightShoulder, true);
    for (int i = 0; i < 1000 && !run.Item().IsActive(); ++i) run.Frame();
    EXPECT_TRUE(run.Item().IsActive()) << "who keeps it down has seen the video";
}

TEST(Unstoppable, StaysAwayFromCommonRuns) {
    Career run(0);
    run.Profile().SetItemUnstoppableUnlocked(1);
    run.Run(0.1f);
    // Unlocked is enough to be shown, though he holds none; the shared mode set next must hide it
    // within a tenth of a second.
    EXPECT_TRUE(run.IsShown());
    game::P2PMode::Active = true;
    run.Run(0.1f);
    EXPECT_FALSE(run.IsShown());
}
