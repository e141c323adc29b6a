/*
 * Checks which changes of a link's state are reported to analytics, and with which parameters.
 * Notes takes the place of the analytics service and turns each event into one line of text. The
 * test hands pairs of states to StateChanged and compares the lines with what the table expects.
 */
#include "game/coop/link/p2p_analytics.h"

#include "engine/services/analytics.h"
#include "game/online/firebase_init.h"
#include "game/online/types.h"
#include "tests/game/save/saved.h"

using namespace game;

namespace {

// Writes down what it is sent: "name key=value".
struct Notes final : Analytics {
    // The service owns the Notes, so the lines belong to the test, which can still read them.
    explicit Notes(std::vector<std::string>& l) : lines(l) {}
    void Start(std::function<void(bool)> answer) override { answer(true); }
    void Send(const std::string& event, const std::vector<Parameter>& parameters) override {
        std::string line = event;
        for (const auto& [name, value] : parameters) {
            // A value is either a text or a whole number; get_if gives null for the number.
            const std::string* const text = std::get_if<std::string>(&value);
            line += " " + name + "=" + (text ? *text : std::to_string(std::get<int64_t>(value)));
        }
        lines.push_back(line);
    }
    std::vector<std::string>& lines;
};

class P2PAnalyticsTest : public tests::Saved {};

TEST_F(P2PAnalyticsTest, TellsWhatBecomesOfALink) {
    types.push_back(ListOnlineTypes);
    Start();
    std::vector<std::string> lines;
    Analytics::Use(std::make_unique<Notes>(lines));
    P2PAnalytics::PanelOpen();  // nobody is there to send it
    tests::Add<FirebaseInit>();
    lines.clear();

    // Both start with four letters, which is why the count starts at 4: trouble grows to 150
    // letters, cut stops at 100 and has a space for the line break. The limit counts letters, not
    // bytes, as "ế" takes several bytes.
    std::string trouble = "Lỗi\n", cut = "Lỗi ";
    for (int letters = 4; letters < 150; ++letters) {
        trouble += "ế";
        if (letters < 100) cut += "ế";
    }
    struct Case {
        P2PState from, to;
        std::string status, sent;
    };
    const Case cases[] = {
        {P2PState::Idle, P2PState::RequestingPermissions, "", ""},
        {P2PState::Connecting, P2PState::Connected, "", "p2p_connected role=client"},
        {P2PState::InGame, P2PState::Idle, "", "p2p_leave from=InGame"},
        {P2PState::Failed, P2PState::Idle, "", ""},
        {P2PState::Discovering, P2PState::Failed, "", "p2p_failed reason=- in_game=0"},
        {P2PState::InGame, P2PState::Failed, trouble, "p2p_failed reason=" + cut + " in_game=1"},
    };
    for (const Case& c : cases) {
        lines.clear();
        P2PAnalytics::StateChanged(c.from, c.to, P2PRole::Client, c.status);
        // An empty text in the table means no event at all. Comparing the whole list also catches
        // an event that is sent twice.
        EXPECT_EQ(lines, c.sent.empty() ? std::vector<std::string>() : std::vector<std::string>{c.sent});
    }
}

}  // namespace
