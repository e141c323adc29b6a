// Every key under which something outlives the program, with its odd spellings: they are what players have on their
// disks, and never change. Missions, rooms, heroes and passives name theirs in designer data.
#pragma once

namespace game::SavedKeys {

// ---- the profile (GamePrefs)
inline constexpr char keyGame[] = "keyGame";  // there once a profile is
inline constexpr char installDate[] = "installDate", sessionCount[] = "sessionCount", updateVersion[] = "updateVersion";
inline constexpr char currentChap[] = "_currentchap";
inline constexpr const char* currentLevel[] = {"currentLevel", "_currentLevelEscape", "_currentLevelChap3",
                                               "_currentLevelChap4"};  // by chapter
// These get "_Chap" and the chapter's number, from 1 on. Move slots get it from the second chapter on only.
inline constexpr char recordLevel[] = "recordLevel", returnRecordOffer[] = "returnRecordOffer",
                      recordMove[] = "recordMove";
inline constexpr char promotionLevel[] = "protmotionLevel";  // "promoLevel" is another one
inline constexpr char currentHero[] = "currentHero", currentHp[] = "currentHp";
inline constexpr char music[] = "music", sound[] = "sound", rate[] = "rate";
inline constexpr char coin[] = "coin", hammer[] = "numhammer", levelHero[] = "levelHero", maxXpPoint[] = "maxXpPoint";
inline constexpr char highestFloor[] = "highlestFloor", enemiesKilled[] = "enemieskilled",
                      enemiesKillMax[] = "enemieskillMax", bossKilled[] = "bossKill", bossKillMax[] = "bossKillMax";
inline constexpr char highestFloorHero[] = "highLestFloorHero";
inline constexpr char coinBag[] = "coinBag", countRefund[] = "countrefun", coinRun[] = "coinRun";
inline constexpr char difficult[] = "difficult";  // "difficulty" is another one
inline constexpr char bonusDamageRevival[] = "bonusDamageRevival", countEnterElevator[] = "countEnterElevator";
inline constexpr char roll[] = "_roll", skipFightOrRollFirstRun[] = "skipFightOrRollFirstRun";
inline constexpr char itemUnstoppableUnlocked[] = "itemUnstoppableUnlocked",
                      itemUnstoppableCount[] = "itemUnstoppableCount";
inline constexpr char removeAds[] = "removeADS";
inline constexpr char healthMaxBonus[] = "healthMaxBonus", timeOnline[] = "_timeOnline",
                      levelPassive[] = "levelPassive";
inline constexpr char dailyGift[] = "dailyGift", freeVideoDailyGift[] = "_freeVideoDailyGift", timeGift[] = "_timeGift";
inline constexpr char giftOwedType[] = "_giftOwedType", giftOwed[] = "_giftOwed";  // claimed, but not paid yet
inline constexpr char hammerWork[] = "_hammerWork", timeWorking[] = "_timeWorking",
                      dateWorkingTime[] = "_dateWorkingTime", hammerRolledHours[] = "HammerRolledHours";

// Of a run: its promotions, bosses and difficulty, and the name of the friend in it.
inline constexpr char promoLevel[] = "promoLevel", overallPromoLevel[] = "overallPromoLevel",
                      bossesDefeated[] = "BossesDefeated", difficulty[] = "difficulty", friendName[] = "friendName";
inline constexpr char bossesBelow[] = "BossesBelow_";   // and the chapter's index: those whom he has left behind
inline constexpr char careerWorker[] = "careerWorker";  // and the player's number: whom he has begun his career as

// The daily challenge; a target for each tier, 0 to 2.
inline constexpr char challengeDay[] = "dc_day", challengeTheme[] = "dc_theme", challengeProgress[] = "dc_progress",
                      challengeClaimed[] = "dc_claimed", challengeRunKills[] = "dc_run_kills",
                      challengeStreak[] = "dc_streak", challengeStreakDay[] = "dc_streak_day",
                      challengeTarget[] = "dc_target_";

// What was unlocked and shown. Heroes, archetypes and sales add their index, the second pair an archetype's name.
inline constexpr char freeHeroShown[] = "FreeHeroShown_", freeHeroAds[] = "FreeHeroAds_", unlock[] = "Unlock ",
                      trophy[] = "Trophy ";
inline constexpr char archetypeUnlock[] = "Archetype_Unlock_", archetypeTrophy[] = "Archetype_Trophy_";
inline constexpr char minimumWage[] = "MinimumWage", unlockedCustomGame[] = "HasUnlockedCustomGame",
                      officeTutorialSeen[] = "OfficeTutorialSeen", officeUnlockCelebrated[] = "OfficeUnlockCelebrated",
                      upgradeTutorialSeen[] = "HasSeenUpgradeTutorial",
                      missionTutorialSeen[] = "HasSeenMissionTutorial",
                      heroSkinTutorialSeen[] = "HasSeenHeroSkinTutorial", menuViewHintSeen[] = "HasSeenMenuViewHint",
                      menuPopupSequence[] = "MenuPopupSeq", menuPopupLast[] = "MenuPopupLast_";
inline constexpr char raiseOwed[] = "RaiseOwed";  // he has won the last tower, and not said yet what is next

// Adverts, and the weekly board; its mask has words 0 to 4.
inline constexpr char bannerUnlocked[] = "bannerUnlocked", weeklyBoardBuilt[] = "weeklyBoardBuilt",
                      boardScoreModel[] = "lbScoreModel", boardWeek[] = "lbWeek", boardWeekBest[] = "lbWeekBest",
                      boardWeekMilestone[] = "lbWeekMilestone", boardWeekRankReward[] = "lbWeekRankReward",
                      boardWeekMask[] = "lbWeekMask";

// ---- sealed, but never part of a co-op run's forgotten changes (SecurePrefs)
inline constexpr char coopHostTickets[] = "coop_host_tickets", coopUnlockLevel[] = "coop_rc_unlock_level",
                      coopDailyHosts[] = "coop_rc_daily_hosts", coopFirstDay[] = "coop_first_day",
                      coopQuotaDay[] = "coop_quota_day", coopHostsUsed[] = "coop_hosts_used",
                      coopBonusHosts[] = "coop_bonus_hosts", coopTrustedUtc[] = "coop_trusted_utc",
                      coopTrustedBoot[] = "coop_trusted_boot_ms", coopUnlockAnnounced[] = "coop_unlock_announced";

// ---- plain, for what must work without a profile (Settings); one more is DevicePlatform::DesktopModeKey
inline constexpr char musicVolume[] = "Settings_musicVolume", canPlaceMoves[] = "Settings__canPlaceMoves",
                      graphicsQuality[] = "GraphicsQualitySetting", graphicsQualityAuto[] = "GraphicsQualityAuto",
                      hasLaunchedBefore[] = "HasLaunchedBefore", showTimer[] = "ShowTimer",
                      throughNightmare[] = "Has_Been_Through_Nightmare",
                      trainingComplete[] = "Saitama_Training_Complete", boardOptedIn[] = "WeeklyLb.OptedIn",
                      boardSignedOut[] = "WeeklyLb.SignedOut", boardHelpSeen[] = "WeeklyLb.HelpSeen",
                      boardSnapshot[] = "WeeklyLb.Snapshot", signInHammers[] = "PlayerReward.SignInHammers";

}  // namespace game::SavedKeys
