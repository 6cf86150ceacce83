/*
 * Reads a product's price as a number, or 0 when it can't.
 */
#include "game/shop/store/BillingProxy.h"

#include "game/core/Numbers.h"

namespace game {

float BillingProduct::PriceAsFloat() const
{
    return ReadNumber<float>(Price).value_or(0);
}

}  // namespace game
