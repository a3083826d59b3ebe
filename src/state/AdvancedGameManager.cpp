/*
 * Changes the player's coins, gems and experience and shows the result. The stored preferences
 * hold the true balances: Move writes and saves them, then come telemetry, sound and the canvas.
 * playerValues is a copy, refreshed by ShowStatus, and OnFrame compares it with the store to catch
 * writes made elsewhere. The static methods also work without an Instance; they then skip the
 * copy.
 */
#include "state/AdvancedGameManager.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "meta/XpV2.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/InventoryManager.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/Progress.h"

KIND(Hearthforge::AdvancedGameManager, Component)
{
    FIELD(CameraMain);
    FIELD(controllerType);
    FIELD(HungrinessActive);
    FIELD(ThirstActive);
    FIELD(HungerSpeed);
    FIELD(ThirstSpeed);
    FIELD(CurrentMode);
    FIELD(StartingMoneyAmount);
    FIELD(StartingExpAmount);
    FIELD(InteractingKey);
    FIELD(RepairingKey);
    FIELD(GrabbingKey);
}

namespace Hearthforge {

Ref<AdvancedGameManager> AdvancedGameManager::Instance;
// Read once in OnCreated, so it takes effect if it is set before the object is created.
bool AdvancedGameManager::playsByTouch = false;

void AdvancedGameManager::OnCreated()
{
    Instance = this;
    if (playsByTouch)
        controllerType = ControllerType::Mobile;
    UpdatePlayerValues();
    // Comes before the speeds are set: V2 turns hunger off, and the next test then brings
    // HungerSpeed to 0 as well.
    if (EconomyService::IsV2())
        HungrinessActive = false;
    if (!HungrinessActive)
        HungerSpeed = 0;
    if (!ThirstActive)
        ThirstSpeed = 0;
}

void AdvancedGameManager::OnStarted()
{
    if (GameCanvas::Instance && GameCanvas::Instance->Crosshair)
        GameCanvas::Instance->Crosshair->SetActive(true);
    DailyStart();
    if (InventoryManager::Instance)
        InventoryManager::Instance->LoadBuiltObjects();
}

// Others write balances as well, and a payment that fails is taken back.
void AdvancedGameManager::OnFrame()
{
    // Just these three are compared. A change of level, name or health alone does not cause a
    // refresh here.
    if (playerValues.Money != QorPlayerPref::Money.Get() || playerValues.Gems != QorPlayerPref::Gems.Get() ||
        playerValues.Experience != QorPlayerPref::Experience.Get())
        ShowStatus();
}

void AdvancedGameManager::DailyStart()
{
    if (CameraMain)
        CameraMain->SetActive(true);
    if (GameCanvas::Instance)
        GameCanvas::Instance->Blink();
    if (FirstPersonController::Instance)
        FirstPersonController::Instance->SetEnabled(true);
    if (CameraScript::Instance)
        CameraScript::Instance->SetEnabled(true);
}

// Does not test whether the balance covers the price; that is up to the caller, since Move goes
// below zero: 100 less 150 leaves -50.
void AdvancedGameManager::Spend(int32_t price, const EconReason& reason)
{
    // Joins the counter of spent coins and the balance: if either write throws before Keep, both
    // are taken back. Telemetry, sound and canvas follow Keep, so they report a payment that
    // stands.
    AllOrNothing payment;
    Deeds::Count(CountersV2::Spent, price);
    // StartingMoneyAmount counts as the balance where no money is stored yet: 1000 with a price of
    // 200 leaves 800.
    const int32_t left = Move(QorPlayerPref::MONEY, -price, Instance ? Instance->StartingMoneyAmount : 0);
    payment.Keep();
    Telemetry::EconomyTxn("coins", "sink", price, left, reason);
    ShowStatus();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_MoneySpent();
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_SpendGet(-price);
}

// Gems have no counter of what was spent, so there is a single balance to write and no need for
// AllOrNothing.
void AdvancedGameManager::SpendGems(int32_t price, const EconReason& reason)
{
    const int32_t left = Move(QorPlayerPref::GEMS, -price);
    Telemetry::EconomyTxn("gems", "sink", price, left, reason);
    ShowStatus();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_MoneySpent();
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_SpendGetGems(-price);
}

void AdvancedGameManager::Get(CollactableType type, int32_t amount, const EconReason& reason)
{
    if (type == CollactableType::Experience) {
        // Under V2, experience given while XpV2 is not granting is dropped without a sound or an
        // error. Experience that passes is not reported to EconomyTxn.
        if (EconomyService::IsV2() && !XpV2::Granting())
            return;
        Move(QorPlayerPref::EXPERIENCE, amount);
        if (AudioManager::Instance)
            AudioManager::Instance->Play_Experience();
        ShowStatus();
        return;
    }
    const bool isGems = type == CollactableType::Gems;
    const int32_t balance = Move(isGems ? QorPlayerPref::GEMS : QorPlayerPref::MONEY, amount);
    Telemetry::EconomyTxn(isGems ? "gems" : "coins", "source", amount, balance, reason);
    if (AudioManager::Instance)
        AudioManager::Instance->Play_MoneyEarned();
    ShowStatus();
    if (GameCanvas::Instance) {
        if (isGems)
            GameCanvas::Instance->Show_SpendGetGems(amount);
        else
            GameCanvas::Instance->Show_SpendGet(amount);
    }
}

// The one place where these methods change a balance. fallback stands in just where the key is
// missing, and the result is saved at once.
int32_t AdvancedGameManager::Move(std::string_view key, int32_t amount, int32_t fallback)
{
    // Added as double, which holds such sums exactly, so the sum cannot overflow before it is
    // limited: 2147483647 plus 1 stays 2147483647.
    const int32_t balance = SaturateToInt32(double(Prefs::GetInt(key, fallback)) + amount);
    Prefs::SetInt(key, balance);
    Prefs::Save();
    return balance;
}

// Refreshes the copy before the canvas, which also leaves OnFrame no difference to find for the
// same change.
void AdvancedGameManager::ShowStatus()
{
    if (Instance)
        Instance->UpdatePlayerValues();
    if (GameCanvas::Instance)
        GameCanvas::Instance->UpdateStatus();
}

void AdvancedGameManager::UpdatePlayerValues()
{
    playerValues.Experience = QorPlayerPref::Experience.Get();
    playerValues.Money = QorPlayerPref::Money.Get();
    playerValues.PlayerLevel = Progress::Level();
    playerValues.Gems = QorPlayerPref::Gems.Get();
    playerValues.Name = Prefs::GetText("ProfileName");
    // Without a hero the last known health is kept.
    if (HeroPlayerScript::Instance)
        playerValues.Health = HeroPlayerScript::Instance->Health;
}

// Stored under a key of its own, apart from DriverName. The copy is refreshed, but the canvas is
// not told.
void AdvancedGameManager::Set_ProfileName(const std::string& name)
{
    Prefs::SetText("ProfileName", name);
    Prefs::Save();
    UpdatePlayerValues();
}

}
