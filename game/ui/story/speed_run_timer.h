// How long a run takes, for who wants to see it: from the hero's first free step to the victory.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class SpeedRunTimer : public Component {
    DESIGNED(SpeedRunTimer, _timerText, _buttonImg, _checkBoxSprites)
    OPERATIONS(SpeedRunTimer, ToggleTimer)
public:
    void ToggleTimer();
    static std::string Format(float seconds);  // minutes:seconds:thousandths

    void OnStart() override;
    void OnFrame() override;

private:
    void ShowSetting();

    int _showTimer = 0;  // 1: shown; kept between starts of the game
    double _timer = 0;   // a float would be seconds out after an hour of small steps
    Ref<Label> _timerText;
    bool _isWorking = false;
    Ref<ui::Image> _buttonImg;
    std::array<Ref<Picture>, 2> _checkBoxSprites;  // without and with its tick
};

}  // namespace game
