#include "game/shell/lists/PlaceMark.h"

#include "game/shell/images/SharedImageLibrary.h"

namespace game {

PlaceMark PlaceMark::Add(Screen& screen, float size)
{
    constexpr float MedalHeight = 1.11f;  // for its width
    Screen place = screen.Group({size, size}, "PlaceMark");
    PlaceMark mark;
    mark.MedalImage = place.At(0, 0).Picture("ui/medal_1", {size, MedalHeight * size});
    mark.OrderNoText = place.At(0, 0).Value("", "headline", {size, 0.6f});
    return mark;
}

void PlaceMark::Show(int place) const
{
    constexpr int Medals = 3;
    const bool hasMedal = place >= 1 && place <= Medals;
    MedalImage->SetEnabled(hasMedal);
    if (hasMedal) MedalImage->sprite = SharedImageLibrary::GetMedalSprite(place - 1);
    OrderNoText->text = hasMedal || place == 0 ? "" : std::to_string(place);
}

}  // namespace game
