#pragma once

#include <optional>
#include <string>

#include "engine/services/service.h"

namespace engine {

// Values that override designer data without a new build. They come from outside: never trust them.
class RemoteConfiguration : public Service<RemoteConfiguration> {
public:
    virtual void Fetch(std::function<void(bool fetched)> answer) = 0;  // always afresh; the values hold from then on
    virtual std::optional<std::string> Find(const std::string& key) = 0;

    static std::unique_ptr<RemoteConfiguration> ForDesktop();  // knows no values
};

}  // namespace engine
