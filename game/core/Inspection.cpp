#include "game/core/Inspection.h"

#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace game {

namespace {

std::map<std::string, std::function<Inspection::Json()>>& Subjects()
{
    static std::map<std::string, std::function<Inspection::Json()>> subjects;
    return subjects;
}

}  // namespace

std::function<bool()> Inspection::isLoading;
std::function<bool()> Inspection::boardIsBusy;
std::function<std::optional<Vec3>(int, int)> Inspection::placeOfCell;
std::function<std::vector<std::string>()> Inspection::openDialogs;
std::function<void(const std::string&)> Inspection::playLevel;

void Inspection::Register(const std::string& subject, std::function<Json()> tell)
{
    Subjects()[subject] = std::move(tell);
}

Inspection::Json Inspection::Tell(const std::string& subject)
{
    auto found = Subjects().find(subject);
    if (found == Subjects().end()) throw std::runtime_error("nothing tells about \"" + subject + "\"");
    Json answer = found->second();
    if (answer.is_null()) throw std::runtime_error("there is no " + subject + " now");
    return answer;
}

}  // namespace game
