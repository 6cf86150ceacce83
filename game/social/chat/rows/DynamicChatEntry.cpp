/*
 * Lays out a chat row as a bubble fitted to its message. Build makes the parts, with an avatar, a
 * report button and a touch area for other people's messages alone. Prepare fills them, counts the
 * lines and derives the bubble's size and the places of its labels from the measured text.
 * GetHeight rests on that line count, so it fits a message once Prepare has run. Update renews the
 * age label while the row is there.
 */
#include "game/social/chat/rows/DynamicChatEntry.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/core/identity/UserSettings.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/dialogs/ReportChatConfirmationDialog.h"
#include "game/social/names/BadWordFilter.h"

namespace game {

namespace {

constexpr float AvatarRoom = 1.05f, Inset = 0.42f, Tail = 0.14f;
// The widest bubble is WidestText + 2 * Inset + Tail = Width - 1.36. With AvatarRoom beside it,
// 0.31 of the row stays free.
constexpr float WidestText = ChatEntry::Width - AvatarRoom - 2 * Inset - 0.45f;
constexpr float NarrowestText = 1.7f;
/// Seconds.
constexpr double AgeInterval = 5;

std::string Masked(const std::string& message)
{
    std::string shown =
        BadWordFilter::Instance().ReplaceWordsWithCharacters(message, UserSettings::Instance().GetLanguage());
    while (shown.ends_with(' '))
        shown.pop_back();
    return shown;
}

float WidthOf(const TextRenderer& text, int lines)
{
    // Both edges start at 0, so a text without glyphs gives 0. Blanks are passed over, or one at
    // the end of a wrapped line could widen the bubble.
    float left = 0, right = 0;
    for (const TextRenderer::Glyph& glyph : text.Glyphs()) {
        if (glyph.line >= lines) break;
        if (glyph.character == U' ') continue;
        left = std::min(left, glyph.corners[0].x);
        right = std::max(right, glyph.corners[1].x);
    }
    return right - left;
}

}  // namespace

const Template DynamicChatEntry::Own("OwnChatEntry", [](Object& row) { Build(row, true); });
const Template DynamicChatEntry::TeamMate("ChatEntry", [](Object& row) { Build(row, false); });

void DynamicChatEntry::Build(Object& row, bool isOwn)
{
    auto& entry = row.Add<DynamicChatEntry>();
    Screen face = Face(row);
    entry.chatBox = face.At(0, 0).Picture(isOwn ? "ui/bubble_own" : "ui/bubble", {3, 1});
    entry.sender = face.At(0, 0).Value("", isOwn ? "ownSender" : "sender", {WidestText, 0.42f});
    entry.text = face.At(0, 0).Value("", "chat", {WidestText, 0}, 2);
    entry.text->box.y = 0;
    entry.text->autoSize = false;
    entry.text->alignVertical = AlignVertical::Top;
    entry.timeLeftText = face.At(0, 0).Value("", "age", {WidestText, 0.42f});
    entry.timeLeftText->align = Align::Right;
    for (auto& each : {entry.sender, entry.text}) {
        each->align = Align::Left;
        each->markup = false;
    }
    if (!isOwn) {
        entry.avatar = Avatar::AddTo(face.At(-Width / 2 + 0.45f, -0.5f), 0.85f);
        Object& bubble = entry.chatBox->GetObject();
        entry.reportButton =
            KickButton::AddTo(bubble, Layer::UI, "Report", "red", Call(entry, &DynamicChatEntry::SendReport));
        // One unit square for now; Prepare stretches it over the bubble.
        auto& area = face.On(bubble).At(0, 0).Area({1, 1}, Call(*entry.reportButton, &KickButton::ToggleAtTouch));
        area.GetObject().SetName("Bubble");
        entry.touched = *area.GetObject().Get<Collider>();
    }
    KeepInWindow(row);
}

void DynamicChatEntry::Prepare(const ChatMessage& message)
{
    ChatEntry::Prepare(message);
    sender->text = message.FromName;
    text->text = Masked(message.Message);
    // Lifts the cut that an earlier message may have left in this row.
    text->visibleCharacters = -1;
    // Set before GetHeight is used below: 3 lines give 3 * 0.45 + 1.4 = 2.75, and from 17 lines on
    // it stays at 9.05.
    lines = std::min(text->LineCount(), MostLines);
    const auto& glyphs = text->Glyphs();
    const auto cut = std::ranges::find_if(glyphs, [&](const auto& glyph) { return glyph.line >= lines; });
    const float textWidth =
        std::clamp(std::max(WidthOf(*text, lines), sender->PreferredSize().x), NarrowestText, WidestText);
    // The index of the first glyph past the last shown line is also the number of glyphs before
    // it: when it is glyph 240, 240 stay visible.
    if (cut != glyphs.end()) text->visibleCharacters = int(cut - glyphs.begin());

    const Vec2 size{textWidth + 2 * Inset + Tail, GetHeight()};
    // Without an avatar the bubble ends at the row's right edge, otherwise it starts beside the
    // avatar. A text 3 wide makes it 3 + 0.84 + 0.14 = 3.98 wide, so an own one starts at Width /
    // 2 - 3.98.
    const float left = avatar ? AvatarRoom - Width / 2 : Width / 2 - size.x;
    const float textLeft = left + Inset + (avatar ? Tail : 0);
    chatBox->size = size;
    chatBox->GetObject().SetLocalPosition({left + size.x / 2, -size.y / 2});
    // The label boxes are WidestText wide and placed by their middle, hence the half added. The
    // age is aligned right and has the half taken off, so it ends where the text may end.
    sender->GetObject().SetLocalPosition({textLeft + WidestText / 2, -0.43f});
    text->GetObject().SetLocalPosition({textLeft + WidestText / 2, -0.66f});
    timeLeftText->GetObject().SetLocalPosition({textLeft + textWidth - WidestText / 2, 0.43f - size.y});
    if (avatar) avatar->Show(message.FromId, message.FromName);
    if (touched) touched->size = size;
    TellAge();
}

void DynamicChatEntry::TellAge()
{
    ageTold = Clock::Utc();
    timeLeftText->text = CurrentChatMessage.DateAsAgoText();
}

void DynamicChatEntry::SendReport()
{
    const ChatMessage& said = CurrentChatMessage;
    // The report takes its words from CurrentChatMessage, not from the masked label.
    if (ChatReports::Instance().CanSendReportMessage(said.Id))
        ReportChatConfirmationDialog::Ask({said.Id, said.Message, said.FromId, said.FromName});
}

void DynamicChatEntry::Update()
{
    // An empty age is tried again after 1 second instead of 5. Through abs, a clock that was set
    // back leads to a new text too.
    const double interval = timeLeftText->text.empty() ? 1 : AgeInterval;
    if (std::abs(Clock::Utc() - ageTold) >= interval) TellAge();
}

}  // namespace game
