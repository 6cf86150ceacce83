/*
 * Builds the tab bar and lays it out for the chosen page. Add makes the tabs, separators and
 * highlight at x 0, so the bar needs a first Select to spread them. From then on Select arranges
 * everything for a page, while FollowStrip moves the highlight alone as the pages are dragged.
 * Badges are children of the icons and so move and grow with them.
 */
#include "game/map/pages/TabBar.h"

#include "engine/input/Collider.h"
#include "game/map/pages/ContainerManager.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

// Read with the page's number, so the order must be that of MapPage, with one entry for each page.
constexpr struct {
    const char *Icon, *Term;
} Looks[] = {{"ui/icon_shop", "ShopTab"},
             {"ui/icon_heart", "LivesTab"},
             {"ui/icon_map", "MapTab"},
             {"ui/icon_team", "TeamTab"},
             {"ui/icon_trophy", "LeaderboardTab"}};
constexpr float RowSeconds = 0.3f, PunchSeconds = 0.4f;
constexpr float SelectedScale = 1.2f, IconSize = 1.05f;

}  // namespace

TabBar& TabBar::Add(Object& panel, float width, ContainerManager& pages)
{
    auto& bar = panel.Add<TabBar>();
    // Five tabs make six parts, because the selected one takes two.
    bar.part = width / 6;
    Screen screen(panel, Layer::UI, 500);
    // The tabs belong to the picture, so that touches too find them in front of the pages.
    auto& background = screen.At(0, -Height / 2 - 1).Picture("map/tab_bar", {3 * width, Height + 1.2f});
    auto& highlight = screen.At(0, -Height / 2).Picture("map/tab_highlight", {2 * bar.part, Height});
    bar.Highlight = highlight.GetObject();
    for (auto& separator : bar.Separators)
        separator = screen.At(0, -Height / 2).Picture("map/tab_separator").GetObject();
    for (int i = 0; i < MapPages::Count; ++i) {
        Tab& tab = bar.Tabs[std::size_t(i)];
        auto& area = screen.On(background.GetObject())
                         .At(0, Height / 2 + 1)
                         .Area({bar.part, Height}, Call(pages, &ContainerManager::SlideTo, MapPage(i)));
        tab.Button = area.GetObject();
        tab.Button->SetName(Looks[i].Term);
        Screen face = screen.On(*tab.Button);
        tab.Icon = face.At(0, 0).Picture(Looks[i].Icon, {IconSize, IconSize}).GetObject();
        tab.Label = face.At(0, -0.52f).Text(Looks[i].Term, "panel", {1.9f * bar.part, 0.4f}).GetObject();
    }
    return bar;
}

void TabBadge::UpdateCount(int count)
{
    CountText->text = std::to_string(count);
    CountText->SetEnabled(count > 0);
    CountBackground->SetEnabled(count > 0);
}

TabBadge& TabBar::AddBadge(MapPage page, bool left)
{
    Screen place =
        Screen(*Tabs[std::size_t(page)].Icon, Layer::UI, 600).At(left ? -0.42f : 0.42f, 0.4f).Group({}, "Badge");
    auto& badge = place.GetObject().Add<TabBadge>();
    badge.CountBackground = place.At(0, 0).Picture("ui/badge", {0.6f, 0.62f});
    badge.CountText = place.At(0, 0.02f).Value("", "number", {0.5f, 0.5f});
    badge.UpdateCount(0);
    return badge;
}

void TabBar::Select(MapPage page, float seconds, bool punchesIcon)
{
    // Counted in parts from the middle of the bar. With page 2 selected the tabs end at -2, -1, 1,
    // 2 and 3, and their middles lie at -2.5, -1.5, 0, 1.5 and 2.5.
    float edge = -3;
    for (int i = 0; i < MapPages::Count; ++i) {
        Tab& tab = Tabs[std::size_t(i)];
        bool isSelected = i == int(page);
        float width = isSelected ? 2 : 1;
        Tween::LocalMoveX(*tab.Button, (edge + width / 2) * part, RowSeconds);
        // The touch area gets its new width at once, while the button still glides to its place.
        tab.Button->Get<Collider>()->size = {width * part, Height};
        edge += width;
        // The last tab has no separator after it.
        if (i < int(Separators.size())) Tween::LocalMoveX(*Separators[std::size_t(i)], edge * part, RowSeconds);

        tab.Label->SetActive(isSelected);
        // A punch that still runs would go on changing the scale set below.
        Tween::KillAll(*tab.Icon, true);
        tab.Icon->SetLocalPosition({0, isSelected ? 0.3f : 0});
        tab.Icon->SetLocalScale(isSelected ? SelectedScale : 1);
        if (isSelected && punchesIcon) Tween::PunchScale(*tab.Icon, {0.5f, 0.5f, 0}, PunchSeconds, 3);
    }
    Tween::KillAll(*Highlight);
    // The selected tab begins at page - 3 and is two parts wide, so its middle is page - 2: for
    // page 4 that is 2, from 1 to 3.
    Tween::LocalMoveX(*Highlight, (float(page) - 2) * part, seconds).SetEase(Ease::OutExpo);
}

void TabBar::FollowStrip(float pages)
{
    // A slide begun by Select would otherwise pull the highlight away from the finger.
    Tween::KillAll(*Highlight);
    // One whole page of the strip moves the highlight by one part.
    Highlight->SetLocalPosition({pages * part, Highlight->LocalPosition().y});
}

}  // namespace game
