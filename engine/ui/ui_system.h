// The turns of the interface in a frame. For this folder only.
#pragma once

#include "engine/core/system.h"

namespace engine {

class UiSystem final : public System {
public:
    UiSystem();
    void ReadDevices() override;
    void Layout() override;
};

}  // namespace engine
