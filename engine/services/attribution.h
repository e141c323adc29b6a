#pragma once

#include <map>
#include <string>

#include "engine/services/service.h"

namespace engine {

// Tells those who advertise the game what became of the players whom they have brought.
class Attribution : public Service<Attribution> {
public:
    virtual void Send(const std::string& event, const std::map<std::string, std::string>& values) = 0;

    static std::unique_ptr<Attribution> ForDesktop();  // writes them to the log
};

}  // namespace engine
