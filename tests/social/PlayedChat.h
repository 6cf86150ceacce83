/*
 * Plays the chat server of a team inside the test's own process. The constructor puts a transport
 * into SocialSession that records the address, keeps the game's listener and returns a Socket.
 * What the game sends goes straight to Hear, which notes it and queues replies; the Postman
 * delivers these in a later frame, so the game never gets an answer inside its own call. The texts
 * follow Socket.IO: "40" connects, "42" carries an event and "43" confirms one. Tests change the
 * answers, the user or the two flags before they call Start.
 */
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Object.h"
#include "game/core/player/LevelHelper.h"
#include "game/social/SocialHelper.h"
#include "game/social/connection/SocialCommands.h"
#include "tests/backend/PlayedServer.h"

namespace tests {

/// A player on the map whose team's server is played by the test, without a socket. He has a nickname and is in no
/// team.
class PlayedChat : public PlayedServer {
public:
    using Json = nlohmann::json;
    using Commands = game::SocialCommands;
    struct Event {
        std::string name;
        Json arguments;
    };

    /// What the game has sent since the last connection was opened, without the login.
    std::vector<Event> heard;
    /// Where it has connected to, the last one last.
    std::vector<std::string> addresses;
    /// What the server says to an event: the arguments of the response.
    std::map<std::string, std::function<Json(const Json& arguments)>> answers;
    /// The second part of the login's result; null for who has no nickname.
    Json user = {{"id", UserId}, {"nick", "Mira"}, {"teamId", 0}, {"maxLevelReached", 31}};
    // Without isKnown the login is answered with false and no user. Without isThere each new
    // connection is cut instead of opened.
    bool isKnown = true, isThere = true;

    static Json Member(std::int64_t id, const std::string& nick, int level = 40)
    {
        return {{"id", id}, {"nick", nick}, {"maxLevelReached", level}, {"teamId", 7}};
    }
    static Json TeamOf(std::int64_t id, const std::vector<Json>& members)
    {
        // The manager is always member 2, so a team whose manager should be found needs a member
        // with that id. The users are keyed by their id as text.
        Json team{{"id", id}, {"name", "Bees"}, {"manager", 2}, {"count", members.size()}, {"badge", "Bee"}};
        for (const Json& member : members)
            team["loadedUsers"][std::to_string(member["id"].get<std::int64_t>())] = member;
        return team;
    }
    // The arguments of a response begin with the error, null for success, and the result comes
    // second. Refusal builds the other case, with an error and nothing after it.
    static Json Joined(const Json& team, const Json& history = Json::array())
    {
        return Json::array({nullptr, {{"team", team}, {"history", history}, {"serverTime", 1704110400000}}});
    }
    static Json Refusal(int number, const Json& more = Json::object())
    {
        Json error = more;
        error["errNo"] = number;
        return Json::array({error});
    }

    /// The server says something by itself.
    void Say(const std::string& event, const Json& arguments = Json::array())
    {
        // The arguments are spliced in behind the name, so they have to be an array even if there
        // is just one.
        Json message = Json::array({event});
        message.insert(message.end(), arguments.begin(), arguments.end());
        Post("42" + message.dump());
    }
    /// The line is cut, as by a server that ends.
    void Cut()
    {
        // The line is emptied before the game hears of the loss. If onLost connects again at once,
        // the new listener is not wiped, and texts that are still queued find nobody to hear them.
        if (auto lost = std::exchange(line, {}).onLost) lost("cut");
    }
    int CountOf(const std::string& event) const { return int(std::ranges::count(heard, event, &Event::name)); }

