#pragma once
#include <functional>

#include "game/backend/calls/Batch.h"

namespace game {

/// When the game turns to its server by itself.
enum class Occasion : unsigned {
    /// To the game, from elsewhere on the device. The answer leads on to what the map sends.
    CameBack = 1,
    /// The way to the map. And: the map is there already, and is brought up to date.
    MapLoading = 2,
    MapShown = 4,
    LevelWon = 8,
    /// Device and server have just been brought together.
    FullSync = 16,
    TeamJoined = 32
};

/// The places in those requests. `BatchPlaces.inc` has their order.
enum class BatchPlace {
#define PLACE(name, occasions) name,
#include "game/backend/batches/BatchPlaces.inc"
#undef PLACE
};

/// What each feature has to do with them. It says so when it is registered, before the game starts:
///
///     BatchParts::Set(BatchPlace::DailyBonus, [](Batch& batch, Occasion) {
///         if (DailyBonusHelper::Instance().IsDailyBonusWaitingForClaim()) batch.Add(DailyClaimCommand());
///     });
class BatchParts {
public:
    /// Adds the commands that are due.
    using Add = std::function<void(Batch&, Occasion)>;
    /// Writes into a full sync what the server may not know of the feature.
    using Write = std::function<void(wire::SyncFullMessage&)>;
    /// Takes over what the server has made of it. `told` is empty when the device's own state wasn't to be trusted.
    using Take = std::function<void(const wire::SyncFullMessage& told, const wire::SyncFullResponseMessage&)>;

    /// A place that nobody has taken is passed over.
    static void Set(BatchPlace place, Add add, Write write = {}, Take take = {});

    /// What is due on this occasion, without the places that belong to an occasion of `told`.
    static Batch Of(Occasion occasion, unsigned told = 0);
    static void WriteAll(wire::SyncFullMessage& message);
    static void TakeAll(const wire::SyncFullMessage& told, const wire::SyncFullResponseMessage& answer);
};

}  // namespace game
