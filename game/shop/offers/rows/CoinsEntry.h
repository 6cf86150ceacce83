#pragma once
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/offers/rows/OfferEntry.h"

namespace game {

/// Coins alone, on a flat row.
class CoinsEntry : public OfferEntry {
public:
    static CoinsEntry& Add(Screen& list);
    /// Coins for a video.
    static CoinsEntry& AddFree(Screen& list);
    void SetContent(std::string id, int coins, const std::string& price, int order, Click click);

    Ref<SpriteRenderer> Picture;

private:
    static CoinsEntry& Add(Screen& list, const char* plate, const char* colour);
};

}  // namespace game
