// The screen on which heroes are looked at, equipped and unlocked, and what the hired one earns meanwhile.
//
//   skin_hero_manager.cpp       the screen and the hero on its stage
//   skin_hero_manager_work.cpp  his wages: the signs over the working hero, and the payslip
#pragma once

#include "engine/render/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_in_world.h"
#include "game/foundation/known.h"
#include "game/meta/heroes/switch_hero_control.h"

namespace game {

class ScrollSnapRect;
class SkinHeroUI;

class SkinHeroManager : public Component, public Known<SkinHeroManager> {  // none outside the menu
    DESIGNED(SkinHeroManager, popup, menu, bg, hero, heroMain, bgChoose, bgNormal, scroll, listUI, textRequired,
             colorRequiredWork, colorRequiredLock, lockState, equippedState, notEquippedState, btEquip, btUnequip,
             btUnlockAd, textUnlockAd, textCoin, textHammer, textBonus, nameHeight, nameFontSize, popupRewardWorking,
             textWorking, textCoinWork, textHammerWork, textTitle, textClaim, textWork, textStopWork, btRewardWorking,
             btGet2H, besideHero)
    OPERATIONS(SkinHeroManager, Show, RewardWorking, GetRewardWorking, NotRewardWorking)
public:
    static constexpr int CallOrder = -10;  // numbers its cards before they draw themselves

    Ref<SceneObject> popup;           // the screen. It waits above the canvas
    Ref<SceneObject> menu;            // the panel with the menu's buttons
    Ref<SceneObject> bg;              // behind the screen; may be missing
    Ref<SwitchHeroControl> hero;      // on the stage
    Ref<SwitchHeroControl> heroMain;  // who lives in the menu
    Ref<Picture> bgChoose, bgNormal;  // of a card: the equipped hero's, the others'
    Ref<ScrollSnapRect> scroll;
    Ref<SceneObject> textWorking;  // all signs over the working hero
    int selectedHero = 0;          // who stands on the stage

    static const std::vector<std::string>& HeroNames();
    static std::string GetHeroName(int index);
    std::string GetLockedHint(int heroIndex) const;

    void Show(bool b);
    bool IsOpen() const { return popup && popup->LocalPosition().y < 1000; }
    void SetSelected(int index);
    void RefreshState();
    void SetInfo(const std::string& coin, const std::string& hammer, const std::string& bonus);
    void Equip();
    void Unequip();
    void UnlockByAd();

    // ---- his wages
    static bool IsWorkingActive();  // there is a place to work at
    void SetUIWorking(int num, int numCoin, int numHammer, int phut);
    void RewardWorking();          // shows the payslip
    void GetRewardWorking(int i);  // 0: takes what is on it; else asks for so many more hours, for a video
    void NotRewardWorking();

    void OnCreate() override;
    void OnStart() override;
    void OnAfterFrame() override;

private:
    void PlayAs(int index);
    void MoveHero(float x, float y, float z);
    void HandOverKeys(bool isOpen);
    void UpdateHeroName();
    void PlaceHeroName();
    void TakeRewardWorking();
    void AskForMoreHours(int hours);
    void SwapWorkSigns(bool isOverworked);
    void WritePayslip();

    std::vector<Ref<SkinHeroUI>> listUI;  // the cards, by hero
    Ref<Label> textRequired;              // what the hero on the stage still needs
    Colour colorRequiredWork{0.953f, 0.878f, 0.031f, 1}, colorRequiredLock{1, 0.231f, 0.231f, 1};
    Ref<SceneObject> lockState, equippedState, notEquippedState;
    Ref<Button> btEquip, btUnequip, btUnlockAd;
    Ref<Label> textUnlockAd;
    Ref<Label> textCoin, textHammer, textBonus;  // what he earns
    float nameHeight = 0.8f;                     // above his head
    float nameFontSize = 2;
    Ref<TextInWorld> textName;
    Ref<SceneObject> _before;  // was selected when the screen opened

    Ref<SceneObject> popupRewardWorking;
    Ref<Label> textCoinWork, textHammerWork, textTitle;  // on the payslip
    Ref<Label> textClaim, textWork, textStopWork;        // over the working hero
    Ref<Button> btRewardWorking, btGet2H;
    Vec3 besideHero{0, 0, 0};  // where the signs are in the chapters in which he stands in front of them
    int num = 0, numCoin = 0, numHammer = 0, phut = 0;  // hours, and the minutes beyond them
    bool _hasHeights = false;
    float _claimHeight = 0, _stopWorkHeight = 0;  // as designed
};

}  // namespace game
