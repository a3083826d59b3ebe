#include "meta/DealershipNameV2.h"

#include "ui/menus/TravelCard.h"

namespace DealershipNameV2 {

std::string DefaultName()
{
    return TravelCard::Tr("V2_DefaultDealership", "DEALERSHIP");
}

bool Renaming()
{
    return false;
}

void Save(const std::string& /*typed*/) {}

}
