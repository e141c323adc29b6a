/*
 * Checks which writes of a sandboxed run outlive it. Values are stored first, then changed, hidden
 * or deleted within the sandbox, and read again twice: after EndSandbox and after a restart. Of
 * the new values only the coins, the sound switch and what goes straight through SecurePrefs are
 * expected to remain.
 */
#include "game/save/game_prefs.h"

#include "tests/game/save/saved.h"

using engine::Settings;
using game::GamePrefs;
using game::SecurePrefs;
using tests::Saved;

namespace {

class GamePrefsTest : public Saved {};

TEST_F(GamePrefsTest, OfACoopRunOnlyCoinsAndSwitchesAreReal) {
    Start(false);
    GamePrefs::SetInt("coin", 100);
    GamePrefs::SetInt("sound", 1);
    GamePrefs::SetInt("currentLevel", 3);
    GamePrefs::SetInt("protmotionLevel", 4);
    GamePrefs::SetString("friendName", "Ann");
    engine::Settings::Save();

    GamePrefs::BeginSandbox();
    EXPECT_TRUE(GamePrefs::IsSandboxed());
    EXPECT_EQ(GamePrefs::GetInt("currentLevel"), 3) << "what the run does not change shows through";
    GamePrefs::SetInt("currentLevel", 0);
    EXPECT_EQ(GamePrefs::GetInt("currentLevel", 7), 0);
    GamePrefs::SetFloat("protmotionLevel", 1);
    EXPECT_EQ(GamePrefs::GetInt("protmotionLevel", 7), 7) << "of another type, and hides the stored one";
    GamePrefs::DeleteKey("friendName");
    EXPECT_FALSE(GamePrefs::HasKey("friendName"));
    EXPECT_EQ(GamePrefs::GetString("friendName", "nobody"), "nobody");
    GamePrefs::SetString("friendName", "Bob");
    EXPECT_TRUE(GamePrefs::HasKey("friendName"));
    SecurePrefs::SetInt("coop_hosts_used", 1);
    GamePrefs::SetInt("coin", 250);
    GamePrefs::SetInt("sound", 0);
    // Clears only the run's own values: the 250 coins set just above must outlast it.
    GamePrefs::DeleteAll();

    const std::string before = Read(folder / "settings");
    GamePrefs::Save();
    EXPECT_EQ(Read(folder / "settings"), before);
    GamePrefs::SavePassThrough();
    // The write goes on in the background, so the file is polled 1000 times, 10 ms apart: some ten
    // seconds at most.
    for (int i = 0; i < 1000 && Read(folder / "settings") == before; ++i) ::usleep(10000);  // while the game goes on
    EXPECT_NE(Read(folder / "settings"), before);

    for (const bool isRestarted : {false, true}) {
        if (isRestarted)
            Start(false);
        else
            GamePrefs::EndSandbox();
        EXPECT_EQ(GamePrefs::GetInt("coin"), 250);
        EXPECT_EQ(GamePrefs::GetInt("sound", 1), 0) << "he still wants to hear nothing";
        EXPECT_EQ(GamePrefs::GetInt("currentLevel"), 3);
        EXPECT_EQ(GamePrefs::GetInt("protmotionLevel"), 4);
        EXPECT_EQ(GamePrefs::GetString("friendName"), "Ann");
        EXPECT_EQ(GamePrefs::GetInt("coop_hosts_used"), 1) << "counts in co-op runs too";
    }
    // Outside the sandbox the same call does reach the stored coins.
    GamePrefs::DeleteAll();
    EXPECT_FALSE(GamePrefs::HasKey("coin"));
}

}  // namespace
