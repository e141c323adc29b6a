// The experience of a run. When the bar is full, a promotion door opens on the hero's floor; who walks in may choose a
// card, and the next bar is longer.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/scene_reference.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class Elevator;
class PromotionDoor;

class Experience : public SingletonBehaviour<Experience> {
    DESIGNED(Experience, _nextScene, _canActivatePromotionDoor, xpBar, xpBarBack, xpBarFill, glowMaterial,
             glowBrightMaterial, upgradeScreen, textXp)
public:
    Ref<SceneObject> upgradeScreen;  // the cards
    int numberOfDoubleXPDeaths = 0;  // gains left that count twice

    // ---- the bar
    void AddExperience(int points);  // may take some back
    void TakeBack(int points);       // just so many, whatever experience counts at the moment
    int XPPoints() const { return xpPoints; }
    int MaxXPPoints() const;
    int Missing() const { return MaxXPPoints() - xpPoints; }
    void DoubleXPUntil(double time);  // of game time
    void DoubleExperienceFor(int numberOfDeaths) { numberOfDoubleXPDeaths += numberOfDeaths; }
    bool HasDoubleXPModifier() const;
    void IncreaseMaxXP();
    void PenalizeMissedPromotion();  // a full bar rode up unused
    void SetPosXpBar(Vec3 v, bool on);
    void SetUIXp(int level);
    const ui::Image* XpBarBack() const { return xpBarBack.Get(); }  // for who must not cover it

    // ---- promotions
    void RevealPromotionDoor();  // on the hero's floor
    void RevealPromotionDoor(const Ref<PromotionDoor>& promotionDoor);
    PromotionDoor* GetPromotionDoor(int indexFloor) const;  // any of that floor's
    void EnterPromotionDoor(PromotionDoor& promotionDoor);
    void ReceivePromotion(bool reduceXP);
    static void EndPromotion();  // starts the first of these
    // How the promotion screen closes. Start it on this object: the cards that begin it are gone before it ends.
    Routine UnPauseUpgrade();
    Routine UnPauseUpgradeNew();  // by the button that says no
    bool WasLastPromotionFromExperience() const { return _wasLastPromotionFromExperience; }
    double LastPromotionTime() const { return _lastPromotionTime; }
    double LastPromotionDoorOpenedTime() const { return _lastPromotionDoorOpenedTime; }
    bool CanActivatePromotionDoor() const { return _canActivatePromotionDoor; }

    // ---- doors and elevators, which register themselves
    void RegisterPromotionDoor(PromotionDoor& door);
    void RegisterElevator(Elevator& elevator);
    bool AnyPromotionDoorsActive() const { return FirstOpenDoor() != nullptr; }
    int PromotionDoorFloor() const;  // of the first open one, which must exist
    void CloseActivePromotionDoors();
    bool IsPromotionDoorActiveOnFloors(int minFloor, int maxFloor) const;
    void RevealLevelExit();  // the elevator next to the camera
    bool IsLevelExitActive() const { return static_cast<bool>(_levelExitElevator); }
    const SceneReference& NextScene() const { return _nextScene; }

    void OnStart() override;
    void OnFrame() override;

private:
    PromotionDoor* FirstOpenDoor() const;  // one that went with its floor counts no more
    void ShowBar();
    Routine Close();

    SceneReference _nextScene;
    bool _canActivatePromotionDoor = true;
    int xpPoints = 0;
    Ref<SceneObject> xpBar;  // its x scale is the share that is shown
    Ref<ui::Image> xpBarBack, xpBarFill;
    Ref<Material> glowMaterial, glowBrightMaterial;  // while experience counts twice
    Colour _originalXPBarBackColor, _originalXPBarFillColor;
    bool _xpGainDisabled = false;  // a player-made game promotes by floors
    std::vector<Ref<PromotionDoor>> _promotionDoors, _activePromotionDoors;
    std::vector<Ref<Elevator>> _elevators;
    Ref<Elevator> _levelExitElevator;
    double _lastPromotionTime = 0, _lastPromotionDoorOpenedTime = 0;
    bool _wasLastPromotionFromExperience = false;
    double doubleXPUntilTime = 0;
    Ref<Label> textXp;
};

}  // namespace game
