/*
 * Keeps the open questions to the server and pairs answers with them by response name, oldest
 * first. An entry leaves the list when it is answered, overdue or cleared. GiveUp takes away just
 * the callback, so a late answer still finds its entry.
 */
#include "game/social/connection/SocialRequests.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/social/connection/SocialReply.h"

namespace game {

Question<SocialReply> SocialRequests::Add(const std::string& response)
{
    constexpr double AnswerSeconds = 15;
    Question<SocialReply> question;
    waiting.push_back({response, Clock::Time() + AnswerSeconds, question.Answerer()});
    return question;
}

void SocialRequests::Answered(const std::string& response, const SocialReply& reply)
{
    // Somebody who still waits goes before an entry that has given up, even an older one. If none
    // waits, the answer uses up a given-up entry.
    auto request = std::ranges::find_if(
        waiting, [&](const Waiting& each) { return each.response == response && each.answer != nullptr; });
    if (request == waiting.end()) request = std::ranges::find(waiting, response, &Waiting::response);
    if (request == waiting.end()) return;
    // Taken out before the call, because the callback may ask again and so change the list.
    auto answer = std::move(request->answer);
    waiting.erase(request);
    if (answer) answer(reply);
}

bool SocialRequests::IsAsked(const std::string& response) const
{
    return std::ranges::find(waiting, response, &Waiting::response) != waiting.end();
}

void SocialRequests::GiveUp()
{
    for (Waiting& each : waiting)
        each.answer = nullptr;
}

bool SocialRequests::DropOverdue()
{
    auto isOverdue = [](const Waiting& each) { return Clock::Time() > each.until; };
    // Looked up before the erase, which would remove the evidence. Entries that gave up are
    // dropped without counting as missed.
    const bool isAnyMissed = std::ranges::any_of(waiting, [&](auto& each) { return isOverdue(each) && each.answer; });
    std::erase_if(waiting, isOverdue);
    return isAnyMissed;
}

}  // namespace game
