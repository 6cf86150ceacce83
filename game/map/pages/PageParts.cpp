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

SubTabs& AddSubTabs(Object& page, const std::vector<SubTab>& tabs)
{
    constexpr float Width = 9, Gap = 0.12f;
    constexpr Vec2 Margin{0.25f, 0.25f};
    const Vec2 size{(Width + Gap) / float(tabs.size()) - Gap, 1.1f};
    auto& strip = page.Add<SubTabs>();
    Screen buttons(page, Layer::UI, 20);
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        const float x = (size.x + Gap) * (float(i) - float(tabs.size() - 1) / 2);
        Screen place = buttons.At(x, -SubTabsHeight / 2).Group(size, "TabButton");
        auto& button = place.GetObject().Add<TabButton>();
        button.NotSelectedContainer = place.At(0, 0).Picture("ui/button_blue", size).GetObject();
        button.SelectedContainer = place.At(0, 0).Picture("ui/button_green", size).GetObject();
        button.Label = place.At(0, 0.06f).Text(tabs[i].Term, "button", {size.x - 2 * Margin.x, size.y - 2 * Margin.y});
        place.At(0, 0).Area(size, Call(strip, &SubTabs::SelectTab, int(i)));
        strip.TabButtons.push_back(button);

        Object& view = tabs[i].View->Instantiate(&page);
        view.SetLocalPosition({0, -SubTabsHeight});
        strip.TabPages.push_back(*view.Get<TabPage>());
    }
    strip.InitTabs(0);
    return strip;
}

float RoomBelowSubTabs()
{
    return MapPageSizer::Instance().RoomOfPage() - SubTabsHeight;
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
