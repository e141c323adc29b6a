/*
 * Checks which permissions are asked for at each Android system level, and how missing ones are
 * reported and mended. Phone stands in for the device: it answers at once, remembers what it
 * granted and writes every request and opened page into one text, so a test can compare the order
 * too. A test puts a Phone in use first and then calls P2PAndroidPermissions, which reaches it
 * through DeviceAccess.
 */
#include "game/coop/link/p2p_android_permissions.h"

#include <gtest/gtest.h>

#include <set>

#include "tests/headless.h"

using namespace game;
using Item = P2PAndroidPermissions::ReadyItem;

namespace {

struct Phone final : DeviceAccess {
    int SystemLevel() override { return level; }
    bool IsGranted(const std::string& permission) override { return granted.contains(Short(permission)); }
    // This is what makes Describe() say NOT IN MANIFEST below; the permission is asked for all the
    // same.
    bool IsDeclared(const std::string& permission) override { return Short(permission) != "FINE"; }
    void Ask(const std::vector<std::string>& permissions, std::function<void(Answer)> each) override {
        for (const std::string& permission : permissions) asked += Short(permission) + " ";
        // A second loop, so that asked holds the whole request before the first answer can lead to
        // another one. A grant is stored before its answer is given, so whoever checks IsGranted
        // inside the callback already sees it.
        for (const std::string& permission : permissions)
            each(refused.contains(Short(permission)) ? Answer::DeniedForever
                                                     : (granted.insert(Short(permission)), Answer::Granted));
    }
    // An empty optional equals no switch, so everything is on unless a test sets off.
    bool IsOn(Switch what) override { return what != off; }
    void OpenSettings(const std::string& page) override { asked += page + " "; }
    void OpenAppSettings() override { asked += "app "; }

    // "FINE", "SCAN", "DEVICES": the one word that tells.
    static std::string Short(const std::string& permission) {
        // Both places end in the same word, so the last word alone would not tell them apart.
        // BLUETOOTH_SCAN, on the other hand, becomes SCAN in the line below.
        if (permission.ends_with("_LOCATION")) return permission.find("FINE") != std::string::npos ? "FINE" : "COARSE";
        return permission.substr(permission.rfind('_') + 1);
    }

    int level = 33;
    std::set<std::string> granted, refused;
    std::optional<Switch> off;
    std::string asked;
};

class P2PAndroidPermissionsTest : public testing::Test {
protected:
    // The reference is taken before DeviceAccess becomes the owner, and lets a test change the
    // phone later. Don't use it after the next Use().
    Phone& Use(int level, std::set<std::string> granted = {}, std::set<std::string> refused = {}) {
        auto made = std::make_unique<Phone>();
        Phone& phone = *made;
        phone.level = level;
        phone.granted = std::move(granted);
        phone.refused = std::move(refused);
        DeviceAccess::Use(std::move(made));
        return phone;
    }
    tests::Headless world;
};

TEST_F(P2PAndroidPermissionsTest, EachSystemAsksForItsOwn) {
    struct Case {
        const char* what;
        int level;
        std::set<std::string> granted, refused;
        std::string asked;
        bool answer = true;
    };
    // At level 30 a refused FINE makes the answer no, although COARSE is there; at 33 both places
    // are refused and the answer is still yes. The fourth field is the order of asking.
    const Case cases[] = {
        {"an old one", 28, {}, {}, "COARSE "},
        {"one that knows the precise place", 30, {}, {}, "COARSE FINE "},
        {"both are asked for when one is missing", 30, {"COARSE"}, {"FINE"}, "FINE COARSE ", false},
        {"one with permissions for the radio", 31, {}, {}, "ADVERTISE CONNECT SCAN COARSE FINE "},
        {"a new one can do without the place",
         33,
         {},
         {"COARSE", "FINE"},
         "ADVERTISE CONNECT SCAN DEVICES COARSE FINE "},
        {"nothing is missing", 29, {"COARSE", "FINE"}, {}, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Phone& phone = Use(c.level, c.granted, c.refused);
        std::vector<bool> answers;
        P2PAndroidPermissions::Request([&](bool granted) { answers.push_back(granted); });
        EXPECT_EQ(phone.asked, c.asked);
        // One element: the answer must come exactly once, also when nothing had to be asked.
        EXPECT_EQ(answers, std::vector<bool>{c.answer});
    }
}

TEST_F(P2PAndroidPermissionsTest, WhatIsMissingCanBeMended) {
    Phone& phone = Use(32, {"ADVERTISE", "CONNECT", "SCAN", "COARSE"}, {"FINE"});
    phone.off = DeviceAccess::Switch::Location;
    EXPECT_EQ(P2PAndroidPermissions::MissingItems(), (std::vector{Item::PreciseLocation, Item::LocationSwitch}));
    int done = 0;
    P2PAndroidPermissions::Fix(Item::PreciseLocation, [&] { ++done; });
    EXPECT_EQ(phone.asked, "COARSE FINE app ") << "refused for good: only the system's page can help";
    P2PAndroidPermissions::Fix(Item::Wifi, [&] { ++done; });
    // A caller may leave out the callback.
    P2PAndroidPermissions::Fix(Item::Bluetooth, nullptr);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(P2PAndroidPermissions::Describe(),
              "[Android API 32 | perm-v5] BLUETOOTH_ADVERTISE=OK  BLUETOOTH_CONNECT=OK  BLUETOOTH_SCAN=OK  "
              "COARSE_LOCATION=OK  FINE_LOCATION=DENIED(NOT IN MANIFEST)  LOCATION_SWITCH=OFF");
    // The place is still refused and its switch still off; only the level has changed, and from 33
    // on that blocks nothing.
    phone.level = 33;
    EXPECT_FALSE(P2PAndroidPermissions::LocationBlocking());
}

}  // namespace
