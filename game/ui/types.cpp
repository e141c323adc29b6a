/*
 * Adds the interface's components to a catalogue that the caller hands over. ListUiTypes takes it
 * by reference, calls Add once for each type and keeps nothing itself. The includes belong to the
 * list: a type has to be declared before it can be named as a template argument here.
 */
#include "game/ui/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/character/character_movement.h"
#include "game/moves/player_movement_trigger.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "game/ui/cursors/no_players_screen.h"
#include "game/ui/cursors/player_cursor.h"
#include "game/ui/cursors/scroll_rect_focus.h"
#include "game/ui/cursors/selection_aids.h"
#include "game/ui/hud/attack_indicator.h"
#include "game/ui/hud/capture_tools.h"
#include "game/ui/hud/climb_sign.h"
#include "game/ui/hud/damage_number.h"
#include "game/ui/hud/enemy_health_bar.h"
#include "game/ui/hud/flexible_joystick.h"
#include "game/ui/hud/floating_action_zone.h"
#include "game/ui/hud/health_bar.h"
#include "game/ui/hud/hero_badge.h"
#include "game/ui/hud/hud_holder.h"
#include "game/ui/hud/joystick.h"
#include "game/ui/hud/key_hints.h"
#include "game/ui/hud/key_letter.h"
#include "game/ui/hud/key_sign.h"
#include "game/ui/hud/off_screen_indicators.h"
#include "game/ui/hud/player_indicators.h"
#include "game/ui/hud/shown_in_combo.h"
#include "game/ui/hud/ui_shake.h"
#include "game/ui/load_scene.h"
#include "game/ui/menu/camera_shift_menu.h"
#include "game/ui/menu/menu_aspect_fit.h"
#include "game/ui/menu/menu_camera_fit.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/menu/menu_free_roam.h"
#include "game/ui/menu/menu_popup_coordinator.h"
#include "game/ui/menu/menu_troops_spawner.h"
#include "game/ui/menu/set_chi_so_max.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/run_end/return_record_popup.h"
#include "game/ui/run_end/return_record_transition.h"
#include "game/ui/settings/delete_progress_button.h"
#include "game/ui/settings/disable_light_for_better_performance.h"
#include "game/ui/settings/fps_display.h"
#include "game/ui/settings/graphics_quality.h"
#include "game/ui/settings/pause_menu.h"
#include "game/ui/settings/setting_game.h"
#include "game/ui/settings/swap_version.h"
#include "game/ui/speech/chat_bubble.h"
#include "game/ui/speech/delayed_talking.h"
#include "game/ui/speech/floor_checkpoint_hint.h"
#include "game/ui/speech/hero_skin_first_time_tutorial.h"
#include "game/ui/speech/how_to_play_assets.h"
#include "game/ui/speech/speech_bubble.h"
#include "game/ui/speech/talking_head.h"
#include "game/ui/speech/thumb_tips.h"
#include "game/ui/story/change_scene_after_walking.h"
#include "game/ui/story/esc_quit.h"
#include "game/ui/story/game_mode_scene_manager.h"
#include "game/ui/story/game_mode_screen_transition.h"
#include "game/ui/story/game_over_button.h"
#include "game/ui/story/gym_complete_trigger.h"
#include "game/ui/story/mode_select.h"
#include "game/ui/story/next_scene_button.h"
#include "game/ui/story/nightmare_level.h"
#include "game/ui/story/quit_screen.h"
#include "game/ui/story/scene_fade_out_wipe.h"
#include "game/ui/story/skip_scene_after_time.h"
#include "game/ui/story/speed_run_timer.h"
#include "game/ui/story/story_continue.h"
#include "game/ui/story/title_screen.h"
#include "game/ui/story/victory_screen.h"
#include "game/ui/widgets/animated_sprite.h"
#include "game/ui/widgets/animation_ui.h"
#include "game/ui/widgets/appear_after_time.h"
#include "game/ui/widgets/blur_in_text.h"
#include "game/ui/widgets/bounce_in.h"
#include "game/ui/widgets/button_3d.h"
#include "game/ui/widgets/confetti.h"
#include "game/ui/widgets/confirm_purchase_popup.h"
#include "game/ui/widgets/gives_way_to_cards.h"
#include "game/ui/widgets/gives_way_to_notices.h"
#include "game/ui/widgets/particles_from_text.h"
#include "game/ui/widgets/popup.h"
#include "game/ui/widgets/scroll_snap_rect.h"

