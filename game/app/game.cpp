/*
 * Registers the game's types and its start-up work with the engine's program. AddGame runs none of
 * that work itself: it appends functions to two lists, and the program calls them later at the
 * step that each one names. The small functions before it are such entries, or are handed over by
 * one, and connect engine and game: the online services, the notice about failed saving and the
 * sound of a click.
 */
#include "game/app/game.h"

#include "engine/app/app.h"
#include "engine/assets/assets.h"
#include "engine/storage/settings.h"
#include "engine/ui/click_sound.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/audio/types.h"
#include "game/character/types.h"
#include "game/combat/types.h"
#include "game/coop/link/p2p_bootstrap.h"
#include "game/coop/types.h"
#include "game/customgame/types.h"
#include "game/foundation/device_platform.h"
#include "game/foundation/runtime.h"
#include "game/foundation/types.h"
#include "game/maths/types.h"
#include "game/meta/challenge/gameplay_milestones.h"
#include "game/meta/types.h"
#include "game/moves/types.h"
#include "game/online/ads_toast.h"
#include "game/online/app_open_manager.h"
#include "game/online/comeback_notifications.h"
#include "game/online/crash_context.h"
#include "game/online/firebase_init.h"
#include "game/online/funnel_analytics.h"
#include "game/online/house_advert.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/online/max_manager.h"
#include "game/online/types.h"
#include "game/progression/types.h"
#include "game/save/secure_prefs.h"
#include "game/save/types.h"
#include "game/tower/types.h"
#include "game/ui/settings/disable_light_for_better_performance.h"
#include "game/ui/settings/graphics_quality.h"
#include "game/ui/speech/floor_checkpoint_hint.h"
#include "game/ui/types.h"

namespace game {

// What talks to the world outside stays while scenes come and go.
static void StartOnline() {
    SceneObject& object = SceneObject::Create("Online");
    // One object carries all the services below, so this single call keeps the four of them
    // through a change of scene.
    object.SurviveSceneSwitch();
    object.AddComponent<FirebaseInit>();
    object.AddComponent<AppOpenManager>();
    object.AddComponent<MaxManager>();
    object.AddComponent<ComebackNotifications>();
}

static void TellOfLostProgress() {
    // Added once at the start, so whichever part of the game fails to save, the player is told in
    // the same way.
    Settings::Failed().Add({[] { AdsToast::Show("Your progress can't be saved.\nIs the disk full?"); }});
}

// The engine knows a click's sound just by the name of its bank; the bank itself is a type of the
// game. This is handed to ClickSound before any scene, and looks the bank up at each click.
static void PlayClick(const std::string& bank) {
    EffectSoundBankExtenstions::Play(&engine::Assets::Get<EffectSoundBank>(bank));
}

void AddGame(engine::Program& program) {
    using Step = engine::Program::Step;
    // Inserted at the end, so whatever the program already lists, such as the engine's own types,
    // stays in front.
    program.types.insert(program.types.end(),
                         {ListFoundationTypes, ListMathsTypes, ListSaveTypes, ListAudioTypes, ListCharacterTypes,
                          ListMovesTypes, ListCombatTypes, ListTowerTypes, ListCustomGameTypes, ListProgressionTypes,
                          ListMetaTypes, ListUiTypes, ListOnlineTypes, ListCoopTypes});
    // Grouped by step: settings and hooks before any scene, services before the first one, and
    // what follows it last. Keep a new entry within its group. Most entries are functions that are
    // merely named, but engine::LoadGameData() is called right here, and what it returns is the
    // entry. It stands after the settings and before Runtime::Initialize.
    program.start.insert(program.start.end(), {{Step::BeforeAnyScene, SecurePrefs::Reset},
                                               {Step::BeforeAnyScene, DevicePlatform::ResetCache},
                                               {Step::BeforeAnyScene, GraphicsQuality::ResetCache},
                                               {Step::BeforeAnyScene, DisableLightForBetterPerformance::ReadSettings},
                                               {Step::BeforeAnyScene, DevicePlatform::ChooseAtFirstStart},
                                               {Step::BeforeAnyScene, [] { Adverts::Use(HouseAdvert::Agency()); }},
                                               {Step::BeforeAnyScene, [] { engine::ClickSound::Use(PlayClick); }},
                                               engine::LoadGameData(),
                                               {Step::BeforeFirstScene, Runtime::Initialize},
                                               {Step::BeforeFirstScene, CrashContext::Boot},
                                               {Step::BeforeFirstScene, StartOnline},
                                               {Step::BeforeFirstScene, TellOfLostProgress},
                                               {Step::BeforeFirstScene, P2PBootstrap::Init},
                                               {Step::BeforeFirstScene, GameplayMilestones::Init},
                                               {Step::AfterFirstScene, FloorCheckpointHint::Bootstrap},
                                               {Step::AfterFirstScene, GraphicsQuality::Init},
                                               {Step::AfterFirstScene, FunnelAnalytics::GameLaunch},
                                               {Step::AfterFirstScene, WeeklyLeaderboard::Boot}});
}

}  // namespace game
