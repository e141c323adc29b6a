/*
 * Shows the windows, link state and notices of a run of two on one canvas. The static calls act on
 * the single instance: they open or close a window and keep what it needs, such as a price. Each
 * frame then rewrites the open windows from what P2PGame reports, so coins and countdowns stay
 * current. Buttons pass their answers to P2PGame and, but for the one that waits with a revival,
 * change no window themselves.
 */
#include "game/coop/ui/p2p_game_ui.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/coop/link/p2p_session.h"
#include "game/coop/p2p_mode.h"
#include "game/foundation/readable.h"
#include "game/online/modal_banner_guard.h"
#include "game/progression/upgrade_manager.h"

namespace game {

void P2PGameUI::Create() {
    // The template is looked up only while there is no instance, and without a template nothing is
    // made. It is OnCreate that sets _instance.
    const Template* const made = _instance ? nullptr : Assets::Find<Template>("P2P Game UI");
    if (made) made->Copy().SetName("P2P Game UI");
}

void P2PGameUI::OnCreate() {
    _instance = this;
    PrepareToasts();
    const std::pair<Ref<Button>, void (*)()> answers[] = {
        {_reviveButton, P2PGame::RequestSelfRevive},     {_reviveMiniButton, P2PGame::RequestSelfRevive},
        {_rescueYes, P2PGame::RequestRescuePeer},        {_rescueNo, P2PGame::DismissRescue},
        {_reviveNowButton, P2PGame::RequestSelfRevive},  {_adReviveButton, P2PGame::RequestAdRevive},
        {_declineButton, P2PGame::RequestDeclineRevive}, {_x2Button, P2PGame::RequestDoubleCoins},
        {_menuButton, P2PGame::RequestBackToMenu},
    };
    for (const auto& [button, answer] : answers) button->Clicked().Add(this, answer);
    // Apart from the table, which holds plain functions of P2PGame, because this answer is a
    // member of this window.
    _reviveWait->Clicked().Add(this, &P2PGameUI::WaitWithRevive);
}

void P2PGameUI::OnDestroy() {
    // The time scale belongs to the whole program and would outlast this window, leaving the next
    // scene frozen. It is put back only if this window stopped it.
    if (_timeFrozen) Time::SetScale(1);
    // An instance that has taken over in the meantime keeps its place.
    if (_instance == this) _instance = nullptr;
}

// The link comes before the notices, since they make room for its text. The keys come before
// Refresh, so that what an answer changes is on the screen in the same frame.
void P2PGameUI::OnFrame() {
    ShowLink();
    GiveWay();
    HearRescueKeys();
    Refresh();
    AnimateToasts();
}

static bool IsShown(const Ref<SceneObject>& window) {
    return window->IsActive();
}
static bool IsShown(const Ref<Button>& button) {
    return button->Owner().IsActive();
}

// The windows for reviving oneself and for rescuing the partner do not count, as the run goes on
// behind them.
bool P2PGameUI::CoversRun() {
    return _instance && (IsShown(_instance->_reviveOfferPanel) || IsShown(_instance->_gameOverPanel) ||
                         (_instance->_gameDie && _instance->_gameDie->Visible()));
}

// ---- how the link stands

static std::string PeerName() {
    constexpr size_t longest = 32;
    const std::string name = P2PSession::Exists() ? Readable(P2PSession::Instance().PeerName(), longest) : "";
    return name.empty() ? "your partner" : name;
}

std::string P2PGameUI::PingText(float milliseconds) {
    return "P2P  " + std::to_string(RoundToInt(milliseconds)) + " ms";
}

// Empty means that there is nothing to report. The host waits until the guest is ready, the guest
// until the host's hero exists.
std::string P2PGameUI::LinkText() {
    const P2PGame* const game = P2PGame::Find();
    if (!game) return "";
    const bool isHere = P2PMode::IsHost ? game->PeerReady() : game->PeerHero() != nullptr;
    // The exchange is reached only once the partner is here, and the flag is not lowered again, so
    // the sound is played once in the life of this window.
    if (isHere && !std::exchange(_isPeerHere, true)) EffectSoundBankExtenstions::Play(_joinSound);
    if (isHere) return "";
    return P2PMode::IsHost ? "Waiting for " + PeerName() + " to load the level..."
                           : "Syncing with " + PeerName() + "...";
}

void P2PGameUI::ShowLink() {
    const bool isOver = _gameDie && _gameDie->Visible();
    const std::string status = isOver ? "" : LinkText();
    // The plate is measured again only when the words change, and after SetText, because the
    // preferred size depends on them.
    if (status != _status->Text()) {
        constexpr float margin = 40;
        _status->SetText(status);
        SceneObject& plate = *_status->Owner().Parent();
        plate.SetActive(!status.empty());
        RectTransform& rect = RectTransform::Of(plate);
        const float widest = rect.Parent()->Size().x - margin;
        // With a parent 1000 wide, words of 300 give a plate of 380, and words of 950 are held to
        // 960.
        rect.SetSize({std::min(_status->PreferredSize().x + 2 * margin, widest), rect.Size().y});
    }
    const bool isLinked = !isOver && P2PSession::Exists() && P2PSession::Instance().IsLinked();
    _ping->SetText(isLinked ? PingText(P2PSession::Instance().RttMs()) : "");
}

// ---- the windows

void P2PGameUI::ShowSelfRevive(int price) {
    if (!_instance) return;
    _instance->_revivePrice = price;
    _instance->_revivePanel->SetActive(true);
    _instance->_reviveMiniButton->Owner().SetActive(false);
    // Writes the new price at once; otherwise the window could show the old words until the next
    // frame.
    _instance->Refresh();
}

// He looks on, and may still think better of it. The key that he strikes with must not pay, so it only selects.
void P2PGameUI::WaitWithRevive() {
    _revivePanel->SetActive(false);
    _reviveMiniButton->Owner().SetActive(true);
    EventSystem::SetFirst(&_reviveMiniButton->Owner());
    Refresh();
}

void P2PGameUI::HideSelfRevive() {
    if (!_instance) return;
    _instance->_revivePanel->SetActive(false);
    _instance->_reviveMiniButton->Owner().SetActive(false);
}

void P2PGameUI::ShowRescue(const std::string& peerName, int price, bool pending) {
    if (!_instance) return;
    _instance->_rescueTitle->SetText("REVIVE " + peerName + "?");
    // Price and pending are kept, because RefreshRescue words the window anew from them whenever
    // the coins change.
    _instance->_rescuePrice = price;
    _instance->_rescuePending = pending;
    _instance->_rescuePanel->SetActive(true);
    _instance->Refresh();
}

void P2PGameUI::HideRescue() {
    if (_instance) _instance->_rescuePanel->SetActive(false);
}

bool P2PGameUI::IsCovered() {
    return UpgradeManager::IsChoosing() || ModalBannerGuard::Depth() > 0;
}

// They lie below this canvas, and are dealt with first.
void P2PGameUI::GiveWay() {
    // Made invisible rather than inactive: IsShown still counts these windows as open, and they
    // come back as they were.
    _fight->alpha = IsCovered() ? 0 : 1;
    _fight->acceptsInput = _fight->blocksTouches = !IsCovered();
}

// Who stands here fights: this window takes no selection from him, and has two keys of its own.
void P2PGameUI::HearRescueKeys() {
    // While something is selected, the keys belong to that, and no answer is taken here.
    const bool isAsked = IsShown(_rescuePanel) && !IsCovered() && !EventSystem::Selected();
    _rescueHand.Finds(isAsked ? _rescuePanel.Get() : nullptr);
    const bool pays = Input::WasPressed(Key::Return) || Input::WasPressed(ControllerButton::RightShoulder);
    const bool refuses = Input::WasPressed(Key::Backspace) || Input::WasPressed(ControllerButton::LeftShoulder);
    // The answer goes through the button's own click, so key and touch take the same path. If both
    // keys are struck in one frame, paying wins.
    if (!isAsked || !(pays || refuses) || !_rescueHand.Presses(_rescuePanel.Get())) return;
    (pays ? _rescueYes : _rescueNo)->Click();
}

void P2PGameUI::ShowReviveOffer() {
    if (!_instance) return;
    // HideGameOver closes the offer panel too, so it has to run before that panel is opened.
    HideGameOver();
    HideSelfRevive();
    HideRescue();
    _instance->_reviveOfferPanel->SetActive(true);
    _instance->Refresh();
}

P2PGameDiePanel* P2PGameUI::GameDie() {
    // Tried once only, even if it fails: a notice with missing parts is not searched for, nor its
    // warning logged, at every end of a run.
    if (!std::exchange(_gameDieLookedUp, true)) _gameDie = P2PGameDiePanel::TryCreate();
    return _gameDie.get();
}

void P2PGameUI::ShowGameOver(const std::string& title, const std::string& message, bool final) {
    if (!_instance) return;
    P2PGameUI& ui = *_instance;
    ui._gameOverTitle->SetText(title);
    // Kept without the partner's status, which is added afresh at each refresh and would otherwise
    // pile up.
    ui._gameOverBaseMessage = message;
    ui._reviveOfferPanel->SetActive(false);
    HideSelfRevive();
    HideRescue();
    if (P2PGameDiePanel* const notice = ui.GameDie())
        notice->Show(title, message);
    else
        ui._gameOverPanel->SetActive(true);
    // Calls that are not final leave the flag alone, so a later final one still stops time.
    // Further final calls neither stop it again nor repeat the sound. HideGameOver does not start
    // time again; OnDestroy does.
    if (final && !std::exchange(ui._timeFrozen, true)) {
        Time::SetScale(0);
        if (P2PSession::Exists() && !P2PSession::Instance().IsLinked())
            EffectSoundBankExtenstions::Play(ui._leaveSound);
    }
    ui.Refresh();
}

void P2PGameUI::HideGameOver() {
    if (!_instance) return;
    _instance->_gameOverPanel->SetActive(false);
    _instance->_reviveOfferPanel->SetActive(false);
    // Asks the member, not GameDie(), so that hiding does not set off the search for the notice.
    if (_instance->_gameDie) _instance->_gameDie->Hide();
}

// ---- their words

static void Offer(const Ref<Button>& button, const std::string& words, bool canBeTaken) {
    // Inactive labels are included, because callers also word buttons that they have just switched
    // off.
    button->GetComponentInChildren<Label>(/*includeInactive*/ true)->SetText(words);
    button->SetInteractable(canBeTaken);
}

static std::string WithPeerStatus(const std::string& message, const P2PGame::GameOverInfo& info) {
    return info.PeerOnBreak ? message + "\n" + info.PeerName + " is watching a video..." : message;
}

void P2PGameUI::Refresh() {
    if (IsShown(_revivePanel) || IsShown(_reviveMiniButton)) RefreshRevive();
    if (IsShown(_rescuePanel)) RefreshRescue();
    // The end of the run is asked about only while one of its windows is open. Without a game they
    // are filled from a default GameOverInfo.
    if (!CoversRun()) return;
    const P2PGame* const game = P2PGame::Find();
    const P2PGame::GameOverInfo info = game ? game->GetGameOverInfo() : P2PGame::GameOverInfo();
    if (IsShown(_reviveOfferPanel)) RefreshReviveOffer(info);
    if (IsShown(_gameOverPanel)) RefreshGameOver(info);
    if (_gameDie && _gameDie->Visible()) _gameDie->Refresh(info);
}

void P2PGameUI::RefreshRevive() {
    const int coins = P2PGame::Coins();
    const std::string price = std::to_string(_revivePrice);
    // The exact price is enough. With 30 coins and a price of 50, the large button says "NOT
    // ENOUGH", the small one "NEED 50 MONEY", and neither can be pressed.
    const bool isRich = coins >= _revivePrice;
    _reviveInfo->SetText("Revive now for " + price + " money\nYou have " + std::to_string(coins) + " money");
    Offer(_reviveButton, isRich ? "REVIVE  " + price : "NOT ENOUGH", isRich);
    Offer(_reviveMiniButton, isRich ? "REVIVE  " + price : "NEED " + price + " MONEY", isRich);
}

void P2PGameUI::RefreshRescue() {
    const int coins = P2PGame::Coins();
    const std::string price = std::to_string(_rescuePrice);
    const bool isRich = coins >= _rescuePrice;
    _rescueInfo->SetText("Spend " + price + " money (you have " + std::to_string(coins) + ")");
    Offer(_rescueYes,
          _rescuePending ? "REVIVING..."
          : isRich       ? "REVIVE  " + price
                         : "NOT ENOUGH",
          isRich && !_rescuePending);
}

void P2PGameUI::RefreshReviveOffer(const P2PGame::GameOverInfo& info) {
    const std::string price = std::to_string(info.RevivePrice), missing = std::to_string(info.Shortfall);
    const bool isRich = info.Coins >= info.RevivePrice;
    _reviveOfferMessage->SetText(WithPeerStatus("Both players were defeated.", info));
    _reviveOfferText->SetText(isRich ? "Revive for " + price + " money (you have " + std::to_string(info.Coins) + ")"
                                     : "You need " + missing + " more money to revive");
    _reviveCountdown->SetText(info.ReviveSecondsLeft > 0 ? std::to_string(info.ReviveSecondsLeft) : "");
    _reviveNowButton->Owner().SetActive(isRich);
    // Who can pay gets no ad. Who can neither pay nor top up sees neither button.
    _adReviveButton->Owner().SetActive(!isRich && info.CanTopUp);
    _declineButton->Owner().SetActive(info.ShowDecline);
    Offer(_reviveNowButton, "REVIVE  " + price, !info.Busy);
    Offer(_adReviveButton, "WATCH AD  +" + missing, !info.Busy);
    _declineButton->SetInteractable(!info.Busy);
}

void P2PGameUI::RefreshGameOver(const P2PGame::GameOverInfo& info) {
    _gameOverMessage->SetText(WithPeerStatus(_gameOverBaseMessage, info));
    _coinsText->SetText(P2PGame::Find() ? "MONEY EARNED  +" + std::to_string(info.CoinsEarned) : "");
    _x2Button->Owner().SetActive(info.Undoubled > 0);
    Offer(_x2Button,
          "x" + std::to_string(info.Multiplier) + " MONEY  +" + std::to_string(info.Undoubled * (info.Multiplier - 1)),
          !info.Busy);
    _menuButton->SetInteractable(!info.Busy);
}

}  // namespace game
