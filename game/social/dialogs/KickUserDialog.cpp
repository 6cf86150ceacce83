/*
 * Asks a leader whether to remove a member, and passes the kick on to SocialHelper. Ask notes the
 * member's id and puts his nickname into the question.
 */
#include "game/social/dialogs/KickUserDialog.h"

#include "engine/files/Texts.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

const Template KickUserDialog::Prefab =
    DialogTemplate<KickUserDialog>("KickUserDialog", [](KickUserDialog& dialog, DialogPage& page) {
        page.Title("KickMember", "red");
        page.CloseButton();
        page.Picture("dialogs/pemko_sad", {2.4f, 2.64f});
        dialog.KickMessage = page.Value("", "headline", {}, 2);
        // The question contains a nickname, whose signs must not be read as markup.
        dialog.KickMessage->markup = false;
        if (TeamMembership::IsTournamentRunning()) AddWarning(page, "TournamentKickWarning");
        AddButtons(dialog, page, "Kick");
    });

void KickUserDialog::Ask(std::int64_t userId, const std::string& nick)
{
    auto* dialog = DialogManager::Instance().ShowDialog<KickUserDialog>(Prefab);
    dialog->userId = userId;
    dialog->KickMessage->text = Texts::Get("KickMemberQuestion", {nick});
}

Question<bool> KickUserDialog::Execute()
{
    return SocialHelper::Instance().KickUser(userId);
}

/// Without a connection nobody knows.
bool KickUserDialog::IsPointless() const
{
    const SocialHelper& social = SocialHelper::Instance();
    const Team* team = social.JoinedTeam();
    // With a team at hand, the kick is pointless once the player no longer leads it or the member
    // is gone: user 12 missing from Members is enough. Without a team only the base class decides.
    return TeamQuestionDialog::IsPointless() || (team && (!social.IsLeader() || !team->Members.contains(userId)));
}

}  // namespace game
