#pragma once
#include <functional>
#include <string>

#include "engine/tween/Tween.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// What a player can do about a row of a list: a button that pops up above or below the row when the row is tapped. A
/// touch anywhere else closes it, and so does the row's next content.
///
///     entry.Report = KickButton::AddTo(object, Layer::UI, "Report", "red", Call(entry, &Entry::SendReport));
///     row.Area(Size, Call(*entry.Report, &KickButton::Toggle));
///
/// Comes before `KeepInWindow`.
class KickButton : public Component {
public:
    static KickButton& AddTo(Object& row, Layer layer, const std::string& term, const std::string& style,
                             std::function<void()> onClick);

    /// The row was tapped. Whichever way there is room for it in the row's list.
    void Toggle() { ToggleAt(0); }
    /// The same where it was touched, for a row that may be longer than what is seen of it.
    void ToggleAtTouch();
    /// `height`: of the place that it points at, from the row's middle.
    void Show(bool up, float height = 0);
    void Hide();
    bool IsActive() const;

    void Created() override { Hide(); }
    void Update() override;
    void Disabled() override { Hide(); }

private:
    void ToggleAt(float height);
    bool IsLow(float height) const;

    Ref<Object> popUp, button;
    /// The bubble's tip, above and below it.
    Ref<Object> Up, Down;
    /// When the last touch began.
    bool wasActive = false;
    Tween pop;
};

}  // namespace game
