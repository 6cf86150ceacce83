/*
 * Turns a team into a TeamProfile and shows the profile on a card. The profile can be made from
 * the locally held Team or from a server reply about some team; both ways end in the same fields,
 * with the members sorted by rank, so whoever displays it needn't know the source. TeamCard::AddTo
 * builds the card with empty values, and Show fills them in once a profile is there. Team help
 * counts from a past week are turned into 0 on the way.
 */
#include "game/social/members/TeamCard.h"

#include <algorithm>
#include <functional>

#include "engine/files/Texts.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/social/badges/Badges.h"

namespace game {

namespace {

constexpr float Width = 6.9f;

/// Help of earlier weeks doesn't count any more.
std::int64_t HelpsOf(std::int64_t week, std::int64_t count)
{
    // A count of 5 from week 10 gives 0 once the server is in week 11, but stays 5 during week 10.
    return week < MorvexDateTime::GetServerWeek() ? 0 : count;
}

/// A picture, what it is about, and how much of it there is.
TextRenderer& AddFigure(Screen& row, float width, const char* picture, const char* term)
{
    constexpr float Height = 0.95f, PictureWidth = 0.7f, Gap = 0.1f;
    const Vec2 words{width - PictureWidth - Gap, 0.4f};
    // Shifts the words right by half of what the picture and gap take up. In a figure 2.17 wide,
    // the picture runs from -1.03 to -0.33 and the words from -0.28 to the right edge at 1.08.
    const float middle = (PictureWidth + Gap) / 2;
    Screen figure = row.Group({width, Height}, term);
    figure.At(-width / 2 + PictureWidth / 2 + Gap / 2, 0).Picture(picture, {PictureWidth, PictureWidth});
    auto& name = figure.At(middle, 0.25f).Text(term, "small", words);
    auto& value = figure.At(middle, -0.17f).Value("", "headline", {words.x, 0.52f});
    name.align = value.align = Align::Left;
    // The term never changes, so the caller only needs the text for the amount.
    return value;
}

}  // namespace

TeamProfile::TeamProfile(const Team& team)
    : Name(team.Name),
      Description(team.Desc),
      Badge(team.Badge),
      MemberCount(team.Count),
      Score(team.Score()),
      WeeklyHelps(HelpsOf(team.HelpWeek, team.HelpsCount)),
      RequiredLevel(team.Level),
      IsClosed(team.Closed)
{
    const std::int64_t self = UserIdHelper::Instance().UserId();
    // The order matters: MemberList numbers the rows by their position in this vector.
    for (const SocialUser& member : team.RankedMembers()) {
        // The player's nick comes from UserIdHelper, not from the team's record. Members can be
        // kicked only if the player is the manager, and the manager's own row is left out.
        const bool isOwn = member.Id == self, isLeader = member.Id == team.Manager;
        Members.push_back({.Nick = isOwn ? UserIdHelper::Instance().NickName() : member.Nick,
                           .UserId = member.Id,
                           .HelpCount = isOwn ? HelpsOf(member.HelpWeek, member.HelpCount) : member.HelpCount,
                           .MaxLevelReached = member.MaxLevelReached,
                           .CLScore = member.CLScore,
                           .IsManagerOfTeam = isLeader,
                           .IsCurrentUser = isOwn,
                           .CanBeKicked = !isLeader && team.Manager == self});
    }
}

TeamProfile::TeamProfile(const wire::GetTeamInfoResponseMessage& reply)
{
    const wire::TeamInfo& team = reply.teaminfo();
    Name = team.name();
    Description = team.description();
    Badge = team.badge();
    MemberCount = team.count();
    WeeklyHelps = HelpsOf(team.helpweek(), team.helpcount());
    RequiredLevel = team.level();
    IsClosed = team.isclosed();
    // Copied because the reply is const and its members have to be sorted.
    std::vector<wire::TeamMemberInfo> members(reply.teammembers().begin(), reply.teammembers().end());
    // `greater` puts the highest rank first. The rank is computed from the message's fields for
    // the comparison and isn't stored.
    std::ranges::sort(members, std::greater(), [](const wire::TeamMemberInfo& member) {
        return MemberRank(member.maxlevelreached(), member.clscore(), member.helpweek(), member.helpcount(),
                          member.id());
    });
    for (const wire::TeamMemberInfo& member : members) {
        // The score is added up from the members: one at level 40 with a league score of 5 adds
        // 45.
        Score += member.maxlevelreached() + member.clscore();
        // CanBeKicked is left at its default, false, so rows made from a reply offer no kick
        // button.
        Members.push_back({.Nick = member.nick(),
                           .UserId = member.id(),
                           .HelpCount = member.helpcount(),
                           .MaxLevelReached = member.maxlevelreached(),
                           .CLScore = member.clscore(),
                           .IsManagerOfTeam = member.id() == team.manager(),
                           .IsCurrentUser = member.id() == UserIdHelper::Instance().UserId()});
    }
}

TeamCard& TeamCard::AddTo(Screen& page)
{
    constexpr float Gap = 0.1f;
    Screen place = page.Group({Width, 4.3f}, "TeamCard");
    auto& card = place.GetObject().Add<TeamCard>();
    card.BadgeSpriteRenderer = place.At(-2.5f, 1.25f).Picture("ui/icon_team", {1.75f, 1.8f});
    card.TeamNameText = place.At(0.95f, 1.85f).Value("", "speech", {4.9f, 0.7f});
    card.TeamDescriptionText = place.At(0.95f, 0.88f).Value("", "body", {4.9f, 1.15f}, 3);
    card.TeamDescriptionText->alignVertical = AlignVertical::Top;
    // Name and description are shown exactly as written, even if they contain something that looks
    // like markup.
    for (auto& text : {card.TeamNameText, card.TeamDescriptionText}) {
        text->align = Align::Left;
        text->markup = false;
    }
    place.At(0, -1.05f).Picture("ui/well", {Width, 2.25f});
    Screen upper = place.At(0, -0.58f).Row(Gap), lower = place.At(0, -1.53f).Row(Gap);
    // Three figures of about 2.17 and the two gaps between them make 6.7, which leaves 0.1 free at
    // either side of the 6.9 wide card.
    constexpr float Third = (Width - 4 * Gap) / 3;
    card.MemberCountText = AddFigure(upper, Third, "ui/icon_team", "TeamMembers");
    card.TeamScoreText = AddFigure(upper, Third, "ui/icon_star", "TeamScore");
    card.WeeklyHelpsText = AddFigure(upper, Third, "ui/icon_heart", "TeamHelps");
    card.RequiredLevelText = AddFigure(lower, Third, "ui/icon_map", "TeamLevel");
    // As wide as two figures and the gap between them, so that the lower row lines up with the
    // upper one.
    card.TeamTypeText = AddFigure(lower, 2 * Third + Gap, "ui/icon_lock", "TeamEntry");
    // AddFigure returns only the text, so its picture is reached through their common parent. This
    // needs the picture to stay the first sprite in the figure.
    card.TeamTypeIcon = card.TeamTypeText->GetObject().Parent()->GetAll<SpriteRenderer>().front();
    card.BadgeSpriteRenderer->sprite = card.TeamTypeIcon->sprite = nullptr;  // until the team is known
    return card;
}

// Sets every value on the card, so it can be called again for another team without leaving
// anything of the last one.
void TeamCard::Show(const TeamProfile& team)
{
    BadgeSpriteRenderer->sprite = Badges::GetBadge(team.Badge);
    TeamNameText->text = team.Name;
    TeamDescriptionText->text = team.Description;
    MemberCountText->text = std::to_string(team.MemberCount) + "/" + std::to_string(Team::Capacity);
    TeamScoreText->text = std::to_string(team.Score);
    WeeklyHelpsText->text = std::to_string(team.WeeklyHelps);
    RequiredLevelText->text = std::to_string(team.RequiredLevel);
    // The icon and the word both follow IsClosed: a lock for a closed team, a check mark for an
    // open one.
    TeamTypeIcon->sprite = Sprites::Get(team.IsClosed ? "ui/icon_lock" : "ui/check");
    TeamTypeText->text = Texts::Get(team.IsClosed ? "Closed" : "OpenNoun");
}

}  // namespace game
