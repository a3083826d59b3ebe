#include "player/MechanicSelectionManager.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "player/FPSHandRotator.h"
#include "player/FootControls.h"
#include "player/furniture/EquipmentScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/items/DrinkScript.h"
#include "player/items/FoodDrinkConsume.h"
#include "player/items/FoodScript.h"
#include "player/items/ItemScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/GlobalFunctions.h"
#include "state/Till.h"
#include "ui/Utils.h"
#include "ui/menus/MechanicSelectionView.h"

#include <algorithm>

KIND(Hearthforge::MechanicSelectionManager, Component)
{
    OPERATION(Toggle);
    OPERATION(Toogle_Panel_MechanicSelectionForSure);
    OPERATION(Click_Select_Mechanic);
    OPERATION(BuyPressureWasher);
    OPERATION(DelayParentNull);
}

namespace Hearthforge {

using Mode = AdvancedGameManager::Mode;

Ref<MechanicSelectionManager> MechanicSelectionManager::Instance;

static constexpr const char* WasherKey = "PressureWasher"; // there once it is bought
static constexpr float WasherFollows = 0.2f;               // seconds, before it stands by itself

MechanicSelectionView* MechanicSelectionManager::View() const
{
    return Panel_MechanicSelection.GetComponent<MechanicSelectionView>();
}

MechanicSelectionView* MechanicSelectionManager::ViewIfLoaded() const
{
    return Panel_MechanicSelection.IsLoaded() ? View() : nullptr;
}

void MechanicSelectionManager::OnFrame()
{
    if (AdvancedGameManager::IsTouchPlay() || !Input::WentDown(Key::Tab) || !GameCanvas::Instance)
        return;
    // Behind another panel nobody would see it open.
    if (!Panel_MechanicSelection.activeSelf() && FootControls::IsScreenTaken())
        return;
    AudioManager::Click();
    GameCanvas::Instance->Click_Tab();
}

// --- the panel ---------------------------------------------------------------------------------------------

void MechanicSelectionManager::Toogle_Panel_MechanicSelection(std::optional<bool> Forceclose)
{
    Update_FoodDrinkList();
    Mode& mode = AdvancedGameManager::Instance->CurrentMode;
    if (Forceclose) {
        if (*Forceclose && Panel_MechanicSelection.activeSelf())
            ClosePanel();
    } else if (mode == Mode::InMechanicSelecting) {
        ClosePanel();
        mode = Mode::Free;
    } else {
        if (InventoryManager::Instance)
            InventoryManager::Instance->CancelLocating();
        Open_Panel();
        mode = Mode::InMechanicSelecting;
    }
    Refresh_ButtonStates();
}

void MechanicSelectionManager::Toogle_Panel_MechanicSelectionForSure()
{
    ClosePanel();
    Refresh_ButtonStates();
}

void MechanicSelectionManager::Open_Panel()
{
    Panel_MechanicSelection.SetActive(true);
    const MechanicSelectionView* view = View();
    if (!view)
        return;
    HudPart::Show(view->WasherQuestion, false); // of the last time
    Refresh_PressureWasherPrice(*view);
    Update_FoodDrinkList();
}

void MechanicSelectionManager::ClosePanel()
{
    Panel_MechanicSelection.SetActive(false);
    if (GameCanvas::Instance)
        GameCanvas::Instance->Hide_Inventory();
}

void MechanicSelectionManager::Refresh_PressureWasherPrice(const MechanicSelectionView& view) const
{
    const std::string price = Utils::FormatPrice(GlobalFunctions::PriceGemsPressureWasher(), false);
    HudPart::Show(view.ParentPricePressureWash, !Prefs::Has(WasherKey));
    HudPart::Write(view.PricePressureWasher, price);
    HudPart::Write(view.WasherQuestionText, Texts::Fill(Texts::GetOrTerm("Buy it for {0} gems?"), price));
}

static void SetChildActive(const SceneObject& parent, std::string_view path, bool isActive)
{
    if (SceneObject* child = parent.FindPath(path))
        child->SetActive(isActive);
}

static void Set_ButtonState(const Ref<SceneObject>& button, bool isSelected)
{
    if (!button)
        return;
    SetChildActive(*button, "Hover", false);
    SetChildActive(*button, "Stroke", !isSelected);
    SetChildActive(*button, "Selected", isSelected);
    SetChildActive(*button, "Content/Check", isSelected);
}

void MechanicSelectionManager::Refresh_ButtonStates() const
{
    const MechanicSelectionView* view = ViewIfLoaded();
    if (!view)
        return;
    const FPSHandRotator* hands = FPSHandRotator::Instance.Get();
    const Hand_Type hand = hands ? hands->Current_HandType : Hand_Type::Free;
    Set_ButtonState(view->Button_Free, hand == Hand_Type::Free);
    Set_ButtonState(view->Button_Build, hand == Hand_Type::Build);
    Set_ButtonState(view->Button_Fix, hand == Hand_Type::Repair);
    Set_ButtonState(view->Button_Clean, hand == Hand_Type::Clean);
    Set_ButtonState(view->Button_PressureWasher, hand == Hand_Type::PressureWasher);
}

void MechanicSelectionManager::Update_FoodDrinkList()
{
    const MechanicSelectionView* view = ViewIfLoaded();
    const AdvancedGameManager& game = *AdvancedGameManager::Instance;
    if (!view)
        return;
    HudPart::Show(view->foodDrinkPanel, false); // unless there is something in it
    if (!game.HungrinessActive && !game.ThirstActive)
        return;
    view->foodDrinkContainer->ForEachChild([](SceneObject& row) { row.Destroy(); });
    const SceneObject* rowTemplate =
        GameCanvas::Instance ? GameCanvas::Instance->Item_FoodDrink.Get() : nullptr;
    if (!rowTemplate || !InventoryManager::Instance)
        return;
    for (const Ref<ItemScript>& item : InventoryManager::Instance->FoodAndDrinks) {
        const std::string name = item->Name();
        const int32_t amount = FoodDrinkConsume::Stock(name);
        if (amount <= 0)
            continue;
        const FoodScript* food = item->Get<FoodScript>();
        const DrinkScript* drink = item->Get<DrinkScript>();
        FoodDrinkConsume& row =
            *rowTemplate->Instantiate(view->foodDrinkContainer.Get())->Get<FoodDrinkConsume>();
        HudPart::Show(view->foodDrinkPanel, true);
        if (food || drink)
            row.Assign(food ? food->Sprite : drink->Sprite, name, amount);
    }
}

// --- the tools ---------------------------------------------------------------------------------------------

static void SwitchHand(Hand_Type hand)
{
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(hand);
}

void MechanicSelectionManager::Click_Select_Mechanic(int32_t i)
{
    static constexpr Hand_Type hands[] = {Hand_Type::Free, Hand_Type::Build, Hand_Type::Repair,
                                          Hand_Type::Clean, Hand_Type::PressureWasher};
    if (i < 1 || i > 5)
        return;
    const Hand_Type hand = hands[i - 1];
    if (hand == Hand_Type::PressureWasher)
        return TakePressureWasher();
    SwitchHand(hand);
    if (hand == Hand_Type::Build)
        TakeHammer();
    else
        Toogle_Panel_MechanicSelection();
}

// Whoever has furniture wants to place it, everybody else needs some first.
void MechanicSelectionManager::TakeHammer()
{
    Panel_MechanicSelection.SetActive(false);
    const InventoryManager* furniture = InventoryManager::Instance.Get();
    const bool hasAny = furniture && std::ranges::any_of(furniture->Inventories, [](const auto& row) {
                            return row->CurrentInStorage > 0;
                        });
    if (hasAny)
        GameCanvas::Instance->Show_Inventory();
    else
        GameCanvas::Instance->Show_Panel_SellerShop();
}

void MechanicSelectionManager::TakePressureWasher()
{
    FPSHandRotator* hands = FPSHandRotator::Instance.Get();
    if (!Prefs::Has(WasherKey))
        return HudPart::Show(View()->WasherQuestion, true);
    if (!hands)
        return;
    if (hands->WasherBody)
        hands->WasherBody->Destroy();
    hands->Switch_Hand(Hand_Type::PressureWasher);
    Toogle_Panel_MechanicSelection();
    if (hands->Current_HandType != Hand_Type::PressureWasher)
        return; // they are full
    if (const SceneObject* device = Content::Template("dealerships/pressureWasher")) {
        hands->WasherBody = device->Instantiate(hands->WasherPlace.Get());
        CallLater(&MechanicSelectionManager::DelayParentNull, WasherFollows);
    }
}

void MechanicSelectionManager::BuyPressureWasher()
{
    HudPart::Show(View()->WasherQuestion, false);
    const int32_t price = GlobalFunctions::PriceGemsPressureWasher();
    if (!Till::Sell(Gems(price), {"unlock", "pressure_washer"}, [] { Prefs::SetInt(WasherKey, 1); }))
        return;
    GameCanvas::Instance->Show_Warning_Not("Succesfully purchased Pressure Washer!", true);
    Telemetry::FeatureUnlocked("pressure_washer", "gems", price);
    TakePressureWasher();
}

void MechanicSelectionManager::DelayParentNull()
{
    if (FPSHandRotator::Instance && FPSHandRotator::Instance->WasherBody)
        FPSHandRotator::Instance->WasherBody->SetParent(nullptr);
}

}
