/*
 * Builds one row of a team list and fills it with a team's badge, name and member count. The
 * template lays out the parts and hands them to the entry; SetContent then copies a record into
 * them, as often as the row gets a new one. A tap on the row and a tap on its button both end in
 * OnSelect, which opens the team's dialog rather than joining at once.
 */
#include "game/social/finding/TeamEntry.h"

#include "engine/files/Texts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/shell/lists/ListWindow.h"
#include "game/shell/screens/Screen.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/TeamInfoJoinDialog.h"

namespace game {

const Template TeamEntry::Prefab("TeamEntry", [](Object& object) {
    constexpr Vec2 Row{Size.x - 0.1f, Size.y - 0.12f};
    constexpr float Middle = 0.05f;
    auto& entry = object.Add<TeamEntry>();
    Screen row(object, Layer::UI, 100);
    auto& plate = row.At(0, 0).Picture("ui/row", Row);
    row.On(plate.GetObject()).At(0, 0).Area(Row, Call(entry, &TeamEntry::OnSelect));
    entry.BadgeRenderer = row.At(-3.5f, Middle).Picture("ui/icon_team", {1.45f, 1.5f});
    entry.TeamName = row.At(-0.55f, 0.4f).Value("", "speech", {4.1f, 0.7f});
    row.At(-2.3f, -0.34f).Picture("ui/icon_team", {0.6f, 0.6f});
    entry.MemberCount = row.At(-0.1f, -0.34f).Value("", "body", {3.6f, 0.55f});
    for (auto& text : {entry.TeamName, entry.MemberCount}) {
        text->align = Align::Left;
        text->markup = false;
    }
    auto& button = row.At(2.85f, Middle).Button("Join", "green", Call(entry, &TeamEntry::OnSelect));
    entry.Button = button;
    // The caption is taken to be the last child of the button's object, so a part added behind it
    // would be the wrong one here.
    entry.ButtonText = button.GetObject().Children().back()->Get<TextRenderer>();
    KeepInWindow(object);
});

void TeamEntry::SetContent(const TeamEntryData& data)
{
    // Kept before the button is styled: UpdateButtonStyle and OnSelect read the team from here,
    // not from the argument.
    shown = data;
    const SuggestedTeam& team = shown.CurrentSuggestedTeam;
    TeamName->text = team.Name;
    MemberCount->text = std::to_string(team.Count) + "/" + std::to_string(Team::Capacity);
    BadgeRenderer->sprite = Badges::GetBadge(team.Badge);
    UpdateButtonStyle();
}

void TeamEntry::UpdateButtonStyle()
{
    const std::string key = JoinTeamAction::GenerateIsPendingKey(shown.CurrentSuggestedTeam.Id);
    // A request to this team is on record as a completed key that holds the team's id, so the
    // state outlives the row.
    const bool isPending = OnceDataHelper::Instance().IsCompleted(key);
    ButtonText->text = Texts::Get(isPending ? "Pending" : "Join");
    if (isPending)
        Button->DisableButton();
    else
        Button->EnableButton();
}

void TeamEntry::OnSelect()
{
    if (!NetworkHelper::IsThereConnection()) return SocialHelper::Say("Error_Connection");
    TeamInfoJoinDialog::ShowTeamInfoFromParent(shown.CurrentSuggestedTeam.Id,
                                               {.From = shown.Referral, .Row = shown.CurrentSuggestedTeam});
}

}  // namespace game
