/*
 * Passes the HTTP client's messages on to LogManager under the HttpClientLog tag, with the
 * division in front of the text. After Install, whatever the client hands to onFailure is logged
 * as a warning, not as an error.
 */
#include "game/core/logging/MorvexHttpLogger.h"

#include "engine/network/Http.h"
#include "game/core/logging/LogManager.h"

namespace game {

void MorvexHttpLogger::Install()
{
    engine::Http::onFailure = Warning;
}

void MorvexHttpLogger::Warning(const std::string& division, const std::string& text)
{
    LogManager::Warning(LogTags::HttpClientLog, "{0}: {1}", division, text);
}

void MorvexHttpLogger::Error(const std::string& division, const std::string& text)
{
    LogManager::Error(LogTags::HttpClientLog, "{0}: {1}", division, text);
}

void MorvexHttpLogger::Exception(const std::string& division, const std::string& text, const std::exception& exception)
{
    LogManager::Error(LogTags::HttpClientLog, "{0}: {1}. Exception {2}", division, text, exception);
}

}  // namespace game
