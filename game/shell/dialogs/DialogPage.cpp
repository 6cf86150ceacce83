/*
 * Builds a dialog's object and fits a frame round its column of parts. The constructor adds the
 * `DialogFrame` and turns the page itself into the column, so parts added later land inside;
 * title, header picture and close button hang on the dialog's object and are noted in the frame,
 * which places them. `Fit` measures the column first and derives the rest from it. Without a frame
 * name `frame` stays null, and those three methods must not be called.
 */
#include "game/shell/dialogs/DialogPage.h"

#include <algorithm>

#include "game/shell/dialogs/DialogManager.h"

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
    // `stack` belongs to the column only after the assignment above.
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
    // For a frame 7 wide the ribbon is 7.3 wide, which leaves 5.4 for the text between its ends.
    return title.At(0, 0.1f).Text(term, frame->style.title, {ribbonWidth - EndsWidth, 0.8f});
}

SpriteRenderer& DialogPage::HeaderPicture(const std::string& sprite, Vec2 size)
{
    Screen front = On(dialog->GetObject());
    auto& picture = front.At(0, 0).Picture(sprite, size);
    frame->headerPicture = picture;
    return picture;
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
    // Unequal borders shift the column: with 2 above and 1 below, it sits 0.5 under the middle.
    content->GetObject().SetLocalPosition({0, (style.bottom - style.top) / 2});
    float top = height / 2;
    if (ribbon) ribbon->SetLocalPosition(Vec2{0, top} + style.ribbon);
    if (closeButton) closeButton->SetLocalPosition(Vec2{width / 2, top} + style.close);

    constexpr float RibbonAbove = 0.7f, Margin = 0.3f, FeetAboveRibbon = 0.5f;
    float above = RibbonAbove + header;
    if (headerPicture) {
        const float feet = headerPicture->LocalBounds().y;
        headerPicture->GetObject().SetLocalPosition(Vec2{0, top + FeetAboveRibbon - feet} + style.ribbon);
        above = FeetAboveRibbon + headerPicture->DrawnSize().y;
    }
    if (auto* dialog = GetObject().Get<Dialog>()) {
        // With `height` 10 and nothing above the ribbon this is 10 + 0.7 + 0.7 + 0.6 = 12, so a
        // `ReferenceHeight` of 11 grows to 12. A later, smaller fit does not lower it.
        float needed = height + above + RibbonAbove + 2 * Margin;
        if (needed > dialog->ReferenceHeight) {
            dialog->ReferenceHeight = needed;
            DialogManager::ScaleDialog(*dialog);
        }
        // All of it stands in the middle.
        if (above > RibbonAbove && dialog->OffsetY == 0)
            dialog->OffsetY = dialog->IPadOffsetY = (RibbonAbove - above) / 2;
    }
    if (auto* bounds = GetObject().Get<TouchBounds>()) bounds->Size = {width, height};
}

void DialogFrame::LetIn(float seconds)
{
    constexpr float Small = 0.3f, PartOfAll = 0.6f;
    // Finishes an arrival that still runs, so that the scales read below are the whole ones and
    // not some halfway value.
    arrival.Kill(true);
    arrival = Sequence(*this);
    std::vector<Object*> parts = content->Shown();
    if (headerPicture) parts.insert(parts.begin(), &headerPicture->GetObject());
    // For 1 second and 4 parts, each takes 0.6 and they start 0.133 apart, so the last starts at
    // 0.4 and ends at 1. The maximum keeps a single part from dividing by 0.
    const float each = seconds * PartOfAll, apart = (seconds - each) / float(std::max<size_t>(1, parts.size() - 1));
    for (size_t i = 0; i < parts.size(); ++i) {
        const Vec3 whole = parts[i]->LocalScale();
        parts[i]->SetLocalScale(whole * Small);
        arrival.Insert(apart * float(i), Tween::Scale(*parts[i], whole, each).SetEase(Ease::OutBack));
    }
}

}  // namespace game
