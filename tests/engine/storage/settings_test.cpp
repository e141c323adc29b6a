/*
 * Runs one program after another on the same folder and harms its files in between, to see that
 * settings survive. "settings" holds the newest save and "settings.second" the one before, so the
 * number of coins found tells which copy was read. The secret lies in two files of its own and in
 * the settings too. A program saves when it ends, so tests must call Quit before they touch files,
 * and DropChanges where nothing may be written. Settings is reached globally and speaks for the
 * program that runs at the moment.
 */
#include "engine/storage/settings.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <cmath>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <random>

#include "tests/headless.h"

using engine::Settings;
namespace fs = std::filesystem;

namespace {

// One run after another of a program that keeps its settings in a folder.
class SettingsTest : public testing::Test {
protected:
    SettingsTest() { engine::Log::SetQuiet(true); }
    // The world goes first: its end may save, which would create the folder again after it was
    // removed.
    ~SettingsTest() override {
        _world.reset();
        fs::remove_all(folder);
    }

    void Start() {
        // The old program must be gone before the new one is built. The assignment below alone
        // would build the new one first, while the old one still held the folder and had not
        // saved.
        _world.reset();
        engine::Program program;
        program.systems.push_back([this] { return engine::MakeSettings(folder); });
        _world = std::make_unique<tests::Headless>(program);
    }
    void Quit() { _world.reset(); }
    std::vector<std::string> TakeErrors() { return _world->TakeErrors(); }
    tests::Headless& World() { return *_world; }

