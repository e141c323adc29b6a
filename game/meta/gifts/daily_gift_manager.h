// The calendar of daily gifts: a gift a day for fourteen days, in their order, however many days lie between them. A
// gift can be tripled for a video, and taken once more for another one until the next is due.
#pragma once

#include "engine/core/per_program.h"
#include "engine/render/picture.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/known.h"
#include "game/names.h"
#include "game/save/meta_records.h"

namespace game {

class DailyGiftUI;

class DailyGiftManager : public Component, public Known<DailyGiftManager> {  // none outside the menu
    DESIGNED(DailyGiftManager, popup, popupX3, listUI, cardOn, cardOff, cardDay7, iconX1, iconX3, textX1, textX3,
             pointNoti)
    OPERATIONS(DailyGiftManager, Show, HidePopupRewardX3, X1Reward, X3Reward)
public:
    static constexpr int CallOrder = -10;  // numbers its cards before they draw themselves

    Ref<Picture> cardOn, cardOff, cardDay7;  // behind a day that can be claimed, another, and a hero's

    bool TimeReady() const { return _timeReady; }  // it is known what day it is
    void Show(bool b);
    bool ShouldAutoShow() const;  // by itself, once in a program's life
    void AutoShow();

    void Claim(int index);  // the day's card was pressed

    // ---- once, or three times for a video
    void ShowPopupRewardX3(TypeReward type, const std::string& value, Ref<Picture> icon);
    void HidePopupRewardX3();
    void X1Reward();
    void X3Reward();

    // ---- the last gift once more, for a video
    static bool HasVideoBonus();
    static void GrantVideoBonus(const DailyData& data, int day);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnAppPause(bool isPaused) override;

private:
    void AskForTime();
    void OnTimeReady();
    void ForgetFutureClaim();
    static void Reward(int times);

    Ref<SceneObject> popup, popupX3;
    std::vector<Ref<DailyGiftUI>> listUI;  // a card a day
    Ref<ui::Image> iconX1, iconX3;
    Ref<Label> textX1, textX3;
    Ref<SceneObject> pointNoti;  // on the menu's button
    bool _timeReady = false, checkNoti = false;
    double _askedAt = 0;  // for the time, by GameClock::RealtimeAsDouble
    inline static PerProgram<bool> _autoShownThisSession;
};

}  // namespace game
