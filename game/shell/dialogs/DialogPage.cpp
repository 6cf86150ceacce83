#include "game/shell/dialogs/DialogPage.h"

#include <algorithm>

namespace game {

DialogPage::DialogPage(Dialog& dialog, const std::string& frameName, float dialogWidth)
    : Screen(dialog.GetObject(), Layer::Dialogs), dialog(dialog)
{
    Object& root = dialog.GetObject();
    root.Add<SortingGroup>().layer = Layer::Dialogs;
    if (frameName.empty()) return;
    auto& fitted = root.Add<DialogFrame>();
    fitted.style = Theme::Frame(frameName);
    fitted.width = dialogWidth;
    fitted.body = Picture(fitted.style.sprite);
    dialog.TouchBounds = root.Add<class TouchBounds>();
    frame = fitted;
    *static_cast<Screen*>(this) = Column(dialogWidth - 2 * fitted.style.left);
    fitted.content = stack;
}

TextRenderer& DialogPage::Title(const std::string& term, const std::string& ribbon)
{
    constexpr float EndsWidth = 1.9f;
    Screen front = On(dialog->GetObject());
    Screen title = front.At(0, 0).Group({}, "Title");
    float ribbonWidth = frame->width + 0.3f;
    title.Picture("ui/ribbon_" + ribbon, {ribbonWidth, 1.4f});
    frame->ribbon = title.GetObject();
    return title.At(0, 0.1f).Text(term, frame->style.title, {ribbonWidth - EndsWidth, 0.8f});
}

EventBasedSpriteButton& DialogPage::CloseButton()
{
    Screen front = On(dialog->GetObject());
    auto& button = front.At(0, 0).PictureButton("ui/close", Call(*dialog, &Dialog::Close));
    button.IsCloseButton = true;
    button.GetObject().SetName("Close");
    frame->closeButton = button.GetObject();
    return button;
}

void DialogFrame::Fit()
{
    content->Arrange();
    float height = content->Size().y + style.top + style.bottom;
    body->size = {width, height};
    content->GetObject().SetLocalPosition({0, (style.bottom - style.top) / 2});
    float top = height / 2;
    if (ribbon) ribbon->SetLocalPosition(Vec2{0, top} + style.ribbon);
    if (closeButton) closeButton->SetLocalPosition(Vec2{width / 2, top} + style.close);

    constexpr float RibbonAbove = 0.7f, Margin = 0.3f;
    if (auto* dialog = GetObject().Get<Dialog>()) {
        float needed = height + 2 * (RibbonAbove + Margin);
        dialog->ReferenceHeight = std::max(dialog->ReferenceHeight, needed);
    }
    if (auto* bounds = GetObject().Get<TouchBounds>()) bounds->Size = {width, height};
}

}  // namespace game
