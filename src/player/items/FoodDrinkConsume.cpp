#include "player/items/FoodDrinkConsume.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "player/HeroPlayerScript.h"
#include "player/MechanicSelectionManager.h"
#include "player/furniture/InventoryManager.h"
#include "player/items/DrinkScript.h"
#include "player/items/FoodScript.h"
#include "player/items/ItemScript.h"
#include "state/AudioManager.h"

#include <fmt/format.h>

#include <algorithm>

KIND(Hearthforge::FoodDrinkConsume, Component)
{
    FIELD(image);
    FIELD(text_name);
    FIELD(text_amount);
    OPERATION(Consume);
}

namespace Hearthforge {

static std::string KeyOf(const std::string& name)
{
    return "Storage_" + name;
}

int32_t FoodDrinkConsume::Stock(const std::string& name)
{
    return Prefs::GetInt(KeyOf(name));
}

void FoodDrinkConsume::SetStock(const std::string& name, int32_t count)
{
    Prefs::SetInt(KeyOf(name), count);
    Prefs::Save();
}

void FoodDrinkConsume::Assign(const SpritePtr& sprite, const std::string& name, int32_t amount)
{
    Name = name;
    image->SetSprite(sprite);
    text_name->SetTerm(name);
    text_amount->SetText(fmt::to_string(amount));
}

void FoodDrinkConsume::Consume()
{
    const std::string name = Name; // with the last of it, the list is made anew, and this row with it
    const int32_t count = Stock(name);
    if (count <= 0)
        return;
    SetStock(name, count - 1);
    const std::vector<Ref<ItemScript>> catalogue = InventoryManager::Instance->FoodAndDrinks;
    if (count > 1)
        text_amount->SetText(fmt::to_string(count - 1));
    else
        MechanicSelectionManager::Instance->Update_FoodDrinkList();
    const auto item =
        std::ranges::find_if(catalogue, [&](const auto& listed) { return listed && listed->Name() == name; });
    if (item == catalogue.end())
        return;
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    if (const FoodScript* food = (*item)->Get<FoodScript>()) {
        hero.Eat(float(food->FoodAmount));
        AudioManager::Instance->Play_audioClip_Eat();
    } else if (const DrinkScript* drink = (*item)->Get<DrinkScript>()) {
        hero.Drink(float(drink->DrinkAmount));
        AudioManager::Instance->Play_audioClip_Drink();
    }
}

}
