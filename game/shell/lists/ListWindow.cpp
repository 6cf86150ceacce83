#include "game/shell/lists/ListWindow.h"

#include "engine/drawing/Mask.h"

namespace game {

VerticalScrollController& AddListWindow(Screen& screen, Vec2 size, Layer layer)
{
    Object& window = screen.Group(size, "List").GetObject();
    auto& mask = window.Add<Mask>();
    mask.layer = layer;
    mask.area = Rect::Around({}, size);
    auto& list = window.Add<VerticalScrollController>();
    list.ScrollArea = window.Add<Collider>(size);
    list.Content = Object::Create("Rows", &window);
    return list;
}

void KeepInWindow(Object& row)
{
    for (Renderer* part : row.GetAll<Renderer>())
        part->masking = Renderer::Masking::Inside;
}

}  // namespace game
