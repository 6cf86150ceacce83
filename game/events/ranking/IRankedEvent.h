#pragma once
#include <cstdint>
#include <vector>

#include "engine/routines/Question.h"
#include "game/events/ranking/RankedEntry.h"

namespace game {

/// For a question that needs no server.
inline Question<bool> Answered(bool answer)
{
    Question<bool> question;
    question.Answerer()(answer);
    return question;
}

/// An event that ranks players or teams and pays the best of them when it is over: what its dialogs need to know.
class IRankedEvent {
public:
    virtual std::int64_t SecondsLeft() const = 0;
    /// Asks the server for the latest one. False when it can't be had.
    virtual Question<bool> AskForRanking() = 0;
    /// The best first; empty while it isn't known.
    virtual std::vector<RankedEntry> Ranking() const = 0;
    /// The members of the player's team, where teams are ranked.
    virtual std::vector<RankedEntry> Members() const { return {}; }

    /// The player's place, or that of his team; 0 in none.
    virtual int OwnRank() const = 0;
    /// For the place that he has now; empty when that wins nothing.
    virtual Reward OwnPrize() const = 0;
    /// The event is over, and the player hasn't taken what he has won, be it nothing.
    virtual bool IsPrizeDue() const = 0;
    /// Claims it. False when the server refuses or can't be reached.
    virtual Question<bool> AskForPrize() = 0;
    /// The server has agreed: it is the player's.
    virtual CoinsOnTheWay TakePrize() = 0;

protected:
    ~IRankedEvent() = default;
};

}  // namespace game
