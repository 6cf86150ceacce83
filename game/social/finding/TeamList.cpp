/*
 * Shows teams as a scrolling list that fills the page below its tabs. Created lays it out and
 * listens for two changes: a new page size lays it out again, and a changed request refreshes the
 * rows. Until Show has run there are no rows, so both paths check for them first.
 */
#include "game/social/finding/TeamList.h"

#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"

namespace game {

TeamList& TeamList::AddTo(Screen& view, float top)
{
    auto& window = AddListWindow(view.At(0, 0), {1, 1}, Layer::UI);
    auto& teams = window.GetObject().Add<TeamList>();
    teams.list = window;
    teams.top = top;
    return teams;
}

void TeamList::Created()
{
    LayOut();
    MapPageSizer::Instance().OnResize.Listen(*this, [self = Ref(this)](float) { self->LayOut(); });
    SocialHelper::Instance().PendingChanged.Listen(*this, [self = Ref(this)](std::int64_t) {
        if (self->rows) self->rows->UpdateAllEntries();
    });
}

void TeamList::LayOut()
{
    const MapPageSizer& sizer = MapPageSizer::Instance();
    // With a top of 1 and room for 12, the list is 11 high and its middle lies at -6.5, as
    // positions count from the centre.
    const Vec2 size{sizer.CurrentWidth / sizer.ContentScale, RoomBelowSubTabs() - top};
    GetObject().SetLocalPosition({0, -top - size.y / 2});
    ResizeListWindow(*list, size);
    if (rows) list->SetContentSizeInPlace(TeamEntry::Size.y * float(rows->Count()), true);
}

void TeamList::Show(const std::vector<SuggestedTeam>& teams, JoinOrigin::Referral referral)
{
    constexpr int VisibleRows = 12;
    std::vector<TeamEntryData> records;
    for (const SuggestedTeam& team : teams)
        records.push_back({team, referral});
    ShowRows(rows, *list, TeamEntry::Prefab, VisibleRows, TeamEntry::Size.y, std::move(records));
}

}  // namespace game
