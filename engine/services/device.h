#pragma once

#include <string>

#include "engine/services/service.h"

namespace engine {

// What the game runs on.
class Device : public Service<Device> {
public:
    virtual std::string Model() = 0;
    virtual int MemoryMegabytes() = 0;
    virtual int ProcessorCount() = 0;

    static std::unique_ptr<Device> ForDesktop();
};

}  // namespace engine
