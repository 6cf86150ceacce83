/*
 * Lays out six coloured cubes as buttons and reports the one chosen. A click stores the colour and
 * closes the dialog, and the callback gets it only after closing.
 */
#include "game/playscreen/dialogs/PaintBrushDialog.h"

#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template PaintBrushDialog::Prefab =
    DialogTemplate<PaintBrushDialog>("PaintBrushDialog", [](PaintBrushDialog& dialog, DialogPage& page) {
        page.Title("PaintBrush");
        page.HeaderPicture("dialogs/header_paint_brush");
        page.CloseButton();
        page.Text("ChooseColor", "headline");
        // The position in this list is cast to MatchType, so the order must follow the values of
        // that enum. The second row covers 3 to 5: green, purple, orange.
        static constexpr const char* Cubes[] = {"yellow", "red", "blue", "green", "purple", "orange"};
        for (int row = 0; row < 2; ++row) {
            Screen cubes = page.Row(0.45f);
            for (int color = row * 3; color < row * 3 + 3; ++color)
                cubes
                    .PictureButton(std::string("goals/cube_") + Cubes[color],
                                   Call(dialog, &PaintBrushDialog::SelectColor, MatchType{color}), {1.35f, 1.42f})
                    .GetObject()
                    .SetName(Cubes[color]);
        }
    });

void PaintBrushDialog::SelectColor(MatchType color)
{
    selected = color;
    Close();
}

void PaintBrushDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // Without a click `selected` is still `None`, and that is what the callback gets. Emptying the
    // member first keeps it from running twice.
    if (auto closed = std::exchange(onClosed, nullptr)) closed(selected);
}

}  // namespace game
