#include "minigames/drag/garage/Kelt_UI_PurchaseUpgrade.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Vehicle.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"
#include "minigames/drag/garage/Kelt_Upgrades.h"

#include <fmt/format.h>

#include <algorithm>

KIND(Kelt_UI_PurchaseUpgrade, Component)
{
    FIELD(item);
    FIELD(maximumLevel);
    FIELD(pricePanel);
    FIELD(priceText);
    FIELD(levelMarks);
    FIELD(upgradedMark);
}

void Kelt_UI_PurchaseUpgrade::OnCreated()
{
    defaultPrice = item.price;
    Get<Button>()->onClick.Add(this, [this] { Purchase(); });
}

Kelt_Upgrades* Kelt_UI_PurchaseUpgrade::CarOnShow() const
{
    const Ref<Kelt_MainMenuManager>& garage = Kelt_MainMenuManager::instance;
    return garage && garage->currentVehicle ? garage->currentVehicle->Get<Kelt_Upgrades>() : nullptr;
}

int32_t Kelt_UI_PurchaseUpgrade::UpgradeLevel() const
{
    const Kelt_Upgrades* car = CarOnShow();
    return car ? car->Level(item.itemType) : 0;
}

int32_t Kelt_UI_PurchaseUpgrade::UpgradePrice() const
{
    return int32_t(int64_t(defaultPrice) * std::min(UpgradeLevel() + 1, 6) / 4);
}

bool Kelt_UI_PurchaseUpgrade::CheckPurchase()
{
    const int32_t level = UpgradeLevel();
    isUpgraded = level >= maximumLevel;
    item.price = UpgradePrice();
    pricePanel->SetActive(!isUpgraded);
    priceText->SetText(isUpgraded ? "" : fmt::format("${}", item.price));
    upgradedMark->SetActive(isUpgraded);
    for (size_t i = 0; i < levelMarks.size(); ++i)
        levelMarks[i]->SetActive(int32_t(i) < level);
    return isUpgraded;
}

void Kelt_UI_PurchaseUpgrade::Purchase()
{
    Kelt_Upgrades* car = CarOnShow();
    if (!car || CheckPurchase())
        return;
    const int64_t missing = int64_t(item.price) - Kelt_API::GetMoney();
    if (missing > 0)
        return Kelt_MainMenuManager::instance->TellShortage(
            fmt::format("{}{}", missing, Texts::GetOrTerm(" more money needed for this upgrade!")));
    Kelt_MainMenuManager::Sell(item.price, [&] { car->Raise(item.itemType); });
    CheckPurchase();
}
