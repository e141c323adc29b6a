/*
 * Calls Reset on the online parts, and in a separate step makes the object that carries the
 * Firebase and advert components.
 */
#include "game/online/online.h"

#include "game/online/ads_config.h"
#include "game/online/ads_toast.h"
#include "game/online/firebase_init.h"
#include "game/online/funnel_analytics.h"
#include "game/online/max_manager.h"
#include "game/online/modal_banner_guard.h"

namespace game {

void Online::Reset() {
    AdsConfig::Reset();
    AdsToast::Reset();
    FirebaseInit::Reset();
    FunnelAnalytics::Reset();
    ModalBannerGuard::Reset();
}

void Online::Start() {
    SceneObject& object = SceneObject::Create("Online");
    // Otherwise both components would go with their scene.
    object.SurviveSceneSwitch();
    object.AddComponent<FirebaseInit>();
    object.AddComponent<MaxManager>();
}

}  // namespace game
