/*
 * Walks through the dialogs for support and for linking a device on the loaded map. A test opens
 * one by Show, types into its fields or calls its handlers, and waits until Open names the dialog
 * that should follow. Answers and refusals are set before the step that sends the request. The
 * check of addresses is tested apart, without a scene.
 */
#include "engine/scene/SceneManager.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/devicelink/LinkDeviceDialogs.h"
#include "game/devicelink/RegisterDeviceLink.h"
#include "game/map/MapScene.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/support/RegisterSupport.h"
#include "game/support/SupportDialog.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct AccountDialogsTest : tests::PlayedServer {
    DialogManager& dialogs = DialogManager::Instance();

    AccountDialogsTest()
    {
        Device::SetScreenSize({720, 1280});
        Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith([] {
            RegisterMap();
            RegisterSupport();
            RegisterDeviceLink();
        });
        LoadingScreenDisplayer::Make();
        SceneManager::Load("NewMapScene");
        Seconds(3);
    }
    template <class T>
    T& Show(const Template* dialog)
    {
        T* shown = dialogs.ShowDialog<T>(*dialog);
        Seconds(1);
        return *shown;
    }
    // With no dialog open the name is empty, so RunUntil can poll this while one dialog closes and
    // the next has not come.
    std::string Open() const
    {
        Dialog* open = dialogs.GetActiveDialog();
        return open ? open->GetObject().Name() : "";
    }
};

TEST(Support, KnowsAnAddressWhenItSeesOne)
{
    const std::pair<const char*, bool> addresses[] = {{"me@home.org", true},     {"write to me@home.org soon", true},
                                                      {"a.b+c@x-y.co.uk", true}, {"me@home", false},
                                                      {"me@Home.org", false},    {"@home.org", false},
                                                      {"me@-home.org", false},   {"me@home-.org", false},
                                                      {"me@home.", false},       {"", false},
                                                      {"me@@home.org", false},   {"a@b@c.de", true},
                                                      {"Me@home.org", true}};  // "e@home.org" is one
    for (auto& [text, valid] : addresses)
        EXPECT_EQ(SupportDialog::IsValidEmailAddress(text), valid) << text;
    // Both sides are long and nothing fits, so a search that starts anew at each letter, or goes
    // one call deeper for each, would show here by its time or its stack.
    EXPECT_FALSE(SupportDialog::IsValidEmailAddress(std::string(1000000, 'a') + "@" + std::string(1000000, '-')));
}

TEST_F(AccountDialogsTest, ALetterGoesOutWithoutALogTooAndCanBeSentAgain)
{
    refusals[SEND_TICKET_MSG] = wire::RESULT_FAIL_GENERIC;
    auto& form = Show<SupportDialog>(DialogLibrary::SupportTicketDialog);
    EXPECT_FALSE(form.SendButton->CanBeClicked);
    form.EmailInput->text = "me@home.org";
    // Blanks and line breaks alone do not count as a message.
    form.MessageInput->text = " \n ";
    Frames(2);
    EXPECT_FALSE(form.SendButton->CanBeClicked);
    form.MessageInput->text = "Help!";
    Frames(2);
    EXPECT_TRUE(form.SendButton->CanBeClicked);
    form.SendSupportTicket();
    // Sent twice before any answer: closing one failure dialog must lead straight back to the
    // form, so there may not be a second.
    form.SendSupportTicket();
    ASSERT_TRUE(RunUntil([&] { return Open() == "SupportFailedDialog"; }, 30));
    dialogs.CloseCurrentDialog();
    Seconds(1);
    ASSERT_EQ(Open(), "SupportDialog");

    refusals.clear();
    // Emptied so that the letter read below is from the second try. The fields are not filled
    // again, as the form has kept them.
    requests.clear();
    form.SendSupportTicket();
    ASSERT_TRUE(RunUntil([&] { return Open() == "SupportSuccessDialog"; }, 30));
    EXPECT_EQ(BodyOf<wire::SendTicketMessage>(SEND_TICKET_MSG).email(), "me@home.org");
}

TEST_F(AccountDialogsTest, ATicketLeadsFromTheOldDeviceToTheNewOne)
{
    wire::LinkDeviceGenerateTicketResponseMessage made;
    made.set_linkticket("abc123");
    Answer(LINK_DEVICE_GENERATE_TICKET_MSG, made);
    Show<LinkDeviceDialog>(DialogLibrary::LinkDeviceDialog).OldDevice();
    ASSERT_TRUE(RunUntil([&] { return Open() == "LinkDeviceShowPinDialog"; }, 30));
    auto& ticket = *dynamic_cast<LinkDeviceShowPinDialog*>(dialogs.GetActiveDialog());
    // Half a second into the ten minutes of a ticket the clock shows 09:59; after 600 s more the
    // time is up and the text is gone.
    Seconds(0.5);
    EXPECT_EQ(ticket.TicketText->text, "abc123");
    EXPECT_EQ(ticket.TimeLeftText->text, "09:59");
    Clock::ShiftUtc(600);
    Frames(2);
    EXPECT_EQ(ticket.TimeLeftText->text, "");
    dialogs.CloseCurrentDialog();
    Seconds(1);

    refusals[LINK_DEVICE_LOGIN_MSG] = wire::RESULT_FAIL_GENERIC;
    auto& entry = Show<LinkDeviceEnterPinDialog>(&LinkDeviceEnterPinDialog::Prefab);
    EXPECT_TRUE(entry.PinField->HasFocus());
    // Enter on an empty field comes first; the ticket that arrives must be the word typed after
    // it, without its line break.
    entry.PinField->Type("\n");
    entry.PinField->Type("wrong\n");
    ASSERT_TRUE(RunUntil([&] { return Open() == "LinkDeviceResultDialog"; }, 30));
    EXPECT_EQ(BodyOf<wire::LinkDeviceLoginMessage>(LINK_DEVICE_LOGIN_MSG).linkticket(), "wrong");
}

}  // namespace
