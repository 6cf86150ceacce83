/*
 * Shows the team's talk as a panel with a header, a list of rows and a field to write in.
 * FirstFrame connects it to the signals of TeamChat and fills the list; from then on single
 * changes add, update or remove one row, while Replaced or a changed chat setting builds all rows
 * anew. Update watches the keyboard, the lines typed and that setting, and calls LayOut when the
 * lower edge or the line count differs from the last layout. Text goes the other way through
 * SendMessage to SocialHelper, and comes back through GiveBack when it was lost.
 */
#include "game/social/chat/ChatTab.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Characters.h"
#include "engine/device/Device.h"
#include "engine/drawing/Mask.h"
#include "engine/files/Texts.h"
#include "engine/input/Input.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/pages/PageParts.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/chat/AskLifeButton.h"
#include "game/social/chat/rows/DynamicChatEntry.h"
#include "game/social/chat/rows/HelpEntry.h"
#include "game/social/chat/rows/RequestToJoinEntry.h"
#include "game/social/names/BadWordFilter.h"

namespace game {

namespace {

constexpr float PanelWidth = 9, HeaderHeight = 1.7f, PanelInset = 0.3f, PanelFoot = 0.42f;
constexpr float FieldWidth = 7.2f, LineHeight = 0.46f, FieldPadding = 0.5f;
constexpr int MostInputLines = 3;
/// Rows lie below, so that touches find what covers them.
constexpr int InFront = 1000;

/// Null: nothing to see.
const Template* RowFor(const ChatMessage& message)
{
    switch (message.Type) {
        using enum ChatMessageType;
        case UserMessage:
            // Only what people write depends on the setting; joins, departures and requests for
            // lives keep their rows while chat is off.
            if (!UserSettings::Instance().IsChatEnabled()) return nullptr;
            return message.FromId == UserIdHelper::Instance().UserId() ? &DynamicChatEntry::Own
                                                                       : &DynamicChatEntry::TeamMate;
        case LeftRoom:
        case JoinRoom:
        case AcceptedToTeam:
        case UserIsKicked:
            return &TeamActionEntry::Prefab;
        case HelpAsked:
        case HelpedToUser:
            return message.LifeRequest ? &HelpEntry::Prefab : nullptr;
        case Unknown:
        case Disconnected:
        case Connected:
        case NewManagerAssignedToTeam:
            return nullptr;
    }
    return nullptr;
}

}  // namespace

const Template ChatTab::Prefab("ChatTab", [](Object& view) {
    auto& tab = view.Add<ChatTab>();
    Screen back(view, Layer::UI, 10);
    tab.panel = back.At(0, 0).Picture("ui/panel", {PanelWidth, 1});
    tab.well = back.At(0, 0).Picture("ui/well", {PanelWidth - 2 * PanelInset, 1});
    tab.nothingYet = back.At(0, 0).Text("ChatIsEmpty", "small", {5, 1.2f}, 3);
    auto& list = back.At(0, 0).Group({}, "List").GetObject().Add<ChatScrollController>();
    MakeListWindow(list, {PanelWidth - 2 * PanelInset, 1}, Layer::UI);
    // The list's mask ends at order 999 and the header and field begin at 1000, so scrolling rows
    // are cut and what lies before them isn't.
    list.GetObject().Get<Mask>()->highestOrder = InFront - 1;
    tab.CurrentScrollController = list;
    Screen front(view, Layer::UI, InFront);
    tab.AddHeader(front);
    tab.AddInput(front);
});

void ChatTab::AddHeader(Screen& front)
{
    Screen screen = front.At(0, 0).Group({}, "Header");
    header = screen.GetObject();
    constexpr float Left = -2.95f, TextWidth = 4, Middle = -0.95f;
    teamBadge = screen.At(-3.6f, Middle).Picture("ui/icon_team", {1.05f, 1.05f});
    teamName = screen.At(Left + TextWidth / 2, Middle + 0.22f).Value("", "headline", {TextWidth, 0.5f});
    teamName->markup = false;
    onlineCount = screen.At(Left + TextWidth / 2, Middle - 0.28f).Value("", "small", {TextWidth, 0.4f});
    for (auto& text : {teamName, onlineCount})
        text->align = Align::Left;
    AskLifeButton::AddTo(screen.At(2.75f, Middle));
}

void ChatTab::AddInput(Screen& screen)
{
    Screen bottom = screen.At(0, 0).Group({}, "BottomContent");
    bottomContent = bottom.GetObject();
    Screen write = bottom.At(0, 0).Group({}, "Write");
    writing = write.GetObject();
    input = write.At(-0.5f, 0).Input("ChatHint", FieldWidth, ChatMessage::MostCharacters, 1.2f);
    input->GetObject().SetName("ChatInput");
    input->multiline = false;
    input->onSubmitted = [self = Ref(this)](const std::string&) { self->SendMessage(); };
    Object& field = *input->GetObject().Parent();
    inputField = *field.FindChild("field")->Get<SpriteRenderer>();
    // Of a long text one sees the end.
    auto& text = *input->GetObject().Get<TextRenderer>();
    text.autoSize = false;
    text.box.y = 0;
    text.masking = Renderer::Masking::Inside;
    auto& window = field.Add<Mask>();
    window.layer = Layer::UI;
    // The counterpart of the list's mask: it works from 1000 upwards and leaves the rows alone.
    window.lowestOrder = InFront;

    auto& send = write.At(3.67f, 0).PictureButton("ui/round_green", Call(*this, &ChatTab::SendMessage), {1, 1.07f});
    send.GetObject().SetName("SendMessage");
    write.On(send.GetObject()).At(0.03f, 0.06f).Picture("ui/icon_play", {0.62f, 0.62f});

    constexpr Vec2 Notice{PanelWidth - 2 * PanelInset, 1};
    auto& off = bottom.At(0, 0).Picture("ui/field", Notice);
    chatIsOff = off.GetObject();
    Screen notice = bottom.On(*chatIsOff);
    notice.Text("ChatDisabledInfoMessage", "small", {Notice.x - 0.6f, 0.8f}, 2);
    notice.Area(Notice, Call(*this, &ChatTab::ChatIsOff));
    // Hidden at first, in agreement with `showsChat`; RefreshChatMessages later shows either this
    // notice or the writing field, never both.
    chatIsOff->SetActive(false);
}

void ChatTab::FirstFrame()
{
    SocialHelper& social = SocialHelper::Instance();
    TeamChat& chat = social.Chat();
    chat.Replaced.Listen(*this, &ChatTab::RefreshChatMessages);
    chat.Added.Listen(*this, [this](const ChatMessage& message) { AddMessage(message, false); });
    chat.Changed.Listen(*this, [this](const ChatMessage& message) {
        // No row is found for a message that RowFor gave no look, and then nothing needs to
        // change.
        if (ChatEntry* row = RowOf(message.Id)) row->Prepare(message);
    });
    chat.Lost.Listen(*this, [this](const std::string& text) { GiveBack(text); });
    chat.Removed.Listen(*this, [this](const std::string& id) { Remove(RowOf(id)); });
    chat.JoinRequestAdded.Listen(*this, [this](const JoinRequest& request) { AddJoinRequest(request, false); });
    chat.JoinRequestRemoved.Listen(*this, [this](std::int64_t id) { Remove(RowOf(id)); });
    for (Signal<>* change : {&social.TeamChanged, &social.MembersChanged, &social.OnlineChanged})
        change->Listen(*this, &ChatTab::ShowTeam);
    MapManager::Instance().CurrentContainerManager->PageWillBeActive.Listen(*this, &ChatTab::OnPage);
    // TeamChat may have been filled before this tab existed, and its signals tell only what comes
    // later, so both are shown once by hand.
    ShowTeam();
    RefreshChatMessages();
}

void ChatTab::Activate()
{
    TabPage::Activate();
    CurrentScrollController->ScrollToBottom();
}

void ChatTab::Deactivate()
{
    input->Blur();
    TabPage::Deactivate();
}

void ChatTab::OnPage(MapPage page)
{
    // The signal names the page about to come. On the way to another one the field loses its focus
    // and the list returns to its end.
    if (page == MapPage::Social) return;
    input->Blur();
    CurrentScrollController->ScrollToBottom();
}

void ChatTab::ShowTeam()
{
    const SocialHelper& social = SocialHelper::Instance();
    const Team* team = social.JoinedTeam();
    if (!team) return;
    teamBadge->sprite = Badges::GetBadge(team->Badge);
    teamName->text = team->Name;
    onlineCount->text = Texts::Get("Online") + ": " + std::to_string(social.CurrentSession()->OnlineUsers.size()) +
                        "/" + std::to_string(team->Count);
}

// What is said.

void ChatTab::RefreshChatMessages()
{
    CurrentScrollController->RemoveAllItems();
    // Kept for Update, which compares it with the setting and comes back here when they differ.
    showsChat = UserSettings::Instance().IsChatEnabled();
    const TeamChat& chat = SocialHelper::Instance().Chat();
    for (const ChatMessage& message : chat.Messages())
        AddMessage(message, true);
    for (const JoinRequest& request : chat.JoinRequests())
        AddJoinRequest(request, true);
    // The initial rows have left the content's size alone; it is set here once for all of them,
    // also when there are none.
    CurrentScrollController->UpdateScroll(true);
    chatIsOff->SetActive(!showsChat);
    writing->SetActive(showsChat);
}

void ChatTab::AddMessage(const ChatMessage& message, bool initial)
{
    const Template* look = RowFor(message);
    if (!look) return;
    auto& row = *look->Instantiate().Get<ChatEntry>();
    // Comes before AddContent, which asks the row for its height, and that may depend on the text.
    row.Prepare(message);
    CurrentScrollController->AddContent(row, initial);
    // After an own message the list goes to the end even if the player was reading further up; for
    // others AddContent decides.
    if (!initial && message.FromId == UserIdHelper::Instance().UserId()) CurrentScrollController->GlideToEnd();
}

void ChatTab::AddJoinRequest(const JoinRequest& request, bool initial)
{
    auto& row = *RequestToJoinEntry::Prefab.Instantiate().Get<RequestToJoinEntry>();
    row.Show(request);
    CurrentScrollController->AddContent(row, initial);
}

void ChatTab::Remove(ChatEntry* row)
{
    if (row) CurrentScrollController->RemoveContent(*row);
}

ChatEntry* ChatTab::RowOf(const std::string& messageId) const
{
    for (auto& row : CurrentScrollController->GetEntries())
        if (row->CurrentChatMessage.Id == messageId) return row.Get();
    return nullptr;
}

ChatEntry* ChatTab::RowOf(std::int64_t requesterId) const
{
    // Messages and join requests share one list, so the cast picks the rows that have a requester.
    for (auto& row : CurrentScrollController->GetEntries())
        if (auto* request = dynamic_cast<RequestToJoinEntry*>(row.Get()); request && request->FromUserId == requesterId)
            return row.Get();
    return nullptr;
}

// What the player writes.

void ChatTab::ChatIsOff()
{
    SocialHelper::Say("ChatDisabledInfoMessage");
}

void ChatTab::SendMessage()
{
    SocialHelper& social = SocialHelper::Instance();
    // Leaves before the field is emptied, so the player keeps his text and can send it later.
    if (social.State() != SocialState::JoinedToTeam) return SocialHelper::Say("Error_TryAgain");
    const std::string message = std::exchange(input->text, {});
    const BadWordFilter& words = BadWordFilter::Instance();
    if (words.FreeChat || words.IsMessageValid(message, UserSettings::Instance().GetLanguage()))
        social.SendChatMessage(message);
    else
        SocialHelper::Say("BadWordWarning");
}

void ChatTab::GiveBack(const std::string& lost)
{
    const std::string written = input->text.empty() ? lost : lost + " " + input->text;
    // The lost text goes before what was typed since: "hi" and "all" give "hi all". If that is too
    // long, the newer end is cut off.
    input->text = FirstCharacters(written, ChatMessage::MostCharacters);
    SocialHelper::Say("Error_TryAgain");
}

void ChatTab::Update()
{
    constexpr float Speed = 0.25f, Near = 0.01f;
    if (UserSettings::Instance().IsChatEnabled() != showsChat) RefreshChatMessages();
    // Places are measured down from the panel's upper edge at 0, so this is negative: with room
    // for 12 it is 0.15 - 12 = -11.85.
    const float pageEnd = PanelInset / 2 - RoomBelowSubTabs();
    float end = pageEnd;
    // A finger that leaves the keyboard for a button finds it where it is.
    isWriting = input->HasFocus() || (isWriting && engine::Input::GetTouch());
    if (isWriting) {
        // From a part of the screen to a height in the world: with the bottom at -8, a height of
        // 16 and a part of 0.4 it is -8 + 6.4 = -1.6.
        const float keyboard = CameraHelper::BottomY() + CameraHelper::Height * engine::Device::KeyboardPart();
        end = std::max(end, GetObject().LocalPoint({0, keyboard}).y);
    }
    header->SetActive(end == pageEnd);  // what is said needs the room
    const int lines = showsChat ? input->GetObject().Get<TextRenderer>()->LineCount() : 1;
    // One line gives 0.96, three give 1.88, and so does everything longer.
    const float height = FieldPadding + LineHeight * float(std::clamp(lines, 1, MostInputLines));
    nothingYet->SetEnabled(CurrentScrollController->GetEntries().empty());
    // `lines` is compared uncut, because from three to four the height stays but LayOut has to
    // align the text anew.
    if (end == lowerEdge && lines == inputLines) return;
    inputLines = lines;
    inputHeight = height;
    // Each call covers a quarter of what is left, 4 becoming 3. Within 0.01 it takes `end`
    // exactly, or the comparison above would go on failing; the first layout jumps, as 0 means
    // none yet.
    LayOut(lowerEdge == 0 || std::abs(end - lowerEdge) < Near ? end : std::lerp(lowerEdge, end, Speed));
}

void ChatTab::LayOut(float end)
{
    lowerEdge = end;
    // Asked before the window gets its new height, which could change the answer.
    const bool readsTheEnd = CurrentScrollController->IsAtEnd();
    panel->size.y = -end;
    panel->GetObject().SetLocalPosition({0, end / 2});

    const float fieldMiddle = end + PanelFoot + inputHeight / 2;
    bottomContent->SetLocalPosition({0, fieldMiddle});
    inputField->size.y = inputHeight;
    const Vec2 inside{FieldWidth - 0.5f, inputHeight - 0.3f};
    Object& field = *input->GetObject().Parent();
    field.Get<Mask>()->area = Rect::Around({}, inside);
    auto& text = *input->GetObject().Get<TextRenderer>();
    const bool isTooLong = text.LineCount() > MostInputLines;
    text.alignVertical = isTooLong ? AlignVertical::Bottom : AlignVertical::Middle;
    // With more than three lines the text stands on the field's lower edge: at a height of 1.88
    // the inside is 1.58 and the place -0.79, and the mask hides the earlier lines.
    const float textPlace = isTooLong ? -inside.y / 2 : 0;
    input->GetObject().SetLocalPosition({0, textPlace});
    auto& touched = *input->GetObject().Get<Collider>();
    touched.size.y = inputHeight;
    // Undoes the text's shift, so that the whole field can still be touched.
    touched.offset.y = -textPlace;

    // For `end` at -11.85 and one line, the field's middle is -10.95 and `low` -10.32; below the
    // header at -1.7 that leaves a well of 8.62.
    const float low = fieldMiddle + inputHeight / 2 + 0.15f;
    const float high = header->IsActiveSelf() ? -HeaderHeight : -PanelInset, middle = (low + high) / 2;
    well->size.y = high - low;
    well->GetObject().SetLocalPosition({0, middle});
    nothingYet->GetObject().SetLocalPosition({0, middle});
    CurrentScrollController->GetObject().SetLocalPosition({0, middle});
    ResizeListWindow(*CurrentScrollController, {PanelWidth - 2 * PanelInset, high - low - 0.12f});
    CurrentScrollController->UpdateScroll(readsTheEnd);
}

}  // namespace game
