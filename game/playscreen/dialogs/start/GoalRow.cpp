/*
 * Builds four slots of icon and count once, which Show then fills from the left with a level's
 * unmet goals and hides where none is left, so it can run again with other goals.
 */
#include "game/playscreen/dialogs/start/GoalRow.h"

#include "game/shell/images/SharedImageLibrary.h"

namespace game {

GoalRow& GoalRow::Add(Screen& page)
{
    constexpr int Most = 4;
    constexpr float Size = 1.15f;
    Screen row = page.Row(0.2f);
    auto& goals = row.GetObject().Add<GoalRow>();
    for (int i = 0; i < Most; ++i) {
        Screen place = row.Group(Vec2{1.15f, 1.2f} * Size);
        Screen slot = place.At(0, 0).Group({}, "Goal");
        slot.GetObject().SetLocalScale(Size);
        auto& icon = slot.At(0, 0).Picture("goals/cube_yellow");
        auto& count = slot.At(0.36f, -0.34f).Value("", "counter", {1, 0.7f});
        goals.slots.push_back({place.GetObject(), icon, count});
    }
    return goals;
}

void GoalRow::Show(const std::vector<Goal>& goals)
{
    auto slot = slots.begin();
    for (const Goal& goal : goals) {
        // Counts of 10, 0 and 5 fill two slots; a fifth unmet goal is dropped.
        if (goal.Count <= 0 || slot == slots.end()) continue;
        slot->Place->SetActive(true);
        slot->Icon->sprite = SharedImageLibrary::GetGoalSpriteByItemType(goal.Type);
        slot->Icon->GetObject().SetLocalScale(SharedImageLibrary::GoalImageScale(goal.Type));
        slot->Count->text = std::to_string(goal.Count);
        ++slot;
    }
    // An iterator still at the start means that no goal was shown.
    GetObject().SetActive(slot != slots.begin());
    for (; slot != slots.end(); ++slot)
        slot->Place->SetActive(false);
    // Comes last, since hiding a place changes which ones the stack has to line up.
    GetObject().Get<Stack>()->Arrange();
}

}  // namespace game
