/*
 * Stacks rows of differing height downwards from the content's upper edge, with `height` as the
 * running total that gives the next row its place and the content its size. A single new row
 * resizes the content at once, while initial rows only take their places until UpdateScroll sets
 * the size for all of them together. Removing a row goes through PlaceRows, which adds the total
 * up again.
 */
#include "game/social/chat/ChatScrollController.h"

#include <algorithm>
#include <cmath>

#include "engine/tween/Tween.h"

namespace game {

namespace {

constexpr float Gap = 0.16f, Margin = 0.2f;
constexpr float MoveSeconds = 0.3f;
/// Beyond the window, in which rows are drawn all the same.
constexpr float Spare = 1;

}  // namespace

void ChatScrollController::AddContent(ChatEntry& row, bool initial)
{
    if (entries.empty()) height = Margin;
    entries.push_back(row);
    AddSceneObject(row.GetObject(), {0, -height}, 1);
    height += row.GetHeight() + Gap;
    if (initial) return;
    // IsAtEnd is asked before the content grows, so only a reader who is at the end is taken
    // along.
    GlideToContentSize(height + Margin, IsAtEnd());
    if (!IsInSight(row)) return;
    row.GetObject().SetLocalScale(0);
    Tween::Scale(row.GetObject(), 1, MoveSeconds).SetEase(Ease::OutSine);
}

bool ChatScrollController::IsInSight(const ChatEntry& row) const
{
    const float half = ScrollArea->size.y / 2 + Spare;
    const float top = Content->LocalPosition().y + row.GetObject().LocalPosition().y;
    return top > -half && top - row.GetHeight() < half;
}

void ChatScrollController::PlaceRows(bool gliding)
{
    height = Margin;
    for (auto& row : entries) {
        Object& object = row->GetObject();
        row->Glide.Kill(true);
        if (std::abs(object.LocalPosition().y + height) > 0.01f) {
            if (gliding && IsInSight(*row))
                row->Glide = Tween::LocalMoveY(object, -height, MoveSeconds);
            else
                object.SetLocalPosition({0, -height});
        }
        height += row->GetHeight() + Gap;
    }
}

void ChatScrollController::RemoveContent(ChatEntry& row)
{
    // Both are asked before anything moves, as the answers change with the rows.
    const bool follows = IsAtEnd(), isSeen = IsInSight(row);
    if (std::erase(entries, &row) == 0) return;
    Object& object = row.GetObject();
    const bool isAbove = !isSeen && Content->LocalPosition().y + object.LocalPosition().y > 0;
    RemoveSceneObject(object, !isSeen);
    if (isSeen) {
        Tween::KillAll(object, true);
        Tween::Scale(object, 0, MoveSeconds).SetEase(Ease::OutSine).OnComplete([gone = Ref(object)] {
            if (gone) gone->Destroy();
        });
    }
    // A row of 0.72 takes 0.88 with its gap; when it was above the window, the content comes down
    // by that much.
    const float before = height;
    PlaceRows(isSeen);
    // What is seen stays where it is.
    if (isAbove) SetLocalPos(Content->LocalPosition().y + height - before);
    GlideToContentSize(height + Margin, follows);
}

void ChatScrollController::RemoveAllItems()
{
    VerticalScrollController::RemoveAllItems();
    entries.clear();
    height = 0;
}

void ChatScrollController::UpdateScroll(bool toEnd)
{
    const float read = GetScrollPosition(0);
    SetContentSize(height + Margin, false);
    if (toEnd)
        ScrollToBottom();
    else
        SetLocalPos(Content->LocalPosition().y + read);
}

void ChatScrollController::GlideToEnd()
{
    GlideToContentSize(height + Margin, true);
}

void ChatScrollController::AfterUpdate()
{
    VerticalScrollController::AfterUpdate();
    // Rows out of sight are switched off, judged by where the base class has left the content.
    for (auto& row : entries)
        row->GetObject().SetActive(IsInSight(*row));
}

}  // namespace game
