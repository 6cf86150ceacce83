#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// Numbers that a feature keeps for each player, as a text such as "731:2": the event's id comes first, so that they
/// mean nothing for the next event. They outlast a change of the account, for when the player comes back.
class PlayerRecord {
public:
    PlayerRecord() = default;
    /// Of the current player.
    explicit PlayerRecord(const std::string& prefix);

    /// Nothing when there is none; no number at all when they are not `count`. What is no number counts as 0.
    std::optional<std::vector<std::int64_t>> Read(std::size_t count) const;
    void Write(const std::vector<std::int64_t>& numbers) const;
    void Delete() const;
    const std::string& Key() const { return key; }

private:
    std::string key;
};

}  // namespace game
