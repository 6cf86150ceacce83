#pragma once
#include <memory>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// A developer's overlay: the last lines of the log and the frame rate, in the upper left corner. Messages may come
/// from any thread.
class DebugManager : public SceneSingleton<DebugManager> {
public:
    static constexpr int MostLines = 15;

    /// Whether it is drawn.
    bool bShow = false;

    DebugManager();

    void Created() override;
    void Update() override;
    void Destroyed() override;

    void addLog(const std::string& message);
    /// `addLog` where there is an overlay; nothing elsewhere.
    static void Note(const std::string& message)
    {
        if (auto* overlay = InstanceOrNull()) overlay->addLog(message);
    }
    void addWarining(const std::string& message);
    /// `thrown`: the console hasn't got it yet.
    void addError(const std::string& message, bool thrown);
    /// The last message from the network.
    void addNetWork(int messageId);

    /// Writes the lines to a file as well, from now on.
    void initWriter();
    void closeWriter();

    /// The overlay's text with its markup.
    std::string Text() const;

private:
    struct Lines;
    std::shared_ptr<Lines> lines;  // shared with the log's listener
    int listener = 0;
    Ref<TextRenderer> label;
    double lastInterval = 0, lastNetRecvTime = 0;
    int frames = 0, lastNetRecvMsgId = 0;
    float fps = 0;
};

}  // namespace game
