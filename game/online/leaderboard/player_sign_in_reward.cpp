#include "game/online/leaderboard/player_sign_in_reward.h"

#include "engine/assets/assets.h"
#include "engine/render/picture.h"
#include "engine/storage/settings.h"
#include "game/save/saved_keys.h"

namespace game {

bool PlayerSignInReward::Claimed() {
    return Settings::GetInt(SavedKeys::signInHammers) == 1;
}

bool PlayerSignInReward::TryGrant() {
    return false;
}

const Picture* PlayerSignInReward::HammerIcon() {
    return Assets::Find<Picture>("PlayerProfile/player-hammer");
}

}  // namespace game
