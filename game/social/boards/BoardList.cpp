/*
 * Draws a scrolling leaderboard of players or teams. BoardList sizes the window to the room below
 * the tabs and hands its entries to pooled rows, which SetContent fills again and again. A tap on
 * a row with a team shows its view button and already asks the server for that team, so that the
 * dialog can open with the answer at hand. What a row has asked for belongs to its current entry
 * and is dropped when it gets another.
 */
#include "game/social/boards/BoardList.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/teams/TeamInfoCommands.h"

namespace game {

namespace {

constexpr int FirstOrder = 60, VisibleRows = 14;
constexpr float Middle = 0.04f, NameX = -0.15f, NameWidth = 4;

}  // namespace

const Template BoardRow::Prefab("BoardRow", [](Object& object) {
    auto& row = object.Add<BoardRow>();
    Screen parts(object, Layer::UI, FirstOrder);
    row.Background = parts.At(0, 0).Picture("ui/row", {Size.x, Size.y - 0.1f});
    row.Place = PlaceMark::Add(parts.At(-3.85f, Middle), 0.82f);
    row.Face = FriendPicture::Add(parts.At(-2.8f, Middle), 1.05f);
    row.Badge = parts.At(-2.8f, Middle).Picture("ui/icon_team", {0.9f, 0.9f});
    row.Name = parts.At(NameX, 0.24f).Value("", "headline", {NameWidth, 0.5f});
    row.Team = parts.At(NameX, -0.25f).Value("", "small", {NameWidth, 0.4f});
    row.LeagueBox = parts.At(2.6f, Middle).Picture("ui/icon_trophy", {0.6f, 0.6f});
    row.LeagueScore = parts.At(2.6f, -0.3f).Value("", "number", {0.7f, 0.4f});
    row.Score = parts.At(3.65f, Middle).Value("", "headline", {1.1f, 0.6f});
    // Names are drawn as they are written: with markup off, anything in them that looks like a tag
    // stays plain text.
    for (auto& text : {row.Name, row.Team}) {
        text->align = Align::Left;
        text->markup = false;
    }
    parts.At(0, 0).Area(Size, Call(row, &BoardRow::OnEntryClick));
    row.view = KickButton::AddTo(object, Layer::UI, "View", "blue", Call(row, &BoardRow::OnViewClick));
    KeepInWindow(object);
});

void BoardRow::SetContent(const BoardEntry& entry)
{
    teamId = entry.TeamId;
    board = entry.Board;
    // The row may have shown another team before. Without the reset and the stop, that team's
    // answer could arrive late and be opened under the new id.
    team.reset();
    asking.Stop();
    view->Hide();
    const bool hasFace = !entry.FacebookId.empty();
    Place.Show(entry.Place, *Background, entry.IsOwn);
    Face->GetObject().SetActive(hasFace);
    if (hasFace) Face->Show(entry.FacebookId);
    // An entry with a face has its badge small at the corner of the picture, or none if there is
    // no team. Without a face the badge takes the picture's place at full size, blank when there
    // is no team.
    Badge->SetEnabled(!hasFace || entry.TeamId >= 0);
    Badge->sprite = entry.TeamId < 0 ? Badges::Blank() : Badges::GetBadge(entry.Badge);
    Badge->size = hasFace ? Vec2{0.52f, 0.52f} : Vec2{0.9f, 0.9f};
    Badge->GetObject().SetLocalPosition(hasFace ? Vec3{-2.47f, -0.3f} : Vec3{-2.8f, Middle});
    Name->text = entry.Name;
    Name->GetObject().SetLocalPosition({NameX, entry.Team.empty() ? Middle : 0.24f});
    Team->text = entry.Team;
    LeagueBox->SetEnabled(entry.LeagueScore > 0);
    LeagueScore->text = entry.LeagueScore > 0 ? std::to_string(entry.LeagueScore) : "";
    Score->text = std::to_string(entry.Score);
}

void BoardRow::OnEntryClick()
{
    if (teamId <= 0) return;
    view->Toggle();
    // Asks when the button appears, unless the answer is there or on its way. Tapping the row
    // repeatedly therefore doesn't send more requests.
    if (view->IsActive() && !team && !asking.IsRunning()) asking = StartRoutine(AskForTeam());
}

Routine BoardRow::AskForTeam()
{
    team = co_await AskServer(GetTeamInfoCommand(int(teamId)));
}

void BoardRow::OnViewClick()
{
    if (NetworkHelper::IsThereConnection())
        TeamInfoJoinDialog::ShowTeamInfoFromParent(teamId, {.From = board}, std::exchange(team, {}));
    else
        SocialHelper::Say("Error_Connection");
}

BoardList& BoardList::AddTo(Object& room, float top)
{
    Screen screen(room, Layer::UI, 20);
    auto& list = AddListWindow(screen.At(0, 0), {1, 1}, Layer::UI);
    auto& board = list.GetObject().Add<BoardList>();
    board.List = list;
    board.room = room;
    board.top = top;
    // Needs List, room and top, so it comes after they are set.
    board.LayOut();
    MapPageSizer::Instance().OnResize.Listen(board, [self = Ref(board)](float) { self->LayOut(); });
    return board;
}

void BoardList::LayOut()
{
    const float height = RoomBelowSubTabs() - top;
    // The room is placed by its middle. With 10 units below the tabs and a top of 2, the height is
    // 8 and the middle lies at -6, so it reaches from -2 to -10.
    room->SetLocalPosition({0, -top - height / 2});
    ResizeListWindow(*List, {BoardRow::Size.x, height});
    // Before the first Show there are no rows whose height could be set.
    if (rows) List->SetContentSizeInPlace(BoardRow::Size.y * float(rows->Count()), true);
}

void BoardList::Show(std::vector<BoardEntry> entries, bool keepsPosition)
{
    // Read before the rows are replaced, since showing them starts from the top.
    const float before = List->Content->LocalPosition().y;
    ShowRows(rows, *List, BoardRow::Prefab, VisibleRows, BoardRow::Size.y, std::move(entries));
    if (keepsPosition) List->SetLocalPos(before);
}

void BoardList::ScrollBy(int places)
{
    // A larger y moves the content up: 3 places add 3 * 1.4 = 4.2.
    List->SetLocalPos(List->Content->LocalPosition().y + BoardRow::Size.y * float(places));
}

int BoardList::PlaceOf(std::int64_t teamId)
{
    for (int i = 0; rows && i < rows->Count(); ++i)
        if (rows->GetData(i).TeamId == teamId) return i + 1;
    return 0;
}

}  // namespace game