    static std::string Read(const fs::path& file) {
        // A missing file reads as an empty string, so tests may compare contents without asking
        // whether the file exists.
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    static void Write(const fs::path& file, const std::string& content) {
        std::ofstream(file, std::ios::binary) << content;
    }

    // In memory where that can be had, since thousands of saves take long on a disk.
    const fs::path place = fs::is_directory("/dev/shm") ? fs::path("/dev/shm") : fs::temp_directory_path();
    // Settled before any fork, so a child process works in the same folder as its parent.
    const fs::path folder = place / ("settings_test_" + std::to_string(::getpid()));
    const fs::path main = folder / "settings", second = folder / "settings.second";

private:
    std::unique_ptr<tests::Headless> _world;
};

TEST_F(SettingsTest, OneTypedValueAKey) {
    // A zero byte, an invalid UTF-8 byte, a line break and a quote: each could break a format made
    // for plain text.
    const std::string bytes("\0\xFF\n\"", 4);
    // The very next float after 0.1. It survives only if all its bits are kept; with six decimal
    // digits it would come back as 0.1.
    const float odd = std::nextafter(0.1f, 1.0f);
    // The second round sets nothing and reads what the first one left, which the end of the
    // program has saved without a call to Save.
    for (const bool isRestarted : {false, true}) {
        Start();
        if (!isRestarted) {
            Settings::SetInt("int", -5);
            Settings::SetInt("zero", 0);
            Settings::SetFloat("float", odd);
            Settings::SetFloat("nan", NAN);
            Settings::SetString("text", bytes);
            Settings::SetString("changed", "text");
            // The new type takes the place of the old one, so the text is gone and GetString falls
            // back to its default.
            Settings::SetInt("changed", 3);
            Settings::SetInt("gone", 1);
            Settings::DeleteKey("gone");
        }
        EXPECT_EQ(Settings::GetInt("int"), -5);
        EXPECT_EQ(Settings::GetFloat("int", 7), 7) << "of another type";
        EXPECT_EQ(Settings::GetInt("zero", 7), 0);
        EXPECT_EQ(Settings::GetFloat("float"), odd);
        EXPECT_TRUE(std::isnan(Settings::GetFloat("nan")));
        EXPECT_EQ(Settings::GetString("text"), bytes);
        EXPECT_EQ(Settings::GetString("changed", "default"), "default");
        EXPECT_EQ(Settings::GetInt("changed"), 3);
        EXPECT_FALSE(Settings::HasKey("gone"));
    }
    Settings::DeleteAll();
    Start();
    EXPECT_FALSE(Settings::HasKey("int"));
}

TEST_F(SettingsTest, SavedByItselfWhenItMatters) {
    Start();
    const auto saved = [this] { return Read(main); };
    const std::string secret = Settings::Secret();
    Settings::SetInt("coins", 1);
    EXPECT_EQ(saved(), "") << "in memory until it is saved";
    // Pausing saves before the call returns, as the file is read right after it.
    engine::World::SetPaused(true);
    const std::string first = saved();
    EXPECT_NE(first, "");
    Settings::SetInt("coins", 2);
    engine::Scenes::Load(0);
    World().Frame();
    // Waits up to ten seconds, 1000 times 10 ms, for the save that loading a scene has set off.
    for (int i = 0; i < 1000 && saved() == first; ++i) ::usleep(10000);  // it is written while the game goes on
    EXPECT_NE(saved(), first);
    // Takes the secret's files as well. The save has to create the folder and write both anew from
    // memory, or the next start could not show the same secret.
    fs::remove_all(folder);
    Settings::SetInt("coins", 3);
    EXPECT_TRUE(Settings::Save()) << "whoever tidies up while we play";
    Start();
    EXPECT_EQ(Settings::Secret(), secret);
    EXPECT_EQ(Settings::GetInt("coins"), 3);
}

TEST_F(SettingsTest, ASaveThatHadToWaitIsNotForgotten) {
    Start();
    // The second call may come while the first save is still being written, and then has to wait
    // its turn.
    for (const int coins : {1, 2}) {
        Settings::SetInt("coins", coins);
        Settings::SaveMeanwhile();
    }
    Settings::GetState();  // waits for the first one
    const std::string first = Read(main);
    // The frame takes up the save that waited, and GetState waits until it is done. Without it the
    // file would still hold coins 1.
    World().Frame();
    Settings::GetState();
    EXPECT_NE(Read(main), first);
}

TEST_F(SettingsTest, NothingIsKeptWithoutAFolder) {
    engine::Program program;
    program.systems.push_back([] { return engine::MakeSettings(""); });
    {
        const tests::Headless world(program);
        Settings::SetInt("coins", 1);
        // True although nothing is written: there is no folder that could fail.
        EXPECT_TRUE(Settings::Save());
        EXPECT_EQ(Settings::GetInt("coins"), 1);
    }
    const tests::Headless world(program);
    EXPECT_FALSE(Settings::HasKey("coins"));
}

// The profile has two saves behind it: coins 1, then 2.
TEST_F(SettingsTest, WhateverHappensToTheFiles) {
    // If the save succeeds, coins 3 are found at the last start. If it is refused, afterwards
    // names what the files still held once they were mended.
    struct Case {
        const char* rule;
        std::function<void()> harm;
        int expected;  // coins found; 0: none
        bool isSaved = true;
        std::function<void()> mend = [] {};
        int afterwards = 3;  // after coins 3 were saved, or were not
    };
    const auto cut = [](const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); };
    const auto hide = [this](const fs::path& file) {  // there, but nobody can open it
        fs::rename(file, folder / "hidden");
        // A link to itself: opening it fails for root as well, whom file permissions would not
        // stop.
        fs::create_symlink(file.filename(), file);
    };
    const auto show = [this](const fs::path& file) {
        fs::remove(file);
        fs::rename(folder / "hidden", file);
    };
    const Case cases[] = {
        {"nothing", [] {}, 2},
        {"cut in half", [&] { cut(main); }, 1},
        {"emptied", [&] { Write(main, ""); }, 1},
        {"deleted", [&] { fs::remove(main); }, 1},
        {"the second copy cut", [&] { cut(second); }, 2},
        {"both cut: a new profile, the old ones set aside", [&] { cut(main), cut(second); }, 0},
        {"ended between two names", [&] { fs::rename(main, folder / "settings.next"); }, 2},
        {"ended before both names",
         [&] {
             // The newest save lies under "settings.next" while "settings" holds the older one
             // again. Coins 2 show that the newer one wins.
             fs::rename(main, folder / "settings.next");
             fs::copy_file(second, main);
         },
         2},
        {"cannot be opened: nothing is overwritten", [&] { hide(main); }, 1, false, [&] { show(main); }, 2},
        {"cut, and the second cannot be opened", [&] { cut(main), hide(second); }, 0, false, [&] { show(second); }, 1},
        {"a save was cut short", [&] { Write(folder / "settings.unfinished", "settings 1\n..."); }, 2},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        fs::remove_all(folder);
        Start();
        // Leaves coins 2 in the main file and coins 1 in the second.
        for (const int coins : {1, 2}) {
            Settings::SetInt("coins", coins);
            ASSERT_TRUE(Settings::Save());
        }
        Quit();
        c.harm();
        Start();
        EXPECT_EQ(Settings::GetInt("coins"), c.expected);
        Settings::SetInt("coins", 3);
        // When a newer file is there but cannot be opened, saving must fail, or it would replace
        // progress nobody has seen. With the main file hidden, coins 1 are found, the 3 are
        // refused, and after mending the 2 are back. The Quit below must not write either.
        EXPECT_EQ(Settings::Save(), c.isSaved);
        Quit();
        c.mend();
        Start();
        EXPECT_EQ(Settings::GetInt("coins"), c.afterwards);
    }
}

// The other one saves coins 1, then waits for us; it ends with one more save, or without.
TEST_F(SettingsTest, TwoProgramsAtOnce) {
    for (const bool savesAgain : {false, true}) {
        for (const bool isFirstStart : {false, true}) {
            SCOPED_TRACE(std::string(savesAgain ? "saves again" : "only ends") + (isFirstStart ? ", first start" : ""));
            fs::remove_all(folder);
            // A byte through these pipes settles who goes first, so the order does not depend on
            // sleeping long enough.
            int toOther[2], toUs[2];
            ASSERT_TRUE(::pipe(toOther) == 0 && ::pipe(toUs) == 0);
            char go = 0;
            const pid_t other = ::fork();
            if (other == 0) {
                Start();
                Settings::Secret();
                // At a first start both programs ask for the secret before either has saved.
                // Otherwise our program starts only after the other one's save and finds its coins
                // and secret there.
                if (isFirstStart && (::write(toUs[1], &go, 1) != 1 || ::read(toOther[0], &go, 1) != 1)) ::_exit(1);
                Settings::SetInt("coins", 1);
                Settings::Save();
                if (::write(toUs[1], &go, 1) != 1 || ::read(toOther[0], &go, 1) != 1) ::_exit(1);
                if (savesAgain) Settings::SetInt("coins", 2);
                // The end saves what was set last; _exit then leaves without running the rest of
                // the tests in the child.
                Quit();
                ::_exit(0);
            }
            ASSERT_EQ(::read(toUs[0], &go, 1), 1);
            Start();
            Settings::Secret();
            if (isFirstStart) {
                ASSERT_EQ(::write(toOther[1], &go, 1), 1);
                ASSERT_EQ(::read(toUs[0], &go, 1), 1);
            }
            Settings::SetInt("coins", 50);
            // The other program still holds the folder.
            EXPECT_FALSE(Settings::Save());
            ASSERT_EQ(::write(toOther[1], &go, 1), 1);
            ::waitpid(other, nullptr, 0);
            // We may take over only if the other one wrote nothing since we started. So 50 is kept
            // if it only ended, while its 2 stays if it saved again. At a first start its 1 stays,
            // as it was saved after we had begun with nothing.
            const bool isOurs = !savesAgain && !isFirstStart;
            EXPECT_EQ(Settings::Save(), isOurs);
            // The refusal while the other one still ran is not logged as an error; only the one
            // after its end is.
            EXPECT_EQ(TakeErrors().size(), isOurs ? 0u : 1u);
            Start();
            EXPECT_EQ(Settings::GetInt("coins"), isOurs ? 50 : savesAgain ? 2 : 1);
            Settings::Secret();
            EXPECT_TRUE(Settings::HasKey("coins")) << "the secret is the right one";
            for (const int end : {toOther[0], toOther[1], toUs[0], toUs[1]}) ::close(end);
        }
    }
}

TEST_F(SettingsTest, TheFirstSaveIsThereTwice) {
    Start();
    Settings::SetInt("coins", 1);
    Quit();
    // No earlier save exists, so the first one must have been written to the second file too.
    Write(main, "");
    Start();
    EXPECT_EQ(Settings::GetInt("coins"), 1);
}

TEST_F(SettingsTest, ADamagedFileIsSetAside) {
    Start();
    Settings::SetInt("coins", 1);
    Quit();
    const std::string damaged = Read(main).substr(0, 40);
    // The second round finds the name damaged1 taken and has to use damaged2, so neither file is
    // lost.
    for (const char* const name : {"settings.damaged1", "settings.damaged2"}) {
        Write(main, damaged);
        // With the second copy gone nothing good is left, and the settings begin anew.
        fs::remove(second);
        for (int start = 0; start < 2; ++start) {  // who is told of it and would rather not play is told again
            Start();
            EXPECT_FALSE(Settings::HasKey("coins"));
            EXPECT_EQ(Settings::GetState(), Settings::State::KeptAnew);
            Settings::SetInt("coins", 2);
            // Without this the end of the program would save the 2 coins. As it is, the damaged
            // file stays where it was, and the next start reports it again.
            Settings::DropChanges();
            Quit();
            EXPECT_EQ(Read(main), damaged);
        }
        Start();
        Settings::SetInt("coins", 2);
        // Only a real save moves the damaged file aside, and it logs one error for it.
        EXPECT_TRUE(Settings::Save());
        EXPECT_EQ(TakeErrors().size(), 1u);
        EXPECT_EQ(Settings::GetState(), Settings::State::Kept);
        EXPECT_EQ(Read(folder / name), damaged);
    }
}

TEST_F(SettingsTest, StrangeThingsInTheirPlaceStopNoSaving) {
    for (const char* const name : {"settings", "settings.unfinished", "settings.next", "settings.second", "secret"}) {
        SCOPED_TRACE(name);
        fs::remove_all(folder);
        // Something lies inside, so neither a plain delete nor a rename onto the name succeeds.
        // The folder has to be moved away whole, and its content must still be there afterwards.
        fs::create_directories(folder / name / "inside");
        Start();
        Settings::Secret();
        Settings::SetInt("coins", 1);
        EXPECT_TRUE(Settings::Save());
        Start();
        EXPECT_EQ(Settings::GetInt("coins"), 1);
        EXPECT_TRUE(fs::exists(folder / (std::string(name) + ".damaged1") / "inside"));
    }
}

// Before a player begins he is told what will become of his progress.
TEST_F(SettingsTest, KnowsWhetherAnythingWillBeKept) {
    using State = Settings::State;
    struct Case {
        const char* rule;
        std::function<void()> prepare;
        State expected;
    };
    const Case cases[] = {
        {"the first start", [] {}, State::Kept},
        {"nothing good is left",
         [&] {
             fs::create_directories(folder);
             Write(main, "settings");
         },
         State::KeptAnew},
        {"a file where the folder belongs", [&] { Write(folder, ""); }, State::Unwritable},
        {"a pipe where the folder belongs", [&] { ASSERT_EQ(::mkfifo(folder.c_str(), 0600), 0); }, State::Unwritable},
        {"a pipe does not hold up the start",
         [&] {
             fs::create_directories(folder);
             // Opening a pipe to read normally blocks until somebody writes, so a start that did
             // so would never end.
             ASSERT_EQ(::mkfifo(main.c_str(), 0600), 0);
         },
         State::Unreadable},
        {"gigabytes are not read",
         [&] {
             fs::create_directories(folder);
             Write(main, "");
             // Stretches the file to 4 GiB, which takes hardly any room where files may have
             // holes. The wide type is needed, as 4 << 30 does not fit an int.
             fs::resize_file(main, uintmax_t{4} << 30);
         },
         State::Unreadable},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // The program of the case before must not save into the folder that is now prepared.
        Quit();
        fs::remove_all(folder);
        c.prepare();
        Start();
        EXPECT_EQ(Settings::GetState(), c.expected);
    }
    fs::remove_all(folder);
    Start();
    ASSERT_EQ(Settings::GetState(), State::Kept);
    const pid_t other = ::fork();
    if (other == 0) {
        // A second MakeSettings on a folder that the parent holds. The child tells what it saw by
        // its exit code, and _exit keeps its copy of the fixture from being destroyed, which would
        // remove the parent's folder.
        const auto settings = engine::MakeSettings(folder);
        ::_exit(Settings::GetState() == State::HeldByAnotherProgram ? 0 : 1);
    }
    int end = 0;
    ::waitpid(other, &end, 0);
    EXPECT_EQ(end, 0) << "of two that run at once, the second one knows";
}

TEST_F(SettingsTest, AFullDiskCostsNothing) {
    const auto withRoomFor = [](rlim_t bytes, auto&& ask) {
        // A write beyond the limit sends this signal, which would end the process. Ignored, it
        // lets the write fail with an error, as on a full disk.
        std::signal(SIGXFSZ, SIG_IGN);
        rlimit before;
        getrlimit(RLIMIT_FSIZE, &before);
        // Only the soft limit is lowered, so it may be raised again without special rights. It
        // counts for each file by itself: small files still fit.
        const rlimit full{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        const auto answer = ask();
        setrlimit(RLIMIT_FSIZE, &before);
        return answer;
    };
    const auto saveWithRoomFor = [&](rlim_t bytes) { return withRoomFor(bytes, Settings::Save); };
    Start();
    EXPECT_EQ(withRoomFor(1000, Settings::GetState), Settings::State::Unwritable) << "told before anybody plays";
    // The same program gives another answer once there is room, so the state is not settled for
    // good at the start.
    EXPECT_EQ(Settings::GetState(), Settings::State::Kept);
    Settings::SetInt("coins", 1);
    const std::string secret = Settings::Secret();
    int told = 0;
    Settings::Failed().Add({[&] { ++told; }});
    for (int i = 0; i < 2; ++i) {
        // The secret alone has 32 bytes.
        EXPECT_FALSE(saveWithRoomFor(20)) << "not even for the secret";
        EXPECT_EQ(TakeErrors().size(), 1u);
        World().Frame();
        // Both saves fail and each logs an error, but listeners hear only of the first. A
        // successful save resets this, so the failure further down brings the count to 2.
        EXPECT_EQ(told, 1) << "once is enough";
    }
    ASSERT_TRUE(Settings::Save());
    Settings::SetString("story", std::string(100000, 'x'));
    // The story of 100000 characters does not fit, while the files from before are still whole.
    EXPECT_FALSE(saveWithRoomFor(1000));
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_FALSE(fs::exists(folder / "settings.unfinished")) << "a full disk needs the room";
    World().Frame();
    EXPECT_EQ(told, 2);
    const std::string kept = Read(main);

    ASSERT_TRUE(Settings::Save()) << "the next save tries again";
    // The failed save moved nothing: the last good one now becomes the second copy, just as if no
    // save had failed in between.
    EXPECT_EQ(Read(second), kept);
    Start();
    EXPECT_EQ(Settings::GetString("story").size(), 100000u);
    EXPECT_EQ(Settings::Secret(), secret);
}

// The secret that seals the profile has seen one program, with coins 1.
TEST_F(SettingsTest, WhateverHappensToTheSecret) {
    // Where isSame is false the old secret was not found, and the settings sealed with it cannot
    // be read either. setAside counts the files that were moved away for it.
    struct Case {
        const char* rule;
        std::function<void()> harm;
        bool isSame = true;  // the same secret, and all settings there
        int setAside = 0;
        bool isSaved = true;
        std::function<void()> mend = [] {};
        Settings::State told = Settings::State::Kept;  // before he plays
    };
    const fs::path secret = folder / "secret", copy = folder / "secret.second";
    const auto alter = [](const fs::path& file) {
        std::string content = Read(file);
        // Flips one bit and keeps the length, so only a check of the content can notice it.
        content[5] ^= 1;
        Write(file, content);
    };
    const auto hide = [this](const fs::path& file) {  // there, but nobody can open it
        // Each file gets a hidden name of its own, as some cases hide both at once.
        fs::rename(file, folder / ("hidden " + file.filename().string()));
        fs::create_symlink(file.filename(), file);
    };
    const auto show = [this](const fs::path& file) {
        fs::remove(file);
        fs::rename(folder / ("hidden " + file.filename().string()), file);
    };
    const auto forget = [this](int saves) {  // as settings of an older version do
        Start();
        // One save takes the secret out of the newest file only, since the second copy still has
        // the save before. After two saves neither knows it any longer.
        for (int i = 0; i < saves; ++i) {
            Settings::DeleteKey("secret");
            Settings::SetInt("saves", i);
            Settings::Save();
        }
        Quit();
    };
    const Case cases[] = {
        {"nothing", [] {}},
        {"one deleted", [&] { fs::remove(secret); }},
        {"one altered", [&] { alter(secret); }},
        {"the other one cut", [&] { fs::resize_file(copy, 31); }},
        {"one cannot be opened", [&] { hide(secret); }},
        {"both deleted: the settings know it too", [&] { fs::remove(secret), fs::remove(copy); }},
        {"both altered", [&] { alter(secret), alter(copy); }},
        {"neither can be opened", [&] { hide(secret), hide(copy); }},
        {"lost in the newest settings too: the second copy knows it",
         [&] { forget(1), fs::remove(secret), fs::remove(copy); }},
        {"lost everywhere: all begins anew, the old is set aside",
         [&] { forget(2), fs::remove(secret), fs::remove(copy); }, false, 2, true, [] {}, Settings::State::KeptAnew},
        {"known nowhere else, and neither can be opened: nothing is overwritten",
         [&] { forget(2), hide(secret), hide(copy); }, false, 0, false, [&] { show(secret), show(copy); },
         Settings::State::Unreadable},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        fs::remove_all(folder);
        Start();
        Settings::SetInt("coins", 1);
        const std::string before = Settings::Secret();
        EXPECT_EQ(before.size(), 32u);
        Quit();
        EXPECT_EQ(fs::status(secret).permissions(), fs::perms::owner_read | fs::perms::owner_write);
        c.harm();
        Start();
        EXPECT_EQ(Settings::GetState(), c.told);
        // Starting alone moves nothing. If the changes are dropped, the next start finds the same
        // files and reports the same.
        if (c.told == Settings::State::KeptAnew) {  // who would rather not play leaves all as it is
            Settings::DropChanges();
            Start();
            EXPECT_EQ(Settings::GetState(), c.told);
        }
        EXPECT_EQ(Settings::Secret() == before, c.isSame);
        EXPECT_EQ(Settings::HasKey("coins"), c.isSame);
        Settings::SetInt("level", 1);
        EXPECT_EQ(Settings::Save(), c.isSaved);
        int setAside = 0;
        for (const fs::directory_entry& file : fs::directory_iterator(folder))
            setAside += file.path().string().find("damaged") != std::string::npos;
        EXPECT_EQ(setAside, c.setAside);
        // One error for each file set aside, so two when all begins anew. If nothing may be
        // overwritten none is moved, but one error is still due.
        EXPECT_EQ(TakeErrors().size(), c.isSame ? 0u : std::max(1u, static_cast<unsigned>(c.setAside)));
        // Where saving was refused, the secret of this run was never kept, so after mending the
        // one from before must come back.
        const std::string now = c.isSaved ? Settings::Secret() : before;
        Quit();
        c.mend();
        // No program runs here, so nothing is found, even though the files are mended.
        EXPECT_EQ(Settings::HasKey("coins"), false);
        Start();
        EXPECT_EQ(Settings::Secret(), now);
        EXPECT_EQ(Settings::HasKey("coins"), c.isSame || !c.isSaved);
        EXPECT_TRUE(TakeErrors().empty());
    }
}

TEST_F(SettingsTest, RandomDamageIsAlwaysNoticed) {
    Start();
    // Two saves, so the good main file has coins 2 and the older one coins 1.
    for (const int coins : {1, 2}) {
        for (int i = 0; i < 20; ++i) Settings::SetString("key " + std::to_string(i), std::string(i, 'a'));
        Settings::SetInt("coins", coins);
        Settings::Save();
    }
    Quit();
    const std::string good = Read(main), older = Read(second);
    // A fixed seed, so the number of a failing round leads to the same damage again.
    std::mt19937 random(1);
    // Gives a number from 0 to end - 1, so end must not be 0.
    const auto below = [&](size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(random); };
    testing::internal::CaptureStderr();  // it tells every time
    for (int round = 0; round < 3000; ++round) {
        std::string damaged = good;
        const size_t at = below(good.size());
        // Each kind changes the content for certain: cut short, one bit flipped, one to nine equal
        // bytes put in, or up to nine taken out.
        switch (below(4)) {
            case 0:
                damaged.resize(at);
                break;
            case 1:
                damaged[at] ^= static_cast<char>(1 << below(8));
                break;
            case 2:
                damaged.insert(at, 1 + below(9), static_cast<char>(below(256)));
                break;
            case 3:
                damaged.erase(at, 1 + below(9));
        }
        // Frees the name again, so that no files pile up over 3000 rounds.
        fs::remove(folder / "settings.damaged1");
        Write(main, damaged);
        Write(second, older);
        const auto settings = engine::MakeSettings(folder);
        // Coins 1 mean that the damage was noticed and the older copy taken. 2 would mean that a
        // damaged file was accepted, 0 that the good copy was passed over too.
        ASSERT_EQ(Settings::GetInt("coins"), 1) << "round " << round;
    }
    testing::internal::GetCapturedStderr();
}

}  // namespace
