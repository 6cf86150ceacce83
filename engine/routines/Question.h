#pragma once
#include <memory>
#include <utility>

#include "engine/routines/Completion.h"

namespace engine {

/// An answer that comes from outside a routine: from a server, a dialog, a store. The routine asks and waits:
///
///     Question<bool> bought;
///     CoinShopDialog::Show(need, bought.Answerer());
///     if (co_await bought) ...
///
/// Copies speak of the same question. The first answer counts. When everybody who could have answered is gone, the
/// answer is the one that the question was made with: nobody waits for ever.
template <class T>
class Question {
public:
    explicit Question(T unanswered = {}) : state(std::make_shared<State>(std::move(unanswered))) {}

    /// Given to the one who answers, as a callback. For each question it is made once.
    auto Answerer() const
    {
        return [last = std::make_shared<GivenUp>(state)](T answer) { last->state->Give(std::move(answer)); };
    }

    const T& Answer() const { return state->answer; }
    CompletionRef Ended() const { return state->ended; }

private:
    struct State {
        explicit State(T unanswered) : answer(std::move(unanswered)) {}
        void Give(T value)
        {
            if (ended->IsDone()) return;
            answer = std::move(value);
            ended->Finish();
        }
        T answer;
        CompletionRef ended = MakeCompletion();
    };
    struct GivenUp {
        explicit GivenUp(std::shared_ptr<State> state) : state(std::move(state)) {}
        ~GivenUp() { state->ended->Finish(); }
        std::shared_ptr<State> state;
    };

    std::shared_ptr<State> state;
};

}  // namespace engine
