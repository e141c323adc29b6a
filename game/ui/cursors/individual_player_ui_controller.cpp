/*
 * Gives one player a cursor of his own: OnFrame turns fresh key presses into a move or a click,
 * and each move goes through Select, which leaves the old control before it enters the new one.
 * All players share two counts: _selectionCount, the cursors on each control, and _choosing, the
 * players who have a selection and a visible cursor. EventSystem navigates only while the second
 * is 0. Setup has to come before SetFocus, because without a PlayerInput nobody counts as
 * choosing.
 */
#include "game/ui/cursors/individual_player_ui_controller.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/player_input.h"
#include "game/online/house_advert.h"
#include "game/progression/upgrade_manager.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"
#include "game/ui/cursors/player_cursor.h"

namespace game {

void IndividualPlayerUIController::Setup(int playerNumber) {
    _playerNumber = playerNumber;
    _playerInput = Owner().AddComponent<PlayerInput>();
    _playerInput->_playerNumber = playerNumber;
}

void IndividualPlayerUIController::SetFocus(Ref<Template> playerCursorPrefab, Control& objectToSelect,
                                            SceneObject* onlyAllowContainer) {
    if (_playerCursor) Destroy(&_playerCursor->Owner());
    _playerCursor = playerCursorPrefab->Copy().GetComponent<PlayerCursor>();
    _playerCursor->Setup(*this);
    _onlyAllowContainer = onlyAllowContainer;
    // Kept for the second form, which passes this same Ref. It arrives by value, so moving from it
    // here doesn't empty the member first.
    _lastCursorPrefab = std::move(playerCursorPrefab);
    // Only the first call since he was last unasked sets the time. A new focus during the same
    // choice doesn't make him wait again.
    if (!std::exchange(_isAsked, true)) _askedAt = Time::UnscaledNow();
    Select(objectToSelect);
    // Comes last, since IsChoosing wants both the cursor and the selection.
    TellWhetherHeChooses();
}

void IndividualPlayerUIController::SetFocus(Control& objectToSelect, SceneObject* onlyAllowContainer) {
    if (!_lastCursorPrefab) return Log::Error("No prefab set, dumbass");
    SetFocus(_lastCursorPrefab, objectToSelect, onlyAllowContainer);
}

// ---- one control, several players

int& IndividualPlayerUIController::CountOf(Control& control) {
    // Entries without a control or a cursor are dropped on each call. A new one starts at 0, so
    // the caller has to raise it at once. The reference holds only until the next call, which may
    // move the list.
    std::erase_if(_selectionCount, [](const Shared& one) { return !one.control || one.cursors <= 0; });
    for (Shared& one : _selectionCount)
        if (one.control == &control) return one.cursors;
    return _selectionCount.emplace_back(Shared{control, 0}).cursors;
}

void IndividualPlayerUIController::Select(Control& target) {
    // Refused before anything changes: he stays on what he had.
    if (_onlyAllowContainer && target.Owner().Parent() != _onlyAllowContainer.Get()) return;
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->DeSelectCard();
    // Leaving comes before arriving. If two are on A and one goes to B, A falls from 2 to 1 and B
    // rises from 0 to 1.
    DeselectCurrentSelection();
    _currentSelection = target;
    if (_playerCursor) _playerCursor->MoveOnto(target);
    ++CountOf(target);
    SceneObject& object = target.Owner();
    EventSystem::Tell<ISelectHandler>(object, [](ISelectHandler& handler) { handler.OnSelect(); });
    EventSystem::Tell<IMultiplePlayerCursorHandler>(
        object, [this](IMultiplePlayerCursorHandler& handler) { handler.OnSelect(_playerNumber); });
}

void IndividualPlayerUIController::DeselectCurrentSelection() {
    // Emptied before the handlers are told, so one that asks for the current selection already
    // finds none, and a second call does nothing.
    const Ref<Control> left = std::exchange(_currentSelection, nullptr);
    // The handlers hear of it only when the last cursor has left.
    if (!left || --CountOf(*left) > 0) return;
    SceneObject& object = left->Owner();
    EventSystem::Tell<ISelectHandler>(object, [](ISelectHandler& handler) { handler.OnDeselect(); });
    EventSystem::Tell<IMultiplePlayerCursorHandler>(
        object, [this](IMultiplePlayerCursorHandler& handler) { handler.OnDeselect(_playerNumber); });
}

void IndividualPlayerUIController::LoseFocus() {
    // Otherwise the next direction key could bring him a new cursor through FindWayOut.
    _isAsked = false;
    if (_playerCursor) Destroy(&_playerCursor->Owner());
    DeselectCurrentSelection();
    TellWhetherHeChooses();
}

void IndividualPlayerUIController::OnDestroy() {
    // Only the count is put right here. The control's handlers are not told.
    if (_currentSelection) --CountOf(*_currentSelection);
    if (_playerCursor) Destroy(&_playerCursor->Owner());
    // Makes IsChoosing false whatever else is still set, so the call below takes him out of
    // _choosing. If he stayed counted, EventSystem would not navigate again.
    _playerInput = nullptr;
    TellWhetherHeChooses();
}

// A screen that closes takes his cursor with it, or hides it.
bool IndividualPlayerUIController::IsChoosing() const {
    return _playerInput && _currentSelection && _playerCursor && _playerCursor->Owner().IsActiveInHierarchy();
}

void IndividualPlayerUIController::TellWhetherHeChooses() {
    // The shared count moves only when his own state changes, so he is in it once at most. When
    // one of two stops, it goes from 2 to 1 and navigation stays off; at 0 it comes back.
    if (_isCounted == IsChoosing()) return;
    _isCounted = !_isCounted;
    _choosing += _isCounted ? 1 : -1;
    EventSystem::SetNavigating(_choosing == 0);
}

// ---- his keys

std::vector<Control*> IndividualPlayerUIController::AllWithinReach() const {
    std::vector<Control*> all = Scenes::FindAll<Control>();
    std::erase_if(all, [this](const Control* other) {
        const bool isHis = !_onlyAllowContainer || other->Owner().Parent() == _onlyAllowContainer.Get();
        // The one he is on stays in the list even when it is out of reach, because Next needs its
        // place to find the neighbours.
        return other != _currentSelection.Get() && !(isHis && other->IsWithinReach());
    });
    return all;
}

// Where he chooses, only the keys for left and right are named: they lead to all that there is, and round again. In a
// break they don't: whoever still runs as it begins would come to the button that leaves.
Control* IndividualPlayerUIController::Next(Direction direction) const {
    const bool isSideways = direction == Direction::Left || direction == Direction::Right;
    if (!isSideways || !(_onlyAllowContainer || UpgradeManager::IsChoosing()))
        return _currentSelection->Neighbour(direction);
    const std::vector<Control*> all = AllWithinReach();
    const auto here = std::ranges::find(all, _currentSelection.Get());
    // Nowhere to go, or his own place is unknown: he stays where he is.
    if (all.size() < 2 || here == all.end()) return nullptr;
    // Round at both ends: of A, B, C, right from C leads to A, and left from A to C.
    if (direction == Direction::Right) return here + 1 == all.end() ? all.front() : *(here + 1);
    return here == all.begin() ? all.back() : *(here - 1);
}

// Time waits for his choice, and what he was on has gone.
void IndividualPlayerUIController::FindWayOut() {
    // Has to come first: AllWithinReach keeps the current selection in any case, and he might be
    // put back on what has gone.
    DeselectCurrentSelection();
    if (const std::vector<Control*> all = AllWithinReach(); !all.empty())
        SetFocus(*all.front(), _onlyAllowContainer.Get());
}

void IndividualPlayerUIController::OnFrame() {
    // Asked each frame, because a screen can hide his cursor without calling anything here.
    TellWhetherHeChooses();
    _isAsked = _isAsked && UpgradeManager::IsChoosing();
    if (!_playerInput) return;
    const PlayerInput& keys = *_playerInput;
    // A press counts only in the frame in which the key goes down. If several do at once, the
    // first in this list wins: right, left, down, up.
    const std::pair<bool, Direction> presses[] = {{keys.right && !keys.wasRight, Direction::Right},
                                                  {keys.left && !keys.wasLeft, Direction::Left},
                                                  {keys.down && !keys.wasDown, Direction::Down},
                                                  {keys.up && !keys.wasUp, Direction::Up}};
    const auto pressed =
        std::find_if(std::begin(presses), std::end(presses), [](const auto& one) { return one.first; });
    // One press takes what he is on, and whoever still fights may have paused for a breath: he has to see it first.
    constexpr double untilSeen = 0.6;
    // Measured in unscaled time, which runs on while the game's own time is held for the choice.
    const bool isNew = UpgradeManager::IsChoosing() && Time::UnscaledNow() - _askedAt < untilSeen;
    const bool seesAll = !isNew && !HouseAdvert::IsShown();  // the other one may be watching a video for new cards
    SceneObject* const thing = seesAll && IsChoosing() ? &_currentSelection->Owner() : nullptr;
    _hand.Finds(thing);
    const bool steers = pressed != std::end(presses) && _hand.Steers();  // also in a fight
    const bool submits = keys.PressSubmit() && _hand.Presses(thing);
    // Has to stand before the return below. With seesAll true, an empty thing means that his
    // selection or his cursor is gone or hidden, and a direction key gets him a new one while he
    // is still asked.
    if (!thing && steers && seesAll && _isAsked) return FindWayOut();
    if (!thing) return;
    // Moving goes before clicking. If there is nowhere to go, a submit in the same frame still
    // counts.
    if (Control* const next = steers ? Next(pressed->second) : nullptr) {
        Select(*next);
        _hand.GoesTo(&next->Owner());
    } else if (submits) {
        Submit();
    }
}

void IndividualPlayerUIController::Submit() const {
    SceneObject& object = _currentSelection->Owner();
    // A handler for several players goes first, since it learns who clicked. Only without one does
    // the control get the plain click, and only if it is interactable.
    if (IMultiplePlayerCursorHandler* const handler = object.GetComponent<IMultiplePlayerCursorHandler>())
        handler->OnClick(_playerNumber);
    else if (object.GetComponent<IClickHandler>() && _currentSelection->IsInteractable())
        EventSystem::Click(object);
}

}  // namespace game
