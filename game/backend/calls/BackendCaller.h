#pragma once
#include <functional>
#include <string>

#include "engine/network/Http.h"
#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/backend/calls/Batch.h"
#include "game/core/Hold.h"
#include "game/core/Service.h"

namespace game {

/// Sends commands to the game's server, one request at a time, and logs the player in before the first one. Whatever
/// happens, each command ends once and calls back once, never inside the call that sent it.
class BackendCaller : public Service<BackendCaller> {
public:
    /// Carries a request and calls `done` once, later. Tests put a server of their own in its place.
    using Transport = std::function<void(HttpRequest, std::function<void(const HttpReply&)> done)>;
    static inline PerStart<Transport> transport = [](HttpRequest request, auto done) {
        request.mostBytes = 4 << 20;
        Http::Send(std::move(request), std::move(done));
    };

    void Send(Batch batch);

private:
    Routine Deliver(Batch batch);
    Routine LogIn();
    /// `player`: whom it is made for. When another one plays by now, it ends unsent, and an answer changes nothing.
    Routine Post(Batch batch, std::int64_t player);
    HttpRequest RequestWith(const Batch& batch) const;

    Run login;
    /// Held by the last request until it has ended: the next one waits for that.
    HoldCount last;
};

/// Sends a command and waits for what comes of it: `int error = co_await AskServer(ChangeNicknameCommand(name));`
template <std::derived_from<Command> C>
Question<typename C::Result> AskServer(C command)
{
    Question<typename C::Result> question;
    BackendCaller::Instance().Send(Batch(std::move(command), question.Answerer()));
    return question;
}

}  // namespace game
