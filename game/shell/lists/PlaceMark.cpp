/*
 * Lays a medal and a number over each other at one spot of a row and shows at most one of them,
 * depending on the place.
 */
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

void PlaceMark::Show(int place, SpriteRenderer& row, bool isOwn) const
{
    static const Color Shines[] = {Color::Rgb(0xFFDF7A), Color::Rgb(0xD6E2FF), Color::Rgb(0xFFC9A0)};
    // Place 2 gets the second shine and medal sprite 1; place 4 gets no medal, a white row and the
    // text "4". The player's own row stays white even with a medal.
    const bool hasMedal = place >= 1 && place <= int(std::size(Shines));
    row.sprite = Sprites::Get(isOwn ? "ui/row_own" : "ui/row");
    row.color = hasMedal && !isOwn ? Shines[place - 1] : White;
    MedalImage->SetEnabled(hasMedal);
    if (hasMedal) MedalImage->sprite = SharedImageLibrary::GetMedalSprite(place - 1);
    OrderNoText->text = hasMedal || place == 0 ? "" : std::to_string(place);
}

}  // namespace game
