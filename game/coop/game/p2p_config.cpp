/*
 * Finds the settings of a run of two, and translates between enemies and their places in
 * enemyPrefabs.
 */
#include "game/coop/game/p2p_config.h"

#include "engine/assets/assets.h"
#include "game/coop/p2p_mode.h"

namespace game {

P2PConfig* P2PConfig::Find() {
    return Assets::Find<P2PConfig>(ResourceName);
}

template <class Is>
static int IndexOf(const Templates& list, Is&& is) {
    // Empty entries are skipped but keep their place: in a list of A, nothing, B, the index of B
    // is 2.
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const Ref<Template>& one) { return one && is(*one); });
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

int P2PConfig::IndexOfEnemyPrefab(const Template* prefab) const {
    return IndexOf(enemyPrefabs, [&](const Template& one) { return &one == prefab; });
}

int P2PConfig::IndexOfEnemyInstance(const SceneObject* instance) const {
    if (!instance) return -1;
    static constexpr std::string_view Copied = "(Clone)";
    std::string name = instance->GetName();
    // A copy is known by its name alone: "Thug(Clone)" is looked up as "Thug", while a renamed one
    // gives -1.
    if (name.ends_with(Copied)) name.resize(name.size() - Copied.size());
    return IndexOf(enemyPrefabs, [&](const Template& one) { return one.Name() == name; });
}

Template* P2PConfig::FindEnemyByBaseName(const std::string& baseName) const {
    // With both the plain and the suffixed name in the list, the earlier entry wins.
    const int index = IndexOf(enemyPrefabs, [&](const Template& one) {
        return one.Name() == baseName || one.Name() == baseName + P2PMode::EnemySuffix;
    });
    return index < 0 ? nullptr : enemyPrefabs[static_cast<size_t>(index)].Get();
}

}  // namespace game
