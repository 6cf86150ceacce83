#include "game/map/pages/PageParts.h"

#include "game/map/pages/MapPageSizer.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

/// Fills the view.
class PageBackground : public Component {
public:
    void Created() override
    {
        Fit(MapPageSizer::Instance().CurrentWidth);
        MapPageSizer::Instance().OnResize.Listen(*this, &PageBackground::Fit);
    }
    void Fit(float width)
    {
        const MapPageSizer& sizer = MapPageSizer::Instance();
        constexpr float Spare = 0.4f;  // covers the seams between the pages
        GetObject().Get<SpriteRenderer>()->size = {width + Spare, CameraHelper::Height / sizer.Scale};
        GetObject().SetLocalPosition({0, -(CameraHelper::Height / 2 - sizer.TopPanelHeight) / sizer.Scale});
    }
};

}  // namespace

void AddPageBackground(Object& page)
{
    Screen(page, Layer::Map).Picture("map/page", {1, 1}).GetObject().Add<PageBackground>();
}

Screen AddPageCard(Object& page, const std::string& titleTerm, Vec2 size, float below)
{
    constexpr float Inset = 0.6f;
    const MapPageSizer& sizer = MapPageSizer::Instance();
    Screen card = Screen(page, Layer::UI, 10).At(0, -sizer.RoomOfPage() / 2 - below).Group({}, "Card");
    card.At(0, 0).Picture("ui/panel", size);
    card.At(0, size.y / 2 - 0.05f).Picture("ui/ribbon_blue", {size.x + 0.3f, 1.4f});
    card.At(0, size.y / 2 + 0.05f).Text(titleTerm, "title", {size.x - 1.6f, 0.8f});
    return card.At(0, -0.15f).Column(size.x - 2 * Inset);
}

Template PageNotice(std::string name, std::string picture, std::string titleTerm, std::string textTerm)
{
    return Template(std::move(name), [=](Object& page) {
        AddPageBackground(page);
        Screen card = AddPageCard(page, titleTerm, {7.4f, 7.4f});
        card.Picture(picture, {3, 3.3f});
        card.Text(textTerm, "body", {}, 3);
    });
}

}  // namespace game
