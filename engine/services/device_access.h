#pragma once

#include <string>
#include <vector>

#include "engine/services/service.h"

namespace engine {

// What a phone lets a program use only when the player agrees, and what he may have switched off.
class DeviceAccess : public Service<DeviceAccess> {
public:
    enum class Answer { Granted, Denied, DeniedForever };  // the last one: he is not asked again
    enum class Switch { Location, Wifi, Bluetooth };

    virtual int SystemLevel() = 0;                               // the API level of an Android system
    virtual bool IsGranted(const std::string& permission) = 0;   // by the system's name of it
    virtual bool IsDeclared(const std::string& permission) = 0;  // by this program; others can't be granted
    virtual void Ask(const std::vector<std::string>& permissions, std::function<void(Answer)> answerToEach) = 0;
    // These throw when the system refuses.
    virtual bool IsOn(Switch what) = 0;                      // also where there is no such thing to switch on
    virtual void OpenSettings(const std::string& page) = 0;  // by the system's name of it
    virtual void OpenAppSettings() = 0;                      // the page about this program

    static std::unique_ptr<DeviceAccess> ForDesktop();  // everything is allowed, and on
};

}  // namespace engine
