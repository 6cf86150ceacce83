/*
 * Builds two parts of the chat, an avatar's disc with its initial and a note on what happened in
 * the team, which get their contents later through Show and Prepare.
 */
#include "game/social/chat/rows/ChatEntry.h"

#include <algorithm>

#include "engine/core/Characters.h"
#include "game/shell/lists/ListWindow.h"

namespace game {

Avatar& Avatar::AddTo(Screen& screen, float size)
{
    Screen place = screen.Group({size, size}, "Avatar");
    auto& avatar = place.GetObject().Add<Avatar>();
    avatar.disc = place.At(0, 0).Picture("ui/avatar", {size, size});
    avatar.initial = place.At(0, 0.02f).Value("", "initial", {size * 0.7f, size * 0.7f});
    avatar.initial->markup = false;
    return avatar;
}

void Avatar::Show(std::int64_t userId, const std::string& nick)
{
    constexpr unsigned Colors[] = {0x2F9BFF, 0xFF8A1F, 0xA04DFF, 0x2FBF4A, 0xFF4B7B, 0x18B8B0, 0xE8A800, 0x5B6BE8};
    // The cast keeps the index in range for a negative id too; id 10 takes the third of the eight
    // colours.
    disc->color = Color::Rgb(Colors[std::uint64_t(userId) % std::size(Colors)]);
    initial->text = FirstCharacters(nick, 1);
    // Only a to z are raised; an empty nick is left alone.
    if (initial->text[0] >= 'a' && initial->text[0] <= 'z') initial->text[0] -= 'a' - 'A';
}

const Template TeamActionEntry::Prefab("TeamActionEntry", [](Object& row) {
    auto& entry = row.Add<TeamActionEntry>();
    Screen face = ChatEntry::Face(row);
    entry.bar = face.At(0, -0.32f).Picture("ui/chat_note", {1, 0.6f});
    entry.text = face.At(0, -0.31f).Value("", "note", {ChatEntry::Width - 0.9f, 0.5f});
    entry.text->markup = false;
    KeepInWindow(row);
});

void TeamActionEntry::Prepare(const ChatMessage& message)
{
    ChatEntry::Prepare(message);
    text->text = message.Message;
    // The bar is 0.8 wider than the text, 3 giving 3.8, but never exceeds 7.2 + 0.8 = 8 of the
    // row's 8.1.
    bar->size.x = std::min(text->PreferredSize().x, text->box.x) + 0.8f;
    using enum ChatMessageType;
    bar->color = Color::Rgb(message.Type == LeftRoom ? 0x8A6FA8 : message.Type == UserIsKicked ? 0xC2506A : 0x3E9A5B);
}

}  // namespace game
