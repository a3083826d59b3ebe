#include "state/SaleV2.h"

#include "trading/CarTrade.h"

bool SaleV2::Complete(SceneObject& car, int32_t price, std::string_view how)
{
    return CarTrade::Sell(car, {.price = price, .how = how}).has_value();
}
