/*
 * Two rows for a team form: one steps the required level up and down, the other switches between
 * open and closed. Each AddTo builds the row, puts the chooser on it and ties its buttons to it.
 * Force is the one way a value is set in this code, and it keeps the value and its text in step;
 * the forms also use it to fill in a team's values, and read Level and IsClosed when they send.
 */
#include "game/social/finding/TeamChoosers.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/player/LevelHelper.h"
#include "game/map/MapManager.h"

namespace game {

namespace {

constexpr int LevelStep = 50;
constexpr float Height = 1.05f, ButtonSize = 0.95f, ValueWidth = 3.1f;

/// A row with its name on the left. The rest of it is for what is chosen, around `ValuePlace`.
Screen AddRow(Screen& screen, float width, const char* term)
{
    Screen row = screen.Group({width, Height}, term);
    // For a width of 7.4 the name gets 4.1, from -3.7 to 0.4, and the value's 3.1 lie around 2.15,
    // from 0.6 to 3.7, which leaves a gap of 0.2.
    const float room = width - ValueWidth - 0.2f;
    row.At((room - width) / 2, 0).Text(term, "headline", {room, 0.6f}).align = Align::Left;
    return row;
}

float ValuePlace(float width)
{
    return (width - ValueWidth) / 2;
}

}  // namespace

CreateTeamLevelSlider& CreateTeamLevelSlider::AddTo(Screen& screen, float width)
{
    Screen row = AddRow(screen, width, "RequiredLevel");
    auto& slider = row.GetObject().Add<CreateTeamLevelSlider>();
    // The two buttons touch the outer edges of the value's room, and the number gets the 1.1 left
    // between them.
    const float middle = ValuePlace(width), aside = (ValueWidth - ButtonSize) / 2;
    auto addButton = [&](float x, const char* name, const char* icon, void (CreateTeamLevelSlider::*change)()) {
        auto& button = row.At(x, 0).PictureButton("ui/round_blue", Call(slider, change), {ButtonSize, ButtonSize});
        button.GetObject().SetName(name);
        row.On(button.GetObject()).At(0, 0.05f).Picture(icon, {0.55f, 0.55f});
    };
    addButton(middle - aside, "LevelDown", "ui/icon_minus", &CreateTeamLevelSlider::DecreaseLevelUp);
    addButton(middle + aside, "LevelUp", "ui/icon_plus", &CreateTeamLevelSlider::IncreaseLevelUp);
    slider.LevelText = row.At(middle, 0).Value("0", "headline", {ValueWidth - 2 * ButtonSize - 0.1f, 0.6f});
    return slider;
}

void CreateTeamLevelSlider::IncreaseLevelUp()
{
    const int reached = LevelHelper::Instance().GetHighestLevelUserWon() + 1;
    // Someone who has won 119 has reached 120: from 50 he gets to 100, but 150 is refused.
    if (Level + LevelStep <= reached) return Force(Level + LevelStep);
    // Falls back to the highest full step reached, here 120 / 50 * 50 = 100. This also brings down
    // a level that was forced above what the player has reached.
    Force(std::max(0, reached / LevelStep * LevelStep));
    // Level has just been set, so the message names the step after it, 150 in the example. Without
    // a map the limit holds silently.
    if (auto* map = MapManager::InstanceOrNull())
        map->ShowErrorMessage(Texts::Get("Error_LevelLimit", {std::to_string(Level + LevelStep)}));
}

void CreateTeamLevelSlider::DecreaseLevelUp()
{
    // Stops at 0, so a level below one step, such as 30, goes to 0 and not below it.
    Force(std::max(0, Level - LevelStep));
}

void CreateTeamLevelSlider::Force(int level)
{
    // Taken as it is, with no check against steps or the level reached; those limits belong to the
    // two buttons.
    Level = level;
    LevelText->text = std::to_string(Level);
}

CreateTeamTypeSlider& CreateTeamTypeSlider::AddTo(Screen& screen, float width)
{
    Screen row = AddRow(screen, width, "TeamType");
    auto& slider = row.GetObject().Add<CreateTeamTypeSlider>();
    auto& button =
        row.At(ValuePlace(width), 0)
            .PictureButton("ui/button_blue", Call(slider, &CreateTeamTypeSlider::Switch), {ValueWidth, ButtonSize});
    button.GetObject().SetName("SwitchType");
    slider.TypeText = row.On(button.GetObject()).At(0, 0.06f).Value("", "button", {ValueWidth - 0.45f, 0.6f});
    return slider;
}

void CreateTeamTypeSlider::Force(bool isClosed)
{
    IsClosed = isClosed;
    TypeText->text = Texts::Get(IsClosed ? "Closed" : "OpenNoun");
}

}  // namespace game
