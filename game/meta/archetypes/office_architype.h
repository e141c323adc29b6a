// The kind of office worker that a player begins a run as: his moves, passives and health, and how he is unlocked.
#pragma once

#include "engine/render/picture.h"
#include "game/foundation/scriptable_enum_mask.h"
#include "game/moves/character_movement_state.h"
#include "game/names.h"
#include "game/save/passive_cards.h"
#include "game/save/saved_keys.h"

namespace game {

class OfficeArchitype : public ScriptableEnum {
    DESIGNED(OfficeArchitype, icon, startingMoves, commonMoves, startingPassives, startingHealth, description,
             lockedDescription, isPromotionUnlock, promotionLevel, bossLevel, avoidWorking, isSecret, unlockedAtStart)
public:
    Ref<Picture> icon;
    // Once he is unlocked, everybody's promotions offer the first; the second only his own.
    std::vector<Ref<CharacterMovementState>> startingMoves, commonMoves;
    std::vector<Ref<PassiveCards>> startingPassives;
    int startingHealth = 10;
    std::string description, lockedDescription;  // the latter is followed by " To Unlock"
    bool isPromotionUnlock = false;              // then his card counts promotions instead
    int promotionLevel = 0, bossLevel = 0;       // that the player must have reached
    bool avoidWorking = false;                   // his card runs away
    bool isSecret = false;                       // can be chosen while locked
    bool unlocked = false;                       // in this program's life; the saved key is what lasts
    bool unlockedAtStart = false;

    void OnLoad() override;
    int StartingHealth() const;  // with what the permanent tree adds
    bool IsUnlocked() const;
    void Unlock();  // the caller saves
    void Lock();
    void AwardTrophy(int difficulty);  // the highest at which a run was won
    int GetTrophy() const;             // -1: none
    void SaveHealth() const;

    static const auto& AllOfficeArchitypes() { return CachedValues<OfficeArchitype>(); }
    static OfficeArchitype& AllMovesArchetype() { return Cached<OfficeArchitype, "All Moves Archetype">(); }
    static OfficeArchitype& BadSecretArchetype() { return Cached<OfficeArchitype, "Bad Secret Archetype">(); }
    static OfficeArchitype& BeefCake() { return Cached<OfficeArchitype, "Beef Cake">(); }
    static OfficeArchitype& CaffeineAddict() { return Cached<OfficeArchitype, "Caffeine Addict">(); }
    static OfficeArchitype& Conservative() { return Cached<OfficeArchitype, "Conservative">(); }
    static OfficeArchitype& CustomArchetype() { return Cached<OfficeArchitype, "Custom Archetype">(); }
    static OfficeArchitype& Delegator() { return Cached<OfficeArchitype, "Delegator">(); }
    static OfficeArchitype& EgoManiac() { return Cached<OfficeArchitype, "Ego Maniac">(); }
    static OfficeArchitype& Extrovert() { return Cached<OfficeArchitype, "Extrovert">(); }
    static OfficeArchitype& FirstDay() { return Cached<OfficeArchitype, "First Day">(); }
    static OfficeArchitype& GymArchetype() { return Cached<OfficeArchitype, "Gym Archetype">(); }
    static OfficeArchitype& Handyman() { return Cached<OfficeArchitype, "Handyman">(); }
    static OfficeArchitype& Jogger() { return Cached<OfficeArchitype, "Jogger">(); }
    static OfficeArchitype& Saitama() { return Cached<OfficeArchitype, "Saitama">(); }
    static OfficeArchitype& Slob() { return Cached<OfficeArchitype, "Slob">(); }
    static OfficeArchitype& TaskDodger() { return Cached<OfficeArchitype, "Task Dodger">(); }
    static OfficeArchitype& TestingArchetype() { return Cached<OfficeArchitype, "Testing Archetype">(); }
    static OfficeArchitype& TheTemp() { return Cached<OfficeArchitype, "The Temp">(); }
    static OfficeArchitype& Weeb() { return Cached<OfficeArchitype, "Weeb">(); }

private:
    std::string UnlockKey() const { return SavedKeys::archetypeUnlock + Name(); }
    std::string TrophyKey() const { return SavedKeys::archetypeTrophy + Name(); }
};

using OfficeArchitypeMask = ScriptableEnumMask<OfficeArchitype>;

}  // namespace game
