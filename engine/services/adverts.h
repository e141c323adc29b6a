#pragma once

#include <string>

#include "engine/services/service.h"

namespace engine {

enum class Advert { Interstitial, RewardedVideo, AppOpen };

class Adverts : public Service<Adverts> {
public:
    virtual bool IsReady(Advert kind) = 0;
    virtual void Load(Advert kind, std::function<void(bool loaded)> answer) = 0;
    // Covers the screen. One of the two is called: `done` when it was watched, a rewarded video until its reward.
    virtual void Show(Advert kind, const std::string& placement, std::function<void()> done,
                      std::function<void()> failed) = 0;
    virtual void ShowBanner(bool show) = 0;

    // Shows no adverts, and grants every reward after a moment.
    static std::unique_ptr<Adverts> ForDesktop();
};

}  // namespace engine
