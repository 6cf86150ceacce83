#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

/// A life or another gift that waits for the player.
struct InboxEntity : Entity {
    /// The sender's name.
    std::string From;
    /// The server's id of the message.
    std::string MessageId;
    std::int64_t FromId = 0;
    /// `InboxDAO::ASK_LIVES_TYPE`...
    int Type = 0;
};

/// The gifts that the player has not collected yet.
class InboxDAO : public Service<InboxDAO>, public GenericDao<InboxEntity> {
public:
    /// From this many on the chat asks for no more lives.
    static constexpr int INBOX_LIVES_SOFT_LIMIT = 10;
    static constexpr int ASK_LIVES_TYPE = 0;
    static constexpr int DAILY_BONUS_LIVES_TYPE = 1;

    InboxDAO();

    /// The oldest first.
    std::vector<InboxEntity> GetAllEntries() const;
    int GetCount() const { return CountAll(); }
    int GetCountByType(int type) const;
    int GetCountFor(const std::string& messageId, std::int64_t fromId) const;
    /// False when the message is there already.
    bool AddEntry(const std::string& from, const std::string& messageId, std::int64_t fromId, int type);
    void RemoveEntry(int id) { DeleteEntity(id); }
    void Reset() { RemoveAll(); }

    /// Keeps the entries for an account that is left; `name` is its user id. When the file can't be written, they wait
    /// in the database until it can.
    void SaveToFile(const std::string& name);
    void LoadFromFile(const std::string& name);

private:
    void Migrate();
};

}  // namespace game
