/*
 * Serves adverts without any outside service: loading succeeds at once, and events are raised from
 * inside the calls, so a listener must be in place before Start.
 */
#include "game/publisher/adverts/HouseAdverts.h"

#include "game/publisher/adverts/AdvertCard.h"

namespace game {

void HouseAdverts::Start(const Account&, std::function<void()> started)
{
    started();
}

void HouseAdverts::Load(AdvertFormat format, const std::string&)
{
    loaded.insert(format);
    Happened({format, AdvertEvent::Loaded});
}

void HouseAdverts::Show(AdvertFormat format)
{
    if (format == AdvertFormat::Banner || format == AdvertFormat::MediumRectangle) {
        if (!small) small = AdvertCard::AddSmall();
        return;
    }
    // During an interlude the erase is not reached, so the advert stays loaded. Otherwise it is
    // used up here, and IsLoaded is false until the next Load.
    if (Interlude::IsOn() || !loaded.erase(format)) return Happened({format, AdvertEvent::DisplayFailed, "not now"});
    AdvertCard::Open(format, [this, format](AdvertEvent::Kind what) { Happened({format, what, "coins", 1}); });
    Happened({format, AdvertEvent::Displayed});
}

void HouseAdverts::Hide(AdvertFormat)
{
    if (small) small->Destroy();
}

}  // namespace game
