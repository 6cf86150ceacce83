/*
 * Turns each call on the three partner interfaces into a JSON message of a name and a value, and
 * posts it to the development server under partners/attribution, partners/records or
 * partners/social. One object stands behind all three pointers of Partners. Replies are dropped,
 * so a failed post goes unnoticed by the game.
 */
#include "game/publisher/partners/DevelopmentPartners.h"

#include <nlohmann/json.hpp>

#include "engine/network/Http.h"
#include "game/backend/calls/NetworkHelper.h"

namespace game {

namespace {

void Post(const char* partner, const std::string& name, nlohmann::json value)
{
    const std::string server = NetworkHelper::ServerAddress();
    if (server.empty()) return;
    nlohmann::json message{{"name", name}, {"value", std::move(value)}};
    HttpRequest request{.method = "POST", .url = server + "partners/" + partner};
    request.headers["Content-Type"] = "application/json";
    // Invalid UTF-8 in a text is replaced; with its default handler dump would throw.
    request.body = message.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    Http::Send(std::move(request), [](const HttpReply&) {});
}

}  // namespace

void DevelopmentPartners::Register()
{
    static DevelopmentPartners all;
    Partners::Attribution = &all;
    Partners::CloudStorage = &all;
    Partners::SocialEvents = &all;
}

void DevelopmentPartners::Send(const std::string& event, const std::string& value)
{
    Post("attribution", event, value);
}

void DevelopmentPartners::Save(const std::string& recordClass, const nlohmann::json& fields)
{
    Post("records", recordClass, fields);
}

void DevelopmentPartners::Log(const std::string& event, std::optional<float> value)
{
    // An event without a value carries null, which stays distinct from 0.
    Post("social", event, value ? nlohmann::json(*value) : nlohmann::json());
}

}  // namespace game