namespace game {

// The entries follow plain character order, in which capitals come before small letters:
// FPSDisplay stands before FlexibleJoystick, and HUDHolder before HealthBar. Keeping to it makes a
// doubled or forgotten entry easy to spot. A new component needs its header among the includes as
// well as a line here.
void ListUiTypes(Types& types) {
    types.Add<AnimGlyphs>();
    // Destroys its own object after the last picture, so it must not sit on an object that has to
    // stay.
    types.Add<AnimatedSprite>();
    // One entry covers sliding, pulsing, late showing, changing texts and turning, since a
    // TypeAnimUI value picks among them. Another movement of this kind needs a value there, not a
    // type here.
    types.Add<AnimationUI>();
    // VictoryScreen finds these by type below its custom game screen, inactive ones included, and
    // disables them to hold back their countdown.
    types.Add<AppearAfterTime>();
    types.Add<AttackIndicator>();
    // BlockedTaps, which would stand before this one, has no entry because it is a plain class and
    // not a Component: whoever holds one calls Forward every frame.
    types.Add<BlurInText>();
    types.Add<BounceIn>();
    types.Add<Button3D>();
    // No include carries this type's name, nor those of GIFControls, PlayerCard or ModeTrigger.
    // They are declared in headers named after something else, so an include that seems to have no
    // entry may still be needed.
    types.Add<Button3DRenderer>();
    types.Add<CameraShiftMenu>();
    types.Add<ChangeSceneAfterWalking>();
    types.Add<ChatBubble>();
    types.Add<ClimbSign>();
    types.Add<Confetti>();
    types.Add<ConfirmPurchasePopup>();
    types.Add<DamageNumber>();
    types.Add<DelayedTalking>();
    types.Add<DeleteProgressButton>();
    types.Add<DisableLightForBetterPerformance>();
    types.Add<EnemyHealthBar>();
    types.Add<EscQuit>();
    types.Add<FPSDisplay>();
    types.Add<FlexibleJoystick>();
    types.Add<FloatingActionZone>();
    types.Add<FloorCheckpointHint>();
    types.Add<GIFControls>();
    types.Add<GameModeSceneManager>();
    types.Add<GameModeScreen>();
    types.Add<GameModeScreenTransition>();
    types.Add<GameOverButton>();
    types.Add<GameOverUI>();
    types.Add<GivesWayToCards>();
    types.Add<GivesWayToNotices>();
    types.Add<GymCompleteTrigger>();
    types.Add<HUDHolder>();
    types.Add<HealthBar>();
    types.Add<HealthBarAssignment>();
    types.Add<HeroBadge>();
    types.Add<HeroSkinFirstTimeTutorial>();
    types.Add<HideUIGameplay>();
    types.Add<HowToPlayAssets>();
    types.Add<IndividualPlayerUIController>();
    types.Add<Joystick>();
    types.Add<KeyHints>();
    types.Add<KeyLetter>();
    types.Add<KeySign>();
    types.Add<LoadScene>();
    types.Add<MenuAspectFit>();
    types.Add<MenuControl>();
    types.Add<MenuFreeRoam>();
    // The one entry out of order: by its name it belongs before MenuControl.
    types.Add<MenuCameraFit>();
    types.Add<MenuPopupCoordinator>();
    types.Add<MenuTroopsSpawner>();
    types.Add<ModeSelect>();
    types.Add<ModeTrigger>();
    types.Add<NextSceneButton>();
    types.Add<NightmareLevel>();
    types.Add<NoPlayersScreen>();
    types.Add<OffScreenIndicators>();
    types.Add<ParticlesFromText>();
    types.Add<PauseMenu>();
    types.Add<PlayerCard>();
    types.Add<PlayerCursor>();
    types.Add<PlayerIndicators>();
    types.Add<Popup>();
    types.Add<QuitScreen>();
    types.Add<ReturnRecordPopup>();
    types.Add<ScaleUIOnSelect>();
    types.Add<SceneFadeOutWipe>();
    types.Add<ScrollRectFocus>();
    types.Add<ScrollSnapRect>();
    types.Add<SelectFirstButton>();
    types.Add<SelectionManager>();
    types.Add<SetChiSoMax>();
    types.Add<SettingGame>();
    types.Add<ShownInCombo>();
    types.Add<SkipSceneAfterTime>();
    types.Add<SlidesBelowNotices>();
    types.Add<SpeechBubble>();
    // Its DESIGNED list names the label, the button image and the two sprites. The time, the shown
    // setting and the working flag are not in it and begin with the values written in the class.
    types.Add<SpeedRunTimer>();
    // EndGame looks for a QuitScreen on the same object and does nothing without one, so the two
    // have to be placed together.
    types.Add<StoryContinue>();
    types.Add<SwapVersion>();
    types.Add<TalkingHead>();
    types.Add<ThumbTips>();
    // Has no behaviour of its own: it holds a public scene reference for other code to read.
    types.Add<TitleScreen>();
    types.Add<UIShake>();
    // This type and the next two share victory_screen.h; a header with several components needs a
    // line for each. IsRunWon copes with there being no VictoryScreen at all and then answers
    // false.
    types.Add<VictoryScreen>();
    types.Add<VictoryScreenButton>();
    types.Add<VictoryScreenGymOption>();
}

}  // namespace game
