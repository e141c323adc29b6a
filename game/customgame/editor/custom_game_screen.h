// A screen of the editor in which players make games. All of them work on the same record, and each change is saved at
// once. One screen at a time answers to its player; when it does so again, what he had selected in it is selected.
#pragma once

#include <memory>

#include "engine/ui/fade_group.h"
#include "game/names.h"
#include "game/save/custom_game_data.h"

namespace game {

class CustomGameScreen : public Component {
    DESIGNED(CustomGameScreen)
public:
    const std::shared_ptr<game::CustomGameData>& CustomGameData() const { return _customGameData; }

    bool IsInteractable() const { return IsEnabled() && Group().acceptsInput; }
    void DisableInteraction();
    void EnableInteraction();

    virtual void Setup(std::shared_ptr<game::CustomGameData> customGameData) {
        _customGameData = std::move(customGameData);
    }
    virtual SceneObject* FindFirstSelectedObject();  // none when there is nothing to select
    virtual void OnEscapePressed();                  // opens the pause menu

    // ---- on the keyboard or a controller
    static bool IsEscapePressed();
    static bool IsRemovePressed();  // what is selected

    void OnFrame() override { KeepSelection(); }

protected:
    void KeepSelection();
    void Save() const { Save(*_customGameData); }
    static bool Save(const game::CustomGameData& company);  // the player hears when it fails

private:
    FadeGroup& Group() const;

    Ref<SceneObject> _lastSelectedObject;
    std::shared_ptr<game::CustomGameData> _customGameData;
};

}  // namespace game
