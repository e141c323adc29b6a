// Shows the game's adverts: one before something goes on, one that pays a reward, and a banner at the top. Who asks for
// one never waits in vain: some callback comes in every case.
#pragma once

#include <array>
#include <concepts>
#include <functional>
#include <string>

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "game/names.h"

namespace engine {
enum class Advert;
}

namespace game {

class MaxManager : public Component {
    DESIGNED(MaxManager)
public:
    using Callback = std::function<void()>;

    inline static Ref<MaxManager> instansce;  // none in a program without adverts
    static const Ref<MaxManager>& Instance() { return instansce; }
    static MaxManager* Find() { return instansce.Get(); }
    inline static PerProgram<bool> AllowInP2P;  // a co-op run sets it around its own break

    // True when one is shown: the callback then comes when it closes. Else it has already come.
    bool ShowInterstitial(Callback _callBackComplete, const std::string& where);
    // One of the two comes, the first only for a granted reward. Either may be empty.
    void ShowRewardedVideo(Callback _callBackOnComplete, Callback _callBackFaild, const std::string& where);
    // The same for who has one operation for both. Nothing comes when he is gone before the video ends.
    template <std::derived_from<Component> Asker>
    void ShowRewardedVideo(Asker& asker, void (Asker::*end)(bool isGranted), const std::string& where) {
        const auto answer = [asker = Ref<Asker>(asker), end](bool isGranted) {
            return [asker, end, isGranted] {
                if (asker) (asker.Get()->*end)(isGranted);
            };
        };
        ShowRewardedVideo(answer(true), answer(false), where);
    }
    void ShowBanner();
    void HideBanner();

    // For who counts how far the players go whom an advert has brought. At present nobody does.
    void BrandEvent(const std::string& /*name*/, const std::string& /*level*/ = "") {}

    bool CanRequestAds() const { return _canRequestAds; }  // he was asked, and agreed
    bool IsPrivacyOptionsRequired() const;
    void ShowPrivacyOptionsForm(Callback onDone);
    static void ResetConsentForTesting();  // he is asked again at the next start

    // Asks until one is there, ever more seldom.
    static Routine Supply(Advert kind);
    static float SecondsToRetry(int failures);

    void OnCreate() override;
    void OnAppPause(bool isPaused) override;
    void OnDestroy() override;

private:
    static constexpr const char* BANNER_UNLOCKED_KEY = "bannerUnlocked";

    bool IsInterstitialOnCooldown(std::string& reason) const;
    bool IsRefusedInCoop() const;
    void OnOpened(Advert kind, std::string where);
    void TakeConsent(bool allowed);
    void Load(Advert kind);
    bool BannerAllowed();
    void UpdateBanner();
    Routine LoadBanner();

    bool _canRequestAds = false, _hasAsked = false;
    std::array<RoutineHandle, 2> _supplies;  // of interstitials and of rewarded videos
    double _lastInterClosedTime, _lastRewardClosedTime;
    RoutineHandle _bannerSupply;
    bool _bannerLoaded = false, _bannerShown = true, _bannerUnlocked = false;
};

}  // namespace game
