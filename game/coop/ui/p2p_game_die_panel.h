// The notice with which a run alone ends, borrowed for the end of a run of two: everybody knows it. Its numbers and the
// answers to its buttons are P2PGame's.
#pragma once

#include <memory>
#include <string>

#include "engine/core/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/coop/game/p2p_game.h"
#include "game/names.h"

namespace game {

class P2PGameDiePanel {
public:
    static std::unique_ptr<P2PGameDiePanel> TryCreate();  // none where there is none, or parts of it are missing

    bool Visible() const { return _holder && _holder->IsActiveInHierarchy(); }
    void Show(const std::string& title, const std::string& message);  // "GAME OVER" is what it says by itself
    void Hide();
    void Refresh(const P2PGame::GameOverInfo& info);  // every frame, while it is visible

private:
    void CentreButtons() const;
    void OfferReward(const P2PGame::GameOverInfo& info);

    Ref<SceneObject> _holder;
    Ref<Label> _banner, _coins, _note;
    Ref<Button> _reward, _home;
    Ref<Label> _rewardLabel;
    std::string _bannerDefault, _message;
    int _shownCoins = -1;  // nothing yet
    Tween _pulse;
};

}  // namespace game
