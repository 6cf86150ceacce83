#include "game/social/boards/BoardList.h"

#include "engine/files/Texts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/TeamInfoJoinDialog.h"

namespace game {

namespace {

constexpr int FirstOrder = 60, Medals = 3, VisibleRows = 14;
constexpr float Middle = 0.04f, NameX = 0.1f;

}  // namespace

const Template BoardRow::Prefab("BoardRow", [](Object& object) {
    auto& row = object.Add<BoardRow>();
    Screen parts(object, Layer::UI, FirstOrder);
    row.Background = parts.At(0, 0).Picture("ui/row", {Size.x, Size.y - 0.1f});
    row.Medal = parts.At(-3.35f, Middle).Picture("ui/medal_1", {0.82f, 0.91f});
    row.Place = parts.At(-3.35f, Middle).Value("", "headline", {0.9f, 0.6f});
    row.Face = FriendPicture::Add(parts.At(-2.35f, Middle), 1.05f);
    row.Badge = parts.At(-2.35f, Middle).Picture("ui/icon_team", {0.9f, 0.9f});
    row.Name = parts.At(NameX, 0.24f).Value("", "headline", {3.5f, 0.5f});
    row.Team = parts.At(NameX, -0.25f).Value("", "small", {3.5f, 0.4f});
    row.LeagueBox = parts.At(2.2f, Middle).Picture("ui/icon_trophy", {0.6f, 0.6f});
    row.LeagueScore = parts.At(2.2f, -0.3f).Value("", "number", {0.7f, 0.4f});
    row.Score = parts.At(3.15f, Middle).Value("", "headline", {1.1f, 0.6f});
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
    view->Hide();
    const bool hasMedal = entry.Place >= 1 && entry.Place <= Medals, hasFace = !entry.FacebookId.empty();
    Background->sprite = Sprites::Get(entry.IsOwn ? "ui/row_own" : "ui/row");
    Medal->SetEnabled(hasMedal);
    if (hasMedal) Medal->sprite = SharedImageLibrary::GetMedalSprite(entry.Place - 1);
    Place->text = hasMedal || entry.Place == 0 ? "" : std::to_string(entry.Place);
    Face->GetObject().SetActive(hasFace);
    if (hasFace) Face->Show(entry.FacebookId);
    Badge->SetEnabled(!hasFace);
    Badge->sprite = Badges::GetBadge(entry.Badge);
    Badge->SetAlpha(entry.TeamId < 0 ? 0.35f : 1);
    Name->text = entry.Name;
    Name->GetObject().SetLocalPosition({NameX, entry.Team.empty() ? Middle : 0.24f});
    Team->text = entry.Team;
    LeagueBox->SetEnabled(entry.LeagueScore > 0);
    LeagueScore->text = entry.LeagueScore > 0 ? std::to_string(entry.LeagueScore) : "";
    Score->text = std::to_string(entry.Score);
}

void BoardRow::OnEntryClick()
{
    if (teamId > 0) view->Toggle();
}

void BoardRow::OnViewClick()
{
    if (NetworkHelper::IsThereConnection())
        TeamInfoJoinDialog::ShowTeamInfoFromParent(teamId, {.From = board});
    else
        SocialHelper::Say("Error_Connection");
}

BoardList& BoardList::AddTo(Screen& screen, float height)
{
    auto& list = AddListWindow(screen, {BoardRow::Size.x, height}, Layer::UI);
    auto& board = list.GetObject().Add<BoardList>();
    board.List = list;
    return board;
}

void BoardList::Show(std::vector<BoardEntry> entries, bool keepsPosition)
{
    constexpr float Height = BoardRow::Size.y;
    if (!rows) {
        rows.emplace(*List, BoardRow::Prefab, VisibleRows, 1);
        rows->SetScrollParameters(VisibleRows, Height, Height / 2, Height);
    }
    const float before = List->Content->LocalPosition().y;
    rows->UpdateDataProvider(std::move(entries));
    List->SetContentSize(Height * float(rows->Count()), true);
    if (keepsPosition) List->SetLocalPos(before);
}

}  // namespace game
