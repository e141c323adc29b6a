// What a run leaves behind, and the resets after it. Levels, records and move slots belong to a chapter: all of them
// are read and cleared before the chapter changes.
#include "game/save/data_manager.h"

namespace game {

std::string DataManager::RecordKey(const std::string& name) const {
    return name + "_Chap" + std::to_string(CurrentChap() + 1);
}

void DataManager::CaculatorData(const std::vector<std::string>& moveNames) {
    if (currentScence != CurrentScence::GamePlay) return;
    for (int slot = 0; slot < Slots(); ++slot) {
        const size_t index = static_cast<size_t>(slot);
        if (index >= moveNames.size()) {
            SetPlayerMove(slot, "");
        } else if (!moveNames[index].empty()) {
            std::string name = moveNames[index];
            for (char& c : name) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
            SetPlayerMove(slot, name);
        }
    }
}

void DataManager::SaveRecordIfBetter() {
    if (currentScence != CurrentScence::GamePlay || GamePrefs::IsSandboxed() || RecordLevel() >= CurrentLevel() ||
        CurrentLevel() >= CountFloor)  // a finished tower is no record to return to
        return;
    SetRecordLevel(CurrentLevel());
    for (int slot = 0; slot < Slots(); ++slot) GamePrefs::SetString(RecordMoveKey(slot), GetPlayerMove(slot));
}

bool DataManager::CanReturnToRecord() const {
    return currentScence == CurrentScence::GamePlay && !GamePrefs::IsSandboxed() && ReturnRecordOffer() == 1 &&
           CurrentLevel() == 0 && RecordLevel() > 0 && RecordLevel() < CountFloor;
}

void DataManager::ApplyReturnToRecord() {
    SetCurrentLevel(RecordLevel());
    for (int slot = 0; slot < Slots(); ++slot) SetPlayerMove(slot, GamePrefs::GetString(RecordMoveKey(slot)));
    EnsureDefaultMovesForCurrentChap();
    SetCurrentHP(0);  // unhurt, also with the health that these moves may give
    SetRoll(1);
    SetReturnRecordOffer(0);
}

void DataManager::ClearData(int level, int enemies, int bosses) {
    SetCurrentLevel(0);
    SetLevelHero(0);
    SetPromotionLevel(1);
    SetHighLestFloor(std::max(HighLestFloor(), level));
    SetEnemiesKillMax(std::max(EnemiesKillMax(), enemies));
    SetBossKillMax(std::max(BossKillMax(), bosses));
    SetDefaultMoves();
    SetMaxXpPoint(FirstMaxXpPoint);
}

void DataManager::ClearDataNew() {
    ClearData(CurrentLevel(), EnemiesKilled(), BossKilled());
    SetBonusDamageRevival(0);
    SetRoll(0);
}

void DataManager::ClearDataEndGame() {
    ClearData(CurrentLevel(), EnemiesKilled(), BossKilled());
    SetRecordLevel(0);
    SetReturnRecordOffer(0);
    SetDifficult(Difficult() + 1);
    if (CurrentChap() == ChapterCount - 1) GamePrefs::SetInt(SavedKeys::raiseOwed, 1);
    // Who begins in this tower again is unhurt, and may roll his moves. Who goes on to the next one has done so, and is
    // as strong as he was. Where he has been before, all is as he left it.
    const int roll = Roll(), strength = std::min(BonusDamageRevival(), 3);
    SetRoll(0);
    SetCurrentHP(0);
    SetBonusDamageRevival(0);
    SetCurrentChap(CurrentChap() + 1);  // the last one repeats
    if (RecordLevel() == 0) SetRoll(roll);
    if (CurrentLevel() == 0) SetBonusDamageRevival(strength);
}

void DataManager::SetIndexMax() {
    SetHighLestFloor(std::max(HighLestFloor(), CurrentLevel()));
    SetEnemiesKillMax(std::max(EnemiesKillMax(), EnemiesKilled()));
    SetBossKillMax(std::max(BossKillMax(), BossKilled()));
}

void DataManager::SetCustomGameData() {
    customGameData.playerMoves.clear();
    for (int slot = 0; slot < Slots(); ++slot)
        if (const std::string move = GetPlayerMove(slot); !move.empty()) customGameData.playerMoves.push_back(move);
}

}  // namespace game
