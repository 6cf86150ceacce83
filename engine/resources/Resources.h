#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/routines/Completion.h"
#include "engine/scene/Template.h"

namespace engine {

/// Things that come with the game, by path. Pictures and sounds have their own: `Sprites`, `Audio`.
class Resources {
public:
    /// A template that can be asked for by path, made when first needed.
    static void Register(std::string path, Template::Builder build);
    /// Null, with one warning, when nothing is registered there.
    static const Template* GetTemplate(const std::string& path);
    /// A file below the data folder as text or bytes; empty, with one warning, when it is missing.
    static std::string GetText(const std::string& path);

    /// A template as something to wait for: `found` is set when it is done. Pictures are read in the background as
    /// soon as a copy asks for them.
    struct Load {
        const Template* found = nullptr;
        CompletionRef loaded = MakeCompletion();
        CompletionRef Ended() const { return loaded; }
    };
    static std::shared_ptr<Load> LoadTemplate(const std::string& path);
    /// Frees pictures that nothing uses any more. Sounds go by themselves.
    static void UnloadUnused();
};

}  // namespace engine
