#pragma once

#include <chrono>
#include <string>

#include "engine/services/service.h"

namespace engine {

// Short messages of the device to the player while the game is not in front.
class Notifications : public Service<Notifications> {
public:
    struct Channel {
        std::string id, name, description;
    };
    struct Message {
        int id = 0;  // replaces an earlier one of the same number
        std::string channel, title, text, smallIcon, largeIcon;
        std::chrono::system_clock::time_point when;
    };

    virtual bool IsAllowed() = 0;
    virtual void AskPermission(std::function<void(bool allowed)> answer) = 0;
    virtual void AddChannel(const Channel& channel) = 0;
    virtual void Schedule(const Message& message) = 0;
    virtual void CancelAll() = 0;

    static std::unique_ptr<Notifications> ForDesktop();  // allowed, but a desktop has nobody to bring them
};

}  // namespace engine
