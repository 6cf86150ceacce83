/*
 * Keeps, by place, what each feature adds to a batch, writes into a full sync and takes from its
 * answer. Features call Set; the other methods then walk the places in order.
 */
#include "game/backend/batches/BatchParts.h"

#include <map>

#include "engine/core/Guarded.h"
#include "game/core/PerStart.h"

namespace game {

namespace {

constexpr unsigned CameBack = unsigned(Occasion::CameBack), MapLoading = unsigned(Occasion::MapLoading),
                   OnMap = MapLoading | unsigned(Occasion::MapShown), LevelWon = unsigned(Occasion::LevelWon),
                   FullSync = unsigned(Occasion::FullSync), TeamJoined = unsigned(Occasion::TeamJoined);

// Built from the same list as BatchPlace, so a place's number is its index here.
constexpr unsigned OccasionsOf[] = {
#define PLACE(name, occasions) occasions,
#include "game/backend/batches/BatchPlaces.inc"
#undef PLACE
};

struct Part {
    BatchParts::Add add;
    BatchParts::Write write;
    BatchParts::Take take;
};
PerStart<std::map<BatchPlace, Part>> parts;

}  // namespace

void BatchParts::Set(BatchPlace place, Add add, Write write, Take take)
{
    parts[place] = {std::move(add), std::move(write), std::move(take)};
}

Batch BatchParts::Of(Occasion occasion, unsigned told)
{
    Batch batch;
    for (auto& [place, part] : parts) {
        // A place for CameBack and MapLoading has 1 | 2 = 3. Asked for MapLoading (2) with
        // CameBack told (1), it is left out, as 3 & 1 isn't 0.
        unsigned occasions = OccasionsOf[std::size_t(place)];
        if (part.add && occasions & unsigned(occasion) && !(occasions & told))
            engine::Guarded("batch part", [&] { part.add(batch, occasion); });
    }
    return batch;
}

void BatchParts::WriteAll(wire::SyncFullMessage& message)
{
    for (auto& [place, part] : parts)
        if (part.write) part.write(message);
}

void BatchParts::TakeAll(const wire::SyncFullMessage& told, const wire::SyncFullResponseMessage& answer)
{
    for (auto& [place, part] : parts)
        if (part.take) part.take(told, answer);
}

}  // namespace game
