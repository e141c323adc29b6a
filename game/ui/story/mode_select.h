// A zone of the hub: who stands in it with all players and strikes leaves for its kind of game.
#pragma once

#include "engine/physics/contact.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/sprite_renderer.h"
#include "game/foundation/scene_reference.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class GameModeSceneManager;

class ModeSelect : public Component {
    DESIGNED(ModeSelect, _lightMaterials, _headingObjects, _useText, _nextScene, _isLocked, _isStartUpMode)
public:
    bool IsLocked() const { return _isLocked; }
    bool IsTriggered();                       // somebody is in it; it also shows that
    const SceneReference& NextScene() const;  // another one for two players, when there is one
    void AddCurrentMode();

    void OnStart() override;
    void OnFrame() override;
    void OnTriggerStay(const Contact& contact) override;
    void OnTriggerExit(const Contact& contact) override;

private:
    static int PlayerCount();

    std::vector<Ref<SpriteRenderer>> _lightRenders;  // all below it
    std::array<Ref<Material>, 2> _lightMaterials;    // idle, lit
    std::vector<Ref<SceneObject>> _headingObjects;   // open, open with somebody in it, locked, and so on
    Ref<SceneObject> _useText;                       // which key leaves
    std::vector<SceneReference> _nextScene;          // for one player, and for two
    std::vector<Ref<CharacterMovement>> _charactersTryingToCollect;  // who stand in it
    Ref<GameModeSceneManager> _gameModeManager;
    bool _isLocked = false;
    bool _isStartUpMode = false;  // leads to the games that players make, once they are unlocked
};

// Something in a zone that lights up or turns while somebody stands there.
class ModeTrigger : public Component {
    DESIGNED(ModeTrigger, canSwitchOn, canRotate, _onOffObjects, _rotationObject, rotationSpeed)
public:
    bool canSwitchOn = false, canRotate = false;
    float rotationSpeed = 1;  // of sixty degrees a second
    Ref<ModeSelect> modeSelect;

    void OnStart() override;
    void OnFrame() override;

private:
    void Switch(bool isOn);
    std::vector<Ref<SceneObject>> _onOffObjects;  // the look while off, and while on
    Ref<SceneObject> _rotationObject;
};

}  // namespace game
