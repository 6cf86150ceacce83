/*
 * Builds a scroll list on a single object that carries the controller, the mask and the touch
 * collider, while a child named "Rows" holds the content that moves behind them.
 */
#include "game/shell/lists/ListWindow.h"

#include "engine/drawing/Mask.h"

namespace game {

VerticalScrollController& AddListWindow(Screen& screen, Vec2 size, Layer layer)
{
    auto& list = screen.Group(size, "List").GetObject().Add<VerticalScrollController>();
    MakeListWindow(list, size, layer);
    return list;
}

void MakeListWindow(VerticalScrollController& list, Vec2 size, Layer layer)
{
    Object& window = list.GetObject();
    window.Add<Mask>().layer = layer;
    list.ScrollArea = window.Add<Collider>(size);
    list.Content = Object::Create("Rows", &window);
    // Comes last because it reaches for the mask and the `ScrollArea` made above.
    ResizeListWindow(list, size);
}

void ResizeListWindow(VerticalScrollController& list, Vec2 size)
{
    list.GetObject().Get<Mask>()->area = Rect::Around({}, size);
    list.ScrollArea->size = size;
}

void KeepInWindow(Object& row)
{
    // Covers the renderers the row has now; one added later keeps its own masking.
    for (Renderer* part : row.GetAll<Renderer>())
        part->masking = Renderer::Masking::Inside;
}

}  // namespace game
