// The window behind the player's badge in the menu: who he is in the weekly race, the way in and out of it, and where
// to write to the people who make the game.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class PlayerProfilePopup : public Component {
    DESIGNED(PlayerProfilePopup, DiscordUrl, _dim, _panel, _heroImage, _avatarImage, _nameText, _statusText,
             _feedbackButton, _actionButton, _actionRim, _actionText, _claimText, _claimIcon, _closeButton)
    OPERATIONS(PlayerProfilePopup, Leave, OnAction, OpenDiscord)
public:
    std::string DiscordUrl;  // where players meet; empty: nowhere, and nothing leads there

    static void Show();  // one at a time
    static bool IsOpen() { return static_cast<bool>(_popup); }
    static void Close();

    void Leave() { Close(); }
    void OnAction();  // signs in or out
    void OpenDiscord();

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    static constexpr Colour Muted{0.7f, 0.74f, 0.86f, 1}, JoinGreen{0.22f, 0.78f, 0.3f, 1},
        JoinRim{0.05f, 0.3f, 0.08f, 0.9f}, SignOutGrey{0.34f, 0.37f, 0.48f, 1}, Clear{0, 0, 0, 0};

    void MarkDirty() { _dirty = true; }
    void Refresh();
    void ShowAction(bool signedIn, bool signingIn);
    void RefreshAvatar(bool signedIn);
    static Ref<Picture> FallbackAvatar();
    static std::string NameText();
    static std::string StatusText(bool signedIn, bool signingIn);
    void Punch();

    inline static Ref<PlayerProfilePopup> _popup;

    Ref<SceneObject> _dim, _panel;
    Ref<ui::Image> _heroImage, _avatarImage;  // one of them is shown
    Ref<Label> _nameText, _statusText, _actionText, _claimText;
    Ref<Button> _feedbackButton, _actionButton, _closeButton;
    Ref<ui::Image> _actionRim, _claimIcon;

    double _nextTick = 0;  // in real time
    bool _dirty = true;
};

}  // namespace game
