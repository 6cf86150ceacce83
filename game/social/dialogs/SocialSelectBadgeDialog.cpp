/*
 * Lays the badges out as a grid of picture buttons and gives the name of the clicked one to
 * whoever awaits Choose. The dialog holds the answering function of that question, and a click
 * calls it and then closes.
 */
#include "game/social/dialogs/SocialSelectBadgeDialog.h"

#include <algorithm>

#include "game/shell/dialogs/DialogManager.h"
#include "game/social/badges/Badges.h"

namespace game {

namespace {

constexpr std::size_t BadgesInRow = 4, RowsInSight = 5;
constexpr float Cell = 1.55f;

}  // namespace

const Template SocialSelectBadgeDialog::Prefab = DialogTemplate<SocialSelectBadgeDialog>(
    "SocialSelectBadgeDialog", [](SocialSelectBadgeDialog& dialog, DialogPage& page) {
        page.Title("ChooseBadge");
        page.CloseButton();
        const std::vector<std::string>& badges = Badges::All();
        // Rounded up, so that a partly filled last row counts: 9 badges give (9 + 3) / 4 = 3 rows.
        // The list grows with them only up to RowsInSight.
        const std::size_t rows = (badges.size() + BadgesInRow - 1) / BadgesInRow;
        Screen list = page.List({Cell * BadgesInRow, Cell * float(std::min(rows, RowsInSight))}, 0);
        for (std::size_t i = 0; i < badges.size(); i += BadgesInRow) {
            Screen row = list.Group({Cell * BadgesInRow, Cell}, "SelectBadgeRow");
            // Columns lie 1.5 and 0.5 cells to either side of the middle. A short last row fills
            // from the left.
            for (std::size_t j = i; j < std::min(i + BadgesInRow, badges.size()); ++j)
                row.At(Cell * (float(j - i) - (BadgesInRow - 1) / 2.f), 0)
                    .PictureButton("badges/" + badges[j],
                                   Call(dialog, &SocialSelectBadgeDialog::Clicked, std::string(badges[j])),
                                   {Cell - 0.15f, Cell - 0.1f});
        }
    });

Question<std::string> SocialSelectBadgeDialog::Choose()
{
    Question<std::string> question;
    DialogManager::Instance().ShowDialog<SocialSelectBadgeDialog>(Prefab)->onBadgeSelected = question.Answerer();
    return question;
}

void SocialSelectBadgeDialog::Clicked(std::string badge)
{
    // Answered before closing, because a dialog closed without a choice stands for an empty name.
    onBadgeSelected(std::move(badge));
    Close();
}

}  // namespace game
