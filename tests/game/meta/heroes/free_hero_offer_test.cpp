/*
 * Checks the heroes who offer themselves some days after the install and are unlocked by watching
 * videos. Come() sets the age of the install and opens the menu, HasPending() and ShowPending() go
 * through the offers, and WatchAd() then counts videos for a hero. The counts outlast the menu in
 * which they were made.
 */
#include "game/meta/heroes/free_hero_offer.h"

#include "tests/game/meta/daily.h"

using namespace game;

namespace {

class FreeHero : public tests::Daily {
protected:
    FreeHeroOffer& Come(int daysSinceInstall) {
        Open();
        GamePrefs::SetString(SavedKeys::installDate,
                             DataManager::DateText(GameClock::Today() - std::chrono::days(daysSinceInstall)));
        return tests::Add<FreeHeroOffer>("offers");
    }
    // Lists the heroes in the order in which they are offered. The one whose turn it is is the
    // first neither unlocked nor open to videos; ShowPending() opens him to them. "45" is hero 4,
    // then hero 5.
    static std::string Pending(FreeHeroOffer& offers) {  // one after the other
        std::string heroes;
        for (; offers.HasPending(); offers.ShowPending())
            for (const FreeHeroOffer::Offer& each : offers.offers)
                if (!offers.CanUnlockByAds(each.heroIndex) && !FreeHeroOffer::IsUnlocked(each.heroIndex)) {
                    heroes += std::to_string(each.heroIndex);
                    break;
                }
        return heroes;
    }
};

TEST_F(FreeHero, OffersHimselfOnceFromHisDayOn) {
    EXPECT_FALSE(Come(0).HasPending());
    EXPECT_EQ(Pending(Come(1)), "6");
    EXPECT_FALSE(Come(1).HasPending());
    EXPECT_EQ(Pending(Come(3)), "45");
    Profile().SetCurrentHero(0);
    GamePrefs::SetString(SavedKeys::installDate, "some day");
    EXPECT_FALSE(FreeHeroOffer::Instance()->HasPending());
}

TEST_F(FreeHero, VideosCountAcrossStarts) {
    FreeHeroOffer* offers = &Come(1);
    offers->ShowPending();
    int changes = 0;
    const auto count = [&changes] { ++changes; };
    offers->WatchAd(6, count);
    offers->WatchAd(6, count);  // one at a time
    ASSERT_EQ(Asked().size(), 1u);
    Asked()[0].failed();
    offers->WatchAd(6, count);
    Asked().at(1).done();
    EXPECT_EQ(offers->UnlockText(6), "UNLOCK 1/2");
    offers = &Come(2);
    offers->WatchAd(6, count);
    Asked().at(0).done();
    // The two finished videos told the caller; the failed one and the request made while another
    // ran did not.
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(FreeHeroOffer::IsUnlocked(6));
    EXPECT_EQ(Profile().CurrentHero(), 6);
    offers->WatchAd(6, count);
    EXPECT_EQ(Asked().size(), 1u) << "he is there";
}

TEST_F(FreeHero, AVideoCountsAlsoWhenTheMenuIsGone) {
    FreeHeroOffer& offers = Come(1);
    offers.ShowPending();
    offers.WatchAd(6, [] { FAIL() << "nobody is left to be told"; });
    Destroy(&offers.Owner());
    World().Frame();
    Asked().at(0).done();
    EXPECT_EQ(FreeHeroOffer::AdsWatched(6), 1);
}

}  // namespace
