/*
 * Gives map icons their common behaviour and keeps the sorted list of registered ones. Showing or
 * hiding an icon makes its controller arrange the columns anew.
 */
#include "game/map/icons/MapDisplay.h"

#include <algorithm>

#include "engine/drawing/Renderer.h"
#include "engine/input/Collider.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/buttons/SpriteButtonListener.h"

namespace game {

void MapDisplay::Created()
{
    BringToFront(false);
}

void MapDisplay::Enabled()
{
    // Icons beside the level button have no controller, and the others get theirs only after they
    // are instantiated.
    if (Controller) Controller->OnMapDisplaysChange();
}

void MapDisplay::Disabled()
{
    if (Controller) Controller->OnMapDisplaysChange();
}

void MapDisplay::Click()
{
    Clicked();
    Open();
}

void MapDisplay::BringToFront(bool front, bool isAsleep)
{
    constexpr int Usual = 30;
    auto& group = GetObject().GetOrAdd<SortingGroup>();
    group.layer = front ? Layer::UI : Layer::Map;
    group.order = front ? MapTutorial::InFront : Usual;
    for (Collider* touched : GetObject().GetAll<Collider>())
        touched->GetObject().SetTag(front && !isAsleep ? SpriteButtonListener::SpriteButtonDialogTag
                                                       : SpriteButtonListener::SpriteButtonTag);
}

void MapIcons::Add(MapIcon icon)
{
    // The same template counts once; a repeat is ignored.
    if (std::ranges::find(all, icon.Icon, &MapIcon::Icon) != all.end()) return;
    // Goes behind those of equal order, so ties keep the order in which they were added.
    all.insert(std::ranges::upper_bound(all, icon.Order, {}, &MapIcon::Order), icon);
}

}  // namespace game
