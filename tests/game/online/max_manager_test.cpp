/*
 * Plays adverts against a fake service and checks who gets paid, how long the player is left
 * alone, what is reported and when the banner shows. Open starts a game with Agency installed; a
 * test can then choose how the next advert ends, ask MaxManager or AppOpenManager for one, and
 * read the outcome from Agency or the callbacks. Agency answers inside the call, so results can be
 * read at once, while waits are passed by moving the game's time on.
 */
#include "game/online/max_manager.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/services/adverts.h"
#include "engine/services/analytics.h"
#include "engine/services/attribution.h"
#include "engine/services/consent.h"
#include "game/online/ads_toast.h"
#include "game/online/app_open_manager.h"
#include "game/online/modal_banner_guard.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

struct Agency final : engine::Adverts {
    bool IsReady(engine::Advert kind) override { return ready[kind]; }
    void Load(engine::Advert kind, std::function<void(bool)> answer) override {
        ++loads[kind];
        ready[kind] = hasSome;
        answer(hasSome);
    }
    // Acts out one showing according to end. Opened is raised before either callback, but not for
    // NeverSeen. Watched calls done, LeftEarly calls failed(true), NeverSeen calls failed(false),
    // and StaysOpen calls neither. The advert is used up in each case and has to be loaded again.
    void Show(engine::Advert kind, const std::string& where, std::function<void()> done,
              std::function<void(bool)> failed) override {
        ready[kind] = false;
        shown.push_back(where);
        if (end != NeverSeen) Opened().Raise(kind, where);
        if (end != StaysOpen) end == Watched ? done() : failed(/*wasShown*/ end == LeftEarly);
    }
    void LoadBanner(std::function<void(std::optional<float>)> answer) override { answer(50.0f); }
    void ShowBanner(bool show) override { hasBanner = show; }
    void SetConsent(bool isGiven) override { mayKnow = isGiven; }

    enum { Watched, LeftEarly, NeverSeen, StaysOpen } end = Watched;
    bool hasSome = true, hasBanner = false, mayKnow = true;
    std::map<engine::Advert, bool> ready;
    std::map<engine::Advert, int> loads;
    std::vector<std::string> shown;
};

class Advertising : public testing::Test {
protected:
    // Who comes back for the third time: nothing is kept from him.
    void Open() {
        // The service goes in through the callback handed to the game. Open may be called again in
        // the same test: emplace ends the old game before it builds the new one.
        game.emplace("MenuSceneQuillmoor", engine::Options{.headless = true}, 5,
                     [] { engine::Adverts::Use(std::make_unique<Agency>()); });
        GamePrefs::SetInt(SavedKeys::sessionCount, 3);
        game->Run(1);
    }
    static Agency& Service() { return static_cast<Agency&>(engine::Adverts::Get()); }
    std::string AskForReward() {
        std::string told;
        // Both answers are added to the text instead of replacing it, so a reward that was both
        // paid and refused would show as well. An advert that stays open leaves the text empty.
        MaxManager::Instance()->ShowRewardedVideo([&] { told += "paid"; }, [&] { told += "not paid"; }, "Work");
        return told;
    }
    static bool AskForInterstitial() { return MaxManager::Instance()->ShowInterstitial({}, "menu"); }

    std::optional<tests::Played> game;
};

}  // namespace

TEST_F(Advertising, OnlyAWatchedVideoPaysAndOnlyASeenOneGivesTheOthersARest) {
    struct Case {
        decltype(Agency::end) end;
        std::string told;
        bool hasNotice, isInterstitialShown;
    };
    // An advert that never appeared brings a notice and starts no rest. One left early pays
    // nothing but was seen, so it holds back the interstitial just as a watched one does. In the
    // first case ShowInterstitial returns true although its own advert fails too: the answer does
    // not depend on the advert being seen.
    for (const Case& c :
         {Case{Agency::NeverSeen, "not paid", true, true}, Case{Agency::LeftEarly, "not paid", false, false},
          Case{Agency::Watched, "paid", false, false}}) {
        SCOPED_TRACE(c.end);
        Open();
        Service().end = c.end;
        EXPECT_EQ(AskForReward(), c.told);
        game->Run(0.3f);
        EXPECT_EQ(AdsToast::IsShown(), c.hasNotice);
        EXPECT_EQ(AskForInterstitial(), c.isInterstitialShown);
        game.reset();
    }
}

TEST_F(Advertising, LeavesThePlayerAloneForAWhile) {
    Open();
    EXPECT_TRUE(AskForInterstitial());
    game->Frame(59);
    EXPECT_FALSE(AskForInterstitial());
    game->Frame(2);
    EXPECT_TRUE(AskForInterstitial());
    // More than a minute passes first, so that the rest after the last interstitial is over. The
    // refusal 29 seconds after the video can then only come from the video's own, shorter rest.
    game->Frame(61);
    EXPECT_EQ(AskForReward(), "paid");
    game->Frame(29);
    EXPECT_FALSE(AskForInterstitial());
    game->Frame(2);
    EXPECT_TRUE(AskForInterstitial());

    Open();
    GamePrefs::SetInt(SavedKeys::sessionCount, 1);
    EXPECT_FALSE(AskForInterstitial()) << "not in his first three minutes";
    game->Frame(180);
    EXPECT_TRUE(AskForInterstitial());
}

