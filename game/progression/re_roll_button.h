// Deals three new cards; when no reroll is left, for a video.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"

namespace game {

class EffectSoundBank;
class UpgradeManager;

// Holds no count of its own; the number of rerolls lives in UpgradeManager.
class ReRollButton : public Component, public IMultiplePlayerCursorHandler {
    DESIGNED(ReRollButton, reRollLabel, adsIcon, rerollSound, extraReRollsFromAds, textOffsetWhenAdsIconVisible,
             interactionDelay)
public:
    // May switch the owner off, so callers should not count on it being active afterwards.
    void Refresh();
    void PlaceNextToOkButton();
    void OnClick() { OnClick(0); }
    void OnSelect(int playerNumber) override;
    void OnDeselect(int) override {}
    void OnClick(int playerNumber) override;

    void OnCreate() override;
    void OnEnable() override;

private:
    // Looked up anew for each call; the result can be null.
    static UpgradeManager* Manager();
    Routine ActivateButton();
    void EndVideo(bool isGranted, int playerNumber);
    void DoReRoll(int playerNumber);

    Ref<Label> reRollLabel;
    Ref<SceneObject> adsIcon;
    Ref<EffectSoundBank> rerollSound;
    int extraReRollsFromAds = 3;
    // Horizontal place of the label while the ads icon shows; otherwise it is 0.
    float textOffsetWhenAdsIconVisible = 34;
    float interactionDelay = 0.35f;  // real seconds
    // The first is false from OnEnable() until interactionDelay has passed, the second true from
    // the request for a video to its result, the third true only during the Refresh() in
    // OnEnable().
    bool _canInteract = false, _waitingForAd = false, _enabling = false;
};

}  // namespace game
