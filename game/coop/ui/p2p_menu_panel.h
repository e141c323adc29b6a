// The window in which two players find each other: it shows a screen for each state of the link, and hands what they
// press on to it. Before one hosts or joins, a phone must have all switched on that it takes.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/coop/link/p2p_android_permissions.h"
#include "game/names.h"

namespace game {

class P2PSession;

class P2PMenuPanel : public Component {
    DESIGNED(P2PMenuPanel, _home, _readyCheck, _busy, _hosting, _request, _nearbyGames, _connected, _failed, _quota,
             _missing, _fixes, _busyMessage, _busyCancel, _room, _asker, _searching, _rooms, _friend, _colours, _start,
             _waiting, _reason, _openSettings, _backFromFailure, _forPhones, _forComputers)
    OPERATIONS(P2PMenuPanel, Host, Join, Fix, CancelReadyCheck, ConnectTo, AcceptJoin, DeclineJoin, StartGame, Leave,
               OpenLocationSettings, Close)
public:
    static P2PMenuPanel* Open(SceneObject& canvasRoot);  // over everything else on that canvas

    // ---- what its buttons do
    void Host();
    void Join();
    void Fix(int item);  // of the ready check
    void CancelReadyCheck();
    void ConnectTo(int room);
    void AcceptJoin();
    void DeclineJoin();
    void StartGame();
    void Leave();
    void OpenLocationSettings();
    void Close();  // the link ends with it

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnAppPause(bool paused) override;

private:
    void Refresh();
    void Show(const Ref<SceneObject>& screen);
    void ShowHome();
    void ShowReadyCheck();
    void ShowBusy(const std::string& message, bool canCancel);
    void ShowNearbyGames();
    void ShowConnected();
    void ShowFailed();
    void RunWhenReady(std::function<void()> action);
    void PollReadyCheck();
    void HostNow();

    // One of these is shown.
    Ref<SceneObject> _home, _readyCheck, _busy, _hosting, _request, _nearbyGames, _connected, _failed;

    Ref<Label> _quota;                 // how often he may still host
    std::vector<Ref<Label>> _missing;  // what is to be switched on, and the buttons for it
    std::vector<Ref<Button>> _fixes;
    Ref<Label> _busyMessage, _room, _asker, _friend, _colours, _reason;
    Ref<SceneObject> _busyCancel, _searching, _start, _waiting, _openSettings, _backFromFailure;
    std::vector<Ref<Button>> _rooms;
    std::vector<Ref<SceneObject>> _forPhones, _forComputers;  // sentences that are true only there

    Ref<P2PSession> _session;
    int _quotaVersion = -1;              // of the quota that is shown
    std::function<void()> _readyAction;  // waits until nothing is missing
    std::vector<P2PAndroidPermissions::ReadyItem> _readyShown;
    double _nextReadyCheck = 0;  // unscaled
};

}  // namespace game