    game::SocialHelper& Social() { return game::SocialHelper::Instance(); }
    /// On the map, until the page has something to show.
    void Start()
    {
        // An earlier helper is removed first, so that this one logs in afresh. Each step of the
        // login takes a frame of its own, hence the wait.
        LeaveMap();
        Make<game::SocialHelper>();
        Social().StartSocialHelper();
        Seconds(0.2);
    }
    static void LeaveMap()
    {
        if (auto* social = game::SocialHelper::InstanceOrNull()) social->GetObject().DestroyNow();
    }
    void StartInTeam()
    {
        user["teamId"] = 7;
        Start();
        // A failed ASSERT leaves only this method and not the test that called it.
        ASSERT_NE(Social().JoinedTeam(), nullptr);
    }

protected:
    explicit PlayedChat(int wonLevels = 30)
    {
        StartWith([this] {
            game::SocialSession::transport = [this](engine::WebSocket::Request request,
                                                    engine::WebSocket::Listener listener) {
                addresses.push_back(request.url);
                // What was queued for the old connection must not reach the new one. The clearing
                // therefore comes before the first text of the new connection is posted.
                heard.clear();
                texts.clear();
                line = std::move(listener);
                if (isThere)
                    Post("0{\"sid\":\"a\",\"pingInterval\":25000,\"pingTimeout\":20000}");
                else
                    Later([this] { Cut(); });
                return std::make_unique<Socket>(*this);
            };
        });
        // 30 won levels make 31 the level reached, as user says. A test that passes another number
        // has to change user as well if the two should agree.
        game::LevelHelper::Instance().SaveOrUpdateLevel(wonLevels, 1000, 3);
        engine::Object& post = engine::Object::Create("line");
        // The Postman has to outlive a change of scene, or nothing would be delivered after it.
        post.KeepAcrossScenes();
        post.Add<Postman>(*this);
        // Any team can be joined: the answer takes the id that was asked for and has the player
        // and its manager as members.
        answers[Commands::RequestJoinTeam] = [](const Json& arguments) {
            return Joined(TeamOf(arguments[0], {Member(UserId, "Mira", 31), Member(2, "Oma")}));
        };
        answers[Commands::RequestLeaveTeam] = [](const Json&) {
            return Json::array({nullptr, {{"id", UserId}, {"nick", "Mira"}, {"teamId", 0}}});
        };
        answers[Commands::RequestReadInbox] = [](const Json&) { return Json::array({nullptr, nullptr}); };
        answers[Commands::RequestShowMyHelp] = [](const Json&) { return Refusal(3010); };
        answers[Commands::RequestOnlineUsers] = [](const Json&) {
            return Json::array({nullptr, {{"2", Member(2, "Oma")}}});
        };
    }
    // The helper has to go while this object is whole, because the Socket it was given refers back
    // to it.
    ~PlayedChat() override { LeaveMap(); }

private:
    struct Socket : engine::WebSocket {
        explicit Socket(PlayedChat& server) : server(server) {}
        void Send(std::string text) override { server.Hear(text); }
        PlayedChat& server;
    };
    /// Brings what the server says in the next frame.
    struct Postman : engine::Component {
        explicit Postman(PlayedChat& server) : server(server) {}
        void Update() override
        {
            // The queue is taken out before it is run. What a text causes to be queued then waits
            // for the next frame, and a new connection can clear the queue without disturbing this
            // loop.
            for (auto& bring : std::exchange(server.texts, {}))
                bring();
        }
        PlayedChat& server;
    };

    void Later(std::function<void()> happens) { texts.push_back(std::move(happens)); }
    void Post(const std::string& text)
    {
        Later([this, text] {
            // The listener is looked up on delivery and not when the text is posted. The copy
            // keeps it alive if the call replaces or empties the line.
            if (auto hear = line.onText) hear(text);
        });
    }

    void Hear(const std::string& text)
    {
        if (text == "40") {
            Post("40{\"sid\":\"b\"}");
            return Say(Commands::DoAuthenticate);
        }
        // Anything that is not an event, such as a sign of life, gets no reply.
        if (!text.starts_with("42")) return;
        // Digits between "42" and the bracket number the event for its confirmation: 4217["x"] has
        // its bracket at 4 and is confirmed with 4317[].
        const std::size_t start = text.find('[');
        Json message = Json::parse(text.substr(start));
        Event event{message[0], Json(message.begin() + 1, message.end())};
        if (event.name == Commands::ReplyAuthenticate)
            Say(Commands::DoAuthenticateResult, isKnown ? Json::array({true, user}) : Json::array({false}));
        else
            heard.push_back(event);
        if (auto answer = answers.find(event.name); answer != answers.end())
            Say("response" + event.name.substr(event.name.find('-')), answer->second(event.arguments));
        Post("43" + text.substr(2, start - 2) + "[]");
    }

    engine::WebSocket::Listener line;
    std::deque<std::function<void()>> texts;
};

}  // namespace tests
