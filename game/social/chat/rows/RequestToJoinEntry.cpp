/*
 * Shows a player who asks to join, with one button to accept and one to reject. Show fills the row
 * from a JoinRequest and keeps the player's id. Both buttons end in Decide, which sends that id
 * with the answer, so Show has to come before a click.
 */
#include "game/social/chat/rows/RequestToJoinEntry.h"

#include "game/core/logging/LogManager.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"

namespace game {

const Template RequestToJoinEntry::Prefab("RequestToJoinEntry", [](Object& row) {
    constexpr float Left = -2.7f;
    auto& entry = row.Add<RequestToJoinEntry>();
    Screen face = Face(row);
    face.At(0, -0.76f).Picture("ui/row_blue", {Width, 1.5f});
    entry.avatar = Avatar::AddTo(face.At(-Width / 2 + 0.72f, -0.7f), 0.95f);
    entry.sender = face.At(Left + 1.9f, -0.5f).Value("", "sender", {3.8f, 0.42f});
    entry.sender->markup = false;
    auto& text = face.At(Left + 1.9f, -0.93f).Text("WantsToJoin", "small", {3.8f, 0.4f});
    for (TextRenderer* each : {entry.sender.Get(), &text})
        each->align = Align::Left;
    // The two buttons differ in place, name, pictures and handler alone. The sign is a child of
    // the button, so it moves and hides with it.
    auto button = [&](float x, const char* name, const char* back, const char* sign,
                      void (RequestToJoinEntry::*act)()) {
        auto& made = face.At(x, -0.7f).PictureButton(back, Call(entry, act), {0.95f, 1.01f});
        made.GetObject().SetName(name);
        face.On(made.GetObject()).At(0, 0.05f).Picture(sign, {0.6f, 0.6f});
        return Ref(made);
    };
    entry.yesButton = button(2.35f, "Accept", "ui/round_green", "ui/icon_check", &RequestToJoinEntry::Accepted);
    entry.noButton = button(3.45f, "Reject", "ui/round_red", "ui/icon_close", &RequestToJoinEntry::Rejected);
    KeepInWindow(row);
});

void RequestToJoinEntry::Show(const JoinRequest& request)
{
    FromUserId = request.Id;
    sender->text = request.Nick;
    avatar->Show(request.Id, request.Nick);
}

Routine RequestToJoinEntry::Decide(bool isWelcome)
{
    LogManager::Debug(LogTags::RequestToJoinEntry,
                      isWelcome ? "Request accepted for: {0}" : "Request rejected for: {0}", FromUserId);
    // Both go off before the wait, so that a request can't get a second or an opposite answer
    // meanwhile. They stay off after a success; after a failure the leader can choose again.
    yesButton->DisableButton();
    noButton->DisableButton();
    if (co_await SocialHelper::Instance().AnswerJoinRequest(FromUserId, isWelcome)) co_return;
    yesButton->EnableButton();
    noButton->EnableButton();
}

}  // namespace game
