/*
 * Sends named events, whose parameters are texts, whole numbers or fractions, to a service that is
 * started first and answers whether it can be had.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/services/service.h"

namespace engine {

class Analytics : public Service<Analytics> {
public:
    using Parameter = std::pair<std::string, std::variant<std::string, int64_t, double>>;

    virtual void Start(std::function<void(bool available)> answer) = 0;
    virtual void Send(const std::string& event, const std::vector<Parameter>& parameters = {}) = 0;

    static std::unique_ptr<Analytics> ForDesktop();  // tells the log
};

}  // namespace engine
