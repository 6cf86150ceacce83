/*
 * Posts the known version number as a form to the configured address and hands the parsed protobuf
 * reply, or nothing, to the stored callback. Being offline, a failed request, a status other than
 * 200 and an empty body all reach the receiver as nothing.
 */
#include "game/social/names/RemoteConfigChecker.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/logging/LogManager.h"

namespace game {

void RemoteConfigChecker::FetchData() const
{
    LogManager::Debug(LogTags::RemoteConfigChecker, "Start fetching config data from:{0} for version:{1}", endPoint,
                      version);
    // Offline, the callback runs inside this call, before FetchData returns.
    if (!NetworkHelper::IsThereConnection()) return onDataReceived({});
    HttpRequest request{.method = "POST",
                        .url = endPoint,
                        .headers = {{"Accept", "application/x-protobuf"}},
                        .form = {{"version", std::to_string(version)}},
                        .connectSeconds = 5,
                        .requestSeconds = 5};
    // The callback is copied into the lambda, so the reply doesn't need this checker to be alive
    // still.
    BackendCaller::transport(std::move(request), [done = onDataReceived](const HttpReply& reply) {
        LogManager::Debug(LogTags::RemoteConfigChecker, "Remote data answered with status {0} {1}", reply.status,
                          reply.error);
        bool isNew = reply.result == HttpReply::Result::Finished && reply.status == 200 && !reply.body.empty();
        done(isNew ? BackendSerializer::Read<wire::RemoteConfigData>(reply.body) : std::nullopt);
    });
}

}  // namespace game
