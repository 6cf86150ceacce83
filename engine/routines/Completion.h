#pragma once
#include <memory>
#include <vector>

namespace engine {

struct Chain;

/// Something that ends once and that routines can wait for: `co_await completion`. They go on in the same frame, after
/// the phase that finished it, never inside the call.
class Completion {
public:
    bool IsDone() const { return done; }
    void Finish();

private:
    friend struct Chain;
    friend class RoutineRunner;
    bool done = false;
    std::vector<std::weak_ptr<Chain>> waiters;
};
using CompletionRef = std::shared_ptr<Completion>;

inline CompletionRef MakeCompletion()
{
    return std::make_shared<Completion>();
}

}  // namespace engine
