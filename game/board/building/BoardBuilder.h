#pragma once
#include "game/board/level/Level.h"
#include "game/levelfile/LevelMetaData.h"

namespace game {

/// Builds a level's rules and its board from the level file.
class BoardBuilder {
public:
    BoardBuilder(const LevelMetaData& data, Level& level, Object& cellContainer)
        : data(data), level(level), cellContainer(cellContainer)
    {
    }

    void Build();
    /// Whether the player can tap a group.
    static bool AreThereAvailableMatches(const MorvexGrid& grid);
    /// Gives a cube a neighbour of its colour, where both came from the same spawn group.
    void TryCreateAMatch();

private:
    void CreateItemGroups();
    void ReadRefillRows();
    void CreateCells();
    void LinkCells();
    void FillCells();
    void CreateGoals();
    /// In their order; ties as in the file.
    void AddGoal(const Goal& goal);
    void BindRefillCells();
    bool TryToChangeGroupItem(GroupId group, ItemType type, int x, int y);
    /// A group tile becomes one of the group's.
    ItemDescription Describe(const CellMetaData& cell) const;

    const LevelMetaData& data;
    Level& level;
    Object& cellContainer;
};

}  // namespace game
