/*
 * Draws a ranking as a scrolling list whose row objects are used again, so SetContent has to set
 * or reset every part that an earlier entry may have changed. RankedList::Show hands the entries
 * to the pooled rows and then makes a second, fixed copy of the player's own row at the lower
 * edge. Each scroll lets that copy check whether it is needed, and the list's mask gives up one
 * row of height while it is active.
 */
#include "game/events/ranking/RankedList.h"

#include <algorithm>

#include "engine/drawing/Mask.h"
#include "engine/files/Texts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/TeamInfoJoinDialog.h"

namespace game {

namespace {

constexpr int FirstOrder = 60, VisibleRows = 12;
// NamesEnd is the right edge of name and team. SetContent works back from it, so a change here
// moves both texts in every row.
constexpr float NamesEnd = 0.85f, NameWidth = 2.4f, BadgeWidth = 0.85f;

}  // namespace

const Template RankedRow::Prefab("RankedRow", [](Object& object) {
    constexpr float Middle = 0.04f;
    auto& row = object.Add<RankedRow>();
    Screen parts(object, Layer::Dialogs, FirstOrder);
    row.Background = parts.At(0, 0).Picture("ui/row", {Size.x - 0.1f, Size.y - 0.1f});
    row.Rank = PlaceMark::Add(parts.At(-2.92f, Middle), 0.78f);
    row.Badge = parts.At(-2.05f, Middle).Picture("ui/icon_team", {0.82f, 0.82f});
    row.Name = parts.At(0, 0.22f).Value("", "headline", {NameWidth, 0.5f});
    row.Team = parts.At(0, -0.25f).Value("", "small", {NameWidth, 0.4f});
    row.Star = parts.At(1.25f, Middle).Picture("ui/icon_star", {0.55f, 0.55f});
    row.Score = parts.At(1.88f, Middle).Value("", "headline", {0.72f, 0.5f});
    row.Prize = RewardBox::AddTo(parts.At(2.85f, Middle), 0.95f);
    row.Line = parts.At(0, 0).Value("", "small", {Size.x - 1, 0.5f});
    // Names are chosen by players, so tags in them have to appear as plain characters.
    for (auto& text : {row.Name, row.Team}) {
        text->align = Align::Left;
        text->markup = false;
    }
    parts.On(row.Background->GetObject()).At(0, 0).Area(Size, Call(row, &RankedRow::OnEntryClick));
    row.ViewTeam = KickButton::AddTo(object, Layer::Dialogs, "ViewTeam", "green", Call(row, &RankedRow::OnViewClick));
    KeepInWindow(object);
});

void RankedRow::SetContent(const RankedEntry& entry)
{
    bool isLine = entry.Rank == 0, hasTeam = !entry.Team.empty();
    Background->SetEnabled(!isLine);
    Line->text = isLine ? entry.Name : "";
    Rank.Show(entry.Rank, *Background, entry.IsOwn);
    // Tests whether there is a badge value at all, not whether it is empty: an empty one still
    // shows the blank badge, while none hides the picture and leaves its width to the texts.
    Badge->SetEnabled(!isLine && entry.Badge);
    if (entry.Badge) Badge->sprite = entry.Badge->empty() ? Badges::Blank() : Badges::GetBadge(*entry.Badge);
    Name->text = isLine ? "" : entry.Name.empty() ? Texts::Get("Player") : entry.Name;
    Team->text = entry.Team;
    for (auto& [text, height] : {std::pair{Name, hasTeam ? 0.22f : 0.04f}, {Team, -0.25f}}) {
        // With a badge the box is 2.4 wide and centred at 0.85 - 1.2 = -0.35, so it starts at
        // -1.55. Without one it is 3.25 wide and starts at -2.4, where the badge would be.
        text->box.x = NameWidth + (entry.Badge ? 0 : BadgeWidth);
        text->GetObject().SetLocalPosition({NamesEnd - text->box.x / 2, height});
    }
    Star->SetEnabled(!isLine);
    Score->text = isLine ? "" : std::to_string(entry.Score);
    Prize->Show(entry.Prize, entry.IsTeam);
    teamId = entry.TeamId;
    // The button may still be open from the entry that this row showed before.
    ViewTeam->Hide();
}

void RankedRow::OnEntryClick()
{
    if (teamId > 0) ViewTeam->Toggle();
}

void RankedRow::OnViewClick()
{
    if (!NetworkHelper::IsThereConnection()) return SocialHelper::Say("Error_Connection");
    SocialHelper::Instance().StartSocialHelper();  // the map may still have to tell something before it does
    TeamInfoJoinDialog::ShowTeamInfoFromParent(teamId, {.From = GetObject().GetInParents<RankedList>()->Referral});
}

RankedList& RankedList::AddTo(Screen& page, int visible)
{
    constexpr float CutRow = 0.5f;
    // Five visible rows give 5.5 * 1.32 = 7.26 units of height.
    auto& list =
        AddListWindow(page, {RankedRow::Size.x, (float(visible) + CutRow) * RankedRow::Size.y}, Layer::Dialogs);
    auto& ranked = list.GetObject().Add<RankedList>();
    ranked.List = list;
    // Badges and medals share a page and come with the dialog, not after the rows.
    page.On(list.GetObject()).At(0, 0).Picture("badges/blank").GetObject().SetActive(false);
    return ranked;
}

void RankedList::Show(std::vector<RankedEntry> entries)
{
    // Show runs again whenever a tab is chosen. The old copy and its scroll handler go first, so
    // that filling the rows can't reach a copy made for the former entries.
    if (pinned) pinned->Destroy();
    pinned = nullptr;
    own.reset();
    if (rows) rows->OnScrollChanged = nullptr;
    // Has to be found before the entries are moved away below; -1 when none is the player's.
    auto place = std::ranges::find(entries, true, &RankedEntry::IsOwn);
    int index = place == entries.end() ? -1 : int(place - entries.begin());
    ShowRows(rows, *List, RankedRow::Prefab, VisibleRows, RankedRow::Size.y, std::move(entries));
    if (index >= 0) PinOwnRow(index);
    LeaveRoomForPinned();
}

void RankedList::PinOwnRow(int index)
{
    constexpr float Height = RankedRow::Size.y;
    float edge = -List->ScrollArea->size.y / 2;
    own.emplace(*rows, nullptr, RankedRow::Prefab, 0, 0, index);
    own->CreateMyEntry();
    // The copy is taken to be the newest child, so nothing else may be added to this object
    // between CreateMyEntry and here.
    pinned = GetObject().Children().back();
    // The copy lies in the strip that LeaveRoomForPinned cuts off the mask, and would be clipped
    // away with it.
    for (Renderer* part : pinned->GetAll<Renderer>())
        part->masking = Renderer::Masking::None;
    own->UpdatePosition({0, edge + Height / 2});
    // In an area 8.58 high the edge is at -4.29 and the copy's centre at -3.63. The row with index
    // 9 has its centre 9.5 * 1.32 = 12.54 below the top, which makes the target 12.54 - 3.63 =
    // 8.91.
    own->UpdateTargetPosition(Height * (float(index) + 0.5f) + edge + Height / 2);
    // The handler is kept by the rows, so it holds only a Ref and makes sure that both the list
    // and the copy still exist.
    rows->OnScrollChanged = [self = Ref(this)](float position) {
        if (!self || !self->own) return;
        self->own->Check(position);
        self->LeaveRoomForPinned();
    };
    // Before the first scroll nothing else would decide whether the copy is needed at the start.
    own->Check(List->Content->LocalPosition().y);
}

void RankedList::LeaveRoomForPinned()
{
    const Vec2 window = List->ScrollArea->size;
    const float taken = pinned && pinned->IsActiveSelf() ? RankedRow::Size.y : 0;
    // Half a row up and one row less in height keeps the upper edge and lifts the lower one: 8.58
    // high, it goes from -4.29 to -2.97.
    GetObject().Get<Mask>()->area = Rect::Around({0, taken / 2}, {window.x, window.y - taken});
}

}  // namespace game
