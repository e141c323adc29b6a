/*
 * Turns what happens in a two-device game into analytics events and into notes for crash reports.
 * Most events go out from StateChanged, which picks one by the state just entered; the menu, the
 * lobby, chapters and failures have calls of their own. Everything passes through Send, which
 * drops an event if Firebase isn't there.
 */
#include "game/coop/link/p2p_analytics.h"

#include <algorithm>
#include <cctype>

#include "engine/services/analytics.h"
#include "game/foundation/extensions/string_utils.h"
#include "game/foundation/extensions/text_of.h"
#include "game/online/crash_context.h"
#include "game/online/firebase_init.h"

namespace game {

static std::string LowerNameOf(P2PRole role) {
    std::string name = TextOf(role);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
}

static std::string Trim(const std::string& value) {
    if (value.empty()) return "-";
    // The limit of 100 counts UTF-16 units, not bytes, hence the way there and back. Line breaks
    // then become spaces, so a reason of several lines is sent as one.
    std::string line = StringUtils::ToUtf8(StringUtils::ToUtf16(value).substr(0, 100));
    std::replace(line.begin(), line.end(), '\n', ' ');
    return line;
}

// A failure of the service is written down there, and never reaches the game.
static void Send(const std::string& event, std::vector<Analytics::Parameter> parameters = {}) {
    if (!FirebaseInit::Find()) return;
    FirebaseInit::RunAnalytics(
        [event, parameters = std::move(parameters)] { Analytics::Get().Send(event, parameters); });
}

void P2PAnalytics::ButtonClick(bool locked) {
    Send("p2p_button_click", {{"locked", locked ? 1 : 0}});
}

void P2PAnalytics::PanelOpen() {
    Send("p2p_panel_open");
}

void P2PAnalytics::ChapterStart(int chapter) {
    CrashContext::Log("p2p chapter " + std::to_string(chapter));
    Send("p2p_chapter", {{"chapter", chapter}});
}

void P2PAnalytics::SendFailed(const std::string& reason, bool inGame) {
    Send("p2p_failed", {{"reason", Trim(reason)}, {"in_game", inGame ? 1 : 0}});
}

void P2PAnalytics::StateChanged(P2PState from, P2PState to, P2PRole role, const std::string& status) {
    // The key and the log line are written for every change handed in, also for the states below
    // that send no event.
    CrashContext::SetKey("p2p_state", TextOf(to));
    CrashContext::Log("p2p " + TextOf(from) + " -> " + TextOf(to) + (status.empty() ? "" : " (" + status + ")"));
    switch (to) {
        case P2PState::Idle:
            // A failure was already sent as p2p_failed on entering Failed; going on from there to
            // Idle must not count as leaving too.
            if (from != P2PState::Failed) Send("p2p_leave", {{"from", TextOf(from)}});
            return;
        case P2PState::Hosting:
            return Send("p2p_host");
        case P2PState::Discovering:
            return Send("p2p_join");
        case P2PState::Connected:
            return Send("p2p_connected", {{"role", LowerNameOf(role)}});
        case P2PState::InGame:
            return Send("p2p_game_start", {{"role", LowerNameOf(role)}});
        case P2PState::Failed:
            // The state before tells whether a game was under way: a failure out of Starting or
            // InGame has in_game 1, one out of Connecting has 0.
            return SendFailed(status, from == P2PState::Starting || from == P2PState::InGame);
        case P2PState::RequestingPermissions:
        case P2PState::Connecting:
        case P2PState::Starting:
            return;
    }
}

}  // namespace game
