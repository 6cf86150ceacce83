/*
 * Fetches the player's friends from the social network and keeps two lists in memory: those who
 * play, and those who can be invited. Get answers from a kept list at once, or starts Request,
 * which cleans the network's answer, stores it and passes it on. Find and the short names look
 * only at what is stored, so they know nobody before a request has succeeded. Reset drops both
 * lists together with the board that was filled from the first.
 */
#include "game/social/friends/FBFriendsManager.h"

#include <algorithm>
#include <set>

#include "engine/core/Characters.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/social/boards/FacebookLeaderboardDAO.h"
#include "game/social/network/LoginUtils.h"

namespace game {

namespace {

/// People call themselves what they like; nobody's screen waits for it.
std::string Shortened(const std::string& name)
{
    constexpr int MostCharacters = 40;
    return FirstCharacters(name, MostCharacters);
}

std::vector<std::string> WordsOf(const std::string& name)
{
    std::vector<std::string> words = Split(name, ' ');
    // Two spaces in a row yield an empty word. Without this, front and back could be blank, and a
    // name of spaces would seem to have words.
    std::erase_if(words, [](const std::string& word) { return Trim(word).empty(); });
    return words;
}

}  // namespace

Question<std::optional<FBFriendsManager::Friends>> FBFriendsManager::GetOrRequestGameFriendList()
{
    return Get(Who::Play);
}

Question<std::optional<FBFriendsManager::Friends>> FBFriendsManager::GetOrRequestInvitableFriendList()
{
    return Get(Who::CanBeInvited);
}

Question<std::optional<FBFriendsManager::Friends>> FBFriendsManager::Get(Who who)
{
    Question<std::optional<Friends>> question;
    if (auto found = known.find(who); found != known.end())
        question.Answerer()(found->second);
    else
        RoutineRunner::Instance().Start(Request(who, question.Answerer()), nullptr);
    return question;
}

Routine FBFriendsManager::Request(Who who, std::function<void(std::optional<Friends>)> answer)
{
    const std::string token = UserIdHelper::Instance().FacebookToken();
    // Nothing is stored on this way out or the next, so a later call asks the network again.
    if (token.empty()) co_return;
    NetworkAnswer<Friends> list = co_await SocialNetwork::Current->Friends(token, who);
    if (!LoginUtils::Accept(list.Result, token)) co_return;
    LogManager::Debug(LogTags::FBFriendsManager, "The network tells of {0} friends.", list.Value.size());
    // The reference leads to the stored list itself, so the shortening, the removal and the
    // sorting below change what later callers get.
    Friends& friends = known[who] = std::move(list.Value);
    for (FacebookFriend& one : friends)
        one.Name = Shortened(one.Name);
    std::set<std::string> ids;
    // The insertion fails for an id seen before, so the first of each stays: A, B, A becomes A, B.
    // The invite dialog compares counts and needs ids to be unique.
    std::erase_if(friends, [&](const FacebookFriend& one) { return !ids.insert(one.Id).second; });
    // Only players go to the leaderboard. The others are sorted without regard to case, and those
    // without a name come last, because false sorts before true.
    if (who == Who::Play)
        FacebookLeaderboardDAO::Instance().UpdateFriends(friends);
    else
        std::ranges::sort(friends, {}, [](auto& one) { return std::pair(one.Name.empty(), LowerCase(one.Name)); });
    answer(friends);
}

Routine FBFriendsManager::FetchOwnName()
{
    UserIdHelper& user = UserIdHelper::Instance();
    const std::string token = user.FacebookToken();
    if (token.empty() || !user.FacebookName().empty()) co_return;
    NetworkAnswer<FacebookFriend> me = co_await SocialNetwork::Current->WhoAmI(token);
    if (!LoginUtils::Accept(me.Result, token)) co_return;
    user.SetFacebookName(Shortened(me.Value.Name));
    user.WriteToDb();
}

// The pointer leads into a stored list, so it must not be kept across a new answer or Reset.
const FacebookFriend* FBFriendsManager::Find(const std::string& id) const
{
    for (const auto& [who, friends] : known)
        if (auto found = std::ranges::find(friends, id, &FacebookFriend::Id); found != friends.end()) return &*found;
    return nullptr;
}

std::string FBFriendsManager::GetShortNameWithFacebookId(const std::string& id) const
{
    constexpr int MostLetters = 10;
    const FacebookFriend* found = Find(id);
    const std::vector<std::string> words = WordsOf(found ? found->Name : "");
    if (words.empty()) return "";
    const std::string& first = words.front();
    // Ten letters stay as they are; of more, nine are kept and a full stop makes the tenth:
    // "Alexandrina" becomes "Alexandri."
    return CountCharacters(first) <= MostLetters ? first : FirstCharacters(first, MostLetters - 1) + ".";
}

std::string FBFriendsManager::FormatFacebookName(const std::string& name)
{
    const std::vector<std::string> words = WordsOf(name);
    if (words.size() < 2) return words.empty() ? "" : words.front();
    // Middle names are left out: "Anna Maria Berg" gives "Anna B."
    return words.front() + " " + FirstCharacters(words.back(), 1) + ".";
}

void FBFriendsManager::Reset()
{
    known.clear();
    FacebookLeaderboardDAO::Instance().RemoveAll();
}

}  // namespace game
