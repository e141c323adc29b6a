// Calls to services outside the game: one that fails is written down, and the game goes on.
#pragma once

#include <exception>
#include <string>

#include "engine/core/log.h"

namespace game {

template <class Call>
void Guarded(const char* failure, Call&& call) {
    try {
        call();
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string(failure) + ". " + error.what());
    }
}

}  // namespace game
