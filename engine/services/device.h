#pragma once

#include <cstdint>
#include <string>

#include "engine/services/service.h"

namespace engine {

// What the game runs on.
class Device : public Service<Device> {
public:
    virtual std::string Model() = 0;
    virtual int MemoryMegabytes() = 0;
    virtual int ProcessorCount() = 0;
    virtual int64_t MillisecondsSinceBoot() = 0;  // also those that it slept; no player can set them back
    virtual float DotsPerInch() { return 0; }     // of its screen; 0: not known
    virtual bool IsOnline() = 0;                  // on some network; whether anybody answers is another question

    static std::unique_ptr<Device> ForDesktop();
};

}  // namespace engine
