/*
 * Shows team members in a scrolling window of pooled rows, scaled to the window's width and
 * numbered in the order given.
 */
#include "game/social/members/MemberList.h"

#include "game/shell/lists/ListWindow.h"

namespace game {

MemberList& MemberList::AddTo(Screen& screen, Vec2 size, Layer layer)
{
    auto& window = AddListWindow(screen, size, layer);
    auto& members = window.GetObject().Add<MemberList>();
    members.list = window;
    members.layer = layer;
    // A dialog's rows are 7.8 wide, so a window of 3.9 would show them at half size.
    members.scale = size.x / FriendEntry::WidthOn(layer);
    return members;
}

void MemberList::Show(std::vector<FriendEntryData> members)
{
    constexpr int PooledRows = 15;
    const float height = FriendEntry::Height * scale;
    // The rows are made once, at the first Show; later calls only replace their data.
    if (!rows) {
        const Template& entry = layer == Layer::Dialogs ? FriendEntry::DialogPrefab : FriendEntry::Prefab;
        rows.emplace(*list, entry, PooledRows, scale);
        rows->SetScrollParameters(PooledRows, height, height / 2, height);
    }
    for (std::size_t i = 0; i < members.size(); ++i)
        members[i].OrderNo = int(i) + 1;
    rows->UpdateDataProvider(std::move(members));
    UpdateContentSize();
}

void MemberList::SetSize(Vec2 size)
{
    ResizeListWindow(*list, size);
    UpdateContentSize();
}

void MemberList::UpdateContentSize()
{
    // SetSize may come before the first Show, when there are no rows to measure. Ten rows at scale
    // 1 need 15 units.
    if (rows) list->SetContentSizeInPlace(FriendEntry::Height * scale * float(rows->Count()), false);
}

}  // namespace game
