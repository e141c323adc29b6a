/*
 * Tests typed values that are kept encrypted and sealed in Settings, from a single value up to a
 * whole profile. Start builds a new world over the same folder and Quit ends it, so whatever a
 * later Start reads has been through the files. Some tests put altered text beneath SecurePrefs,
 * others harm or remove the files between two runs, and one kills a second process while it saves.
 * They share one rule: what is unreadable yields the default, yet still counts as present, so that
 * damage is not taken for a first start.
 */
#include "game/save/secure_prefs.h"

#include <sys/resource.h>
#include <sys/wait.h>

#include <bit>
#include <csignal>
#include <random>

#include "engine/storage/crypto.h"
#include "tests/game/save/saved.h"

using namespace engine;
using game::SecurePrefs;
using tests::Saved;
namespace fs = std::filesystem;

namespace {

class SecurePrefsTest : public Saved {
protected:
    static std::string Stored(const std::string& key) { return Settings::GetString(SecurePrefs::StorageKeyFor(key)); }
    static void Store(const std::string& key, const std::string& value) {
        Settings::SetString(SecurePrefs::StorageKeyFor(key), value);
        SecurePrefs::Reset();  // which has read it already
    }

    // How values have always been kept, written once more: players' files must stay readable.
    static std::string Sealed(const std::string& key, const std::string& typeAndPayload, char version = 1) {
        // Two keys come from the one secret, told apart by their purpose: one encrypts, the other
        // seals.
        const auto derive = [](const char* purpose) {
            return Crypto::HmacSha256(AsBytes(Settings::Secret()), AsBytes(purpose));
        };
        Bytes encryption = derive("values");
        // HMAC-SHA256 yields 32 bytes and AES-128 takes 16, so the first half is the key.
        encryption.resize(16);
        // A fixed vector will do here, because it travels within the blob and the reader takes it
        // from there.
        const Bytes vector(16, 7), cipher = Crypto::EncryptAes128(encryption, vector, AsBytes(typeAndPayload));
        std::string blob =
            version + std::string(vector.begin(), vector.end()) + std::string(cipher.begin(), cipher.end());
        // The seal covers version, vector and cipher, and the storage key as well, so a blob
        // copied under another key no longer fits. Only its first 16 bytes are kept.
        const Bytes tag = Crypto::HmacSha256(derive("seals"), AsBytes(SecurePrefs::StorageKeyFor(key) + blob));
        blob.append(tag.begin(), tag.begin() + 16);
        return Crypto::ToBase64(AsBytes(blob));
    }
};

TEST_F(SecurePrefsTest, OneTypedValueAKey) {
    // The length is given because the text begins with a zero byte, where a plain C string would
    // end. With the 0xFF, the space and the six letters that makes 9.
    const std::string text("\0\xFF office", 9);
    for (const bool isRestarted : {false, true}) {
        SCOPED_TRACE(isRestarted);
        Start(false);
        if (!isRestarted) {
            EXPECT_FALSE(SecurePrefs::HasKey("coins"));
            EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 7);
            SecurePrefs::SetInt("coins", -5);
            SecurePrefs::SetInt("zero", 0);
            SecurePrefs::SetFloat("health", -0.0f);
            SecurePrefs::SetString("name", text);
            SecurePrefs::SetString("empty", "");
            SecurePrefs::SetInt("gone", 1);
            SecurePrefs::DeleteKey("gone");
        }
        EXPECT_EQ(SecurePrefs::GetInt("coins"), -5);
        EXPECT_EQ(SecurePrefs::GetFloat("coins", 7), 7) << "of another type";
        EXPECT_EQ(SecurePrefs::GetInt("zero", 7), 0);
        // -0.0f equals 0.0f in a comparison, so only the sign bit shows that the value came back
        // unchanged.
        EXPECT_TRUE(std::signbit(SecurePrefs::GetFloat("health", 7)));
        EXPECT_EQ(SecurePrefs::GetString("name"), text);
        EXPECT_EQ(SecurePrefs::GetString("empty", "default"), "");
        EXPECT_FALSE(SecurePrefs::HasKey("gone"));

        const std::string before = Stored("coins");
        SecurePrefs::SetInt("coins", -5);
        EXPECT_EQ(Stored("coins"), before) << "nothing has changed";
        SecurePrefs::SetInt("coins", 6);
        SecurePrefs::SetInt("coins", -5);
        EXPECT_NE(Stored("coins"), before) << "sealed anew, each time otherwise";
    }
    // No Save is called in this test: ending the world writes the settings. Neither key names nor
    // text may be legible in the file.
    Quit();
    for (const char* const open : {"coins", "name", "office"})
        EXPECT_EQ(Read(folder / "settings").find(open), std::string::npos);
}

