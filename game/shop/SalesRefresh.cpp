/*
 * Moves sales data between the home folder, the server and SalesData. At the start the stored file
 * fills the catalogue, then a request reports that version, and SalesDataFetched applies and
 * stores an answer with new content. Failures end in the log and aren't passed on to the caller.
 */
#include "game/shop/SalesRefresh.h"

#include <stdexcept>

#include "engine/files/Files.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/BackendSerializer.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/shop/catalogue/SalesData.h"

namespace game {

namespace {

std::string Path()
{
    return Files::HomeFolder() + "/sales.dat";
}

}  // namespace

void SalesRefresh::ReadSalesData() const
{
    if (!Files::Exists(Path())) return LogManager::Debug(LogTags::SalesData, "No persistent sales data found!");
    try {
        // A failed read goes on as empty text. The file begins with a length, as SaveSalesData
        // writes it, so it can't be read with the plain Read used for replies.
        std::string content = Files::Read(Path()).value_or("");
        std::string_view bytes = content;
        auto data = BackendSerializer::ReadWithLength<wire::RemoteSaleData>(bytes);
        if (!data) throw std::runtime_error("it is damaged");
        // Throws on negative amounts, which ends in the same log entry as a damaged file.
        SalesData::Instance().InitFromRemote(*data);
    } catch (const std::exception& problem) {
        LogManager::Error(LogTags::SalesData, "Can not read sales data from file system: {0}", problem);
    }
}

void SalesRefresh::RefreshFromBackend() const
{
    std::string server = NetworkHelper::ServerAddress();
    // Without a server address the catalogue stays with what was read or built in.
    if (server.empty()) return;
    // The word "sales" is appended as it is, so the address must end in a slash. The version tells
    // the server what is already here, and 204 is taken to mean that nothing is newer.
    HttpRequest request{.method = "POST",
                        .url = server + "sales",
                        .headers = {{"Accept", "application/x-protobuf"}},
                        .form = {{"version", std::to_string(SalesData::Instance().Version)}},
                        .connectSeconds = 5,
                        .requestSeconds = 5};
    BackendCaller::transport(std::move(request), SalesDataFetched);
}

void SalesRefresh::SalesDataFetched(const HttpReply& reply)
{
    constexpr DebugLog<LogTags::SalesData> tell;
    if (reply.result != HttpReply::Result::Finished) return tell("SalesData can not be fetched; response is null.");
    if (reply.status == 204) return tell("SalesData seems same since last time.");
    if (reply.status != 200)
        return tell("SalesData protocol problem, status code: {0}, {1}", reply.status, reply.error);
    tell("SalesData has new content.");
    try {
        // An empty body can parse as a protobuf message with nothing in it, which would clear the
        // coin packs and set the version to 0.
        if (reply.body.empty()) throw std::runtime_error("Backend return 200 without sales data!");
        auto data = BackendSerializer::Read<wire::RemoteSaleData>(reply.body);
        if (!data) throw std::runtime_error("no sales data");
        // Applied before it is saved: data that InitFromRemote refuses throw here and never
        // replace the stored file.
        SalesData::Instance().InitFromRemote(*data);
        Instance().SaveSalesData(*data);
    } catch (const std::exception& problem) {
        LogManager::Error(LogTags::BackendRequestHandler, "Can not parse sales data response: {0}.", problem);
    }
}

void SalesRefresh::SaveSalesData(const wire::RemoteSaleData& data) const
{
    LogManager::Debug(LogTags::SalesData, "Saving persistent sales data");
    // A failed write costs only the stored copy; the catalogue in memory already has the new data.
    if (!Files::Write(Path(), BackendSerializer::WriteWithLength(data)))
        LogManager::Error(LogTags::SalesData, "Can not write sales data from file system: {0}", Path());
}

}  // namespace game
