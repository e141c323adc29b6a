#pragma once

#include <optional>
#include <string>

#include "engine/core/event.h"
#include "engine/services/service.h"

namespace engine {

enum class Advert { Interstitial, RewardedVideo, AppOpen };

class Adverts : public Service<Adverts> {
public:
    virtual void SetConsent(bool /*isGiven*/) {}  // to what adverts may know of the player
    virtual void Pause(bool /*isPaused*/) {}      // the program went to the background, or came back
    virtual bool IsReady(Advert kind) = 0;
    virtual void Load(Advert kind, std::function<void(bool loaded)> answer) = 0;
    // Covers the screen, and then raises Opened. One of the two is called: `done` when it was watched, a rewarded video
    // until its reward.
    virtual void Show(Advert kind, const std::string& placement, std::function<void()> done,
                      std::function<void(bool wasShown)> failed) = 0;
    using Placement = std::string;
    static Event<Advert, Placement>& Opened();

    // At the top of the screen. The answer: its height in dp, or nothing when there is none.
    virtual void LoadBanner(std::function<void(std::optional<float> height)> answer) { answer(std::nullopt); }
    virtual void ShowBanner(bool show) = 0;  // once it is loaded

    // Shows no adverts, and grants every reward after a moment.
    static std::unique_ptr<Adverts> ForDesktop();
};

}  // namespace engine
