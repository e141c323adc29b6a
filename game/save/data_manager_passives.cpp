// The permanent tree of passives: a chain of levels, of which each sells one of its cards. Runs never look into it:
// they read what SetupPassive has summed up.
#include "game/save/data_manager.h"

namespace game {

template <class Call>
void DataManager::ForEachChosenPassive(Call call) const {
    for (const PassiveUnit& level : listPassive)
        if (const size_t chosen = static_cast<size_t>(level.Status()); chosen < level.card.size())  // -1 is none
            call(*level.card[chosen]);
}

bool DataManager::Any(bool PassiveCards::*flag) const {
    return Count(flag) > 0;
}

template <class T>
T DataManager::Sum(T PassiveCards::*amount) const {
    T sum{};
    ForEachChosenPassive([&](const PassiveCards& card) { sum += card.*amount; });
    return sum;
}

template <class T>
T DataManager::SumAboveZero(T PassiveCards::*amount) const {  // a card that takes something away doesn't count
    T sum{};
    ForEachChosenPassive([&](const PassiveCards& card) { sum += std::max(card.*amount, T{}); });
    return sum;
}

template <class T>
int DataManager::Count(T PassiveCards::*what) const {
    int count = 0;
    ForEachChosenPassive([&](const PassiveCards& card) { count += card.*what > T{}; });
    return count;
}

#define OPERATION(Type, Name, field, rule) \
    Type DataManager::Name() const {       \
        return rule;                       \
    }
PERMANENT_PASSIVES(OPERATION)
#undef OPERATION

void DataManager::SetupPassive() {
#define KEEP(Type, Operation, field, rule) field = Operation();
    PERMANENT_PASSIVES(KEEP)
#undef KEEP
}

// ---- what is for sale

int DataManager::LevelUpgradePassive() const {
    int reached = 0;  // not up to the first gap: a later level that asks for less opens those before it
    for (size_t i = 0; i < listPassive.size(); ++i)
        if (HighLestFloorHero() >= listPassive[i].indexFloorUnlock) reached = static_cast<int>(i);
    return reached + 1;
}

int DataManager::CurrentUpdatePassive() const {
    int last = static_cast<int>(listPassive.size()) - 1;
    while (last >= 0 && listPassive[static_cast<size_t>(last)].Status() < 0) --last;
    return last;
}

bool DataManager::IsPassiveOnOffer(int level, int card) const {
    const PassiveUnit& here = listPassive.at(static_cast<size_t>(level));
    if (here.Status() != -1) return false;
    if (level == 0) return true;
    const PassiveUnit& before = listPassive[static_cast<size_t>(level - 1)];
    if (before.Status() < 0 || level >= LevelUpgradePassive()) return false;
    const bool isBranch = before.card.size() > 1 && here.card.size() > 1;  // it goes on in its own row
    return !isBranch || before.Status() == card;
}

// ---- refunds

int DataManager::GetCountRefun() const {
    const int last = static_cast<int>(listRefun.size()) - 1;
    return listRefun.at(static_cast<size_t>(std::min(CountRefun() + 1, last)));
}

void DataManager::SetRefun() {
    const int percent = GetCountRefun();
    SetCountRefun(CountRefun() + 1);
    SetCoin(Sum(Coin(), int64_t{CoinBag()} * percent / 100));
    SetCoinBag(0);
}

}  // namespace game
