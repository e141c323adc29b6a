#include "game/progression/passive_ui.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/progression/experience.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

// A description says what the card does, and then a joke. The card shows the first, the line below all cards the
// second.
static std::pair<std::string, std::string> Split(const std::string& description) {
    const size_t end = description.find(". ");
    if (end == std::string::npos) return {description, ""};
    return {description.substr(0, end + 1), description.substr(end + 2)};
}

void PassiveUI::OnStart() {
    if (!passiveCardstats) return;  // a card that only shows its design
    PassiveManager::Instance()->activePassiveList.emplace_back(Owner());
    if (iconPlaceHolder) iconPlaceHolder->SetPicture(passiveCardstats->passiveIcon);
    const std::string& name = passiveCardstats->forcedDisplayName;
    if (cardName) cardName->SetText(name.empty() ? passiveCardstats->Name() : name);
    if (_line) _line->SetText(Split(passiveCardstats->description).first);
    ReactAfter(0.5f);
}

void PassiveUI::SetDescriptionText(int playerNumber) {
    PassiveManager& passives = *PassiveManager::Instance();
    const std::string joke = Split(passiveCardstats->description).second;
    passives.WriteCardDescription(joke, playerNumber);
    passives.SetCardDesciption(!joke.empty(), playerNumber);
}

void PassiveUI::Take(int playerNumber, bool isOnePlayer) {
    PassiveManager& passives = *PassiveManager::Instance();
    PauseMenuContoller::CountClick();
    passives.TakeCard(*passiveCardstats, playerNumber);
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
    std::erase_if(passives.activePassiveList, [&](const Ref<SceneObject>& card) { return !card || card == &Owner(); });
    if (MoveUIManager* const bars = MoveUIManager::Find(); bars && !isOnePlayer) {
        passives.SetCardDesciption(false, playerNumber);
        // Of few that are left this may have been the last one: then the other still has his choice of moves.
        const auto& left = passives.activePassiveList;
        const UpgradeManager* const screen = UpgradeManager::Find();
        const SceneObject* const wayBack = screen ? screen->WayBackFromHabits() : nullptr;
        bars->LeaveTo(left.empty() ? wayBack : left.front().Get(), Owner(), playerNumber);
    }
    if (isOnePlayer || PauseMenuContoller::HaveAllClicked()) {
        passives.RemovePassiveCards();
        Experience::EndPromotion();
    }
    Destroy(&Owner());
}

}  // namespace game
