// What is told to analytics, and to reports of a crash, about games of two devices.
#pragma once

#include <string>

#include "game/coop/link/p2p_session.h"

namespace game {

struct P2PAnalytics {
    static void ButtonClick(bool locked);   // of the menu
    static void PanelOpen();                // the lobby
    static void ChapterStart(int chapter);  // from 1 on
    static void StateChanged(P2PState from, P2PState to, P2PRole role, const std::string& status);
    static void SendFailed(const std::string& reason, bool inGame);
};

}  // namespace game
