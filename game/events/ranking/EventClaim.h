#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "game/backend/calls/BackendCaller.h"
#include "game/events/live/PlayerRecord.h"
#include "game/events/rewards/Reward.h"

namespace game {

/// The prize of an event on its way from the server to the player. It is stored before the server is asked, so that it
/// outlasts a killed game or a lost answer, and this device gives it only once. If a claim never arrives and another
/// device of the player claims meanwhile, both may give it.
class EventClaim {
public:
    EventClaim() = default;
    /// `feature` names the record, which holds the last event that was claimed. `given` is told each prize that the
    /// player gets, also an empty one.
    EventClaim(const std::string& feature, std::function<void(const Rewards&)> given)
        : record(feature + "Claim"), given(std::move(given))
    {
    }

    /// Sends the command that claims it. An empty reward is claimed like any other. False when there was no answer, or
    /// when it was a no: another device of the player may have the prize. After a broken connection it stays `IsAsked`.
    template <class Command>
    Question<bool> Ask(std::int64_t eventId, const Reward& prize, Command command) const
    {
        bool isFirst = Note(eventId, prize);
        auto brokeOff = std::make_shared<bool>(false);
        command.OnFailed([brokeOff](const Reply& reply) { *brokeOff = reply.Reason == ReplyReason::HttpError; });
        Question<bool> agreed;
        BackendCaller::Instance().Send(Batch(
            std::move(command), [answer = agreed.Answerer(), claim = *this, eventId, isFirst, brokeOff](bool yes) {
                if (!yes && isFirst && !*brokeOff) claim.Withdraw(eventId);
                answer(yes);
            }));
        return agreed;
    }
    /// The server may know of the claim, and the player has nothing yet.
    bool IsAsked(std::int64_t eventId) const { return StepOf(eventId) == Asked; }
    /// The one that `IsAsked`.
    std::optional<std::int64_t> AskedEvent() const;
    /// The player has it, whatever the server says.
    bool IsGiven(std::int64_t eventId) const { return StepOf(eventId) == Given; }
    /// The server has agreed. `markTaken` stores what the event makes of it, together with the reward.
    CoinsOnTheWay Give(std::int64_t eventId, const std::function<void()>& markTaken) const;

private:
    enum Step { Open, Asked, Given };
    int StepOf(std::int64_t eventId) const;
    /// False when the server may have heard of it before.
    bool Note(std::int64_t eventId, const Reward& prize) const;
    void Withdraw(std::int64_t eventId) const;

    PlayerRecord record;
    std::function<void(const Rewards&)> given;
};

}  // namespace game
