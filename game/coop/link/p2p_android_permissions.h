// What a phone must allow, and have switched on, before it meets others close by. Each version of the system asks for
// other permissions. What can't be found out counts as being in order: the attempt itself will tell.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/services/device_access.h"
#include "game/names.h"

namespace game {

class P2PAndroidPermissions {
public:
    using Permissions = std::vector<std::string>;
    enum class ReadyItem { PreciseLocation, NearbyDevices, LocationSwitch, Wifi, Bluetooth };

    static int SdkInt() { return DeviceAccess::Get().SystemLevel(); }
    static Permissions Required();
    static Permissions Optional();  // asked for in the same breath, but not needed
    static Permissions LocationPermissions();
    static Permissions NearbyPermissions();
    static bool AllGranted(const Permissions& permissions);
    static bool HasAll() { return AllGranted(Required()); }

    static bool IsLocationEnabled();
    static bool LocationBlocking();  // it is off, and this system needs it
    static bool IsWifiEnabled();
    static bool IsBluetoothEnabled();

    static std::vector<ReadyItem> MissingItems();
    // Asks, or opens the page on which the player can help. Done comes when he has answered; for a page, at once.
    static void Fix(ReadyItem item, std::function<void()> done);
    static void Request(std::function<void(bool granted)> onDone);  // all that is missing
    static void OpenLocationSettings();
    static void OpenAppSettings();

    static std::string Describe();  // a line for error messages

private:
    static constexpr const char* BuildStamp = "perm-v5";

    static void RequestGroup(const Permissions& permissions, std::function<void()> done);
    static bool StartActivity(const std::string& action);
};

}  // namespace game
