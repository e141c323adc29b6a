/*
 * Checks that enemies named in the floor, level and move assets have an index in the P2PConfig
 * table. It gathers quoted strings from the raw text of the files and keeps those that name a
 * Template with a Unit outside the hero faction. A second pass looks up each entry of the table
 * and expects its own position back, so an entry listed twice fails.
 */
#include "game/coop/game/p2p_config.h"

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "engine/assets/assets.h"
#include "game/character/unit.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

// Floors, levels and moves name whom they send. Who is built into a room ("base") is there with it.
std::set<std::string> NamedIn(const std::string& folder) {
    // Group 1 matches only when the string follows a "base" key, so the pair is consumed together
    // and its value skipped.
    static const std::regex quoted(R"(("base"\s*:\s*)?"([^"\n]*)\")");
    std::set<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        std::ostringstream text;
        if (file.is_regular_file()) text << std::ifstream(file.path()).rdbuf();
        const std::string all = text.str();
        for (std::sregex_iterator found(all.begin(), all.end(), quoted), end; found != end; ++found)
            if (!(*found)[1].matched) names.insert((*found)[2]);
    }
    return names;
}

// Whoever is missing would be seen by the host alone.
TEST(P2PConfig, KnowsEverybodyWhoComes) {
    tests::Played game("Boot");
    const P2PConfig& config = *P2PConfig::Find();
    size_t count = 0;
    for (const char* const folder : {"assets/floors", "assets/levels", "assets/moves"})
        for (const std::string& name : NamedIn(folder)) {
            const Template* const kind = Assets::Find<Template>(name);
            const Unit* const unit = kind ? kind->Root().GetComponent<Unit>() : nullptr;
            if (!unit || unit->Faction() == FactionType::Hero) continue;
            ++count;
            EXPECT_GE(config.IndexOfEnemyPrefab(kind), 0) << name << ", named in " << folder;
        }
    // Without this, a wrong folder or a broken pattern would check nobody and still pass.
    EXPECT_GT(count, 100u);
    for (size_t i = 0; i < config.enemyPrefabs.size(); ++i)
        EXPECT_EQ(config.IndexOfEnemyPrefab(config.enemyPrefabs[i].Get()), static_cast<int>(i)) << "he has two numbers";
}

}  // namespace
