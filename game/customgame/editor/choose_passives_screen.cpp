/*
 * Shows one card for each entry of _passives and lets a passive be chosen, excluded or neither.
 * The cards hand clicks, selection and exclusion to the screen, which changes playerPassives and
 * excludedPassives, updates the card's border and overlay, and saves. Passives are matched by
 * Name(), so the text on a card may differ from what the data holds.
 */
#include "game/customgame/editor/choose_passives_screen.h"

#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/foundation/extensions/collection_extensions.h"

namespace game {

using CollectionExtensions::Contains;

// ---- a card

void CustomGamePassiveCard::Setup(PassiveCards& passive) {
    _passive = passive;
    Show(passive.passiveIcon, passive.forcedDisplayName.empty() ? passive.Name() : passive.forcedDisplayName);
    // Show clears only the excluded overlay, so the border that this class adds is cleared here;
    // the screen then sets both from the data.
    _chosenBorder->SetActive(false);
}

void CustomGamePassiveCard::Take() {
    GetComponentInParents<ChoosePassivesScreen>()->HandlePassiveCardClicked(*this);
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
}

void CustomGamePassiveCard::OnSelect() {
    GetComponentInParents<ChoosePassivesScreen>()->HandlePassiveCardSelected(*this);
}

void CustomGamePassiveCard::ToggleExclusion() {
    GetComponentInParents<ChoosePassivesScreen>()->TogglePassiveCardExclusion(*this);
}

// ---- all of them

void ChoosePassivesScreen::Setup(std::shared_ptr<game::CustomGameData> customGameData) {
    CustomGameScreen::Setup(std::move(customGameData));
    std::vector<std::string> known;
    for (const Ref<PassiveCards>& passive : _passives) {
        SceneObject& copy = _passiveCardPrefab->Copy(_passivesContainer.Get());
        CustomGamePassiveCard& card = *copy.GetComponent<CustomGamePassiveCard>();
        card.Setup(*passive);
        card.ChosenBorder().SetActive(Contains(CustomGameData()->playerPassives, passive->Name()));
        card.ExcludedOverlay().SetActive(Contains(CustomGameData()->excludedPassives, passive->Name()));
        known.push_back(passive->Name());
    }
    // Names without a card are only reported; they stay in the data.
    for (const std::string& name : CustomGameData()->playerPassives)
        if (!Contains(known, name)) Log::Warning("Couldn't find passive card for passive: " + name);
}

// ---- chosen or never offered, not both

void ChoosePassivesScreen::HandlePassiveCardClicked(CustomGamePassiveCard& card) {
    const std::string name = card.Passive().Name();
    std::vector<std::string>& chosen = CustomGameData()->playerPassives;
    const bool takes = !Contains(chosen, name);
    // An excluded passive that is clicked leaves excludedPassives as it enters playerPassives. A
    // second click takes it out of playerPassives and doesn't exclude it again.
    if (takes) {
        chosen.push_back(name);
        std::erase(CustomGameData()->excludedPassives, name);
        card.ExcludedOverlay().SetActive(false);
    } else {
        std::erase(chosen, name);
    }
    card.ChosenBorder().SetActive(takes);
    Save();
}

void ChoosePassivesScreen::TogglePassiveCardExclusion(CustomGamePassiveCard& card) {
    const std::string name = card.Passive().Name();
    std::vector<std::string>& excluded = CustomGameData()->excludedPassives;
    const bool excludes = !Contains(excluded, name);
    if (excludes) {
        excluded.push_back(name);
        // The other way round: excluding a chosen passive also gives it up, and both changes are
        // made before the one Save.
        std::erase(CustomGameData()->playerPassives, name);
        card.ChosenBorder().SetActive(false);
    } else {
        std::erase(excluded, name);
    }
    card.ExcludedOverlay().SetActive(excludes);
    Save();
    EffectSoundBankExtenstions::Play(_excludePassiveSound);
}

void ChoosePassivesScreen::HandlePassiveCardSelected(const CustomGamePassiveCard& card) {
    _passiveDescriptionText->SetText(card.Passive().description);
}

}  // namespace game
