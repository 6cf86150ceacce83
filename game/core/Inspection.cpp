/*
 * Keeps one function per subject and runs it anew for each question, so answers are not cached.
 * The registry is a PerStart, so Services::Restart empties it and subjects must be registered
 * again.
 */
#include "game/core/Inspection.h"

#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace game {

namespace {

PerStart<std::map<std::string, std::function<Inspection::Json()>>> subjects;

}  // namespace

void Inspection::Register(const std::string& subject, std::function<Json()> tell)
{
    subjects[subject] = std::move(tell);
}

Inspection::Json Inspection::Tell(const std::string& subject)
{
    auto found = subjects.find(subject);
    if (found == subjects.end()) throw std::runtime_error("nothing tells about \"" + subject + "\"");
    Json answer = found->second();
    if (answer.is_null()) throw std::runtime_error("there is no " + subject + " now");
    return answer;
}

}  // namespace game
