// Heroes for watched videos, on the first days after the game was installed. Each offers himself once; from then on the
// screen of heroes has a button for it.
#pragma once

#include <functional>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class FreeHeroOffer : public Component, public Known<FreeHeroOffer> {  // none outside the menu
    DESIGNED(FreeHeroOffer, offers, popup, imageHero, textDesc, textWatch, btWatch, btClose)
public:
    struct Offer {
        DESIGNED(Offer, heroIndex, day, adsRequired)
        int heroIndex = 0;
        int day = 0;  // since the game was installed, from which on he is offered
        int adsRequired = 0;
    };
    std::vector<Offer> offers = {{6, 1, 2}, {4, 2, 2}, {5, 3, 3}};  // earlier ones come first

    bool HasPending() const { return FindPendingOffer() != nullptr; }
    void ShowPending();
    void Show(const Offer& offer);
    void RefreshPopup();
    void Close();

    const Offer* GetOffer(int heroIndex) const;  // may be none
    static int AdsWatched(int heroIndex);
    bool CanUnlockByAds(int heroIndex) const;
    std::string UnlockText(int heroIndex) const;  // how far his player is
    void WatchAd(int heroIndex, std::function<void()> onChanged);
    static void Unlock(int heroIndex);
    static bool IsUnlocked(int heroIndex);

    void OnCreate() override;

private:
    const Offer* FindPendingOffer() const;
    static void CountAd(const Offer& offer);

    Ref<SceneObject> popup;
    Ref<ui::Image> imageHero;
    Ref<Label> textDesc, textWatch;
    Ref<Button> btWatch, btClose;
    std::optional<Offer> current;  // on the popup
    bool adRequested = false;
};

}  // namespace game
