/*
 * Keeps a list of delayed answers and calls the due ones whenever ReadDevices runs. AnswerAfter
 * only adds to the list, so an answer never comes within the call that asked for it.
 */
#include "engine/services/service.h"

#include <algorithm>
#include <vector>

#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/services/web.h"

namespace engine {

namespace {

struct Answer {
    double due;
    std::function<void()> call;
};
PerProgram<std::vector<Answer>> answers;

class Services final : public System {
public:
    void ReadDevices() override {
        const auto isLater = [](const Answer& answer) { return answer.due > Time::UnscaledNow(); };
        const auto firstDue = std::stable_partition(answers.begin(), answers.end(), isLater);
        // Due answers leave the list before the first is called, since a call may use AnswerAfter
        // and make the list grow. They come in the order of asking, not of due time.
        std::vector<Answer> due(std::make_move_iterator(firstDue), std::make_move_iterator(answers.end()));
        answers.erase(firstDue, answers.end());
        for (const Answer& answer : due) Guarded(nullptr, answer.call);
    }
    void Quit() override {
        answers.clear();
        Web::Use(nullptr);  // its answers come from another thread
    }
};

}  // namespace

void AnswerAfter(float seconds, std::function<void()> answer) {
    answers.push_back({Time::UnscaledNow() + seconds, std::move(answer)});
}

std::unique_ptr<System> MakeServices() {
    return std::make_unique<Services>();
}

}  // namespace engine
