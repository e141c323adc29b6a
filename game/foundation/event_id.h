// What the event bus can tell of. The game itself uses UpdateCoin and those after it.
#pragma once

#include "engine/core/designed.h"

#define GAME_EVENT_IDS                                                                                                 \
    None, Click, CheckRight, CheckWrong, Tap, CheckEndDrag, HandleEndDragLess, HandleEndDragMore, CheckPass, Pass,     \
        SentResult, NotPass, CheckEndDragNothing, MutiClick, NextStatus, HandleEvent, Key, SentStringResult,           \
        RemoveADS, ChangeLanguage, EventObject, EventEndDrag, ClaimDailyGift, SelectBG, ViewBG, KeyEffect, UpdateCoin, \
        unlockPassiveClick, UpdateHammer, SetupBuilding, SetupDailyGift, SetupMission, SetupMissionClick,              \
        ClickBtNextPre, SetUpSkinHero, SetupOffice

namespace game {
inline namespace ObserverPattern {

enum class EventID { GAME_EVENT_IDS };
ENUM_NAMES(EventID, GAME_EVENT_IDS)

}  // namespace ObserverPattern
}  // namespace game
