/*
 * Checks the helpers with which fields are annotated, settings read and screen sizes compared. The
 * attribute tests use two small component types whose fields are listed by name, one built on the
 * other, so that lookups can be tried on a field of the base too. Tests that need registered types
 * or logged errors set up a headless world of their own and keep it until their end.
 */
#include <gtest/gtest.h>

#include "engine/core/asset.h"
#include "game/foundation/authoring/editor_prefs_utils.h"
#include "game/foundation/authoring/font_styles.h"
#include "game/foundation/authoring/property_attributes.h"
#include "game/foundation/authoring/resolution_option.h"
#include "tests/headless.h"

using namespace engine;

namespace game {

struct Lamp : Component {
    DESIGNED(Lamp, isOn, kind, other)
    bool isOn = false;
    std::string kind = "desk";
    Ref<Lamp> other;
};
// Lists just its own field; isOn, kind and other have to be found through Lamp.
struct BrightLamp : Lamp {
    DESIGNED(BrightLamp, brightness)
    float brightness = 1;
};

TEST(PropertyAttributes, Limits) {
    const ClampAttribute clamp(0.5f, 2.5f);
    // Whole-number limits drop the fraction: 0.5 and 2.5 become 0 and 2. An open end becomes the
    // largest or smallest int, as infinity can't be converted to one.
    EXPECT_EQ(clamp.MinInt(), 0);
    EXPECT_EQ(clamp.MaxInt(), 2);
    EXPECT_EQ(MinValueAttribute(3).MinFloat(), 3);
    EXPECT_EQ(MinValueAttribute(3).MaxInt(), std::numeric_limits<int>::max());
    EXPECT_EQ(ClampAttribute(-Infinity, 0).MinInt(), std::numeric_limits<int>::min());
}

TEST(PropertyAttributes, ExposeIf) {
    const Lamp lamp;
    EXPECT_FALSE(ExposeIfAttribute("isOn").EvaluateCondition(lamp));
    EXPECT_TRUE(ExposeIfAttribute("isOn", false).EvaluateCondition(lamp));
    EXPECT_TRUE(ExposeIfAttribute("kind", "desk").EvaluateCondition(lamp));
    EXPECT_FALSE(ExposeIfAttribute("kind", 3).EvaluateCondition(lamp)) << "another kind of value";
    EXPECT_TRUE(ExposeIfAttribute("other", nullptr).EvaluateCondition(lamp));
    // A name that isn't a field counts as fulfilled. So the false in the next line proves that
    // isOn was found in the base, as a miss would give true.
    EXPECT_TRUE(ExposeIfAttribute("nothing").EvaluateCondition(lamp));
    EXPECT_FALSE(ExposeIfAttribute("isOn").EvaluateCondition(BrightLamp())) << "a field of the base";
}

TEST(PropertyAttributes, AreFoundByField) {
    Program program;
    program.types.push_back([](Types& types) { types.Add<BrightLamp, Lamp>(); });
    tests::Headless world(program);
    Annotate<Lamp>("kind", HideFieldAttribute());
    Annotate<BrightLamp>("brightness", MinValueAttribute(2));
    const Type& type = TypeOf<BrightLamp>();
    EXPECT_EQ(MiscExtensions::GetAttribute<ClampAttribute>(type, "brightness", false)->MinInt(), 2);
    EXPECT_EQ(MiscExtensions::GetAttribute<HideFieldAttribute>(type, "brightness", true), nullptr);
    // The last argument decides whether bases are searched, and the note on kind belongs to Lamp.
    EXPECT_NE(MiscExtensions::GetAttribute<HideFieldAttribute>(type, "kind", true), nullptr);
    EXPECT_EQ(MiscExtensions::GetAttribute<HideFieldAttribute>(type, "kind", false), nullptr);
    // The notes are shared by the whole program and would stay for later tests.
    FieldNotes().clear();
    EXPECT_NO_THROW(PrefabDropdownAttribute(type, true));
    EXPECT_THROW(PrefabDropdownAttribute(TypeOf<Template>(), true), ArgumentError);
}

TEST(EditorPrefsUtils, LogsAndAnswersTheDefault) {
    using namespace EditorPrefsUtils;
    tests::Headless world;
    EXPECT_EQ(GetInt("zoom", 3), 3);
    EXPECT_EQ(GetEnum("mode", LogLevel::Warning), LogLevel::Debug) << "the value 0";
    EXPECT_EQ(world.TakeErrors(), (std::vector<std::string>{"Trying to use editor preference in build: zoom",
                                                            "Trying to use editor preference in build: mode"}));
    EXPECT_EQ(StringToColour("FF000080"), (Colour{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(StringToColour("F00"), (Colour{1, 0, 0, 1}));
    for (const char* const wrong : {"ZZZ", "", "#FF0000"}) EXPECT_EQ(StringToColour(wrong), Colour()) << wrong;
    EXPECT_EQ(ColourToString({0, 0, 0, 1}), "000000FF");
}

TEST(ResolutionOption, IsOrderedBySize) {
    const auto option = [](int width, int height, int rate) {
        return ResolutionOption(ScreenMode{{width, height}, rate});
    };
    // The area decides first: 1440 x 1440 and 1920 x 1080 both have 2073600 pixels, so the width
    // decides, and between equal sizes the rate.
    const std::vector<ResolutionOption> ascending = {option(1280, 720, 144), option(1440, 1440, 60),
                                                     option(1920, 1080, 50), option(1920, 1080, 60)};
    EXPECT_TRUE(std::is_sorted(ascending.begin(), ascending.end()));
    EXPECT_GT(option(200, 100, 1), option(100, 200, 9)) << "of one area the wider";
    EXPECT_FALSE(option(0, 0, 60).IsSupported());
    EXPECT_EQ(option(1920, 1080, 60).ToString(), "1920 x 1080 (60Hz)");
    EXPECT_TRUE(option(1920, 1080, 60).Equals(ScreenMode{{1920, 1080}, 60}));
    // The products come before each ^: 2 * 397 = 794, 794 ^ 3 = 793, 793 * 397 = 314821, and ^ 5
    // gives 314816.
    EXPECT_EQ(option(2, 3, 5).GetHashCode(), ((2 * 397 ^ 3) * 397) ^ 5);
    const auto supported = ResolutionOption::GetSupportedResolutions();
    EXPECT_TRUE(std::is_sorted(supported.begin(), supported.end()));
    EXPECT_EQ(ResolutionOption::GetLargestSupportedResolution(),
              supported.empty() ? ResolutionOption::GetCurrentResolution() : supported.back());
}

TEST(FontStyles, ComeInOtherSizes) {
    const GuiStyle large = FontStyles::WithFontSize(FontStyles::BoldCentered(), 30);
    EXPECT_EQ(large.fontSize, 30);
    EXPECT_EQ(large.style, TextStyle::Bold);
    EXPECT_EQ(large.align, TextAlign::Centre);
}

}  // namespace game
