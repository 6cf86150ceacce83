#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace game {

using Blob = std::vector<std::uint8_t>;
/// A cell of a table, or a value that goes into a statement. `std::monostate` is null.
using Value = std::variant<std::monostate, std::int64_t, double, std::string, Blob>;
using Values = std::vector<Value>;

/// One row of a result. A column that it does not hold reads as null.
class DataRow {
public:
    const Value& operator[](std::string_view column) const;
    void Set(std::string_view column, Value value);

    /// 0 for null and for text; of a larger number the low 32 bits.
    int Int(std::string_view column) const { return int(std::uint32_t(Long(column))); }
    std::int64_t Long(std::string_view column) const;
    double Number(std::string_view column) const;
    std::optional<std::string> Text(std::string_view column) const;

private:
    std::vector<std::pair<std::string, Value>> cells;
};

/// The result of a query.
struct DataTable {
    std::vector<std::string> Columns;
    std::vector<DataRow> Rows;

    bool IsEmpty() const { return Rows.empty(); }
    const DataRow& operator[](int row) const { return Rows[row]; }
};

}  // namespace game
