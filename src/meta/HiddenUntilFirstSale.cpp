#include "meta/HiddenUntilFirstSale.h"

#include "state/PlayerStats.h"

namespace HiddenUntilFirstSale {

bool Unlocked()
{
    return PlayerStats::CarsSold() > 0;
}

}
