/*
 * Takes a group of commands through one request to their end. `Prepare` has to run before
 * `WriteTo`, because it gives out the ids by which `TakeAnswers` later finds each command's
 * answer. Each way to end moves the commands out of the batch first, so none can end twice, and
 * calls back only after all of them have their result.
 */
#include "game/backend/calls/Batch.h"

#include <algorithm>

#include "engine/core/Guarded.h"
#include "game/Prelude.h"
#include "game/core/database/Transaction.h"
#include "game/core/stores/FastPropertiesHelper.h"

namespace game {

bool Batch::Has(wire::MessageTypes kind) const
{
    return std::ranges::find(commands, kind, [](auto& command) { return command->Kind; }) != commands.end();
}

std::string Batch::Names() const
{
    std::string names;
    for (auto& command : commands)
        names += (names.empty() ? "" : ", ") + command->Name();
    return names;
}

void Batch::Prepare()
{
    Commands needed, dropped;
    for (auto& command : commands) {
        bool valid = false;
        Guarded("validity of a command", [&] { valid = command->IsValid(); });
        // Only commands that are kept count: when the second of three is dropped, the first gets 0
        // and the third 1.
        command->Id = int(needed.size());
        (valid ? needed : dropped).push_back(std::move(command));
    }
    commands = std::move(needed);
    End(std::move(dropped), {});
}

int Batch::GetTimeout() const
{
    int seconds = 10;
    for (auto& command : commands)
        seconds = std::max(seconds, command->GetTimeout());
    return seconds;
}

void Batch::WriteTo(wire::Request& request) const
{
    for (auto& command : commands)
        *request.add_messages() = command->CreateBackendGenericMessage();
}

void Batch::TakeAnswers(const wire::Response& response)
{
    Commands answered = std::exchange(commands, {});
    bool stored = Guarded("answers of the server", [&] {
        Transaction all;
        FastPropertiesHelper& properties = FastPropertiesHelper::Instance();
        // It tells the server that the game has all that was answered.
        const int before = properties.SyncId();
        if (response.syncid() >= 0) properties.SetSyncId(response.syncid());
        bool complete = true;
        for (auto& command : answered) {
            auto answer = std::ranges::find(response.messages(), command->Id, &wire::GenericMessage::id);
            complete &= command->TakeAnswer(answer == response.messages().end() ? nullptr : &*answer);
        }
        // One missing or unusable answer brings the old sync id back, while what the other
        // commands stored stays.
        if (!complete) properties.SetSyncId(before);
        all.Commit();
    });
    // Without the commit nothing of the answers is kept, so commands that had already taken theirs
    // fail too.
    if (!stored) return End(std::move(answered), {ReplyReason::CanNotDeserialize, true});
    CallBack(answered);
}

void Batch::Fail(const Reply& reply)
{
    End(std::exchange(commands, {}), reply);
}

void Batch::End(Commands ended, const Reply& reply)
{
    // Guarded one by one, so that a command that throws doesn't keep the others from their end.
    for (auto& command : ended)
        Guarded("failed command", [&] { command->Fail(reply); });
    CallBack(ended);
}

void Batch::CallBack(const Commands& ended)
{
    for (auto& command : ended)
        Guarded("end of a command", [&] { command->CallBack(); });
}

}  // namespace game
