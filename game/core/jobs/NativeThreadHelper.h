#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/core/Jobs.h"

namespace game {

class NativeThreadHelper {
public:
    /// Runs the job beside the main thread and hands its result to the handler on the main thread, whatever scene is
    /// loaded by then. A job that throws is logged and has no result.
    template <class T>
    static void DoJobAsync(std::function<T()> job, std::function<void(T)> handler)
    {
        auto result = std::make_shared<std::optional<T>>();
        engine::Jobs::Run([result, job = std::move(job)] { *result = job(); },
                          [result, handler = std::move(handler)] {
                              if (handler && *result) handler(std::move(**result));
                          });
    }
};

}  // namespace game
