/*
 * Lays out and fills the row of one team member, in a wide form for pages and a narrower one for
 * dialogs. Both templates share Build, which derives the positions from the width of the layer.
 * SetContent keeps a copy of the data, and the tap handlers later use it to decide whether the
 * kick button may appear and whom it concerns. Rows are reused for other members, so SetContent
 * has to set everything that can differ between two of them.
 */
#include "game/social/members/FriendEntry.h"

#include "engine/files/Texts.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/dialogs/KickUserDialog.h"

namespace game {

namespace {

constexpr float Middle = 0.05f, NameY = 0.3f, BelowName = -0.3f, LeaderWidth = 2;

}  // namespace

const Template FriendEntry::Prefab("FriendEntry", [](Object& object) { Build(object, Layer::UI); });
const Template FriendEntry::DialogPrefab("FriendEntry", [](Object& object) { Build(object, Layer::Dialogs); });

void FriendEntry::Build(Object& object, Layer layer)
{
    // The 4 units not given to the name hold the place mark on the left and the figures on the
    // right. On a page, 9 wide, the name runs from -3.3 to 1.7 and the level's column starts at
    // 1.95.
    const float width = WidthOn(layer), edge = width / 2, nameWidth = width - 4;
    const Vec2 plate{width - 0.1f, Height - 0.08f};
    auto& entry = object.Add<FriendEntry>();
    Screen row(object, layer, 100);
    entry.Background = row.At(0, 0).Picture("ui/row", plate);
    row.On(entry.Background->GetObject()).At(0, 0).Area(plate, Call(entry, &FriendEntry::ShowKick));
    entry.Place = PlaceMark::Add(row.At(0.65f - edge, Middle), 0.82f);

    // The group starts at the left edge of the texts, so positions inside it count from there.
    Screen names = row.At(1.2f - edge, 0).Group({}, "Names");
    entry.NameText = names.At(nameWidth / 2, NameY).Value("", "headline", {nameWidth, 0.6f});
    Screen leader = names.At(0, BelowName).Group({}, "Leader");
    leader.At(0.27f, 0.03f).Picture("map/crown", {0.55f, 0.48f});
    leader.At(1.35f, 0).Text("TeamLeader", "small", {1.4f, 0.42f}).align = Align::Left;
    entry.LeaderTitle = leader.GetObject();
    Screen league = names.At(0, BelowName).Group({}, "League");
    league.At(0.27f, 0.03f).Picture("ui/icon_trophy", {0.5f, 0.5f});
    entry.CLScore = league.At(1.25f, 0).Value("", "small", {1.2f, 0.42f});
    entry.CLContainer = league.GetObject();

    row.At(edge - 1.95f, NameY).Text("Level", "small", {1.2f, 0.42f});
    entry.MaxLevelText = row.At(edge - 1.95f, -0.2f).Value("", "headline", {1.2f, 0.6f});
    row.At(edge - 0.8f, 0.25f).Picture("ui/icon_heart", {0.62f, 0.62f});
    entry.HelpsCountText = row.At(edge - 0.8f, -0.28f).Value("", "headline", {1, 0.5f});
    for (auto& text : {entry.NameText, entry.CLScore})
        text->align = Align::Left;
    entry.NameText->markup = false;
    entry.KickButton = KickButton::AddTo(object, layer, "Kick", "red", Call(entry, &FriendEntry::Kick));
    KeepInWindow(object);
}

void FriendEntry::SetContent(const FriendEntryData& data)
{
    // Kept for ShowKick and Kick, which run long after this call.
    shown = data;
    Place.Show(data.OrderNo, *Background, data.IsCurrentUser);
    NameText->text = data.Nick.empty() ? Texts::Get("Player") : data.Nick;
    // Without a crown or a league score below it, the name moves from 0.3 down to the row's middle
    // at 0.05.
    const bool hasLine = data.IsManagerOfTeam || data.CLScore > 0;
    // The box is placed by its centre, so half its width keeps the left edge at the group's start.
    NameText->GetObject().SetLocalPosition({NameText->box.x / 2, hasLine ? NameY : Middle});
    LeaderTitle->SetActive(data.IsManagerOfTeam);
    CLContainer->SetActive(data.CLScore > 0);
    // The score stands 2 units to the right of a leader's title, or takes the title's place if
    // there is none.
    CLContainer->SetLocalPosition({data.IsManagerOfTeam ? LeaderWidth : 0, BelowName});
    CLScore->text = std::to_string(data.CLScore);
    MaxLevelText->text = std::to_string(data.MaxLevelReached);
    HelpsCountText->text = std::to_string(data.HelpCount);
    // A bubble left open for the previous member would otherwise now act on this one.
    KickButton->Hide();
}

void FriendEntry::ShowKick()
{
    if (shown.CanBeKicked) KickButton->Toggle();
}

void FriendEntry::Kick()
{
    // Asked again here, because the button acts on whatever the row holds at the time of the
    // click.
    if (shown.CanBeKicked) KickUserDialog::Ask(shown.UserId, shown.Nick);
}

}  // namespace game
