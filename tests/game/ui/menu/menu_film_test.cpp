// Pictures of the menu's lobby and of the screens of heroes and gifts, to look at. They land in the folder that
// FILM names.
//     FILM=/tmp/menu build/play/test_game_fight --gtest_filter=MenuFilm.*
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/render/graphics.h"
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
#include "game/ui/menu/set_chi_so_max.h"
#include "game/ui/widgets/button_3d.h"
#include "game/ui/widgets/confirm_purchase_popup.h"
#include "game/ui/widgets/scroll_snap_rect.h"
#include "tests/game/app/pictures.h"

using namespace game;

namespace {

// Saves pictures and compares nothing: the tests bring the saved data into some state, open a
// screen by its singleton or its button, and leave the judging to whoever looks. Without FILM they
// skip themselves before any game is started. The steps of a test build on each other, as they
// share one game and its data, so moving one changes the pictures after it. What the game
// complained of is printed at the end and fails no test.
class Film : public tests::Played {
public:
    // The base is built first and so starts the game before the folder exists. A folder that is
    // already there is no error, so a film can be taken again into the same place.
    explicit Film(std::filesystem::path folder)
        : Played("MenuSceneQuillmoor", {.screenshot = "hidden"}), _folder(std::move(folder)) {
        std::filesystem::create_directories(_folder);
        Frame();
    }
    // The 0.8 seconds let slides and popups come to rest first. Whatever needs longer gets a Run
    // of its own before this call.
    void Take(const std::string& name) {
        Run(0.8f);
        tests::TakePictures(*this, _folder / name);
    }

private:
    const std::filesystem::path _folder;
};

}  // namespace

//     FILM_COINS=5000 FILM_HAMMERS=40      as somebody sees it who has so much
//     FILM_BUTTON=Heroes                   only behind this one
//     FILM_LATER=1                         who has built his office and has been told everything
//     FILM_CHAPTER=1                       the menu of another chapter, from 0 to 3
TEST(MenuFilm, BehindItsButtons) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    Film game(folder);
    DataManager& profile = *DataManager::Instance();
    // Asks whether the variable is set and not for its value, since 0 is a chapter that one may
    // want.
    if (tests::IsAsked("FILM_CHAPTER")) {
        profile.SetCurrentChap(tests::Asked("FILM_CHAPTER", 0));
        profile.SetDifficult(3);
    }
    if (tests::IsAsked("FILM_LATER")) {
        profile.SetHighLestFloor(7);
        profile.SetEnemiesKillMax(1340);
        profile.SetBossKillMax(13);
        for (const BuildingData& room : profile.listBuildingData) {
            room.SetValue(room.max);
            room.ShowRoom();
        }
        profile.listMissionData[8].SetValue(2);
        for (const char* const lesson : {SavedKeys::upgradeTutorialSeen, SavedKeys::missionTutorialSeen,
                                         SavedKeys::heroSkinTutorialSeen, SavedKeys::officeTutorialSeen})
            GamePrefs::SetInt(lesson, 1);
    }
    profile.SetCoinDefault(tests::Asked("FILM_COINS", 300));
    profile.SetNumHammer(tests::Asked("FILM_HAMMERS", 3));
    for (const char* const name : {"", "Avatar", "Gift", "Missions", "Open Shop", "Heroes", "Upgrades", "View Office",
                                   "Setting", "P2P", "To The Office Shop", "Daily Challenge Board"}) {
        // The loop's own name is the default, so without FILM_BUTTON every name equals itself and
        // all are filmed; with FILM_BUTTON=Heroes the others differ and are passed over.
        if (tests::Asked("FILM_BUTTON", name) != name) continue;
        tests::TakePictures(game, folder + "/menu " + name, [&] {
            // Set before every load, because a single menu uses it up; otherwise a popup that
            // opens by itself could cover the picture.
            MenuPopupCoordinator::SuppressNextMenu = true;
            Scenes::Load("MenuSceneQuillmoor");
            game.Run(1);
            // A button that is not shown in this state is simply not pressed, and the picture then
            // shows the menu as it is.
            if (SceneObject* const button = game.Shown(name)) EventSystem::Click(*button);
            game.Run(1);
        });
    }
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}

