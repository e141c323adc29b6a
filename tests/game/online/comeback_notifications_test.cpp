/*
 * Checks the row of reminders that is scheduled when the game is paused, and that coming back
 * removes them. A fake notification service writes into a map owned by the test, and the test
 * drives the component through its pause callback alone.
 */
#include "game/online/comeback_notifications.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/services/notifications.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

struct Phone final : Notifications {
    // The map outlives this object because the test declares it before the game, so it can still
    // be read after the service has been handed over.
    explicit Phone(std::map<int, Message>& waiting) : messages(waiting) {}
    bool IsAllowed() override { return true; }
    void AskPermission(std::function<void(bool)> answer) override { answer(true); }
    void AddChannel(const Channel&) override {}
    void Schedule(const Message& message) override { messages[message.id] = message; }
    void CancelAll() override { messages.clear(); }
    std::map<int, Message>& messages;
};

}  // namespace

TEST(ComebackNotifications, OneADayWhileThePlayerIsAway) {
    std::map<int, Notifications::Message> waiting;
    tests::Played game("BuildingScene", {.headless = true}, 5,
                       [&] { Notifications::Use(std::make_unique<Phone>(waiting)); });
    game.Run(0.1f);
    game::DataManager::Instance()->SetHighLestFloorHero(9);
    auto& reminder = *Scenes::Find<game::ComebackNotifications>();
    reminder.OnAppPause(true);
    reminder.OnAppPause(true);
    ASSERT_EQ(waiting.size(), 28u);
    EXPECT_EQ(waiting[1].title, "📦 A package arrived for you");  // installed today
    EXPECT_EQ(waiting[14].title, "🚪 Floor 10 is open…");
    // Neighbours may lie between 12 and 36 hours apart: about a day, with room for a varying hour.
    for (int id = 2; id <= 28; ++id) {
        const auto apart = waiting[id].when - waiting[id - 1].when;
        EXPECT_GT(apart, std::chrono::hours(12)) << id;
        EXPECT_LT(apart, std::chrono::hours(36)) << id;
    }
    reminder.OnAppPause(false);
    EXPECT_TRUE(waiting.empty());
}
