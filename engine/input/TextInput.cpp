/*
 * Lets the player edit text in one field at a time, the one that a shared reference names.
 * LateUpdate moves the focus by touch, Type changes the text and tells the callbacks, and ShowText
 * copies the result to the object's TextRenderer, if it has one. Losing the focus goes through
 * Blur, which reports the end of editing.
 */
#include "engine/input/TextInput.h"

#include <cmath>

#include "engine/core/Characters.h"
#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

Ref<TextInput>& FocusedField()
{
    // Never deleted, so it can still be used while other statics are destroyed at exit.
    static auto* field = new Ref<TextInput>;
    return *field;
}

void Tell(const std::function<void(const std::string&)>& callback, const std::string& text)
{
    // The copy keeps the function alive if it replaces the field's callback while it runs. An
    // empty callback is skipped.
    if (auto copy = callback) Guarded("text field's callback", [&] { copy(text); });
}

}  // namespace

void TextInput::Focus()
{
    TextInput* before = Focused();
    if (before == this || !IsRunning()) return;
    // The other field's onEnded runs before this one takes the focus.
    if (before) before->Blur();
    FocusedField() = this;
}

void TextInput::Blur()
{
    if (!HasFocus()) return;
    // Cleared before the callback, which so finds the field without focus and can call Blur again
    // to no effect.
    FocusedField() = nullptr;
    Tell(onEnded, text);
}

bool TextInput::HasFocus() const
{
    return Focused() == this;
}

TextInput* TextInput::Focused()
{
    return FocusedField().Get();
}

void TextInput::Type(const std::string& typed)
{
    std::string before = text;
    bool submits = false;
    // Goes by whole characters, not bytes, and stops at a submitting newline: "ab\ncd" in a
    // single-line field adds "ab" and drops "cd".
    for (std::size_t i = 0; i < typed.size() && !submits;) {
        std::size_t end = i + 1;
        while (end < typed.size() && !StartsCharacter(typed[end]))
            ++end;
        std::string character = typed.substr(i, end - i);
        i = end;
        if (character == "\b") {
            // Takes the trailing bytes of a character first, then the byte that starts it.
            while (!text.empty() && !StartsCharacter(text.back()))
                text.pop_back();
            if (!text.empty()) text.pop_back();
        } else if (character == "\n" && !multiline) {
            submits = true;
        } else if ((unsigned char)character[0] >= ' ' || character == "\n") {
            // Other control characters don't get this far. A limit of 0 or less means none; a full
            // field drops what is typed but still takes backspaces.
            if (maximumLength <= 0 || CountCharacters(text) < maximumLength) text += character;
        }
    }
    // Once a call, and not at all when the edits cancel out, as "a\b" does with room for the
    // letter.
    if (text != before) Tell(onChanged, text);
    if (!submits) return;
    Tell(onSubmitted, text);
    Blur();
}

void TextInput::Created()
{
    ShowText();
}

void TextInput::Disabled()
{
    Blur();
    ShowText();
}

void TextInput::LateUpdate()
{
    const Touch* touch = Input::GetTouch();
    auto* box = GetObject().Get<Collider>();
    if (touch && box && Camera::Main()) {
        Vec2 place = Camera::Main()->ScreenToWorld(touch->position);
        if (touch->phase == Touch::Phase::Began) {
            if (HasFocus() && !box->Contains(place)) Blur();
            // Focus needs a touch that both begins and ends with this box front-most.
            isPressed = Collider::At(place) == box;
        }
        // The touch may have closed what was in front of the field.
        if (touch->phase == Touch::Phase::Ended && isPressed && Collider::At(place) == box) Focus();
    }
    ShowText();
}

void TextInput::ShowText()
{
    if (auto* shown = GetObject().Get<TextRenderer>()) {
        // Shown in the first half of each second: at 3.2 s, not at 3.7 s.
        bool caret = HasFocus() && std::fmod(Clock::RealTime(), 1.) < 0.5;
        shown->markup = text.empty();  // tags that a player types are plain text
        shown->text = text.empty() && !HasFocus() ? placeholder : text + (caret ? "|" : "");
    }
}

}  // namespace engine
