/*
 * Moves a claim from `Open` through `Asked` to `Given` in one stored record, and pays out the
 * prize noted there. The record 731:1:5:20 makes event 731 `Asked`, while any other event reads as
 * `Open`.
 */
#include "game/events/ranking/EventClaim.h"

namespace game {

namespace {

constexpr std::size_t Fields = 4;  // event, step, item, amount

}  // namespace

int EventClaim::StepOf(std::int64_t eventId) const
{
    auto stored = record.Read(Fields);
    return stored && !stored->empty() && (*stored)[0] == eventId ? int((*stored)[1]) : Open;
}

std::optional<std::int64_t> EventClaim::AskedEvent() const
{
    auto stored = record.Read(Fields);
    // An empty list is ruled out first; any other has all four fields.
    if (!stored || stored->empty() || (*stored)[1] != Asked) return {};
    return (*stored)[0];
}

bool EventClaim::Note(std::int64_t eventId, const Reward& prize) const
{
    if (StepOf(eventId) != Open) return false;
    record.Write({eventId, Asked, int(prize.Type), prize.Amount});
    return true;
}

void EventClaim::Withdraw(std::int64_t eventId) const
{
    if (IsAsked(eventId)) record.Delete();
}

CoinsOnTheWay EventClaim::Give(std::int64_t eventId, const std::function<void()>& markTaken) const
{
    Rewards prizes;
    if (IsAsked(eventId)) {
        // Must be read before `Claim`, whose callback overwrites the item and the amount with 0.
        auto stored = *record.Read(Fields);
        Reward prize{InventoryItemType(stored[2]), int(stored[3])};
        if (prize.Type != InventoryItemType::None) prizes.push_back(prize);
    }
    CoinsOnTheWay coins = Claim(prizes, [&] {
        record.Write({eventId, Given, 0, 0});
        markTaken();
    });
    given(prizes);
    return coins;
}

}  // namespace game
