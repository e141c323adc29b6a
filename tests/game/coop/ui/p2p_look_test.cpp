/*
 * Checks that the co-op windows, buttons and headline take their pictures and font from the
 * P2PConfig asset, and that they get a plain coloured look where it names none. Each case adds a
 * config of its own and then copies the templates, so the copies are made with that config in
 * place.
 */
#include "game/coop/ui/p2p_look.h"

#include "engine/assets/assets.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "tests/game/app/played.h"

using namespace game;

// What is left out stays plain, in a colour on which one can read.
TEST(P2PLook, IsWhatDesignersChoose) {
    tests::Played game("Boot");
    // Each config begins with a comma because it is put in behind the "type" entry. The second
    // case is left empty, which leaves only the type.
    const struct {
        std::string config, panel, primary, secondary, font;
    } cases[] = {{R"(, "panelSprite": "panel_white", "font": "Roboto Condensed",
                       "primaryButtonSprite": {"normal": "button_cool_normal"},
                       "secondaryButtonSprite": {"normal": "button_deep_normal"})",
                  "panel_white", "button_cool_normal", "button_deep_normal", "Roboto Condensed"},
                 {}};
    for (const auto& c : cases) {
        const AddedAssets chosen(R"({ "type": "P2PConfig")" + c.config + "}", "P2PConfig.json");
        for (const auto& [part, picture] : {std::pair("P2P Window", c.panel),
                                            {"P2P Primary Button", c.primary},
                                            {"P2P Secondary Button", c.secondary}}) {
            SCOPED_TRACE(part + (" with " + picture));
            const ui::Image& shown = *Assets::Get<Template>(part).Copy().GetComponentInChildren<ui::Image>();
            EXPECT_EQ(shown.GetPicture(), Assets::Find<Picture>(picture));
            // A chosen picture keeps its own colours, so its tint is the default one. Without a
            // picture the tint has to differ from that.
            EXPECT_EQ(shown.GetColour() == Colour(), !picture.empty());
        }
        Label& heading = *Assets::Get<Template>("P2P Headline").Copy().GetComponent<Label>();
        heading.SetText("REVIVE?");
        const float width = heading.PreferredSize().x;
        // The font is checked by its effect: setting the expected one again must leave the width
        // of the text as it was.
        heading.SetFont(Assets::Find<Font>(c.font));
        EXPECT_EQ(heading.PreferredSize().x, width) << c.font;
    }
}
