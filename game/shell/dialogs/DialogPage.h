#pragma once
#include <string>

#include "engine/scene/Template.h"
#include "game/shell/dialogs/Dialog.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// Builds a dialog: a column of parts in a frame that grows with them.
///
///     const Template QuitDialog::Prefab = DialogTemplate<QuitDialog>("QuitDialog", [](QuitDialog& dialog, DialogPage&
///     page) {
///         page.Title("QuitTitle");
///         page.CloseButton();
///         page.Text("QuitMessage", "body", {}, 2);
///         page.Button("Quit", "red", Call(dialog, &QuitDialog::Quit));
///     });
class DialogPage : public Screen {
public:
    /// World units, the frame included; the screen shows 8 of them at least.
    static constexpr float UsualWidth = 7;

    DialogPage(Dialog& dialog, const std::string& frame, float width);

    /// On a ribbon across the upper edge.
    TextRenderer& Title(const std::string& term, const std::string& ribbon = "blue");
    /// Stands on the ribbon, and tells before one reads.
    SpriteRenderer& HeaderPicture(const std::string& sprite, Vec2 size = {});
    /// On the upper right corner.
    EventBasedSpriteButton& CloseButton();

private:
    Ref<class DialogFrame> frame;
    Ref<Dialog> dialog;
};

/// Fits the frame to the parts; `Fit` again after they have changed.
class DialogFrame : public Component {
public:
    FrameStyle style;
    float width = 0;
    Ref<SpriteRenderer> body;
    Ref<Stack> content;
    Ref<Object> ribbon, closeButton;
    Ref<SpriteRenderer> headerPicture;
    /// Room above the ribbon for whoever looks over it; they are parts of the ribbon's object.
    float header = 0;

    void Created() override { Fit(); }
    void Fit();
    /// The parts appear one after the other, the last one after so many seconds.
    void LetIn(float seconds);

private:
    Sequence arrival;
};

/// A dialog's template. `frame` names the frame's style; an empty one has no frame and no column: parts stand where
/// `At` says.
template <class T>
Template DialogTemplate(std::string name, void (*build)(T& dialog, DialogPage& page), std::string frame = "dialog",
                        float width = DialogPage::UsualWidth)
{
    return Template(std::move(name), [=](Object& object) {
        T& dialog = object.Add<T>();
        DialogPage page(dialog, frame, width);
        build(dialog, page);
    });
}

}  // namespace game
