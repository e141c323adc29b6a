#pragma once

#include <string>

#include "engine/services/service.h"

namespace engine {

// The store that the game comes from, as far as players can rate it there.
class StoreReview : public Service<StoreReview> {
public:
    using Answer = std::function<void(std::string error)>;  // empty: none

    // A form over the game: first it is asked for, then shown. Whether anybody fills it in is never told.
    virtual bool HasForm() const = 0;
    virtual void RequestFlow(Answer answer) = 0;
    virtual void LaunchFlow(Answer answer) = 0;
    virtual void OpenPage(const std::string& link) = 0;  // outside the game

    static std::unique_ptr<StoreReview> ForDesktop();  // has no such form
};

}  // namespace engine
