#include "game/online/house_advert.h"

#include <cmath>

#include "engine/assets/assets.h"
#include "engine/core/time.h"

namespace game {

struct HouseAgency final : Adverts {
    bool IsReady(Advert kind) override { return kind == Advert::RewardedVideo && !HouseAdvert::_shown; }
    void Load(Advert kind, std::function<void(bool)> answer) override {
        AnswerAfter(0, [answer, hasSome = kind == Advert::RewardedVideo] { answer(hasSome); });
    }
    void Show(Advert kind, const std::string& placement, std::function<void()> done,
              std::function<void(bool)> failed) override {
        const Template* const poster = Assets::Find<Template>("House Advert");
        if (!IsReady(kind) || !poster) return AnswerAfter(0, [failed] { failed(/*wasShown*/ false); });
        SceneObject& copy = poster->Copy();
        copy.SurviveSceneSwitch();  // whoever waits for it hears of its end in any case
        HouseAdvert::_shown = copy.GetComponent<HouseAdvert>();
        HouseAdvert::_shown->_done = std::move(done);
        HouseAdvert::_shown->_failed = std::move(failed);
        Opened().Raise(kind, placement);
    }
    void ShowBanner(bool) override {}
};

std::unique_ptr<Adverts> HouseAdvert::Agency() {
    return std::make_unique<HouseAgency>();
}

void HouseAdvert::OnStart() {
    StartRoutine(Play());
}

Routine HouseAdvert::Play() {
    for (float left = _seconds; left > 0; left -= Time::UnscaledDelta()) {
        _left->SetText("REWARD IN " + std::to_string(static_cast<int>(std::ceil(left))));
        _bar->SetAmount(1 - left / _seconds);
        co_await NextFrame();
    }
    End(_done);
}

void HouseAdvert::Close() {
    End([failed = _failed] { failed(/*wasShown*/ true); });
}

void HouseAdvert::End(std::function<void()> answer) {
    if (_shown != this) return;  // the second tap on its button
    _shown = nullptr;            // the answer may be to show the next one
    Owner().SetActive(false);    // so that time goes on before anybody hears of it
    Destroy(&Owner());
    answer();
}

}  // namespace game
