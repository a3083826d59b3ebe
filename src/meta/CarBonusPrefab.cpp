#include "meta/CarBonusPrefab.h"

#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "meta/CarBonusContent.h"
#include "meta/RedDots.h"
#include "state/AdvancedGameManager.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCars.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(CarBonusPrefab, Component)
{
    FIELD(BtnGetGem);
    FIELD(TextClaimed);
    FIELD(edge);
    FIELD(CarNameText);
    FIELD(CarYearText);
    FIELD(GemText);
    FIELD(CarIcon);
    FIELD(ClaimButtonBg);
    FIELD(ClaimButtonContent);
    FIELD(ClaimColor);
    FIELD(LockedColor);
    FIELD(LockedContentColor);
    OPERATION(GetGem);
}

static std::string ClaimedKey(int32_t model)
{
    return fmt::format("CarBonusClaimed{}", model);
}

bool CarBonusPrefab::IsClaimed(int32_t model)
{
    return Prefs::Has(ClaimedKey(model));
}

void CarBonusPrefab::Show(int32_t model)
{
    const Hearthforge::carInfo& car = *Hearthforge::CarsInfo::Row(model);
    carNbr = model;
    rewardValue = GlobalFunctions::OurGems(car.GemBonus);
    GemText->SetText(Utils::FormatPrice(rewardValue, false));
    CarNameText->SetText(car.CarName);
    CarYearText->SetText(fmt::to_string(car.Year));
    CarIcon->SetSprite(Sprites::Named(fmt::format("CarIconsSmall/car{}", car.carImage)));
    UpdateCarBonus();
}

void CarBonusPrefab::UpdateCarBonus()
{
    const bool isClaimed = IsClaimed(carNbr);
    BtnGetGem->Object().SetActive(!isClaimed);
    TextClaimed->SetActive(isClaimed);
    edge->SetActive(RedDots::CarBonusClaimable(carNbr));
    SetClaimable(OwnedCars::HasOwnedModel(carNbr));
}

void CarBonusPrefab::SetClaimable(bool claimable) const
{
    BtnGetGem->SetInteractable(claimable);
    ClaimButtonBg->SetColor(claimable ? ClaimColor : LockedColor);
    for (const Ref<Graphic>& part : ClaimButtonContent)
        part->SetColor(claimable ? Color{1, 1, 1, 1} : LockedContentColor);
}

void CarBonusPrefab::GetGem()
{
    if (!RedDots::CarBonusClaimable(carNbr))
        return;
    AllOrNothing claim;
    Prefs::SetInt(ClaimedKey(carNbr), 1);
    Hearthforge::AdvancedGameManager::Instance->Get(CollactableType::Gems, rewardValue,
                                                    {"car_bonus", fmt::format("car_{}", carNbr)});
    claim.Keep();
    Prefs::Save();
    UpdateCarBonus();
    if (CarBonusContent* list = Object().GetAbove<CarBonusContent>())
        list->MarkSortDirty();
}
