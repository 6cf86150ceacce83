/*
 * Builds the parts that pages have in common and keeps them fitting. Small components do the
 * fitting: they work out size and place when created and again when MapPageSizer tells OnResize,
 * so a new view needs no new page. Heights count from the upper edge of the room between the
 * panels, which is why places on a page are negative. AddSubTabs pairs buttons with views, and
 * PageNotice joins background and card into a template.
 */
#include "game/map/pages/PageParts.h"

#include <algorithm>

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
        // The page is scaled and begins below the top panel, and both are undone here. With a view
        // 20 high, a top panel of 2 and a scale of 0.8, the picture is 25 high with its middle 10
        // down, so it fills the view exactly from top to bottom.
        GetObject().Get<SpriteRenderer>()->size = {width + Spare, CameraHelper::Height / sizer.Scale};
        GetObject().SetLocalPosition({0, -(CameraHelper::Height / 2 - sizer.TopPanelHeight) / sizer.Scale});
    }
};

/// What stands on the page is as large as its width allows.
class PageContent : public Component {
public:
    void Created() override
    {
        Fit();
        MapPageSizer::Instance().OnResize.Listen(*this, [self = Ref(this)](float) { self->Fit(); });
    }
    void Fit() { GetObject().SetLocalScale(MapPageSizer::Instance().ContentScale); }
};

/// In the middle of the room that there is, and as large as it allows.
class PageCard : public Component {
public:
    float Height = 0;
    bool IsBelowSubTabs = false;

    void Created() override
    {
        Fit();
        MapPageSizer::Instance().OnResize.Listen(*this, [self = Ref(this)](float) { self->Fit(); });
    }
    void Fit()
    {
        constexpr float Ribbon = 0.9f;
        const MapPageSizer& sizer = MapPageSizer::Instance();
        const float room = IsBelowSubTabs ? RoomBelowSubTabs() : sizer.RoomOfPage();
        const float largest = IsBelowSubTabs ? 1 : sizer.ContentScale;  // what is below them grows with the tabs
        // The ribbon stands out at the top only, but the card is centred, so its room counts
        // twice: a card 9 high needs 10.8, and in a room of 9.49 it shrinks to 0.88.
        GetObject().SetLocalScale(std::min(largest, room / (Height + 2 * Ribbon)));
        GetObject().SetLocalPosition({0, -room / 2});
    }
};

}  // namespace

void AddPageBackground(Object& page)
{
    Screen(page, Layer::Map).Picture("map/page", {1, 1}).GetObject().Add<PageBackground>();
}

Screen AddPageCard(Object& page, const std::string& titleTerm, Vec2 size, bool isBelowSubTabs)
{
    constexpr float Inset = 0.6f;
    Screen card = Screen(page, Layer::UI, 10).At(0, 0).Group({}, "Card");
    auto& place = card.GetObject().Add<PageCard>();
    place.Height = size.y;
    place.IsBelowSubTabs = isBelowSubTabs;
    card.At(0, 0).Picture("ui/panel", size);
    card.At(0, size.y / 2 - 0.05f).Picture("ui/ribbon_blue", {size.x + 0.3f, 1.4f});
    card.At(0, size.y / 2 + 0.05f).Text(titleTerm, "title", {size.x - 1.6f, 0.8f});
    // The column keeps 0.6 free on either side: 6.2 remain of a card 7.4 wide.
    return card.At(0, -0.15f).Column(size.x - 2 * Inset);
}

SubTabs& AddSubTabs(Object& page, const std::vector<SubTab>& tabs)
{
    constexpr float Gap = 0.12f;
    constexpr Vec2 Margin{0.25f, 0.25f};
    // Buttons and the gaps between them fill the content width of 9: two tabs are 4.44 wide each,
    // with their middles at -2.28 and 2.28.
    const Vec2 size{(MapPageSizer::ContentWidth + Gap) / float(tabs.size()) - Gap, 1.1f};
    auto& strip = page.Add<SubTabs>();
    page.Add<PageContent>();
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
        // Pushed in the same round as the button, because SubTabs pairs the two by index. The
        // view's template must have added a TabPage, as the result is dereferenced at once.
        strip.TabPages.push_back(*view.Get<TabPage>());
    }
    // Called when both lists are complete, so that each view but the first gets hidden.
    strip.InitTabs(0);
    return strip;
}

float RoomBelowSubTabs()
{
    const MapPageSizer& sizer = MapPageSizer::Instance();
    // The views are scaled along with the tabs, so the room is counted in their larger units:
    // 14.35 at a content scale of 1.3 is 11.04, and 1.55 less for the tabs leaves 9.49.
    return sizer.RoomOfPage() / sizer.ContentScale - SubTabsHeight;
}

Template PageNotice(std::string name, std::string picture, std::string titleTerm, std::string textTerm)
{
    // The builder keeps its own copies of the texts, as it runs after this function has returned.
    // The name is moved out and can't be used in it.
    return Template(std::move(name), [=](Object& page) {
        AddPageBackground(page);
        Screen card = AddPageCard(page, titleTerm, {7.4f, 7.4f});
        card.Picture(picture, {3, 3.3f});
        card.Text(textTerm, "body", {}, 3);
    });
}

}  // namespace game
