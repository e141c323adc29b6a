#include "game/online/leaderboard/player_sign_in_reward.h"

#include "engine/assets/assets.h"
#include "engine/render/picture.h"
#include "engine/storage/settings.h"
#include "game/save/data_manager.h"

namespace game {

bool PlayerSignInReward::Claimed() {
    return Settings::GetInt(SavedKeys::signInHammers) == 1;
}

// A co-op run forgets hammers, but not who has claimed them: there nothing is paid, and so nothing claimed.
bool PlayerSignInReward::TryGrant() {
    if (Claimed() || GamePrefs::IsSandboxed()) return false;
    Settings::SetInt(SavedKeys::signInHammers, 1);
    if (DataManager* const profile = DataManager::Find())
        profile->SetNumHammer(DataManager::Sum(profile->NumHammer(), HammerReward));
    Settings::SaveMeanwhile();
    return true;
}

const Picture* PlayerSignInReward::HammerIcon() {
    return Assets::Find<Picture>("PlayerProfile/player-hammer");
}

}  // namespace game
