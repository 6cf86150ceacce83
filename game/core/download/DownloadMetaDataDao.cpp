/*
 * Ties the fields of `DownloadMetaData` to the columns of one table, finds a row by its purpose
 * and stamps each update with the current time.
 */
#include "game/core/download/DownloadMetaDataDao.h"

#include "engine/core/Clock.h"

namespace game {

using Meta = DownloadMetaData;

// As `purpose` is unique, the old row has to be deleted before another is created for the same
// purpose.
DownloadMetaDataDao::DownloadMetaDataDao()
    : GenericDao("download_metadata",
                 {{"content_url", "TEXT", &Meta::ContentUrl},
                  {"download_size", "INTEGER NOT NULL", &Meta::DownloadSize},
                  {"downloaded_size", "INTEGER NOT NULL", &Meta::DownloadedSize},
                  {"version", "TEXT", &Meta::Version},
                  {"purpose", "TEXT NOT NULL UNIQUE", &Meta::Purpose},
                  {"status", "INTEGER NOT NULL", &Meta::Status},
                  {"last_update", "TEXT NOT NULL", &Meta::LastUpdate}},
                 "INTEGER PRIMARY KEY AUTOINCREMENT UNIQUE")
{
}

void DownloadMetaDataDao::UpdateEntity(DownloadMetaData& entity)
{
    // Set in the caller's entity, so its copy agrees with what is written.
    entity.LastUpdate = std::to_string(std::int64_t(engine::Clock::Utc()));
    GenericDao::UpdateEntity(entity);
}

std::optional<DownloadMetaData> DownloadMetaDataDao::FindByPurpose(const std::string& purpose) const
{
    // The purpose is bound as a parameter, so quotes in it can't change the query.
    return CreateEntityFromSql("select * from download_metadata where purpose=?", {purpose});
}

}  // namespace game
