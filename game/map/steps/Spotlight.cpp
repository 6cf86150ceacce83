/*
 * Lifts an object above the darkened map for the lifetime of a Spotlight. The constructor turns on
 * a sorting group and gives the touchable parts the tag of dialog buttons; the destructor turns
 * the group off and puts the saved tags back.
 */
#include "game/map/steps/Spotlight.h"

#include "engine/input/Collider.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/buttons/SpriteButtonListener.h"

namespace game {

Spotlight::Spotlight(Object& object) : group(object.GetOrAdd<SortingGroup>())
{
    group->layer = Layer::UI;
    group->order = MapTutorial::InFront;
    group->standsOut = true;
    group->SetEnabled(true);
    for (Collider* touched : object.GetAll<Collider>()) {
        tags.emplace_back(touched->GetObject(), touched->GetObject().Tag());
        touched->GetObject().SetTag(SpriteButtonListener::SpriteButtonDialogTag);
    }
}

Spotlight::~Spotlight()
{
    // The object or parts of it may be destroyed by now, so each ref is checked.
    if (group) group->SetEnabled(false);
    for (auto& [object, tag] : tags)
        if (object) object->SetTag(tag);
}

}  // namespace game
