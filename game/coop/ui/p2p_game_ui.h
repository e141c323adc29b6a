// What lies over the run of two: how the link stands, notices, and the windows about standing up again. It shows and
// decides nothing; P2PGame does.
#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/names.h"

namespace game {

class P2PGameUI : public Component {
    DESIGNED(P2PGameUI)
public:
    static void Create();  // unless it is there

    // All of these do nothing while there is none.
    static void Toast(const std::string& message, const std::string& channel = "");  // replaces the channel's last one
    static std::string Gold(const std::string& text);
    static void ShowSelfRevive(int price);
    static void HideSelfRevive();
    static void ShowRescue(const std::string& peerName, int price, bool pending);
    static void HideRescue();
    static void ShowReviveOffer();
    static void ShowGameOver(const std::string& title, const std::string& message, bool final);
    static void HideGameOver();

    void OnCreate() override;
    void OnDestroy() override;

private:
    inline static Ref<P2PGameUI> _instance;
};

}  // namespace game
