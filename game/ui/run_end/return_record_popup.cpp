/*
 * Offers a way back to the record floor in exchange for a video. TryShow either returns false and
 * drops the callback uncalled, or keeps it and shows the panel over a world slowed almost to a
 * stop. No hides the panel and runs the callback, while a watched video discards it and starts
 * ReturnRecordTransition. From the tap on yes until the video reports back, _waitingAd makes both
 * answers deaf.
 */
#include "game/ui/run_end/return_record_popup.h"

#include "game/combat/time_manager.h"
#include "game/online/firebase_init.h"
#include "game/online/max_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/run_end/return_record_transition.h"

namespace game {

void ReturnRecordPopup::OnCreate() {
    _instance = this;
    if (holder) holder->SetActive(false);
    if (btYes) btYes->Clicked().Add(this, &ReturnRecordPopup::Yes);
    for (const Ref<Button>& no : {btNo, btClose})
        if (no) no->Clicked().Add(this, &ReturnRecordPopup::No);
}

bool ReturnRecordPopup::TryShow(std::function<void()> onNo) {
    if (!_instance || !DataManager::Find() || !DataManager::Instance()->CanReturnToRecord()) return false;
    _instance->Show(std::move(onNo));
    return true;
}

void ReturnRecordPopup::Show(std::function<void()> onNo) {
    _onNo = std::move(onNo);
    _waitingAd = false;
    // A level is three floors and the record level counts as done: level 4 gives floor 13, the
    // first one after it.
    if (textFloor)
        textFloor->SetText("RECORD: FLOOR " + std::to_string(DataManager::Instance()->RecordLevel() * 3 + 1));
    const MoveUIManager* const bars = MoveUIManager::Find();
    if (bars && bars->btSetting) bars->btSetting->SetActive(false);
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(0.02f);
    if (holder) holder->SetActive(true);
    FirebaseInit::PostEventCustom("ReturnRecordShow");
}

void ReturnRecordPopup::Yes() {
    if (_waitingAd || !MaxManager::Find()) return;
    _waitingAd = true;
    FirebaseInit::PostEventCustom("ReturnRecordYes");
    MaxManager::Instance()->ShowRewardedVideo(
        [self = Ref(this)] {
            if (!self) return;
            if (self->holder) self->holder->SetActive(false);
            self->_onNo = nullptr;
            FirebaseInit::PostEventCustom("ReturnRecordSuccess");
            ReturnRecordTransition::Play();
        },
        [self = Ref(this)] {
            // No reward: the panel is still open, and both answers work again.
            if (self) self->_waitingAd = false;
        },
        "Return Record");
}

void ReturnRecordPopup::No() {
    if (_waitingAd) return;
    if (holder) holder->SetActive(false);
    if (DataManager::Find()) DataManager::Instance()->SetReturnRecordOffer(0);
    FirebaseInit::PostEventCustom("ReturnRecordNo");
    // Emptied before the call, so the callback runs once, and one stored during the call is not
    // lost.
    if (const auto onNo = std::exchange(_onNo, nullptr)) onNo();  // the world stays slow for what comes now
}

}  // namespace game
