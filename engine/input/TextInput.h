#pragma once
#include <functional>
#include <string>

#include "engine/scene/Component.h"

namespace engine {

/// A text that the player can edit, with the device's keyboard. Shown by the `TextRenderer` on the same object.
class TextInput : public Component {
public:
    std::string text;
    std::string placeholder;
    /// Counted in characters; 0 is no limit.
    int maximumLength = 0;
    bool multiline = false;
    std::function<void(const std::string&)> onChanged, onSubmitted, onEnded;

    void Focus();
    void Blur();
    bool HasFocus() const;
    /// Null when no field has the keyboard.
    static TextInput* Focused();
    /// From the keyboard or a script: text to insert, "\b" deletes, "\n" submits.
    void Type(const std::string& typed);

    void Created() override;
    void Disabled() override;
    void LateUpdate() override;

private:
    void ShowText();

    bool isPressed = false;
};

}  // namespace engine
