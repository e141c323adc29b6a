// Opens and closes the promotion screen: the cards, or the one that upgrades a move. For the pause see
// ui/settings/pause_menu.h.
#pragma once

#include "game/foundation/singleton_behaviour.h"

namespace game {

class PauseMenuContoller : public SingletonBehaviour<PauseMenuContoller> {
    DESIGNED(PauseMenuContoller)
public:
    bool isMenuOpen = false;
    int numberOfClicks = 0;  // picks since it opened, of all players

    bool IsMenuOpen() const { return isMenuOpen; }
    void ToggleMenu(bool menuIsOpen);
    void LeaveOut(int player);  // who falls while several choose

    static bool IsOpen() { return HasInstance() && Instance()->isMenuOpen; }
    static int CountClick();       // a player has picked
    static bool HaveAllClicked();  // every player who lives
    static bool SeveralPlay();     // at this device, each with a cursor of his own
    static int NumberOfPlayers();  // likewise, the fallen one too

private:
    void Open();
    void Close();
    void OpenCards();
    bool OpenMutation();
};

}  // namespace game