TEST_F(SecurePrefsTest, WhatCannotBeReadIsAbsentButThere) {
    Start(false);
    SecurePrefs::SetInt("coins", 100);
    SecurePrefs::SetInt("other", 5);
    const std::string good = Stored("coins"), other = Stored("other");
    const auto flipped = [&](size_t at) {
        Bytes blob = *Crypto::FromBase64(good);
        blob[at] ^= 1;
        return Crypto::ToBase64(blob);
    };
    // The bytes 2A 01 00 00, lowest first, are 42 + 256 = 298, the number expected below. A size
    // of 3 drops the last byte.
    const auto number = [](char type, size_t size = 4) { return type + std::string("\x2A\1\0\0", size); };
    struct Case {
        const char* rule;
        std::string stored;
        bool isRead = false;
    };
    // The altered offsets follow the layout of a sealed number: version at 0, vector from 1 to 16,
    // one cipher block from 17 to 32, seal from 33 to 48. Cutting the text to 40 characters leaves
    // valid Base64, but only 30 bytes, fewer than the 33 that version, vector and seal need alone.
    const Case cases[] = {
        {"the format as players have it", Sealed("coins", number(1)), true},
        {"the version altered", flipped(0)},
        {"the vector altered", flipped(1)},
        {"the value altered", flipped(17)},
        {"the seal altered", flipped(48)},
        {"cut", good.substr(0, 40)},
        {"cut to nothing", ""},
        {"no Base64", "(" + good.substr(1)},
        {"of another key", other},
        {"sealed for another key", Sealed("other", number(1))},
        {"of a newer version", Sealed("coins", number(1), 2)},
        {"of a newer type", Sealed("coins", number(4))},
        {"a number of three bytes", Sealed("coins", number(1, 3))},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Store("coins", c.stored);
        EXPECT_TRUE(SecurePrefs::HasKey("coins"));
        EXPECT_EQ(SecurePrefs::GetInt("coins", -1), c.isRead ? 298 : -1);
        EXPECT_EQ(SecurePrefs::GetString("coins", "default"), "default");
        EXPECT_EQ(Stored("coins"), c.stored) << "reading repairs nothing";
        // An unreadable value does not block its key: the next write replaces it.
        SecurePrefs::SetInt("coins", 3);
        EXPECT_EQ(SecurePrefs::GetInt("coins"), 3);
    }
}

TEST_F(SecurePrefsTest, PlainValuesOfOlderVersionsAreTakenOverOnce) {
    Start(false);
    Settings::SetInt("coins", 0);
    Settings::SetFloat("health", 1);
    Settings::SetString("name", "\x01");
    Settings::SetInt("level", 4);
    Settings::SetInt("unused", 4);
    EXPECT_TRUE(SecurePrefs::HasKey("coins"));
    // Asking for the wrong type gives the default and must not use up the plain value, or the 0
    // would be lost to the GetInt that follows.
    EXPECT_EQ(SecurePrefs::GetString("coins", "default"), "default");
    EXPECT_TRUE(Settings::HasKey("coins")) << "the right type may still ask";
    EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 0);
    EXPECT_EQ(SecurePrefs::GetFloat("health"), 1);
    EXPECT_EQ(SecurePrefs::GetString("name"), "\x01");
    // Written without being read first: the plain 4 has to go all the same, or it could come back
    // in place of the 5 after the restart.
    SecurePrefs::SetInt("level", 5);
    for (const char* const key : {"coins", "health", "name", "level"}) EXPECT_FALSE(Settings::HasKey(key)) << key;
    Start(false);
    EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 0);
    EXPECT_EQ(SecurePrefs::GetInt("level"), 5);
    SecurePrefs::DeleteKey("unused");
    EXPECT_FALSE(SecurePrefs::HasKey("unused") || Settings::HasKey("unused"));

    SecurePrefs::DeleteAll();
    EXPECT_FALSE(SecurePrefs::HasKey("coins"));
    // After DeleteAll a plain value is no longer taken over, not even after a restart: the key is
    // there, but its number is not believed and the default 7 comes back.
    for (const bool isRestarted : {false, true}) {
        if (isRestarted) Start(false);
        Settings::SetInt("coins", 1000000);  // forged
        SecurePrefs::Reset();
        EXPECT_TRUE(SecurePrefs::HasKey("coins"));
        EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 7);
    }
}

