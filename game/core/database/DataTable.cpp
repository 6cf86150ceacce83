/*
 * Looks cells up by comparing names one after another and reads them without throwing: a missing
 * column or a value of another type gives null, zero or nothing.
 */
#include "game/core/database/DataTable.h"

#include <algorithm>

namespace game {

const Value& DataRow::operator[](std::string_view column) const
{
    // Lives as long as the program, so the returned reference stays valid when no cell matches.
    static const Value null;
    auto cell = std::ranges::find(cells, column, [](const auto& each) { return std::string_view(each.first); });
    return cell == cells.end() ? null : cell->second;
}

void DataRow::Set(std::string_view column, Value value)
{
    for (auto& [name, old] : cells)
        if (name == column) {
            old = std::move(value);
            return;
        }
    cells.emplace_back(column, std::move(value));
}

std::int64_t DataRow::Long(std::string_view column) const
{
    auto* number = std::get_if<std::int64_t>(&(*this)[column]);
    return number ? *number : 0;
}

double DataRow::Number(std::string_view column) const
{
    // Integers come in through `Long`: a stored 3 reads as 3.0, a text as 0.
    auto* number = std::get_if<double>(&(*this)[column]);
    return number ? *number : double(Long(column));
}

std::optional<std::string> DataRow::Text(std::string_view column) const
{
    if (auto* text = std::get_if<std::string>(&(*this)[column])) return *text;
    return {};
}

}  // namespace game
