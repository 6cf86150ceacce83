#pragma once

struct sqlite3;

namespace game {

bool IsDamage(int sqliteResult);
/// Looks at every page: a database that is damaged deep inside opens well, and fails whenever the game needs that part.
/// Gives SQLite's result.
int Check(sqlite3* database);
/// Fills an empty database in memory with all that can be read of another one, and what can't with what `spare` has. False when
/// that is nothing.
bool Copy(sqlite3* from, sqlite3* to, sqlite3* spare = nullptr);

}  // namespace game