TEST_F(Advertising, TellsOfEachAsSoonAsItOpens) {
    struct Heard final : engine::Analytics {
        explicit Heard(std::string& t) : told(t) {}
        void Start(std::function<void(bool)> answer) override { answer(true); }
        void Send(const std::string& event, const std::vector<Parameter>& parameters) override {
            if (event == "ad_shown")
                for (const Parameter& one : parameters)
                    if (const auto* const text = std::get_if<std::string>(&one.second)) told += *text + " ";
        }
        std::string& told;
    };
    struct Sellers final : engine::Attribution {
        explicit Sellers(std::string& t) : told(t) {}
        void Send(const std::string& event, const std::map<std::string, std::string>& values) override {
            told += event + " " + values.at("af_quantity") + " ";
        }
        std::string& told;
    };
    Open();
    std::string told;
    engine::Analytics::Use(std::make_unique<Heard>(told));
    engine::Attribution::Use(std::make_unique<Sellers>(told));
    const auto ask = [&](decltype(Agency::end) end, auto&& question) {
        Service().end = end;
        question();
        return std::exchange(told, "");
    };
    // This advert never closes, so both reports must come from its opening and not from its end.
    EXPECT_EQ(ask(Agency::StaysOpen, AskForInterstitial), "inter menu af_inters_show 1 ");
    EXPECT_EQ(ask(Agency::NeverSeen, [&] { AskForReward(); }), "");
    // A video left early was seen, so analytics hears of it, but attribution is told only of one
    // watched to the end.
    EXPECT_EQ(ask(Agency::LeftEarly, [&] { AskForReward(); }), "rewarded Work ");
    EXPECT_EQ(ask(Agency::Watched, [&] { AskForReward(); }), "rewarded Work af_rewarded_displayed 1 ");
    AppOpenManager::Instance()->ShowAdIfAvailable("AppOpen_StartGame");
    EXPECT_EQ(told, "app_open AppOpen_StartGame ");
}

TEST_F(Advertising, WhatDidNotComeIsAskedForEverMoreSeldom) {
    Open();
    Service().hasSome = false;
    // Open has loaded adverts while there were some; these have to go before the shortage can be
    // felt.
    Service().ready.clear();
    Service().loads.clear();
    EXPECT_FALSE(AskForInterstitial());  // asks for one: now, and after 2, 4, 8 and 16 seconds
    // The waits add up, so the requests fall at 0, 2, 6, 14 and 30 seconds: five within 31.
    // Doubled again, the wait is 32 and the next request falls at 62, before 31 + 33 = 64.
    game->Run(31);
    EXPECT_EQ(Service().loads[engine::Advert::Interstitial], 5);
    Service().hasSome = true;
    game->Run(33);
    EXPECT_TRUE(AskForInterstitial());
}

TEST_F(Advertising, TheBannerMakesWayForWindows) {
    Open();
    EXPECT_TRUE(Service().hasBanner);
    EXPECT_TRUE(AdsToast::IsBannerShown());
    // Two windows open and one closes, so one is left. Even a direct ShowBanner must not bring the
    // banner back before the last Pop.
    ModalBannerGuard::Push();
    ModalBannerGuard::Push();
    ModalBannerGuard::Pop();
    MaxManager::Instance()->ShowBanner();
    EXPECT_FALSE(Service().hasBanner);
    ModalBannerGuard::Pop();
    EXPECT_TRUE(Service().hasBanner);
}

TEST_F(Advertising, OneGreetsWhoOpensTheGame) {
    Open();
    Service().shown.clear();
    AppOpenManager::Instance()->ShowAdIfAvailable("AppOpen_StartGame");
    EXPECT_EQ(Service().shown, std::vector<std::string>{"AppOpen_StartGame"});
    EXPECT_TRUE(Service().hasBanner) << "it comes back";
    GamePrefs::SetInt(SavedKeys::sessionCount, 1);
    AppOpenManager::Instance()->ShowAdIfAvailable("AppOpen_StartGame");
    EXPECT_EQ(Service().shown.size(), 1u) << "not in the first session";
}

TEST_F(Advertising, WhoChangesHisMindIsHeardAtOnce) {
    struct Form final : engine::Consent {
        void Request(std::function<void(bool)> answer) override { answer(!hasChanged); }
        bool HasPrivacyOptions() override { return true; }
        void ShowPrivacyOptions(std::function<void()> closed) override {
            // The new choice is kept before closed is called, because this form gives it away only
            // through Request, which must refuse by the time it is asked again.
            hasChanged = true;
            closed();
        }
        bool hasChanged = false;
    };
    Open();
    engine::Consent::Use(std::make_unique<Form>());
    bool isDone = false;
    MaxManager::Instance()->ShowPrivacyOptionsForm([&] { isDone = true; });
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(Service().mayKnow);
    EXPECT_FALSE(MaxManager::Instance()->CanRequestAds());
}
