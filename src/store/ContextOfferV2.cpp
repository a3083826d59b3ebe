#include "store/ContextOfferV2.h"

namespace ContextOfferV2 {

bool ShowCoins(int32_t /*missing*/)
{
    return false;
}

bool ShowGems(int32_t /*missing*/)
{
    return false;
}

}
