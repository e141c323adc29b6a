/*
 * Runs the weekly board in both its forms, on the wall and in the window; _isPopup tells them
 * apart, and both read the same static WeeklyLeaderboard. Attach hangs the wall one up, hidden
 * until PlayBuilt if it has not been bought. Tap opens the window, whose single copy is held in
 * the static _popup. Changes of the leaderboard and a tick each second merely mark a board dirty,
 * and OnFrame then redraws it through Refresh. Refresh derives rows, status and footer from one
 * State read at its start.
 */
#include "game/online/leaderboard/weekly_board_poster.h"

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/storage/settings.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/objects_building.h"
#include "game/online/leaderboard/player_sign_in_reward.h"
#include "game/online/leaderboard/weekly_board_build_button.h"
#include "game/save/game_prefs.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/widgets/confetti.h"
#include "game/ui/widgets/popup.h"
#include "game/ui/widgets/swelling_window.h"

namespace game {

bool WeeklyBoardPoster::IsBuilt() {
    return GamePrefs::GetInt(SavedKeys::weeklyBoardBuilt) == 1;
}
void WeeklyBoardPoster::SetIsBuilt(bool value) {
    GamePrefs::SetInt(SavedKeys::weeklyBoardBuilt, value);
}

// ---- on the wall

void WeeklyBoardPoster::Attach(SceneObject& entranceRoot, const SceneObject* dailyBoard) {
    // The name given to the copy below is what this check looks for, so a second call on the same
    // entrance hangs up nothing.
    if (entranceRoot.FindChild(ObjectName) || !WeeklyLeaderboard::IsAvailable()) return;
    const Template* const made = Assets::Find<Template>(ObjectName);
    const SceneObject* const place = entranceRoot.FindChild("ObjectOffice/object 7.0/Poster");
    const Renderer* const underneath =
        place && place->IsActiveInHierarchy() ? place->GetComponent<Renderer>() : nullptr;
    if (!made || (!underneath && !dailyBoard)) return;

    Vec3 position;
    Vec2 size = BoardSize;
    if (underneath) {
        const Bounds bounds = underneath->WorldBounds();
        position = bounds.centre - Forward * (bounds.extents.z + 0.03f);
    } else {
        position = dailyBoard->Position() + FallbackOffset;
        if (entranceRoot.GetName().find("escape") != std::string::npos) {
            size = PrisonBoardSize;
            position.x += PrisonShiftX;
        }
    }
    SceneObject& copy = made->Copy(&entranceRoot);
    copy.SetName(ObjectName);
    copy.SetPlace(position, Quat(1, 0, 0, 0));
    // The template is 720 units wide, so a width of 4 gives a scale of 4 / 720, about 0.0056. The
    // height is not used here; it has to follow from the template's proportions.
    copy.SetLocalScale(Vec3(size.x / CanvasW));
    auto& poster = *copy.GetComponent<WeeklyBoardPoster>();
    poster._targetScale = copy.LocalScale();
    if (IsBuilt()) return;
    copy.SetActive(false);
    WeeklyBoardBuildButton::TryCreate(poster);
}

// The workers stand near the viewer. There, too, they must cover a board that hangs far behind them.
static Vec3 SeenOver(Vec3 place) {
    constexpr float workersZ = -2, theyStandHigher = 0.3f;
    const Camera* const camera = Camera::Main();
    if (!camera) return place;
    const Vec3 eye = camera->Owner().Position();
    // Follows the line from the eye to the board as far as the plane z = -2, so the effect keeps
    // its spot on the screen but is nearer, then goes 0.3 down. With the eye at z = -10 and the
    // board at z = 6 the factor is 8 / 16, half the way. The board must not lie at the eye's own
    // depth.
    return eye + (place - eye) * ((workersZ - eye.z) / (place.z - eye.z)) - Up * theyStandHigher;
}

void WeeklyBoardPoster::PlayBuilt() {
    if (BuildingManager* const sounds = BuildingManager::Find()) sounds->SetAudioBuilding();
    // The poster may be gone by the time the effect calls back, hence the Ref instead of a bare
    // this. Without an office the board appears at once.
    if (ObjectsBuilding* const office = ObjectsBuilding::Find())
        office->AnimationEffectBuilding(SeenOver(Owner().Position()), [self = Ref(this)] {
            if (self) self->Appear();
        });
    else
        Appear();
}

void WeeklyBoardPoster::Appear() {
    Owner().SetActive(true);
    Owner().SetLocalScale(Zero);
    Tween::Scale(Owner(), _targetScale, 1).Ease(EasingType::BackOut);
    if (BuildingManager* const sounds = BuildingManager::Find()) sounds->SetAudioBuildDone();
    FireConfetti();
}

void WeeklyBoardPoster::FireConfetti() const {
    Confetti::FireFrom(Owner().Position(), {.particleCount = 90, .spread = 100, .startVelocity = 38, .ticks = 180});
}

void WeeklyBoardPoster::Tap() {
    if (!MenuControl::Find()) return;
    if (WeeklyLeaderboard::CurrentState() != State::Failed) return OpenPopup();
    WeeklyLeaderboard::Refresh(/*force*/ true);
    Punch();
}

void WeeklyBoardPoster::Punch() {
    // Finishes a running tween first. Otherwise quick taps would measure the punch from a
    // half-changed scale, and the board could end up at the wrong size.
    Tween::Complete(Owner());
    Tween::PunchScale(Owner(), Owner().LocalScale() * 0.05f, 0.35f, 6, 0.6f).Unscaled();
}

// ---- the window

void WeeklyBoardPoster::OpenPopup() {
    const Template* const made = Assets::Find<Template>("Weekly Board Popup");
    if (_popup || !made) return;
    _popup = made->Copy();
    auto& board = *_popup->GetComponentInChildren<WeeklyBoardPoster>();
    WeeklyLeaderboard::PrepareSignIn();
    // Drawn here and not on the next frame, because the line below asks whether the footer can be
    // pressed, and RefreshFooter is what decides that.
    board.Refresh();
    if (board._footerButton->IsInteractable()) _popup->GetComponent<Popup>()->SetMain(board._footerButton);
    SwellingWindow::Open(*board._dim, board.Owner());
    board.ShowHelpFirstTime();
}

void WeeklyBoardPoster::ClosePopup() {
    // _popup is emptied before the closing animation, so a second call does nothing and a new
    // window can be opened meanwhile.
    const Ref<SceneObject> popup = std::exchange(_popup, nullptr);
    if (!popup) return;
    auto& board = *popup->GetComponentInChildren<WeeklyBoardPoster>();
    board.HideHelp();
    SwellingWindow::Close(*popup, *board._dim, board.Owner(), 0.7f);
}

void WeeklyBoardPoster::OnFooterClick() {
    // Read once for both tests: if the refresh changed the state, a second reading could start a
    // sign-in with the same click.
    const State state = WeeklyLeaderboard::CurrentState();
    if (state == State::Failed) WeeklyLeaderboard::Refresh(/*force*/ true);
    if (state == State::NotSignedIn) WeeklyLeaderboard::SignIn();
    Punch();
}

void WeeklyBoardPoster::ShowHelpFirstTime() {
    if (Settings::GetInt(SavedKeys::boardHelpSeen) != 0) return;
    Settings::SetInt(SavedKeys::boardHelpSeen, 1);
    Settings::Save();
    ShowHelp();
}

void WeeklyBoardPoster::ShowHelp() {
    if (!_help) return;
    SceneObject& sheet = *_helpBody->Owner().Parent();
    // Must come before the scale is set, since completing an older tween would put its final scale
    // over the 0.75.
    Tween::Complete(sheet);
    _help->SetActive(true);
    sheet.SetLocalScale(Vec3(0.75f));
    Tween::Scale(sheet, 1, 0.2f).Ease(EasingType::BackOut).Unscaled();
}

void WeeklyBoardPoster::HideHelp() {
    if (_help) _help->SetActive(false);
}

// ---- its life

void WeeklyBoardPoster::OnCreate() {
    // Each row needs children called Name and Floor. The views are in the order of _rows, and
    // Refresh uses one index for both.
    for (const Ref<SceneObject>& row : _rows)
        _rowViews.push_back({row->GetComponent<ui::Image>(), row->FindChild("Name")->GetComponent<Label>(),
                             row->FindChild("Floor")->GetComponent<Label>()});
}

void WeeklyBoardPoster::OnEnable() {
    // The event is static and outlives the board, so OnDisable has to remove the same pair of
    // object and method. Changes missed while disabled are made up for by MarkDirty.
    WeeklyLeaderboard::Changed().Add({this, &WeeklyBoardPoster::MarkDirty});
    WeeklyLeaderboard::Refresh(/*force*/ false);
    MarkDirty();
}

void WeeklyBoardPoster::OnDisable() {
    WeeklyLeaderboard::Changed().Remove({this, &WeeklyBoardPoster::MarkDirty});
}

void WeeklyBoardPoster::OnDestroy() {
    // The window is a WeeklyBoardPoster too. Without the test for _isPopup, an old window on its
    // way out would destroy one opened since.
    if (_isPopup || !_popup) return;  // the window goes with the one on the wall
    Destroy(_popup.Get());
    _popup = nullptr;
}

void WeeklyBoardPoster::OnFrame() {
    if (!_isPopup) _blockedTaps.Forward(Owner());
    if (Time::UnscaledNow() >= _nextTick) {
        _nextTick = Time::UnscaledNow() + 1;
        // The week may turn while it hangs there, and then nobody else would ask for the new board.
        if (WeeklyLeaderboard::CurrentState() == State::Loading && !WeeklyLeaderboard::IsLoading())
            WeeklyLeaderboard::Refresh(/*force*/ false);
        MarkDirty();
    }
    // The flag is cleared before drawing, so a change reported during Refresh leads to another
    // drawing on the next frame.
    if (std::exchange(_dirty, false)) Refresh();
}

// ---- what it shows

static void Show(const Ref<Label>& label, const std::string& text) {  // hidden without one
    if (!label) return;
    label->SetText(text);
    label->Owner().SetActive(!text.empty());
}

void WeeklyBoardPoster::Refresh() {
    const State state = WeeklyLeaderboard::CurrentState();
    std::vector<LeaderboardEntry> entries;
    // Asks for as many entries as there are rows. If fewer come back, the rows left over get a
    // null entry and show the invitation to climb.
    if (state == State::Ready) entries = WeeklyLeaderboard::Top(static_cast<int>(_rowViews.size()));
    const std::string status = StatusText(state, !entries.empty());
    Show(_status, status);
    for (size_t i = 0; i < _rowViews.size(); ++i) {
        _rows[i]->SetActive(status.empty());
        ShowRow(_rowViews[i], i < entries.size() ? &entries[i] : nullptr, state);
    }
    _timer->SetText(WeeklyLeaderboard::FormatTimeLeft());
    _subtitle->SetText(WeeklyLeaderboard::RuleLine());
    RefreshFooter(state);
    if (!_isPopup) return;
    const bool isReady = state == State::Ready;
    Show(_motivation, isReady ? WeeklyLeaderboard::MotivationLine() : "");
    Show(_nextReward, isReady && WeeklyLeaderboard::IsSignedIn() ? WeeklyLeaderboard::NextRewardLine() : "");
    _helpBody->SetText(HelpBody());
    _helpReset->SetText(WeeklyLeaderboard::FormatTimeLeft() + "  ·  Good luck!");
    constexpr float headAndFoot = 294;
    RectTransform& place = RectTransform::Of(Owner());
    // 294 + 620 = 914 units with rows, 294 + 230 = 524 with a sentence.
    place.SetSize({place.Size().x, headAndFoot + (status.empty() ? BodyH : CompactBodyH)});
}

void WeeklyBoardPoster::ShowRow(const RowView& row, const LeaderboardEntry* entry, State state) const {
    const bool isFree = state == State::Ready && !entry;
    const LeaderboardSnapshot* const board = WeeklyLeaderboard::CurrentSnapshot();
    const bool isMe = entry && board && !board->me.empty() && entry->id == board->me;
    row.bg->SetColour(isMe ? RowMe : RowBg);
    row.name->SetColour(isMe ? NameMe : entry ? Colour(1, 1, 1, 1) : Muted);
    row.floor->SetColour(entry ? Gold : Muted);
    row.name->SetText(isMe     ? "YOU"
                      : entry  ? WeeklyLeaderboard::LabelName(entry->name)
                      : isFree ? "Climb to claim this spot!"
                               : "");
    row.floor->SetText(entry ? std::to_string(entry->floor) + " FLOORS" : isFree ? "-" : "");
}

std::string WeeklyBoardPoster::StatusText(State state, bool hasEntries) const {
    const std::string invitation = "Race players worldwide every week!\n";
    switch (state) {
        case State::NotSignedIn:
            if (WeeklyLeaderboard::IsSigningIn()) return "Signing in...";
            if (!_isPopup) return invitation + "Tap to join the race.";
            if (WeeklyLeaderboard::LastSignInFailed()) return "Sign-in was cancelled.\nTap JOIN NOW to try again.";
            return invitation + "Join with " + WeeklyLeaderboard::ServiceName +
                   " to see your rank and climb the board.";
        case State::Loading:
            return "Loading...";
        case State::Ready:
            return hasEntries ? "" : "New week!\nBe the first to climb.";
        case State::Failed:
            return _isPopup ? "Leaderboard unavailable.\nCheck your connection and retry."
                            : "Leaderboard unavailable.\nTap to retry.";
        // No sentence here, so Refresh leaves the rows on, with empty texts.
        case State::Unavailable:
            break;
    }
    return "";
}

// ---- its foot: a button while there is something to do, else how far the player is

void WeeklyBoardPoster::RefreshFooter(State state) {
    // Signing in still counts as the state NotSignedIn, so this has to be asked first, or the
    // button would stay open to a second press.
    if (state == State::NotSignedIn && WeeklyLeaderboard::IsSigningIn())
        return ShowFooter(JoinPending, Clear, /*canBePressed*/ false, "JOINING...");
    if (state == State::NotSignedIn) {
        const bool isPaid = _isPopup && !PlayerSignInReward::Claimed() && PlayerSignInReward::HammerIcon();
        const std::string claim = "   CLAIM " + std::to_string(PlayerSignInReward::HammerReward);
        return ShowFooter(JoinGreen, JoinRim, /*canBePressed*/ true, "JOIN NOW" + (isPaid ? claim : ""), isPaid);
    }
    if (state == State::Failed && _isPopup) return ShowFooter(JoinGreen, JoinRim, /*canBePressed*/ true, "RETRY");
    ShowFooter(InfoFill, Clear, /*canBePressed*/ false, FooterText(state));
}

void WeeklyBoardPoster::ShowFooter(Colour fill, Colour rim, bool canBePressed, const std::string& text,
                                   bool withHammer) {
    _footerImage->SetColour(fill);
    _footerRim->SetColour(rim);
    _footer->SetText(text);
    const float height = RectTransform::Of(_footerImage->Owner()).Size().y;
    // The text gives way to the hammer by half the footer's height and 30 more: 70 units at a
    // height of 80.
    RectTransform::Of(_footer->Owner()).Stretch(withHammer ? Vec4(14, 0, height / 2 + 30, 0) : Vec4(0));
    _footerHammer->Owner().SetActive(withHammer);
    if (!_footerButton) return;
    // Read before the button is switched off, in case that moves the selection. The keys then go
    // to the close button instead of staying on one that cannot be pressed.
    const bool hadKeys = EventSystem::Selected() == &_footerButton->Owner();
    _footerButton->SetInteractable(canBePressed);
    if (hadKeys && !canBePressed) _closeButton->Select();
}

std::string WeeklyBoardPoster::FooterText(State state) {
    const int best = WeeklyLeaderboard::WeekBest();
    if (best <= 0) return "CLIMB TO JOIN THIS WEEK'S RACE";
    std::string progress = WeeklyLeaderboard::ProgressText() + " FLOORS";
    bool exact = false;
    const int rank = state == State::Ready ? WeeklyLeaderboard::EstimateRank(best, exact) : 0;
    // A rank that is just an estimate is not shown here; the player then gets the score alone.
    progress = rank > 0 && exact
                   ? "YOU  <color=#FFD23F>" + WeeklyLeaderboard::FormatRank(rank) + "</color>  ·  " + progress
                   : "THIS WEEK: " + progress;
    if (state != State::Ready) return progress;
    using namespace std::chrono;
    // LastFetchUtc goes by the device's clock, so the age must too. Whole hours are counted: 50
    // minutes give 0 and no remark, 90 minutes "1h", 50 hours "2d". A clock set back gives a
    // negative age and no remark either.
    const auto age = floor<hours>(floor<milliseconds>(system_clock::now()) - WeeklyLeaderboard::LastFetchUtc());
    if (age < 1h) return progress;
    const std::string since = age < 24h ? std::to_string(age.count()) + "h" : std::to_string(age / 24h) + "d";
    return progress + "  <size=70%><color=#9AA3C7>(updated " + since + " ago)</color></size>";
}

std::string WeeklyBoardPoster::HelpBody() {
    std::string body = "<color=#FFD23F>REWARDS AT " + WeeklyLeaderboard::MilestoneText() + " FLOORS</color>";
    for (const std::string& line : WeeklyLeaderboard::HelpLines()) body += "\n· " + line;
    return body;
}

}  // namespace game
