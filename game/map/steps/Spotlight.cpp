#include "game/map/steps/Spotlight.h"

#include "engine/input/Collider.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/buttons/SpriteButtonListener.h"

namespace game {

Spotlight::Spotlight(Object& object) : around(SortingGroup::Of(*object.Parent()))
{
    if (around) around->SetEnabled(false);
    own = object.GetOrAdd<SortingGroup>();
    own->layer = Layer::UI;
    own->order = MapTutorial::InFront;
    own->SetEnabled(true);
    for (Collider* touched : object.GetAll<Collider>()) {
        tags.emplace_back(touched->GetObject(), touched->GetObject().Tag());
        touched->GetObject().SetTag(SpriteButtonListener::SpriteButtonDialogTag);
    }
}

Spotlight::~Spotlight()
{
    if (own) own->SetEnabled(false);
    if (around) around->SetEnabled(true);
    for (auto& [object, tag] : tags)
        if (object) object->SetTag(tag);
}

}  // namespace game
