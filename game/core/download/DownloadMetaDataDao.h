#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

/// How far the download for a purpose has come.
struct DownloadMetaData : Entity {
    enum : int { Created, Downloading, Finished };

    std::string ContentUrl;
    /// Bytes.
    int DownloadSize = 0, DownloadedSize = 0;
    std::string Version, Purpose;
    int Status = Created;
    /// Unix seconds, set by `UpdateEntity`.
    std::string LastUpdate = "0";
};

class DownloadMetaDataDao : public Service<DownloadMetaDataDao>, public GenericDao<DownloadMetaData> {
public:
    DownloadMetaDataDao();
    void UpdateEntity(DownloadMetaData& entity);
    std::optional<DownloadMetaData> FindByPurpose(const std::string& purpose) const;
};

}  // namespace game
