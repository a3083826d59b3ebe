#include "meta/Deeds.h"

#include "base/Rounding.h"
#include "engine/prefs/Prefs.h"

void Deeds::Count(std::string_view deed, int32_t n)
{
    if (deed.starts_with(CountersV2::Prefix))
        CountersV2::Add(deed, n);
    else
        Prefs::SetInt(deed, SaturateToInt32(double(Done(deed)) + n));
}

int32_t Deeds::Done(std::string_view deed)
{
    return Prefs::GetInt(deed);
}
