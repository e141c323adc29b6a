// Pictures of the menu's lobby and of the screens of heroes and gifts, to look at. They land in the folder that
// MENU_FILM names.
//     MENU_FILM=/tmp/menu FILM_WIDTH=1080 FILM_HEIGHT=1920 build/play/test_game_fight --gtest_filter=MenuFilm.*
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/render/graphics.h"
#include "engine/window/screen.h"
#include "game/meta/career/passive_new_manager.h"
#include "game/meta/career/passive_ui_new.h"
#include "game/meta/gifts/daily_gift_manager.h"
#include "game/meta/heroes/free_hero_offer.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/meta/office/office_manager.h"
#include "game/meta/office/office_ui.h"
#include "game/meta/shop/shop_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/menu/menu_popup_coordinator.h"
#include "game/ui/widgets/confirm_purchase_popup.h"
#include "game/ui/widgets/scroll_snap_rect.h"
#include "tests/game/app/played.h"

using namespace game;

TEST(MenuFilm, OfItsScreens) {
    const char* const folder = std::getenv("MENU_FILM");
    if (!folder) GTEST_SKIP() << "set MENU_FILM to a folder";
    const auto number = [](const char* name, int otherwise) {
        const char* const text = std::getenv(name);
        return text ? std::atoi(text) : otherwise;
    };
    std::filesystem::create_directories(folder);
    tests::Played game("MenuSceneQuillmoor", {.screenshot = "hidden"});
    Screen::SetSize({number("FILM_WIDTH", 1280), number("FILM_HEIGHT", 720)});
    game.Frame();
    DataManager& profile = *DataManager::instance;
    const auto take = [&](const std::string& name) {
        game.Run(0.8f);
        Graphics::SaveCapture(std::filesystem::path(folder) / (name + ".png"));
    };
    take("lobby");

    SkinHeroManager& heroes = *SkinHeroManager::instance;
    profile.listHeroData[2].SetStatus(1);
    heroes.Show(true);
    for (int hero = 0; hero < 7; ++hero) {
        heroes.scroll->LerpToPage(hero);
        take("hero " + std::to_string(hero));
    }
    heroes.Show(false);

    DailyGiftManager& gifts = *DailyGiftManager::instance;
    gifts.Show(true);
    take("gifts");
    gifts.Claim(0);
    take("gift tripled");
    gifts.X1Reward();
    game.Run(1);
    gifts.Show(true);
    take("gift bonus");
    profile.SetDailyGift(8);
    gifts.Show(true);
    take("gifts of the second week");
    gifts.Show(false);

    FreeHeroOffer::instance->Show(FreeHeroOffer::instance->offers[0]);
    take("free hero");
    FreeHeroOffer::instance->Close();

    // With a desk and a computer he works.
    for (size_t i = 0; i < 2; ++i) {
        profile.listBuildingData[i].SetValue(profile.listBuildingData[i].max);
        profile.listBuildingData[i].ShowRoom();
    }
    profile.listMissionData[8].SetValue(2);
    MenuPopupCoordinator::SuppressNextMenu = true;
    Scenes::Load("MenuSceneQuillmoor");
    take("waiting for pay");
    game.Run(6);
    SkinHeroManager& work = *SkinHeroManager::instance;
    profile.SetTimeWorking(3.4f * 3600);
    profile.CaculatorTimeWorking();
    take("at work");
    work.RewardWorking();
    take("payslip");
    work.NotRewardWorking();
    profile.SetTimeWorking(9 * 3600);
    profile.CaculatorRewardWorking();
    take("overworked");
    work.GetRewardWorking(0);
    take("paid");
    work.Show(true);
    take("hero who works");
    work.Show(false);

    MenuControl::instance->HideUI(true);
    game.Hold(Key::D, true);
    game.Run(0.6f);
    game.Hold(Key::D, false);
    take("walk");
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}

// The career plan, the office's shop and what they ask before something is paid.
TEST(MenuFilm, OfWhatIsBought) {
    const char* const folder = std::getenv("MENU_FILM");
    if (!folder) GTEST_SKIP() << "set MENU_FILM to a folder";
    const auto number = [](const char* name, int otherwise) {
        const char* const text = std::getenv(name);
        return text ? std::atoi(text) : otherwise;
    };
    std::filesystem::create_directories(folder);
    tests::Played game("MenuSceneQuillmoor", {.screenshot = "hidden"});
    Screen::SetSize({number("FILM_WIDTH", 1280), number("FILM_HEIGHT", 720)});
    game.Frame();
    DataManager& profile = *DataManager::instance;
    GamePrefs::SetInt(SavedKeys::officeTutorialSeen, 1);
    MenuPopupCoordinator::SuppressNextMenu = true;
    const auto take = [&](const std::string& name) {
        game.Run(0.8f);
        Graphics::SaveCapture(std::filesystem::path(folder) / (name + ".png"));
    };
    profile.SetHighLestFloorHero(30);
    profile.SetCoinDefault(5000);
    profile.SetNumHammer(30);

    PassiveNewManager& plan = *PassiveNewManager::instance;
    plan.Show(true);
    plan.Card(0, 0)->Onclick();
    take("plan for sale");
    plan.UnlockPassive();
    plan.Card(1, 2)->Onclick();
    take("plan for sale below");
    plan.UnlockPassive();
    plan.Card(15, 0)->Onclick();
    game.Run(3);
    take("plan locked");
    plan.DeleteProcess();
    take("plan refund");
    plan.NoDelete();
    plan.Show(false);

    for (size_t i = 0; i < 2; ++i) {
        profile.listBuildingData[i].SetValue(profile.listBuildingData[i].max);
        profile.listBuildingData[i].ShowRoom();
    }
    profile.listBuildingData[0].buildings[1].SetStatus(OfficeData::Owned);
    OfficeManager& office = *OfficeManager::instance;
    office.Show(true);
    take("office things");
    SceneObject* const thing = office.Owner().FindBelow("Items");
    for (OfficeUI* const item : thing->GetComponentsInChildren<OfficeUI>()) item->Onlick();
    take("office purchase");
    ConfirmPurchasePopup::instance->Hide();
    office.Show(true);
    office.SetStatusBt(4);
    take("office not built");
    office.Show(false);
    ShopManager::instance->ClickBtShop(ShopManager::HammerPage);
    take("shop hammers");
    profile.BuyHammer(0);
    take("shop reward");
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}

// Each hero as he fights.
TEST(MenuFilm, OfTheHeroesInAFight) {
    const char* const folder = std::getenv("MENU_FILM");
    if (!folder) GTEST_SKIP() << "set MENU_FILM to a folder";
    std::filesystem::create_directories(folder);
    tests::Played game("BuildingScene", {.screenshot = "hidden"});
    Screen::SetSize({1280, 720});
    game.Run(3);
    for (int hero = 0; hero < 7; ++hero) {
        game.Hero().GetComponentInChildren<SwitchHeroControl>()->SetHero(hero, /*isTrial*/ true, /*isMain*/ false);
        for (int i = 0; i < 50; ++i) game.FightOn();
        game.KeepHeroAlive();
        Graphics::SaveCapture(std::filesystem::path(folder) / ("fighting hero " + std::to_string(hero) + ".png"));
    }
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}