TEST(MenuFilm, OfItsScreens) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    Film game(folder);
    DataManager& profile = *DataManager::Instance();
    profile.SetHighLestFloor(7);
    profile.SetEnemiesKillMax(134);
    profile.SetBossKillMax(3);
    // Called by hand after the three records are set, as the scene had already started when they
    // changed.
    Scenes::Find<SetChiSoMax>()->SetMaxIndex();
    game.Take("lobby");
    // Puts the mouse where the button's place in the world falls on the screen. It is moved into
    // the corner afterwards, so that the later pictures do not show the button pointed at.
    Input::FeedMouse(Vec2(Camera::Main()->WorldToScreen(Scenes::Find<Button3D>()->Owner().Position())));
    game.Take("lobby, pointing at the way up");
    Input::FeedMouse({0, 0});

    MenuControl::Instance()->SettingOn();
    game.Take("settings");
    SceneObject& settings = *MenuControl::Instance()->Owner().FindBelow("Settings Popup");
    EventSystem::Click(*settings.FindBelow("Shredder"));
    game.Take("shredder");
    EventSystem::Click(*settings.FindBelow("Shred"));
    MenuControl::Instance()->SettingOff();

    SkinHeroManager& heroes = *SkinHeroManager::Instance();
    profile.listHeroData[2].SetStatus(1);
    heroes.Show(true);
    for (int hero = 0; hero < 7; ++hero) {
        // Only starts the slide to the hero's page; the wait in Take lets it arrive.
        heroes.scroll->LerpToPage(hero);
        game.Take("hero " + std::to_string(hero));
    }
    heroes.Show(false);

    DailyGiftManager& gifts = *DailyGiftManager::Instance();
    gifts.Show(true);
    game.Take("gifts");
    gifts.Claim(0);
    game.Take("gift tripled");
    gifts.X1Reward();
    game.Run(1);
    gifts.Show(true);
    game.Take("gift bonus");
    // Days count from 0, seven to a week, so 8 is the second day of the second week.
    profile.SetDailyGift(8);
    gifts.Show(true);
    game.Take("gifts of the second week");
    gifts.Show(false);

    FreeHeroOffer::Instance()->Show(FreeHeroOffer::Instance()->offers[0]);
    game.Take("free hero");
    FreeHeroOffer::Instance()->WatchAd(6, {});
    game.Take("advert");
    // Gives the advert 20 seconds to run out before the offer is closed.
    game.Run(20);
    FreeHeroOffer::Instance()->Close();

    // With a desk and a computer he works.
    for (size_t i = 0; i < 2; ++i) {
        profile.listBuildingData[i].SetValue(profile.listBuildingData[i].max);
        profile.listBuildingData[i].ShowRoom();
    }
    profile.listMissionData[8].SetValue(2);
    MenuPopupCoordinator::SuppressNextMenu = true;
    Scenes::Load("MenuSceneQuillmoor");
    game.Take("waiting for pay");
    game.Run(6);
    // Asked for again, because `heroes` was taken before the scene was loaded anew and must not be
    // used after that. The profile is kept across the load.
    SkinHeroManager& work = *SkinHeroManager::Instance();
    profile.SetTimeWorking(3.4f * 3600);
    profile.CaculatorTimeWorking();
    game.Take("at work");
    work.RewardWorking();
    game.Take("payslip");
    work.NotRewardWorking();
    profile.SetTimeWorking(9 * 3600);
    profile.CaculatorRewardWorking();
    game.Take("overworked");
    work.GetRewardWorking(0);
    game.Take("paid");
    work.Show(true);
    game.Take("hero who works");
    work.Show(false);

    // Has to come before the key, which moves no hero while the menu is up.
    MenuControl::Instance()->HideUI(true);
    game.Hold(Key::D, true);
    game.Run(0.6f);
    game.Hold(Key::D, false);
    game.Take("walk");
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}

// The career plan, the office's shop and what they ask before something is paid.
TEST(MenuFilm, OfWhatIsBought) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    Film game(folder);
    DataManager& profile = *DataManager::Instance();
    GamePrefs::SetInt(SavedKeys::officeTutorialSeen, 1);
    MenuPopupCoordinator::SuppressNextMenu = true;
    profile.SetHighLestFloorHero(30);
    profile.SetCoinDefault(5000);
    profile.SetNumHammer(30);

    PassiveNewManager& plan = *PassiveNewManager::Instance();
    plan.Show(true);
    // Choosing a card and paying for it are two steps, and the picture is taken between them,
    // while the plan still offers the card. UnlockPassive then goes by the card chosen last.
    plan.Card(0, 0)->Onclick();
    game.Take("plan for sale");
    plan.UnlockPassive();
    plan.Card(1, 2)->Onclick();
    game.Take("plan for sale below");
    plan.UnlockPassive();
    plan.Card(15, 0)->Onclick();
    game.Run(3);
    game.Take("plan locked");
    // Only asks; NoDelete turns it down once the picture is taken.
    plan.DeleteProcess();
    game.Take("plan refund");
    plan.NoDelete();
    plan.Show(false);

    for (size_t i = 0; i < 2; ++i) {
        profile.listBuildingData[i].SetValue(profile.listBuildingData[i].max);
        profile.listBuildingData[i].ShowRoom();
    }
    // Marked as owned before the office opens, so that its list shows a thing he has beside those
    // for sale.
    profile.listBuildingData[0].buildings[1].SetStatus(OfficeData::Owned);
    OfficeManager& office = *OfficeManager::Instance();
    office.Show(true);
    game.Take("office things");
    SceneObject* const thing = office.Owner().FindBelow("Items");
    // Presses every item in turn with no frame in between, so the picture shows what is open after
    // the last one.
    for (OfficeUI* const item : thing->GetComponentsInChildren<OfficeUI>()) item->Onlick();
    game.Take("office purchase");
    ConfirmPurchasePopup::Instance()->Hide();
    office.Show(true);
    office.SetStatusBt(4);
    game.Take("office not built");
    office.Show(false);
    ShopManager::Instance()->ClickBtShop(ShopManager::HammerPage);
    game.Take("shop hammers");
    profile.BuyHammer(0);
    game.Take("shop reward");
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}

// Each hero as he fights.
TEST(MenuFilm, OfTheHeroesInAFight) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    // This test uses the plain game in the tower and not Film, so it makes the folder itself.
    std::filesystem::create_directories(folder);
    tests::Played game("BuildingScene", {.screenshot = "hidden"});
    game.Run(3);
    for (int hero = 0; hero < 7; ++hero) {
        // The hero is looked up anew in each round, since the scene goes on and the one before him
        // has been exchanged.
        game.Hero().GetComponentInChildren<SwitchHeroControl>()->SetHero(hero, /*isTrial*/ true, /*isMain*/ false);
        for (int i = 0; i < 50; ++i) game.FightOn();
        game.KeepHeroAlive();
        // Saves the current picture at once, without the wait that Take has, to catch him in the
        // middle of the fight.
        Graphics::SaveCapture(std::filesystem::path(folder) / ("fighting hero " + std::to_string(hero) + ".png"));
    }
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}
