/*
 * Shows a request for lives, with a bar of hearts for the help it has got so far. The template
 * builds two forms of the help button in the same place, and Prepare picks between them by who
 * asked, whether the player has helped and whether the request is complete. A click goes through
 * HelpClicked to Help, which swaps the button at once, waits for SocialHelper and looks at the
 * request again if the help failed.
 */
#include "game/social/chat/rows/HelpEntry.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"

namespace game {

namespace {

constexpr float Left = -2.7f;  // of the words

}  // namespace

const Template HelpEntry::Prefab("HelpEntry", [](Object& row) {
    auto& entry = row.Add<HelpEntry>();
    Screen face = Face(row);
    entry.card = face.At(0, -0.97f).Picture("ui/row", {Width, 1.9f});
    entry.avatar = Avatar::AddTo(face.At(-Width / 2 + 0.72f, -0.9f), 0.95f);
    // Boxes are placed by their middle: with a width of 3.8, Left + 1.9 puts the left edge at
    // Left.
    entry.sender = face.At(Left + 1.9f, -0.42f).Value("", "sender", {3.8f, 0.42f});
    entry.text = face.At(Left + 1.9f, -0.83f).Value("", "small", {3.8f, 0.4f});
    entry.sender->markup = false;
    for (auto& each : {entry.sender, entry.text})
        each->align = Align::Left;

    Screen bar = face.At(Left + 1.9f, -1.35f).Group({3.8f, 0.5f}, "LifeBar");
    entry.lifeBar = bar.GetObject();
    bar.At(0, 0).Picture("ui/life_bar", {3.8f, 0.56f});
    for (int i = 0; i < LifeRequest::MostHelps; ++i)
        entry.barSegments[std::size_t(i)] =
            bar.At(-1.52f + 0.54f * float(i), 0.02f).Picture("ui/icon_heart", {0.5f, 0.5f});
    entry.helpCountsText = bar.At(1.42f, 0).Value("", "panel", {0.6f, 0.36f});

    Screen button = face.At(Width / 2 - 1.2f, -0.9f).Group({}, "Button");
    entry.helpButtonActive = button.At(0, 0).Button("Help", "help", Call(entry, &HelpEntry::HelpClicked)).GetObject();
    auto& off = button.At(0, 0).Button("Helped", "helped", Call(entry, &HelpEntry::DisabledHelpClick));
    entry.helpButtonDisabled = off.GetObject();
    KeepInWindow(row);
});

void HelpEntry::Prepare(const ChatMessage& message)
{
    ChatEntry::Prepare(message);
    // Not checked here: a message given to this row must carry a LifeRequest.
    const LifeRequest& request = *message.LifeRequest;
    const std::int64_t player = UserIdHelper::Instance().UserId();
    std::string nick = request.Nick;
    const Team* team = SocialHelper::Instance().JoinedTeam();
    // A request without a nick borrows the one in the team's list. The null test comes first, and
    // contains comes before at, which would throw for somebody no longer in the team.
    if (auto* member = team && nick.empty() && team->Members.contains(request.FromId)
                           ? &team->Members.at(request.FromId)
                           : nullptr)
        nick = member->Nick;
    if (!nick.empty()) sender->text = nick;
    avatar->Show(request.FromId, sender->text);

    const int helps = request.HelpsCount();
    helpCountsText->text = std::to_string(helps) + "/" + std::to_string(LifeRequest::MostHelps);
    // With 2 helps, hearts 0 and 1 are on and the others off. All are set either way, so nothing
    // stays from a request shown earlier.
    for (int i = 0; i < LifeRequest::MostHelps; ++i)
        barSegments[std::size_t(i)]->GetObject().SetActive(i < helps);

    const bool isOwn = request.FromId == player;
    text->text = Texts::Get(isOwn ? "YouAskedForLives" : "AsksForLives");
    card->sprite = Sprites::Get(isOwn ? "ui/row_own" : "ui/row");
    // The player's own request has neither form of the button; for somebody else's, ShowButton
    // turns on exactly one.
    if (isOwn) {
        helpButtonActive->SetActive(false);
        helpButtonDisabled->SetActive(false);
    } else {
        ShowButton(!request.IsHelpedBy(player) && !request.IsCompleted());
    }
}

void HelpEntry::ShowButton(bool canHelp)
{
    helpButtonActive->SetActive(canHelp);
    helpButtonDisabled->SetActive(!canHelp);
}

void HelpEntry::HelpClicked()
{
    const std::int64_t user = CurrentChatMessage.LifeRequest->FromId;
    // Keeps the button's parent and not the button, which Help switches off right after.
    if (auto* map = MapUIAnimationController::InstanceOrNull())
        map->PositionDictionary["LifeReq" + std::to_string(user)] = {helpButtonActive->Parent(), {}};
    StartRoutine(Help(user));
}

Routine HelpEntry::Help(std::int64_t userId)
{
    // Comes before the wait, so that a second tap can't send the same help again.
    ShowButton(false);
    // CurrentChatMessage is read after the wait, so the button follows what the row holds by then.
    if (!co_await SocialHelper::Instance().HelpUser(userId)) ShowButton(TeamChat::CanBeHelped(CurrentChatMessage));
}

void HelpEntry::DisabledHelpClick()
{
    SocialHelper::Say("Error_AlreadyHelped");
}

}  // namespace game
