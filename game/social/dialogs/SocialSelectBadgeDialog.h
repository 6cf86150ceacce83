#pragma once
#include <string>

#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// The player chooses a badge for his team.
///
///     const std::string badge = co_await SocialSelectBadgeDialog::Choose();
class SocialSelectBadgeDialog : public SimpleDialog {
public:
    static const Template Prefab;
    /// The badge's name; empty when he has closed the dialog.
    static Question<std::string> Choose();

private:
    void Clicked(std::string badge);

    std::function<void(std::string)> onBadgeSelected;
};

}  // namespace game
