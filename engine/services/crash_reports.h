#pragma once

#include <string>

#include "engine/services/service.h"

namespace engine {

// What a report of a crash says about the time before it.
class CrashReports : public Service<CrashReports> {
public:
    virtual void SetKey(const std::string& key, const std::string& value) = 0;
    virtual void AddLine(const std::string& line) = 0;

    static std::unique_ptr<CrashReports> ForDesktop();  // tells the log
};

}  // namespace engine
