// The hub of the kinds of game: the heroes walk into the zone of one. A second player comes and goes with one key.
#pragma once

#include "engine/core/routine.h"
#include "engine/input/controller.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class CharacterInput;
class CharacterMovementState;
class EffectSoundBank;
class GameModeScreen;
class ModeSelect;
class Unit;

class GameModeSceneManager : public Component {
    DESIGNED(GameModeSceneManager, _joinText, _playerControls, _joinSound, _useSound, _appearSound, _suicideMovement,
             _screen)
public:
    std::vector<Ref<ModeSelect>> modeSelects;  // the zones register themselves
    Ref<ModeSelect> currentMode;               // in which all players stood last

    void OnStart() override;
    void OnFrame() override;

private:
    static Unit* SecondPlayer();
    void FollowController();
    bool IsJoinPressed() const;
    bool IsStrikePressed() const;
    Routine Join();
    Routine Leave();
    void RemoveAtOnce();
    void Forget();  // the run, and the second player with it
    void MovePanel() const;
    void Depart() const;

    bool _hasSpawnedPlayer2 = false, _killPlayer2 = false;
    bool _isJoining = false;
    Ref<Label> _joinText;
    Ref<SceneObject> _playerControls;  // what the keys are, while there are two
    std::vector<Ref<CharacterInput>> _input;
    std::shared_ptr<const Controller> _inputDevice;  // the second player's
    Ref<EffectSoundBank> _joinSound, _useSound, _appearSound;
    Ref<CharacterMovementState> _suicideMovement;
    Ref<GameModeScreen> _screen;  // the way into a game
};

}  // namespace game