// Another process plays and saves as fast as it can, until it is killed.
TEST_F(SecurePrefsTest, AKillInTheMiddleOfASaveCostsNothing) {
    constexpr int rounds = 100;
    std::mt19937 random(1);
    int coins = 0, advanced = 0;
    for (int round = 0; round < rounds; ++round) {
        int told[2];
        ASSERT_EQ(::pipe(told), 0);
        // The fixture, and with it the folder's name, exists before the fork, so both processes
        // use the same files. The child must not return from the test, as its copy of the fixture
        // would then delete that folder; hence the endless loop and _exit.
        const pid_t player = ::fork();
        if (player == 0) {
            Start(false);
            for (int i = SecurePrefs::GetInt("coins") + 1;; ++i) {
                SecurePrefs::SetInt("coins", i);
                SecurePrefs::SetInt("spent", -i);
                Settings::Save();
                if (::write(told[1], &i, sizeof i) != sizeof i) ::_exit(1);
            }
        }
        ::close(told[1]);
        int saved = coins;
        // Blocks until the child has reported its first save, so the kill comes after its start,
        // up to 2 ms later.
        ASSERT_EQ(::read(told[0], &saved, sizeof saved), ssize_t{sizeof saved});
        ::usleep(static_cast<useconds_t>(random() % 2000));
        ::kill(player, SIGKILL);
        ::waitpid(player, nullptr, 0);
        // Drains the reports to the last one. The loop ends because the child is dead and the
        // parent has closed its own writing end; with that still open, read would wait forever.
        for (int more; ::read(told[0], &more, sizeof more) == sizeof more;) saved = more;
        ::close(told[0]);

        Start(false);
        coins = SecurePrefs::GetInt("coins");
        // One more than reported is right too: if the child had told 41 and was killed after
        // saving 42 but before telling, 42 is on the disk.
        ASSERT_TRUE(coins == saved || coins == saved + 1) << coins << " instead of " << saved << ", round " << round;
        // Both values are set before each Save, so a pair that does not match would mean half a
        // save.
        ASSERT_EQ(SecurePrefs::GetInt("spent"), -coins);
        ASSERT_TRUE(World().TakeErrors().empty());
        advanced += coins > saved;
        Quit();
    }
    RecordProperty("killed between saving and telling", advanced);
}

