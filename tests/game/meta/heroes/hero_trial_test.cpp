/*
 * Checks the cloak that lets the hero try another look for a while, free or for a video. Hang()
 * puts one into the level, WalkInto() moves the hero through it and WearsCloak() tells what he
 * looks like, while a fake advert service counts the requests. The trial must leave the equipped
 * hero in the profile alone.
 */
#include "game/meta/heroes/reward_hero_anpha.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/services/adverts.h"
#include "game/character/character_physics.h"
#include "game/meta/heroes/switch_hero_control.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace game;

namespace {

class HeroTrial : public testing::Test {
protected:
    struct Videos final : Adverts {
        bool IsReady(Advert) override { return true; }
        void Load(Advert, std::function<void(bool)>) override {}
        // Answers before it returns, so a walk into the cloak has its result at once; `succeeds`
        // can be switched between two walks.
        void Show(Advert, const std::string&, std::function<void()> done, std::function<void(bool)> failed) override {
            ++asked;
            succeeds ? done() : failed(/*wasShown*/ true);
        }
        void ShowBanner(bool) override {}
        int asked = 0;
        bool succeeds = false;
    };

    RewardHeroAnpha& Hang(bool isFree) {
        SceneObject& object = Assets::Get<Template>("Cloak To Try").Copy();
        object.SetPosition({4, 1, 0});
        RewardHeroAnpha& cloak = *object.GetComponent<RewardHeroAnpha>();
        // Set before the first frame, in which the cloak starts and may hide itself.
        cloak.free = isFree;
        game.Frame();
        return cloak;
    }
    void WalkInto(const RewardHeroAnpha& cloak) {
        // TeleportPosition() takes a shift, not a place: the hero goes there by the distance and
        // back by its opposite, with time after each for the touch to be noticed.
        const float way = cloak.Owner().Position().x - game.Hero().Position().x;
        game.Hero().Movement()->CharacterPhysics()->TeleportPosition({way, 0, 0});
        game.Run(0.3f);
        game.Hero().Movement()->CharacterPhysics()->TeleportPosition({-way, 0, 0});
        game.Run(0.3f);
    }
    SwitchHeroControl& Look() { return *game.Hero().GetComponentInChildren<SwitchHeroControl>(); }
    bool WearsCloak() { return Look().partHero.cloak.meshRenderer->Owner().IsActive(); }

    tests::Played game{"Practice"};
};

TEST_F(HeroTrial, IsOnlyALookAndEnds) {
    game.Run(0.3f);
    EXPECT_FALSE(WearsCloak());
    const Ref<RewardHeroAnpha> cloak = Hang(/*isFree*/ true);
    WalkInto(*cloak);
    EXPECT_FALSE(cloak);
    EXPECT_TRUE(WearsCloak());
    EXPECT_EQ(DataManager::Instance()->CurrentHero(), 0);
    Look().ReturnHero();
    EXPECT_FALSE(WearsCloak());
    DataManager::Instance()->SetCurrentHero(2);
    EXPECT_FALSE(Hang(true).Owner().IsActive()) << "it is for who plays as himself";
    EXPECT_EQ(game.problems, std::vector<std::string>());
}

TEST_F(HeroTrial, CanBeAskedForAgainAfterAVideoThatFailed) {
    game.Run(0.3f);
    Adverts::Use(std::make_unique<Videos>());
    Videos& videos = static_cast<Videos&>(Adverts::Get());
    RewardHeroAnpha& cloak = Hang(/*isFree*/ false);
    WalkInto(cloak);
    WalkInto(cloak);
    EXPECT_EQ(videos.asked, 1);
    EXPECT_FALSE(WearsCloak());
    // The second walk came too soon after the failure and asked for nothing; two seconds later he
    // may ask again.
    game.Run(2);
    videos.succeeds = true;
    WalkInto(cloak);
    EXPECT_EQ(videos.asked, 2);
    EXPECT_TRUE(WearsCloak());
    EXPECT_FALSE(cloak.Owner().IsActive());
}

}  // namespace
