/*
 * Builds scene objects part by part. Add creates each one under the current object and either puts
 * it at the place pending from At or hands it to the stack, which only records it until
 * Stack::Arrange; Order then gives what is drawn the next number. Row, Column, Group and List
 * return further Screens that copy the layer and masking but share one order counter, so a part
 * made later is drawn in front, whichever of these Screens made it.
 */
#include "game/shell/screens/Screen.h"

#include "engine/drawing/Mask.h"
#include "engine/files/Texts.h"
#include "game/shell/buttons/SpriteButtonListener.h"

namespace game {

Screen::Screen(Object& root, Layer layer, int firstOrder)
    : object(root), layer(layer), order(std::make_shared<int>(firstOrder))
{
}

Screen& Screen::At(float x, float y)
{
    place = Vec2{x, y};
    return *this;
}

Object& Screen::Add(const std::string& name, Vec2 size)
{
    Object& part = Object::Create(name, object.Get());
    // A place from At wins over the stack, so such a part takes no room in a row or column. It is
    // used up below, and the part after it flows again.
    if (place)
        part.SetLocalPosition(*place);
    else if (stack)
        stack->Add(part, size);
    place.reset();
    return part;
}

void Screen::Order(Renderer& renderer)
{
    renderer.SetOrder(layer, (*order)++);
    renderer.masking = masking;
}

SpriteRenderer& Screen::Picture(const std::string& sprite, Vec2 size)
{
    // The object is named after the end of the path: "ui/coin" gives "coin". Without a slash, npos
    // + 1 wraps to 0 and the whole name is kept.
    auto& picture = Add(sprite.substr(sprite.rfind('/') + 1), size).Add<SpriteRenderer>(Sprites::Get(sprite));
    picture.size = size;
    Order(picture);
    return picture;
}

TextRenderer& Screen::Text(const std::string& term, const std::string& style, Vec2 box, int lines)
{
    auto& text = Value(term.empty() ? term : Texts::Get(term), style, box, lines);
    text.GetObject().SetName(term);
    return text;
}

TextRenderer& Screen::Value(const std::string& text, const std::string& styleName, Vec2 box, int lines)
{
    const TextStyle& style = Theme::Text(styleName);
    // Only a column has a width, so elsewhere a zero box stays zero and the text is neither fitted
    // nor limited. In a column 5 wide, two lines of size 40 get a box of 5 by 2 * 0.48 = 0.96.
    if (box.x == 0) box.x = width;
    if (box.x > 0 && box.y == 0) box.y = style.LineHeight() * float(lines);
    // The stack is given no size, so that it measures the text afresh at each Arrange.
    auto& shown = Add("Text", {}).Add<TextRenderer>(text, style.size);
    style.ApplyTo(shown);
    shown.box = box;
    shown.autoSize = box.x > 0;
    shown.wrap = lines > 1;
    Order(shown);
    return shown;
}

void Screen::MakeButton(Object& button, Vec2 size)
{
    button.SetTag(layer == Layer::Dialogs ? SpriteButtonListener::SpriteButtonDialogTag
                                          : SpriteButtonListener::SpriteButtonTag);
    button.Add<Collider>(size);
}

EventBasedSpriteButton& Screen::Button(const std::string& term, const std::string& styleName,
                                       std::function<void()> onClick)
{
    const ButtonStyle& style = Theme::Button(styleName);
    auto& button = PictureButton(style.sprite, std::move(onClick), style.size);
    button.GetObject().SetName(term);
    // The face shares the order counter, which puts the words in front of the button's picture,
    // and has no stack, so they stand at the style's offset.
    Screen face = On(button.GetObject());
    face.At(style.textOffset.x, style.textOffset.y).Text(term, style.text, {style.size.x - 0.35f, style.size.y * 0.6f});
    return button;
}

EventBasedSpriteButton& Screen::PictureButton(const std::string& sprite, std::function<void()> onClick, Vec2 size)
{
    auto& picture = Picture(sprite, size);
    // The collider takes the drawn size because `size` may be zero, which stands for the picture's
    // own.
    MakeButton(picture.GetObject(), picture.DrawnSize());
    auto& button = picture.GetObject().Add<EventBasedSpriteButton>();
    button.OnClick = std::move(onClick);
    return button;
}

EventBasedButton& Screen::Area(Vec2 size, std::function<void()> onClick)
{
    // Nothing is drawn here, so the area takes no order number; its collider alone makes it
    // clickable.
    Object& area = Add("Area", size);
    MakeButton(area, size);
    auto& button = area.Add<EventBasedButton>();
    button.OnClick = std::move(onClick);
    return button;
}

TextInput& Screen::Input(const std::string& placeholderTerm, float fieldWidth, int maximumLength, float height,
                         const std::string& ending)
{
    constexpr float Inset = 0.3f;
    // Whole lines that fit, but at least one: with a line height of 0.48, a field 0.9 high gives 1
    // and one 2 high gives 4.
    int lines = std::max(1, int(height / Theme::Text("body").LineHeight()));
    Screen field = Group({fieldWidth, height}, "Input");
    field.Picture("ui/field", {fieldWidth, height});
    // The sides are always inset, the top and bottom only when there are several lines.
    auto& text = field.Value("", "body", {fieldWidth - 2 * Inset, lines > 1 ? height - 2 * Inset : height}, lines);
    text.align = Align::Left;
    if (lines > 1) text.alignVertical = AlignVertical::Top;
    Object& line = text.GetObject();
    line.SetTag(layer == Layer::Dialogs ? SpriteButtonListener::SpriteButtonDialogTag
                                        : SpriteButtonListener::SpriteButtonTag);
    // As large as the whole field, not just the text's box, so a touch on the inset margin focuses
    // the input too.
    line.Add<Collider>(Vec2{fieldWidth, height});
    auto& input = line.Add<TextInput>();
    input.placeholder = "<color=#98A0C4>" + Texts::Get(placeholderTerm) + ending + "</color>";
    input.maximumLength = maximumLength;
    input.multiline = lines > 1;
    line.Add<EventBasedButton>().OnClick = Call(input, &TextInput::Focus);
    return input;
}

void Screen::Space(float size)
{
    Add("Space", {size, size});
}

Screen Screen::Row(float gap)
{
    Screen row = Group({}, "Row");
    auto& parts = row.object->Add<Stack>();
    parts.direction = Stack::Direction::Right;
    parts.gap = gap;
    row.stack = parts;
    return row;
}

Screen Screen::Column(float columnWidth, float gap)
{
    Screen column = Group({}, "Column");
    auto& parts = column.object->Add<Stack>();
    parts.gap = gap;
    column.stack = parts;
    column.width = columnWidth;
    return column;
}

Screen Screen::Group(Vec2 size, const std::string& name)
{
    return On(Add(name, size));
}

Screen Screen::On(Object& other) const
{
    // Layer, masking and order counter carry over. Stack, pending place and width belong to the
    // old object and would misplace parts on the new one.
    Screen same = *this;
    same.object = other;
    same.stack = nullptr;
    same.place.reset();
    same.width = 0;
    return same;
}

Screen Screen::List(Vec2 size, float gap)
{
    Screen window = Group(size, "List");
    auto& area = window.object->Add<Collider>(size);
    auto& mask = window.object->Add<Mask>();
    mask.layer = layer;
    mask.area = Rect::Around({}, size);
    // Must be set before Column is called, which copies it into `rows`; otherwise the rows would
    // be drawn outside the window.
    window.masking = Renderer::Masking::Inside;
    // The rows begin at the window's upper edge, y = 3 for a window 6 high, and `fromStart` makes
    // them run down from there instead of centring on it.
    Screen rows = window.At(0, size.y / 2).Column(size.x, gap);
    rows.stack->fromStart = true;
    auto& scroll = window.object->Add<VerticalScrollController>();
    scroll.ScrollArea = area;
    scroll.Content = rows.object;
    return rows;
}

}  // namespace game
