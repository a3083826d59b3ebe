#include "meta/DealershipNameV2.h"

#include "ui/menus/TravelCard.h"

namespace DealershipNameV2 {

std::string DefaultName()
{
    return TravelCard::Tr("V2_DefaultDealership", "DEALERSHIP");
}

// It has no panel yet.
bool CanRename()
{
    return false;
}

void OpenRename() {}

bool Renaming()
{
    return false;
}

void Save(const std::string& /*typed*/) {}

}