// Whichever one file or value of a played profile is damaged, it stays that profile.
TEST_F(SecurePrefsTest, NoDamageLooksLikeAFirstStart) {
    // Two runs, so that an older copy of the settings may still say 500 when the newer says 600;
    // that is why both numbers pass below.
    for (const int coins : {500, 600}) {
        Start();
        World().Frame();
        Profile().SetCoin(coins);
    }
    Quit();
    // Sorted by name, so that the same seed harms the same file whatever order the directory lists
    // them in.
    std::map<std::string, std::string> files;
    for (const fs::directory_entry& file : fs::directory_iterator(folder))
        files[file.path().filename()] = Read(file.path());
    ASSERT_EQ(files.size(), 4u) << "settings and secret, each twice";

    std::mt19937 random(1);
    // Gives 0 to end - 1. An end of 0 would wrap around to a huge range, which is why harm leaves
    // empty content alone.
    const auto below = [&](size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(random); };
    const auto harm = [&](std::string& content) {
        if (content.empty()) return;
        const size_t at = below(content.size());
        switch (below(5)) {
            case 0:
                content.resize(at);
                break;
            case 1:
                content[at] ^= static_cast<char>(1 << below(8));
                break;
            case 2:
                content.insert(at, 1 + below(9), static_cast<char>(below(256)));
                break;
            case 3:
                content.erase(at, 1 + below(9));
                break;
            case 4:
                std::swap(content[at], content[below(content.size())]);
                break;
        }
    };
    testing::internal::CaptureStderr();  // it tells every time
    for (int round = 0; round < 4000; ++round) {
        SCOPED_TRACE("round " + std::to_string(round));
        Quit();
        fs::remove_all(folder);
        fs::create_directory(folder);
        const size_t harmed = below(files.size() + 1);  // one past them: a value
        size_t index = 0;
        // Takes each pair by value: the harm stays in this round's copy and the next round starts
        // from the good files.
        for (auto [name, content] : files) {
            if (index++ == harmed) harm(content);
            Write(folder / name, content);
        }
        if (harmed == files.size()) {
            Start(false);
            const std::string keys[] = {"keyGame", "coin", "sessionCount", "updateVersion", "installDate", "mission 5"};
            const std::string& key = keys[below(std::size(keys))];
            // One time in four the value comes from a key drawn anew, so intact text may land
            // where its seal does not fit.
            std::string value = below(4) == 0 ? Stored(keys[below(std::size(keys))]) : Stored(key);
            if (below(2) == 0) harm(value);
            Store(key, value);
        }
        Start();
        SCOPED_TRACE("harmed " + std::to_string(harmed));
        ASSERT_TRUE(SecurePrefs::HasKey("keyGame"));
        const int coins = Profile().Coin();
        // No coins at all is accepted only where a single value was harmed, since an unreadable
        // one reads as its default. Harm to one file must leave 600 or 500.
        ASSERT_TRUE(coins == 600 || coins == 500 || (coins == 0 && harmed == files.size()))
            << coins;  // 100 at a first start
        ASSERT_EQ(SecurePrefs::GetString("move a"), "jab");
        ASSERT_EQ(SecurePrefs::GetInt("hero 0"), 1);
        World().TakeErrors();
    }
    testing::internal::GetCapturedStderr();
}

TEST_F(SecurePrefsTest, ALostSecretWipesNothing) {
    Start();
    Profile().SetCoin(500);
    Quit();
    const std::string secret = Read(folder / "secret");
    const auto loseFiles = [this] {
        for (const char* const name : {"secret", "secret.second"}) fs::remove(folder / name);
    };
    loseFiles();
    Start();
    EXPECT_EQ(Profile().Coin(), 500) << "the settings know it too";
    // Saved twice because the settings are kept in two files and neither may still hold the
    // secret. The changing number makes the second pass a change as well.
    for (int i = 0; i < 2; ++i) {  // those of an older version do not
        Settings::DeleteKey("secret");
        Settings::SetInt("saves", i);
        Settings::Save();
    }
    Quit();
    loseFiles();
    Start();
    EXPECT_EQ(Profile().Coin(), 100) << "a new profile";
    Settings::Save();  // until then the old files stay where they are
    EXPECT_EQ(World().TakeErrors().size(), 2u);
    Start();
    EXPECT_EQ(Profile().SessionCount(), 2);
    EXPECT_TRUE(World().TakeErrors().empty());
    Quit();
    Write(folder / "secret", secret);  // found again, and put back with the settings of then
    // Without this the newer secret would still lie beside the old one. The settings that could
    // not be read had been set aside as settings.damaged1, and with their own secret they give
    // back the 500 coins.
    fs::remove(folder / "secret.second");
    fs::rename(folder / "settings.damaged1", folder / "settings");
    Start();
    EXPECT_EQ(Profile().Coin(), 500);
}

}  // namespace
