/*
 * Works out which Android permissions and switches a game with a device close by needs, and helps
 * the player to put them right. The system's API level decides the lists; Missing compares them
 * with what is granted, and both request paths ask through AskAll. Switches and settings pages are
 * reached under Guarded, so a failing call there leaves a default answer. MissingItems names what
 * is lacking, and Fix deals with one such item.
 */
#include "game/coop/link/p2p_android_permissions.h"

#include <algorithm>
#include <memory>

#include "game/online/guarded.h"

namespace game {

using Answer = DeviceAccess::Answer;
using Permissions = P2PAndroidPermissions::Permissions;

static const std::string Coarse = "android.permission.ACCESS_COARSE_LOCATION";
static const std::string Fine = "android.permission.ACCESS_FINE_LOCATION";
static const Permissions NearbyPermissions31 = {"android.permission.BLUETOOTH_ADVERTISE",
                                                "android.permission.BLUETOOTH_CONNECT",
                                                "android.permission.BLUETOOTH_SCAN"};

static bool Contains(const Permissions& all, const std::string& one) {
    return std::find(all.begin(), all.end(), one) != all.end();
}

// Joins two lists without doubles and keeps their order: the first list stays as it is, and new
// entries of the second follow.
static Permissions Together(Permissions first, const Permissions& second) {
    for (const std::string& permission : second)
        if (!Contains(first, permission)) first.push_back(permission);
    return first;
}

static Permissions Missing(const Permissions& permissions) {
    Permissions missing;
    for (const std::string& permission : permissions)
        if (!DeviceAccess::Get().IsGranted(permission)) missing.push_back(permission);
    return missing;
}

Permissions P2PAndroidPermissions::LocationPermissions() {
    // Up to API 28 the coarse location is enough; from 29 on both are listed, and then they have
    // to be asked for as a pair.
    return SdkInt() <= 28 ? Permissions{Coarse} : Permissions{Coarse, Fine};
}

Permissions P2PAndroidPermissions::NearbyPermissions() {
    // An empty list counts as granted in AllGranted, so up to API 30 the nearby group is never
    // reported as missing.
    if (SdkInt() <= 30) return {};
    return SdkInt() <= 32 ? NearbyPermissions31
                          : Together(NearbyPermissions31, {"android.permission.NEARBY_WIFI_DEVICES"});
}

Permissions P2PAndroidPermissions::Required() {
    // Location is required up to API 32 and moves to Optional above it. On API 33 this gives the
    // three Bluetooth permissions and NEARBY_WIFI_DEVICES, while Optional gives the two locations;
    // on API 30 it gives the two locations alone.
    return SdkInt() <= 32 ? Together(NearbyPermissions(), LocationPermissions()) : NearbyPermissions();
}

Permissions P2PAndroidPermissions::Optional() {
    return SdkInt() <= 32 ? Permissions{} : LocationPermissions();
}

bool P2PAndroidPermissions::AllGranted(const Permissions& permissions) {
    return Missing(permissions).empty();
}

// ---- switches

static bool IsOn(DeviceAccess::Switch what, const char* failure) {
    // Begins as true and is only overwritten by a real answer, so a switch that can't be read
    // doesn't hold the player up.
    bool isOn = true;
    game::Guarded(failure, [&] { isOn = DeviceAccess::Get().IsOn(what); });
    return isOn;
}

bool P2PAndroidPermissions::IsLocationEnabled() {
    return IsOn(DeviceAccess::Switch::Location, "[P2P] Khong kiem tra duoc Location");
}
bool P2PAndroidPermissions::IsWifiEnabled() {
    return IsOn(DeviceAccess::Switch::Wifi, "[P2P] Khong kiem tra duoc Wi-Fi");
}
bool P2PAndroidPermissions::IsBluetoothEnabled() {
    return IsOn(DeviceAccess::Switch::Bluetooth, "[P2P] Khong kiem tra duoc Bluetooth");
}
bool P2PAndroidPermissions::LocationBlocking() {
    return SdkInt() <= 32 && !IsLocationEnabled();
}

// ---- what the player can do about it

std::vector<P2PAndroidPermissions::ReadyItem> P2PAndroidPermissions::MissingItems() {
    // Permissions come before switches in the list. The location permission is listed on newer
    // systems too, where HasAll doesn't ask for it; the location switch is listed only where
    // LocationBlocking says that it matters.
    std::vector<ReadyItem> missing;
    if (!AllGranted(LocationPermissions())) missing.push_back(ReadyItem::PreciseLocation);
    if (!AllGranted(NearbyPermissions())) missing.push_back(ReadyItem::NearbyDevices);
    if (LocationBlocking()) missing.push_back(ReadyItem::LocationSwitch);
    if (!IsWifiEnabled()) missing.push_back(ReadyItem::Wifi);
    if (!IsBluetoothEnabled()) missing.push_back(ReadyItem::Bluetooth);
    return missing;
}

void P2PAndroidPermissions::Fix(ReadyItem item, std::function<void()> done) {
    switch (item) {
        case ReadyItem::PreciseLocation:
            // The permission cases return and hand done on, as the answer comes later. The cases
            // with a page break out of the switch instead, and done is called below without
            // waiting for the player to come back.
            return RequestGroup(LocationPermissions(), std::move(done));
        case ReadyItem::NearbyDevices:
            return RequestGroup(NearbyPermissions(), std::move(done));
        case ReadyItem::LocationSwitch:
            OpenLocationSettings();
            break;
        case ReadyItem::Wifi:  // newer systems have a panel that comes up over the game
            if (SdkInt() < 29 || !StartActivity("android.settings.panel.action.WIFI"))
                StartActivity("android.settings.WIFI_SETTINGS");
            break;
        case ReadyItem::Bluetooth:
            if (!StartActivity("android.bluetooth.adapter.action.REQUEST_ENABLE"))
                StartActivity("android.settings.BLUETOOTH_SETTINGS");
            break;
    }
    if (done) done();
}

// Tells once all of them are answered, and whether one was refused for good.
static void AskAll(const Permissions& permissions, std::function<void(bool forever)> done) {
    // Shared by all calls of the callback, since the answers come one at a time. The list must not
    // be empty: left would begin at 0 and done would never be called, so both callers deal with
    // that case first.
    struct Asked {
        size_t left;
        bool forever = false;
    };
    DeviceAccess::Get().Ask(permissions, [asked = std::make_shared<Asked>(permissions.size()), done](Answer answer) {
        asked->forever |= answer == Answer::DeniedForever;
        // Done is called once, with the last answer: for three permissions left goes 3, 2, 1, 0.
        // The test for more than 0 keeps a surplus answer from wrapping the unsigned counter
        // round.
        if (asked->left > 0 && --asked->left == 0) done(asked->forever);
    });
}

void P2PAndroidPermissions::Request(std::function<void(bool granted)> onDone) {
    // Optional permissions are asked for along with the required ones, so the system's questions
    // come up in one go.
    Permissions missing = Missing(Together(Required(), Optional()));
    // Only when it is asked for both does the system let the player choose the precise location.
    if (SdkInt() > 28 && Contains(missing, Coarse) != Contains(missing, Fine))
        missing.push_back(Contains(missing, Coarse) ? Fine : Coarse);
    if (missing.empty()) return onDone(true);
    // The answers themselves don't decide; the device is asked again. On API 33 a player who
    // refuses location but allows the nearby group still gets true.
    AskAll(missing, [onDone](bool) { onDone(HasAll()); });
}

void P2PAndroidPermissions::RequestGroup(const Permissions& permissions, std::function<void()> done) {
    Permissions missing = Missing(permissions);
    // If either of the location pair is missing, the whole group is asked for, even the part that
    // is already granted.
    if (!missing.empty() && Contains(permissions, Fine)) missing = permissions;
    if (missing.empty()) {
        if (done) done();
        return;
    }
    // Both are captured as copies, because the answer may come long after the caller's list is
    // gone.
    AskAll(missing, [permissions, done](bool forever) {
        if (forever && !AllGranted(permissions)) OpenAppSettings();  // the only place left where he can agree
        if (done) done();
    });
}

bool P2PAndroidPermissions::StartActivity(const std::string& action) {
    // Becomes true only if OpenSettings returns without throwing. Fix relies on this to try the
    // plainer settings page next.
    bool isStarted = false;
    game::Guarded(("[P2P] Khong mo duoc " + action).c_str(), [&] {
        DeviceAccess::Get().OpenSettings(action);
        isStarted = true;
    });
    return isStarted;
}

void P2PAndroidPermissions::OpenLocationSettings() {
    StartActivity("android.settings.LOCATION_SOURCE_SETTINGS");
}

void P2PAndroidPermissions::OpenAppSettings() {
    game::Guarded("[P2P] Khong mo duoc trang cai dat cua game", [] { DeviceAccess::Get().OpenAppSettings(); });
}

// Such as "[Android API 31 | perm-v5] BLUETOOTH_SCAN=OK  FINE_LOCATION=DENIED(NOT IN MANIFEST)  LOCATION_SWITCH=ON"
std::string P2PAndroidPermissions::Describe() {
    try {
        DeviceAccess& device = DeviceAccess::Get();
        std::string text = "[Android API " + std::to_string(SdkInt()) + " | " + BuildStamp + "] ";
        for (const std::string& permission : Together(Required(), Optional())) {
            // Keeps what follows the last dot and drops the prefix of seven letters:
            // android.permission.ACCESS_COARSE_LOCATION becomes COARSE_LOCATION.
            std::string name = permission.substr(permission.rfind('.') + 1);
            if (name.starts_with("ACCESS_")) name.erase(0, 7);
            text += name + (device.IsGranted(permission) ? "=OK" : "=DENIED");
            text += device.IsDeclared(permission) ? "  " : "(NOT IN MANIFEST)  ";
        }
        // ON may also mean that the switch couldn't be read, as IsLocationEnabled answers true
        // then.
        return text + "LOCATION_SWITCH=" + (IsLocationEnabled() ? "ON" : "OFF");
    } catch (const std::exception& error) {
        // The text goes into error messages, so a failing check becomes a text as well instead of
        // a second error.
        return std::string("[permission check failed: ") + error.what() + "]";
    }
}

}  // namespace game
