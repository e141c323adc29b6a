// How a won run ends: time slows, the camera leaves the tower behind, and above it stand the choices. In a game that a
// player made his message crawls up the screen first.
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/core/routine.h"
#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "game/foundation/scene_reference.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/names.h"
#include "game/ui/widgets/appear_after_time.h"

namespace game {

class VictoryScreen : public SingletonBehaviour<VictoryScreen> {
    DESIGNED(VictoryScreen, _victoryMusic, _victoryMusicLow, _sceneUnlock, _sceneNewCareer, _sceneGym,
             _sceneEditCustomGame, _cameraTransform, _firstChoice, _saitamaChoice, _saitamaArchitype, _customGameScreen,
             _customGameTitle, _customGameText, _customGameTextViewportSize, _crawlInitialDelay, _crawlSpeed)
    OPERATIONS(VictoryScreen, StartVictory, RaiseWage, EndGame, GoToGym, RestructureCompany)
public:
    void StartVictory();
    bool HasWon() const { return _hasWon; }
    static bool IsRunWon() { return Find() && Find()->HasWon(); }

    // ---- the choices
    void RaiseWage();  // more may be asked for at the next career's start
    void EndGame();
    void GoToGym();
    void RestructureCompany();  // back to the editor, with the game that was played

    void OnStart() override;

private:
    Routine Victory();
    Routine Crawl(float end);
    void RiseTo(Vec3 target) const;
    float MissingTo(Vec3 target) const;
    void ShowChoices();
    void RevealButtons();

    Ref<AudioClip> _victoryMusic, _victoryMusicLow;
    SceneReference _sceneUnlock, _sceneNewCareer, _sceneGym, _sceneEditCustomGame;
    Ref<SceneObject> _cameraTransform;
    Ref<SceneObject> _firstChoice, _saitamaChoice;
    Ref<OfficeArchitype> _saitamaArchitype;
    Ref<SceneObject> _customGameScreen;
    Ref<Label> _customGameTitle, _customGameText;
    float _customGameTextViewportSize = 500;  // height of what is seen of the text
    float _crawlInitialDelay = 3;
    float _crawlSpeed = 30;

    bool _hasWon = false, _isOnePunch = false, _hasShownCustomGameButtons = false;
    std::vector<Ref<AppearAfterTime>> _customGameAppearingChoiceButtons;
};

// A choice that grows while it is selected.
class VictoryScreenButton : public Component, public ISelectHandler, public IHoverHandler {
    DESIGNED(VictoryScreenButton, _border)
    OPERATIONS(VictoryScreenButton, Hilight, Unhilight)
public:
    bool hasIncreased = false;

    void Hilight();
    void Unhilight();

    void OnSelect() override { Hilight(); }
    void OnDeselect() override { Unhilight(); }
    void OnPointerEnter(const PointerEvent&) override { Hilight(); }
    void OnPointerExit(const PointerEvent&) override { Unhilight(); }

private:
    void Resize(float size);
    Ref<SceneObject> _border;
};

// Puts the gym in place of another choice, for who has earned it and has not trained yet.
class VictoryScreenGymOption : public Component {
    DESIGNED(VictoryScreenGymOption, _oldButton, _gymButton)
public:
    void OnStart() override;
    void OnAfterFrame() override;

private:
    Ref<SceneObject> _oldButton, _gymButton;
    bool _tryChangeOptions = false;
};

}  // namespace game
