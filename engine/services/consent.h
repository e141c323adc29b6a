#pragma once

#include "engine/services/service.h"

namespace engine {

// What the player allows adverts to know.
class Consent : public Service<Consent> {
public:
    // Asks the player where the law wants it. The answer: whether adverts may be asked for.
    virtual void Request(std::function<void(bool allowed)> answer) = 0;
    virtual bool HasPrivacyOptions() = 0;  // a form with which the player can change the answer
    virtual void ShowPrivacyOptions(std::function<void()> closed) = 0;
    virtual void Reset() {}  // forgets what the player has answered

    static std::unique_ptr<Consent> ForDesktop();
};

}  // namespace engine
