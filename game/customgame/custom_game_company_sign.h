// The name of the company over its reception, in a game that a player made.
#pragma once

#include "engine/ui/text_in_world.h"
#include "game/customgame/custom_game_manager.h"

namespace game {

class CustomGameCompanySign : public Component {
    DESIGNED(CustomGameCompanySign, _companyNameText)
public:
    void OnStart() override {
        const CustomGameManager* const games = CustomGameManager::Find();
        if (games && _companyNameText) _companyNameText->SetText(games->LoadedGame().saveName);
    }

private:
    Ref<TextInWorld> _companyNameText;
};

}  // namespace game
