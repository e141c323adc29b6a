/*
 * Borrows the game-over notice of the ordinary run and fills it with the numbers of a run of two.
 * TryCreate looks up its parts once and strips what has no use here; after that Show sets the
 * words, Refresh brings money and buttons up to date, and Hide puts it away. The panel owns none
 * of the scene objects, only references to them.
 */
#include "game/coop/ui/p2p_game_die_panel.h"

#include "engine/core/log.h"
#include "engine/ui/rect_transform.h"
#include "game/ui/run_end/game_over_ui.h"
#include "game/ui/widgets/popup.h"

namespace game {

// Null both when the path leads nowhere and when the object there has no such component.
template <class T>
static Ref<T> PartOf(const SceneObject& holder, const char* path) {
    const SceneObject* const part = holder.FindChild(path);
    return part ? part->GetComponent<T>() : nullptr;
}

// What its buttons do here is said in GameOverUI, which they call.
std::unique_ptr<P2PGameDiePanel> P2PGameDiePanel::TryCreate() {
    const GameOverUI* const screen = GameOverUI::Find();
    if (!screen || !screen->GameDieNotice()) return nullptr;
    const SceneObject& holder = *screen->GameDieNotice();
    auto panel = std::make_unique<P2PGameDiePanel>();
    panel->_holder = screen->GameDieNotice();
    panel->_banner = PartOf<Label>(holder, "Background/Fired");
    panel->_coins = PartOf<Label>(holder, "Image/TextCoinsReward");
    panel->_note = PartOf<Label>(holder, "note");
    panel->_reward = PartOf<Button>(holder, "Buttons/bt X2Reward");
    panel->_home = PartOf<Button>(holder, "Buttons/bt home");
    // Only these three are required; banner and note are tested wherever they are used. Giving up
    // here leaves the notice untouched, as its buttons are hidden further down.
    if (!panel->_coins || !panel->_reward || !panel->_home) {
        Log::Warning("[P2P] Khong tim thay du cac phan cua popup GameDie - dung bang GAME OVER cua P2P.");
        return nullptr;
    }
    panel->_rewardLabel = panel->_reward->GetComponentInChildren<Label>(/*includeInactive*/ true);
    if (panel->_banner) panel->_bannerDefault = panel->_banner->Text();
    for (const char* const pointless : {"Buttons/BT play again", "Buttons/bt upgrade"})
        if (SceneObject* const button = holder.FindChild(pointless)) button->SetActive(false);
    // Home is the main button because it stays, while the reward comes and goes with the offer.
    if (Popup* const window = holder.GetComponent<Popup>()) window->SetMain(panel->_home);
    return panel;
}

void P2PGameDiePanel::Show(const std::string& title, const std::string& message) {
    if (!_holder) return;
    if (_banner) _banner->SetText(title == "GAME OVER" ? _bannerDefault : title);
    _message = message;
    // Makes the next Refresh write the sum outright instead of counting up from that of an earlier
    // showing.
    _shownCoins = -1;
    _holder->SetSiblingIndex(_holder->Parent()->ChildCount() - 1);  // he may take a break, which lies over the rest
    _holder->SetActive(true);
}

void P2PGameDiePanel::Hide() {
    if (!_holder) return;
    _pulse.Stop();
    _holder->SetActive(false);
}

void P2PGameDiePanel::Refresh(const P2PGame::GameOverInfo& info) {
    if (!_holder) return;
    if (_note)
        _note->SetText(info.PeerOnBreak ? _message + "  " + info.PeerName + " is watching a video..." : _message);
    // With 120 coins the first call writes "+ 120". If they become 240, the label counts up from
    // 120 to 240 once; frames with an unchanged sum start nothing.
    if (_shownCoins < 0)
        _coins->SetText("+ " + std::to_string(info.CoinsEarned));
    else if (_shownCoins != info.CoinsEarned)
        GameOverUI::CountUp(*_coins, _shownCoins, info.CoinsEarned);
    _shownCoins = info.CoinsEarned;
    OfferReward(info);
    _home->SetInteractable(!info.Busy);
    CentreButtons();
}

void P2PGameDiePanel::OfferReward(const P2PGame::GameOverInfo& info) {
    SceneObject& button = _reward->Owner();
    const bool isOffered = info.Undoubled > 0;
    button.SetActive(isOffered);
    if (!isOffered) return _pulse.Stop();
    if (_rewardLabel) _rewardLabel->SetText(GameOverUI::OfferOf(info.Multiplier));
    _reward->SetInteractable(!info.Busy);
    // This runs every frame, so a pulse that is under way is left alone; a new one each time would
    // never get beyond its beginning.
    if (!_pulse.IsRunning()) _pulse = GameOverUI::DrawAttentionTo(button);
}

// Two of four are left: they stand below each other, whichever way the screen is held now.
void P2PGameDiePanel::CentreButtons() const {
    RectTransform &offer = RectTransform::Of(_reward->Owner()), &home = RectTransform::Of(_home->Owner());
    constexpr float gap = 27;
    // Half of both heights plus the gap: with the offer at 0 and both 100 high, this is -127. Home
    // takes the higher of that and its own place, so it moves up to close a gap but never down,
    // and repeated calls change nothing more.
    const float below = offer.AnchoredPosition().y - (offer.Size().y + home.Size().y) / 2 - gap;
    offer.SetAnchoredPosition({0, offer.AnchoredPosition().y});
    home.SetAnchoredPosition({0, std::max(below, home.AnchoredPosition().y)});
}

}  // namespace game
