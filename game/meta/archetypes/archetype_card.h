// A worker to begin a career as. A click takes an unlocked one; the shirker's card runs away a few times first.
#pragma once

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "game/meta/archetypes/office_architype.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"
#include "game/ui/widgets/growing_card.h"

namespace game {

class PlayerCursor;

class ArchetypeCard : public GrowingCard,
                      public ISelectHandler,
                      public IPressHandler,
                      public IMultiplePlayerCursorHandler {
    DESIGNED(ArchetypeCard, _clickSound, _noClickSound, _avoidSound, lockedColor, unlockedColor, selectedColors,
             _trophy, icon)
public:
    // ---- given by the screen
    Ref<OfficeArchitype> officeArchitype;
    std::string choicePrefix = "A";
    int architypeNumber = 0;  // his place among those that can be unlocked; the secret one has none

    int numberOfMoves = 0;  // that he begins with
    int avoidedSelectionCount = 0;
    bool isUnlocked = false;

    // ---- by the only player: the selection of the screen, and a click
    void OnSelect() override;
    void OnDeselect() override { ShrinkBack(); }
    void OnPress(const PointerEvent&) override;
    void OnClick();
    void Take();
    // ---- by one of two
    void OnSelect(int playerNumber) override;
    void OnDeselect(int) override { ShrinkBack(); }
    void OnClick(int playerNumber) override;

    void OnStart() override;

private:
    static constexpr float Size = 1.2f;

    static bool HasOnePlayer();
    bool IsOpen() const;  // may be chosen
    bool StillDodges() const;
    void Tell(int playerNumber) const;
    std::string HowToUnlock() const;
    size_t Dodge();  // the place that it has left
    bool HasRestedSinceDodge() const;
    Routine DelayedSelectSibling(int index);
    void Refuse() const;
    PlayerCursor* CursorOf(int playerNumber) const;

    inline static PerProgram<double> _avoidedTime{-1};  // of any card
    double _lookedAtSince = 0;                          // in real time
    bool _isOnlyLookedAt = false;                       // by this touch

    Ref<EffectSoundBank> _clickSound, _noClickSound, _avoidSound;
    Colour lockedColor{0.2f, 0.2f, 0.25f, 1}, unlockedColor;
    std::vector<Colour> selectedColors;  // of the card that a player has chosen
    Ref<SceneObject> _trophy;
    Ref<ui::Image> icon;
};

}  // namespace game
