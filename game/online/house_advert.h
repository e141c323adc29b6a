// Where nobody sells adverts the game hangs up a poster of its own. Whoever looks at it to the end gets what he was
// promised, whoever closes it before gets nothing. A run stands still meanwhile.
#pragma once

#include <functional>
#include <memory>

#include "engine/core/routine.h"
#include "engine/services/adverts.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class HouseAdvert : public Component {
    DESIGNED(HouseAdvert, _left, _bar, _seconds)
    OPERATIONS(HouseAdvert, Close)
public:
    static std::unique_ptr<Adverts> Agency();  // has rewarded videos only, one at a time
    static bool IsShown() { return static_cast<bool>(_shown); }

    void Close();  // before its end

    void OnStart() override;

private:
    friend struct HouseAgency;

    Routine Play();
    void End(std::function<void()> answer);

    inline static Ref<HouseAdvert> _shown;

    Ref<Label> _left;     // the seconds that are left
    Ref<ui::Image> _bar;  // and their share
    float _seconds = 0;   // until the reward: set in screens/notices.json
    std::function<void()> _done;
    std::function<void(bool wasShown)> _failed;
};

}  // namespace game
