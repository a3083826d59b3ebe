/*
 * Each key enters itself in one table as it is constructed; the function-local static exists
 * before the first arrives.
 */
#include "state/cars/CarKeys.h"

static std::vector<const AnyCarKey*>& Table()
{
    static std::vector<const AnyCarKey*> table;
    return table;
}

AnyCarKey::AnyCarKey(std::string_view start, AfterCar after, std::string_view end)
    : prefix(start), afterCar(after), ending(end)
{
    Table().push_back(this);
}

const std::vector<const AnyCarKey*>& CarKeys::All()
{
    return Table();
}
