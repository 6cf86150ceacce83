/*
 * Remembers the id of the highest bundle bought and looks up its order in the catalogue whenever
 * it is asked.
 */
#include "game/shop/purchases/HighestBundle.h"

#include "game/core/stores/Stored.h"
#include "game/shop/catalogue/SalesData.h"

namespace game {

namespace {

Stored<std::string> stored{"KeyHighestBoughtPackage"};

int OrderOf(const std::string& productId)
{
    const BundlePackage* bundle = SalesData::Instance().FindBundle(productId);
    return bundle ? bundle->Order : 0;
}

}  // namespace

int HighestBundle::Order()
{
    return OrderOf(stored);
}

void HighestBundle::Update(const std::string& productId)
{
    // With order 3 stored, only 4 or more replaces it.
    if (OrderOf(productId) > Order()) stored = productId;
}

}  // namespace game
