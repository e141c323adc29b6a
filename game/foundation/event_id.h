// What the event bus can tell of. The game itself uses UpdateCoin and those after it.
#pragma once

#include "engine/core/designed.h"

namespace game {
inline namespace ObserverPattern {

enum class EventID {
    None,
    Click,
    CheckRight,
    CheckWrong,
    Tap,
    CheckEndDrag,
    HandleEndDragLess,
    HandleEndDragMore,
    CheckPass,
    Pass,
    SentResult,
    NotPass,
    CheckEndDragNothing,
    MutiClick,
    NextStatus,
    HandleEvent,
    Key,
    SentStringResult,
    RemoveADS,
    ChangeLanguage,
    EventObject,
    EventEndDrag,
    ClaimDailyGift,
    SelectBG,
    ViewBG,
    KeyEffect,
    UpdateCoin = 26,
    unlockPassiveClick = 27,
    UpdateHammer = 28,
    SetupBuilding = 29,
    SetupDailyGift = 30,
    SetupMission = 31,
    SetupMissionClick = 32,
    ClickBtNextPre = 33,
    SetUpSkinHero = 34,
    SetupOffice = 35,
};
ENUM_NAMES(EventID, None, Click, CheckRight, CheckWrong, Tap, CheckEndDrag, HandleEndDragLess, HandleEndDragMore,
           CheckPass, Pass, SentResult, NotPass, CheckEndDragNothing, MutiClick, NextStatus, HandleEvent, Key,
           SentStringResult, RemoveADS, ChangeLanguage, EventObject, EventEndDrag, ClaimDailyGift, SelectBG, ViewBG,
           KeyEffect, UpdateCoin, unlockPassiveClick, UpdateHammer, SetupBuilding, SetupDailyGift, SetupMission,
           SetupMissionClick, ClickBtNextPre, SetUpSkinHero, SetupOffice)

}  // namespace ObserverPattern
}  // namespace game
