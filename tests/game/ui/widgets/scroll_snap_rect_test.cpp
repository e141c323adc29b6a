/*
 * Builds a carousel of five pages in code and checks where the pages lie, how page numbers wrap,
 * who is told of a turn and how pages scale. The fixture records each page number sent with the
 * ClickBtNextPre event, so a test can compare the whole sequence of turns at its end.
 */
#include "game/ui/widgets/scroll_snap_rect.h"

#include <gtest/gtest.h>

#include "engine/ui/canvas.h"
#include "game/foundation/event_dispatcher.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {
struct Carousel : tests::Played {
    Carousel() : Played("Practice") {
        Frame();
        SceneObject& sheet = SceneObject::Create("Sheet");
        sheet.AddComponent<ui::Canvas>().Fit();
        SceneObject& window = SceneObject::Create("Carousel", &sheet);
        // The window stays inactive until its content, pages and distanceButton are in place.
        window.SetActive(false);
        auto& view = window.AddComponent<ScrollView>();
        RectTransform::Of(window).SetSize({800, 200});
        view.vertical = false;
        view.content = &RectTransform::Of(SceneObject::Create("Content", &window));
        for (int i = 0; i < 5; ++i) RectTransform::Of(SceneObject::Create("Page", &view.content->Owner()));
        pages = &window.AddComponent<game::ScrollSnapRect>();
        pages->distanceButton = 100;
        window.SetActive(true);
        // The listener captures this, so the fixture must stay where it was built.
        game::EventDispatcherExtension::RegisterListener(
            pages, game::EventID::ClickBtNextPre,
            [this](const std::any& page) { told.push_back(std::any_cast<int>(page)); });
        Frame();
    }
    float PlaceOf(size_t page) const {
        return RectTransform::Of(pages->GetComponent<ScrollView>()->content->Owner().Child(page)).AnchoredPosition().x;
    }
    game::ScrollSnapRect* pages;
    std::vector<int> told;
};
}  // namespace

TEST(ScrollSnapRect, TurnsInACircle) {
    Carousel row;
    // Pages lie 100 apart in a ring around page 0. Pages 2 to 4 sit one full round of 500 to the
    // left, so 200 becomes -300 and 400 becomes -100.
    const float places[] = {0, 100, -300, -200, -100};
    for (size_t i = 0; i < 5; ++i) EXPECT_FLOAT_EQ(row.PlaceOf(i), places[i]) << i;

    row.pages->LerpToPage(0);  // it is there
    EXPECT_TRUE(row.told.empty());
    row.pages->NextScreen();
    row.Run(1.5f);
    EXPECT_EQ(row.pages->CurrentPage(), 1);
    // One past the last page wraps to 0, as -1 below wraps to 4.
    row.pages->LerpToPage(5);
    row.Run(1.5f);
    EXPECT_EQ(row.pages->CurrentPage(), 0);
    row.pages->LerpToPage(-1);
    row.Run(1.5f);
    EXPECT_EQ(row.pages->CurrentPage(), 4);
    EXPECT_EQ(row.told, (std::vector<int>{1, 0, 4}));
    row.pages->SetPage(2);
    EXPECT_EQ(row.pages->CurrentPage(), 2);
    EXPECT_EQ(row.told.size(), 3u);  // who jumps tells nobody
}

TEST(ScrollSnapRect, PagesShrinkWithTheirDistance) {
    Carousel row;
    RectTransform& content = *row.pages->GetComponent<ScrollView>()->content;
    row.pages->SetEnabled(false);  // it would settle at once
    content.SetAnchoredPosition({-50, 0});
    row.pages->SetSize(0.8f, 1.1f);
    // With the content at -50, page 0 lies at -50 and page 1 at 50. Both are half a page distance
    // from the middle, hence halfway between 1.1 and 0.8.
    EXPECT_FLOAT_EQ(content.Owner().Child(0).LocalScale().x, 0.95f);
    EXPECT_FLOAT_EQ(content.Owner().Child(1).LocalScale().x, 0.95f);
    EXPECT_FLOAT_EQ(content.Owner().Child(3).LocalScale().x, 0.8f);
}
