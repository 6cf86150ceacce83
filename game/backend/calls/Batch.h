#pragma once
#include <concepts>
#include <memory>
#include <utility>
#include <vector>

#include "game/backend/calls/Command.h"

namespace game {

/// Commands that travel in one request, in this order.
class Batch {
public:
    Batch() = default;
    template <std::derived_from<Command> C>
    explicit Batch(C command, typename C::Callback onComplete = {})
    {
        Add(std::move(command), std::move(onComplete));
    }

    template <std::derived_from<Command> C>
    void Add(C command, typename C::Callback onComplete = {})
    {
        if (onComplete) command.OnComplete(std::move(onComplete));
        commands.push_back(std::make_unique<C>(std::move(command)));
    }
    bool IsEmpty() const { return commands.empty(); }
    bool Has(wire::MessageTypes kind) const;
    /// For the log.
    std::string Names() const;

    // For whoever sends it.

    /// Those that nobody needs any more end here; the others get their numbers.
    void Prepare();
    /// Seconds: as long as the most patient command waits.
    int GetTimeout() const;
    /// Throws when one of them can't be written.
    void WriteTo(wire::Request& request) const;
    /// Everybody gets the answer meant for him. What follows from them, and the answer's sync id, is stored together.
    void TakeAnswers(const wire::Response& response);
    void Fail(const Reply& reply);

private:
    using Commands = std::vector<std::unique_ptr<Command>>;
    static void End(Commands ended, const Reply& reply);
    static void CallBack(const Commands& ended);

    Commands commands;
};

}  // namespace game
