#pragma once
#include <initializer_list>
#include <nlohmann/json.hpp>
#include <utility>

#include "game/core/Inspection.h"

namespace game {

using Json = Inspection::Json;

/// What an analytics event tells besides its few plain values: a record whose fields have the names that they have in
/// its JSON, those of its base first.
struct JsonEventData {
    virtual ~JsonEventData() = default;
    virtual Json AsJson() const { return Json::object(); }

protected:
    /// The base's fields, then its own ones.
    static Json Join(Json base, std::initializer_list<std::pair<const char*, Json>> own)
    {
        for (const auto& [name, value] : own)
            base[name] = value;
        return base;
    }
};

}  // namespace game
