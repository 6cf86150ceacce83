/*
 * Plays the social network through HTTP requests to a path below the game server's address. Ask
 * and Post build the requests, Send turns a reply into a result with a typed value, and the Read
 * functions take that value out of the JSON. They report unusable content by throwing, which Send
 * turns into Failed. SignOut and Invite go past Send, as they need no value.
 */
#include "game/social/network/PlayedNetwork.h"

#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "engine/files/Texts.h"
#include "engine/network/Http.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

using nlohmann::json;

// The error code in the reply's body, not an HTTP status, that means the token is no longer known.
constexpr int InvalidToken = 190;
constexpr int MostFriends = 1000;

std::string Address()
{
    return NetworkHelper::ServerAddress() + "network/";
}

HttpRequest Ask(const std::string& path, const std::string& token)
{
    return {.url = Address() + path, .headers = {{"Authorization", "Bearer " + token}}};
}

HttpRequest Post(const std::string& path, const std::string& token, const json& body)
{
    HttpRequest request = Ask(path, token);
    request.method = "POST";
    request.headers["Content-Type"] = "application/json";
    // Text that isn't valid UTF-8 gets replacement characters; with the default handler, dump
    // would throw on it.
    request.body = body.dump(-1, ' ', false, json::error_handler_t::replace);
    return request;
}

json ObjectIn(const HttpReply& reply)
{
    // Exceptions are off, so broken JSON gives a discarded value. That isn't an object, and
    // neither is a list, so both come back as an empty object and the callers can look up keys
    // without checking.
    json body = json::parse(reply.body, nullptr, false);
    return body.is_object() ? body : json::object();
}

/// An empty text where there is none.
std::string TextAt(const json& object, const char* path)
{
    // The path is a JSON pointer: "/picture/data/url" goes down three levels. If a level is
    // missing, or the value isn't text, the result is empty and nothing is thrown.
    const json::json_pointer place(path);
    return object.contains(place) && object[place].is_string() ? object[place].get<std::string>() : "";
}

NetworkResult ResultOf(const HttpReply& reply)
{
    if (reply.Ok()) return NetworkResult::Done;
    // A missing error becomes null and fails the check for an object. A failed reply with
    // {"error": {"code": 190}} gives SignedOut whatever its status, even 403, because the code is
    // looked at first.
    const json error = ObjectIn(reply).value("error", json());
    if (error.is_object() && error.value("code", json()) == InvalidToken) return NetworkResult::SignedOut;
    LogManager::Warning(LogTags::FacebookHelper, "The social network says no. Status:{0} {1}", reply.status,
                        reply.error);
    // A 403 without that code counts as the player's refusal, and other failures as Failed.
    return reply.status == 403 ? NetworkResult::Cancelled : NetworkResult::Failed;
}

/// Sends it; `read` takes the value from the answer's object, and throws when there is none.
template <class T>
Question<NetworkAnswer<T>> Send(HttpRequest request, T (*read)(const json&))
{
    Question<NetworkAnswer<T>> question;
    Http::Send(std::move(request), [answer = question.Answerer(), read](const HttpReply& reply) {
        NetworkAnswer<T> result{ResultOf(reply)};
        try {
            // Read only after a success. If it throws, the value keeps its default and the result
            // becomes Failed, so the question is answered in either case.
            if (result.Result == NetworkResult::Done) result.Value = read(ObjectIn(reply));
        } catch (const std::exception& error) {
            LogManager::Error(LogTags::FacebookHelper, "The social network's answer makes no sense: {0}", error);
            result.Result = NetworkResult::Failed;
        }
        answer(std::move(result));
    });
    return question;
}

FacebookFriend ReadPerson(const json& person)
{
    FacebookFriend found{TextAt(person, "/name"), TextAt(person, "/picture/data/url"), TextAt(person, "/id")};
    // Without an id a person can't be invited or have his picture found, while name and picture
    // may be empty.
    if (found.Id.empty()) throw std::invalid_argument("a person without an id");
    return found;
}

std::vector<FacebookFriend> ReadPeople(const json& list)
{
    std::vector<FacebookFriend> people;
    // Rows without an id are skipped here, since ReadPerson would throw and spoil the whole list.
    // A missing "data" does throw, so it isn't mistaken for having no friends.
    for (const json& row : list.at("data"))
        if (!TextAt(row, "/id").empty()) people.push_back(ReadPerson(row));
    return people;
}

NetworkAccess ReadAccess(const json& answer)
{
    NetworkAccess access{TextAt(answer, "/token"), TextAt(answer, "/id")};
    if (access.Token.empty() || access.PersonId.empty()) throw std::invalid_argument("an access without a token");
    return access;
}

}  // namespace

Question<NetworkAnswer<NetworkAccess>> PlayedNetwork::SignIn()
{
    // There is no token yet, so it is empty; the device's id tells the server who is asking.
    HttpRequest request = Post("sign-in", "", {{"device", Device::UniqueId()}});
    request.requestSeconds = 10;  // the screen is covered, and nobody is asked for anything
    return Send(std::move(request), ReadAccess);
}

void PlayedNetwork::SignOut(const std::string& token)
{
    // Nobody waits for the reply, so a failure goes unnoticed and the caller can go on at once.
    Http::Send(Post("sign-out", token, json::object()), [](const HttpReply&) {});
}

Question<NetworkAnswer<FacebookFriend>> PlayedNetwork::WhoAmI(const std::string& token)
{
    return Send(Ask("me?fields=name", token), ReadPerson);
}

Question<NetworkAnswer<std::vector<FacebookFriend>>> PlayedNetwork::Friends(const std::string& token, FriendsWho who)
{
    const bool invitable = who == FriendsWho::CanBeInvited;
    // For friends who play, this gives
    // "me?fields=id,name,friends.fields(picture.height(100).width(100),name).limit(1000)".
    HttpRequest request =
        Ask(std::string("me?fields=id,name,") + (invitable ? "invitable_friends" : "friends") +
                ".fields(picture.height(100).width(100),name).limit(" + std::to_string(MostFriends) + ")",
            token);
    using People = std::vector<FacebookFriend>;
    // The list comes back under the name it was asked by. If that is missing, at() throws and the
    // answer is Failed.
    return invitable
               ? Send<People>(std::move(request), [](const json& me) { return ReadPeople(me.at("invitable_friends")); })
               : Send<People>(std::move(request), [](const json& me) { return ReadPeople(me.at("friends")); });
}

Question<NetworkResult> PlayedNetwork::Invite(const std::string& token, const std::vector<std::string>& people)
{
    Question<NetworkResult> question(NetworkResult::Failed);
    Http::Send(Post("requests", token,
                    {{"to", people},
                     {"title", Texts::Get("InviteTitle")},
                     {"message", Texts::Get("InviteMessage")},
                     {"data", "invite"}}),
               [answer = question.Answerer()](const HttpReply& reply) { answer(ResultOf(reply)); });
    return question;
}

std::string PlayedNetwork::PictureOf(const std::string& personId) const
{
    // Only builds the address, without a request or a token.
    return Address() + personId + "/picture?type=large";
}

}  // namespace game
