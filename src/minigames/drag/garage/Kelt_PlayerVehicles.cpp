#include "minigames/drag/garage/Kelt_PlayerVehicles.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"

#include <fmt/format.h>

struct Kelt_PlayerVehicles {
    std::vector<PlayerVehicle> playerVehicles;
};
RECORD(PlayerVehicle)
{
    FIELD(CarId);
    FIELD(price);
}
RECORD(Kelt_PlayerVehicles)
{
    FIELD(playerVehicles);
}
static const RecordAsset<Kelt_PlayerVehicles> asset("Kelt_PlayerVehicles");

static constexpr Stored<int32_t> Chosen{"Vehicle"};

static std::string OwnedKey(int32_t index)
{
    return fmt::format("Car{}", Kelt_API::PlayerVehicles()[size_t(index)].CarId);
}

const std::vector<PlayerVehicle>& Kelt_API::PlayerVehicles()
{
    static const auto record = Content::Load<Kelt_PlayerVehicles>("Kelt_PlayerVehicles");
    return record->playerVehicles;
}

int32_t Kelt_API::GetVehicle()
{
    const int32_t index = Chosen.Get();
    return index >= 0 && size_t(index) < PlayerVehicles().size() ? index : 0;
}

void Kelt_API::SetVehicle(int32_t index)
{
    Chosen.Set(index);
    Prefs::Save();
}

bool Kelt_API::IsOwnedVehicle(int32_t index)
{
    return Prefs::Has(OwnedKey(index));
}

void Kelt_API::UnlockVehicle(int32_t index)
{
    Prefs::SetInt(OwnedKey(index), 1);
}
