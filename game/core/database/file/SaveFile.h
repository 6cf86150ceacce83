#pragma once
#include <memory>
#include <string>

#include "game/core/database/file/SqliteConnection.h"

namespace game {

/// The file with the player's database: gets out of it what is in it, whatever has happened to it.
class SaveFile {
public:
    explicit SaveFile(std::string filePath) : path(std::move(filePath)) {}

    const std::string& Path() const { return path; }
    bool Exists() const;
    /// Makes the file when there is none, from the spare copy or else with this content. True when nothing of an earlier
    /// game is in it.
    bool Begin(const std::string& content) const;
    /// For reading and writing; null when that can't be done now. Waits for other processes, `patience` milliseconds at
    /// most. What is damaged is repaired first, and the damaged file kept beside it for support.
    std::unique_ptr<SqliteConnection> Open(int patience) const;
    /// Copies what is in it to an empty database, or else what the spare copy has, and needs to write nothing for it.
    /// False when the latest state can't be had.
    bool Read(SqliteConnection& to) const;
    /// Keeps a spare copy, for what a later damage costs.
    void KeepSpare(const SqliteConnection& opened) const;

private:
    void Repair() const;
    void DeleteLog() const;
    /// The first page tells where everything lies, and changes only when a table is added.
    void RestoreFirstPage(const std::string& spare) const;

    std::string path;
};

}  // namespace game
