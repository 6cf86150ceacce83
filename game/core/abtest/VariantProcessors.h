#pragma once
#include <string>

namespace game {

/// What a variant's file does to the game, by the type of its test.
class VariantProcessors {
public:
    using Process = void (*)(const std::string& content);

    /// Null for an unknown type.
    static Process Find(const std::string& type);
    /// Without blanks around it, in lower case.
    static std::string Normalise(const std::string& type);
};

}  // namespace game
