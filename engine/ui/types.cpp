/*
 * Registers the interface's components with the type list, so that designer data can use them.
 * Some, such as Label and RectTransform, come in through the headers of others.
 */
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/click_sound.h"
#include "engine/ui/close_key.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/hand.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/mask.h"
#include "engine/ui/rays.h"
#include "engine/ui/screen_shape.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_in_world.h"
#include "engine/ui/toggle.h"
#include "engine/ui/touch_calls.h"
#include "engine/ui/ui.h"

namespace engine {

// A new component needs its header above and a line here. The order is alphabetical, with those of
// the ui namespace last.
void ListUiTypes(Types& types) {
    types.Add<Button>();
    types.Add<ClickSound>();
    types.Add<CloseKey>();
    types.Add<Costly>();
    types.Add<FadeGroup>();
    types.Add<InputField>();
    types.Add<Label>();
    types.Add<Layout>();
    types.Add<Mask>();
    types.Add<OutsideLayout>();
    types.Add<Rays>();
    types.Add<RectTransform>();
    types.Add<SafeArea>();
    types.Add<ScrollView>();
    types.Add<Slider>();
    types.Add<TextCaret>();
    types.Add<TextInWorld>();
    types.Add<Toggle>();
    types.Add<TouchCalls>();
    types.Add<WhenUpright>();
    // Data calls it plain Canvas, without the namespace.
    types.Add<ui::Canvas>();
    types.Add<ui::Image>();
}

}  // namespace engine
