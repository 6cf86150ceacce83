#pragma once
#include <functional>

#include "engine/drawing/TextRenderer.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// A title, a message and a button.
class GenericMessageDialog : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<TextRenderer> Title, Message;
    /// All that follows from closing it.
    std::function<void()> ActionToPerformOnClose;
    void OnDialogClosed() override;
};

}  // namespace game
