#pragma once

#include <map>
#include <string>

#include "engine/services/service.h"

namespace engine {

struct WebRequest {
    std::string address;  // http or https
    bool onlyHeaders = false;
    float timeout = 10;             // seconds, for all of it; an hour at most
    size_t largestBody = 16 << 20;  // bytes; a longer answer counts as failed
};
struct WebAnswer {
    std::string failure;                         // empty when the server answered, whatever it said
    int status = 0;                              // 200: all is well
    std::map<std::string, std::string> headers;  // by lower-case names
    std::string body;
};

class Web : public Service<Web> {
public:
    virtual void Send(WebRequest request, std::function<void(const WebAnswer&)> answer) = 0;

    static std::unique_ptr<Web> ForDesktop();
};

}  // namespace engine
