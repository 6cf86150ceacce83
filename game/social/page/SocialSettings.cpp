/*
 * Adds two rows to the settings dialog by registering a function for each, which receives the
 * dialog's page to fill. The chat row keeps a switch in step with the stored user setting, and the
 * name row has a button that opens the name dialog.
 */
#include "game/social/page/SocialSettings.h"

#include "game/core/identity/UserSettings.h"
#include "game/map/dialogs/SettingsDialog.h"
#include "game/social/SocialHelper.h"
#include "game/social/names/ChangeNameDialog.h"

namespace game {

namespace {

/// Whether the player wants to see what others write.
struct ChatSwitch : Component {
    SettingsDialog::Switch Shown;

    void SwitchChatEnabled()
    {
        UserSettings& settings = UserSettings::Instance();
        settings.SetChatEnabled(!settings.IsChatEnabled());
        // Read back from the settings after the change, so the switch shows what is stored.
        Shown.Show(settings.IsChatEnabled());
        // Without a SocialHelper there is no chat to tell, and the stored setting alone holds the
        // choice.
        if (auto* social = SocialHelper::InstanceOrNull()) social->Chat().Replaced();
    }
    void Created() override { Shown.Show(UserSettings::Instance().IsChatEnabled()); }
};

void AddChatSwitch(SettingsDialog& dialog, DialogPage& page)
{
    auto& chat = dialog.GetObject().Add<ChatSwitch>();
    chat.Shown =
        SettingsDialog::Switch::Add(page, "ui/icon_chat", "TeamChat", Call(chat, &ChatSwitch::SwitchChatEnabled));
}

/// Tells why when the name can't be changed.
void AddNameButton(SettingsDialog&, DialogPage& page)
{
    auto& button = page.Button("ChangeName", "wideBlue", ChangeNameDialog::Ask);
    if (ChangeNameDialog::CanUserChangeName()) return;
    button.DisableButton();
    // Set after disabling: the button looks disabled, yet a press still reaches Ask.
    button.CanBeClicked = true;
}

}  // namespace

void RegisterSocialSettings()
{
    SettingsDialog::AddPart(AddChatSwitch);
    SettingsDialog::AddPart(AddNameButton);
}

}  // namespace game
