#pragma once
#include "engine/network/Http.h"
#include "game/Prelude.h"
#include "game/backend/calls/Reply.h"
#include "game/core/Service.h"

namespace game {

/// Keeps the catalogue up to date: what the server last sent is stored in the home folder, as "sales.dat", and asked
/// for anew at every start. Whatever goes wrong, the catalogue stays as it is.
class SalesRefresh : public Service<SalesRefresh> {
public:
    void ReadSalesData() const;
    void RefreshFromBackend() const;
    /// Logs an error when it can't.
    void SaveSalesData(const wire::RemoteSaleData& data) const;

private:
    static void SalesDataFetched(const HttpReply& reply);
};

}  // namespace game
