/*
 * Tells the running level as JSON and starts levels on request. Register hands the functions to
 * Inspection, which calls them later; each looks up the active level anew, so they hold no pointer
 * to a level that has ended. TellBoard builds on TellCell, and that on TellLook.
 */
#include "game/board/watch/LevelReport.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>

#include "game/board/building/LevelLoader.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/ScoreManager.h"
#include "game/core/Inspection.h"
#include "game/core/Numbers.h"
#include "game/items/base/Item.h"
#include "game/levelfile/LevelSource.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

using Json = Inspection::Json;

/// What sets a piece apart from others of its kind. Most have nothing of it.
void TellLook(const Item& item, Json& told)
{
    // Only what is set gets a key, so a plain piece leaves `told` as it was.
    const ItemLook look = item.GetLook();
    Json colors = Json::array();
    for (MatchType color : look.Colors)
        if (color != MatchType::None) colors.push_back(NameOf(color));
    // One color is told as a plain string, several as an array.
    if (!colors.empty()) told["color"] = colors.size() == 1 ? colors[0] : colors;
    if (!look.Direction.empty()) told["direction"] = look.Direction;
    if (look.IsOpen) told["open"] = *look.IsOpen;
    if (!look.Inside) return;
    // The object must be there before the recursion adds the inner piece's look to it. The
    // recursion ends at a piece with nothing inside.
    told["inside"] = {{"item", NameOf(look.Inside->GetItemType())}, {"layer", look.Inside->GetLayerCount()}};
    TellLook(*look.Inside, told["inside"]);
}

// A place without a cell is null, while an empty cell is an object whose item is null.
Json TellCell(const Cell& cell)
{
    if (!cell.Exists) return nullptr;
    Item* item = cell.CurrentItem();
    Json told = {{"item", item ? Json(NameOf(item->GetItemType())) : Json(nullptr)}};
    if (item) {
        told["layer"] = item->GetLayerCount();
        TellLook(*item, told);
    }
    told["bubble"] = cell.HasBubble;
    told["cellItem"] = nullptr;
    if (!cell.HasCellItem()) return told;
    told["cellItem"] = NameOf(cell.CellItem()->GetItemType());
    // Kept under its own key, since color and direction beside it belong to the item. A look that
    // got nothing stays empty and is left out.
    if (Json look; TellLook(*cell.CellItem(), look), !look.empty()) told["cellItemLook"] = look;
    return told;
}

Json TellBoard()
{
    Level* level = LevelBuilder::ActiveLevel();
    if (!level) return nullptr;
    const MorvexGrid& grid = *level->CurrentGrid;
    Json rows = Json::array();
    // Row 0 is the lowest of the board, so the cell at column x and row y is cells[y][x].
    for (int y = 0; y < grid.Height; ++y) {
        Json row = Json::array();
        for (int x = 0; x < grid.Width; ++x)
            row.push_back(TellCell(*grid.At(x, y)));
        rows.push_back(std::move(row));
    }
    return {{"width", grid.Width}, {"height", grid.Height}, {"cells", std::move(rows)}};
}

Json TellLevel()
{
    Level* level = LevelBuilder::ActiveLevel();
    if (!level) return nullptr;
    Json goals = Json::array();
    for (const Goal& goal : level->Goals)
        goals.push_back({{"type", NameOf(goal.Type)}, {"left", goal.Count}});
    // A score below zero is told as 0. With thresholds 1000, 2000 and 3000 a score of 2500 gives 2
    // stars.
    int score = std::max(0, ScoreManager::Score()), stars = 0;
    for (int threshold : level->Stars)
        stars += score >= threshold;
    return {{"number", level->LevelNo},
            {"moves", level->MovesLeft()},
            {"score", score},
            {"stars", stars},
            {"goals", std::move(goals)},
            {"state", level->IsWon()    ? "won"
                      : level->IsLost() ? "lost"
                                        : "playing"}};
}

// Takes a level number or the path of a level file. A file that can't be read throws before
// anything about the next level is changed.
void PlayLevel(const std::string& fileOrNumber)
{
    if (!ReadInt(fileOrNumber)) {
        std::ifstream in(fileOrNumber);
        if (!in) throw std::runtime_error("cannot read " + fileOrNumber);
        std::stringstream text;
        text << in.rdbuf();
        LevelLoader::Given = ParseLevelSource(text.str(), fileOrNumber);
    }
    // Works for both forms: "12" and "levels/12.json" have the stem "12". A name that is no number
    // gives 0 and keeps the current level number, or 1 if there was none.
    const int number = ReadInt(std::filesystem::path(fileOrNumber).stem().string()).value_or(0);
    if (number > 0) LevelBuilder::CurrentLevelNo = number;
    if (LevelBuilder::CurrentLevelNo == 0) LevelBuilder::CurrentLevelNo = 1;
    LevelBuilder::LevelStartType = LevelBuilder::LevelStart_Map;
    MorvexSceneManager::Load(Scenes::GamePlay);
}

}  // namespace

void LevelReport::Register()
{
    Inspection::Register("board", TellBoard);
    Inspection::Register("level", TellLevel);
    // Without a level the board is not busy. The goals banner counts as busy even over a board at
    // rest.
    Inspection::boardIsBusy = [] {
        bool banner = dynamic_cast<IGoalsBanner*>(DialogManager::Instance().GetActiveDialog());
        const Level* level = LevelBuilder::ActiveLevel();
        return level && (banner || !level->HasSettled());
    };
    // Gives nothing when no level runs or the grid has no cell there.
    Inspection::placeOfCell = [](int column, int row) -> std::optional<Vec3> {
        Level* level = LevelBuilder::ActiveLevel();
        Cell* cell = level ? level->CurrentGrid->At(column, row) : nullptr;
        if (!cell) return std::nullopt;
        return cell->GetFrozenPosition();
    };
    Inspection::playLevel = PlayLevel;
}

}  // namespace game
