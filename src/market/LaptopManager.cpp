#include "market/LaptopManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "market/LaptopBuyV2.h"
#include "market/OnlineCarList.h"
#include "market/OrdersV2.h"
#include "meta/DealershipNameV2.h"
#include "meta/TutorialV2.h"
#include "meta/WorkersV2.h"
#include "player/HeroPlayerScript.h"
#include "state/AudioManager.h"
#include "state/Bills.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "ui/QorCustomizationBottomItem.h"
#include "ui/menus/UpgradeMenu.h"

using Hearthforge::AudioManager;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(LaptopManager, Component)
{
    FIELD(OnlineMarketParent);
    FIELD(OnlineCarsListParent);
    FIELD(OnlineCarsListScrollView);
    FIELD(LocalCarsParent);
    FIELD(listRows);
    FIELD(soldOut);
    FIELD(marketTabs);
    FIELD(onlineTab);
    FIELD(localTab);
    FIELD(listTitle);
    FIELD(EmailParent);
    FIELD(loginParent);
    FIELD(usernameText);
    FIELD(passcodeText);
    FIELD(fakePasscode);
    FIELD(loginStartDelay);
    FIELD(loginKeystrokeInterval);
    FIELD(loginHoldDelay);
    FIELD(systemTimeText);
    FIELD(tilesV1);
    FIELD(tilesV2);
    FIELD(buyCarsBtn);
    FIELD(myCarsBtn);
    FIELD(requestsBtn);
    FIELD(workersBtn);
    FIELD(requestsBadge);
    FIELD(billsBadge);
    OPERATION(ShowMarketPlace);
    OPERATION(ShowOnlineCarList);
    OPERATION(ShowLocalCarsList);
    OPERATION(ShowBuyCarsV2);
    OPERATION(ShowWorkersV2);
    OPERATION(ShowEmail);
    OPERATION(ShowStart);
    OPERATION(CloseLaptop);
    HANDLER(CloseOnlineMarket, self.ShowStart());
    HANDLER(ShowMyCarsV2, UpgradeMenu::Open(UpgradeMenu::MyCarsPageIndex));
    HANDLER(ShowBills, UpgradeMenu::Open(UpgradeMenu::BillsPageIndex));
    HANDLER(ShowDecoration, GameCanvas::Instance->Show_Panel_SellerShop());
    HANDLER(OpenRename, DealershipNameV2::OpenRename());
}

Ref<LaptopManager> LaptopManager::Current;

static constexpr float ArmsLength = 3; // m

// --- opening and closing -----------------------------------------------------------------------------------

void LaptopManager::OnEnabled()
{
    Current = this;
    if (HeroPlayerScript::Instance)
        seat = HeroPlayerScript::Instance->Object().Position();
    ShowStart();
    StartRoutine(SimulateLogin());
    OnFrame();
}

void LaptopManager::OnFrame()
{
    systemTimeText->SetText(Clock::DateText(Clock::UtcTicks()).substr(11, 5));
    billsBadge->SetActive(Bills::Owed() > 0);
    if (const std::string name = Progress::DealershipName.Get(); !name.empty())
        usernameText->SetText(name); // he may change it here
    soldOut->SetActive(listRows->ChildCount() == 0);
    // Whoever takes the player elsewhere needn't know about the laptop.
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (hero && glm::distance(seat, hero->Object().Position()) > ArmsLength)
        CloseLaptop();
}

void LaptopManager::OnDisabled()
{
    if (Current == this)
        Current = {};
}

void LaptopManager::CloseLaptop()
{
    GameCanvas::Instance->LaptopPopup.SetActive(false);
}

Routine LaptopManager::SimulateLogin()
{
    loginParent->SetActive(true);
    passcodeText->SetText("");
    co_await Wait::RealSeconds(loginStartDelay);
    for (size_t typed = 1; typed <= fakePasscode.size(); ++typed) {
        passcodeText->SetText(fakePasscode.substr(0, typed));
        co_await Wait::RealSeconds(loginKeystrokeInterval);
    }
    co_await Wait::RealSeconds(loginHoldDelay);
    loginParent->SetActive(false);
}

// --- the start page ----------------------------------------------------------------------------------------

void LaptopManager::ShowStart()
{
    AudioManager::Click();
    LocalCarsParent->SetActive(false);
    OnlineMarketParent->SetActive(false);
    EmailParent->SetActive(false);
    ShowTiles();
}

void LaptopManager::ShowPage(SceneObject& page)
{
    AudioManager::Click();
    page.SetActive(true);
}

void LaptopManager::ShowTiles()
{
    const bool isV2 = EconomyService::IsV2();
    myCarsBtn->Parent()->ForEachChild([](SceneObject& tile) { tile.SetActive(true); });
    for (const Ref<SceneObject>& tile : tilesV1)
        tile->SetActive(!isV2);
    for (const Ref<SceneObject>& tile : tilesV2)
        tile->SetActive(isV2);
    if (!isV2)
        return;
    buyCarsBtn->SetActive(LaptopBuyV2::Unlocked());
    requestsBtn->SetActive(OrdersV2::Unlocked());
    requestsBadge->SetActive(OrdersV2::Current().has_value());
    workersBtn->SetActive(WorkersV2::Unlocked());
    if (const SceneObject* only = TutorialTile())
        only->Parent()->ForEachChild([only](SceneObject& tile) { tile.SetActive(&tile == only); });
}

SceneObject* LaptopManager::TutorialTile() const
{
    if (TutorialV2::LaptopOnlyBuyCars())
        return buyCarsBtn.Get();
    return TutorialV2::LaptopOnlyMyCars() ? myCarsBtn.Get() : nullptr;
}

// --- the market place of the first economy -----------------------------------------------------------------

void LaptopManager::ShowMarketPlace()
{
    if (EconomyService::IsV2())
        return UpgradeMenu::Open(UpgradeMenu::MyCarsPageIndex);
    listTitle->Object().SetActive(false);
    marketTabs->SetActive(true);
    ShowPage(*OnlineMarketParent);
    ShowOnlineCarList();
}

void LaptopManager::SetMarketTab(bool online)
{
    using State = QorCustomizationBottomItem::State;
    OnlineCarsListParent->SetActive(online);
    LocalCarsParent->SetActive(!online);
    onlineTab->ChangeState(online ? State::selected : State::unselected);
    localTab->ChangeState(online ? State::unselected : State::selected);
}

void LaptopManager::ShowOnlineCarList()
{
    SetMarketTab(true);
}

void LaptopManager::ShowLocalCarsList()
{
    SetMarketTab(false);
}

// --- the lists of the second economy -----------------------------------------------------------------------

void LaptopManager::OpenListPanelV2(const std::string& title, bool refreshButton)
{
    if (OnlineCarList* list = OnlineCarsListScrollView->Get<OnlineCarList>())
        list->Destroy(); // or it would draw the first economy's cars, and keep them
    marketTabs->SetActive(false);
    listTitle->SetText(title);
    listTitle->Object().SetActive(true);
    LocalCarsParent->SetActive(false);
    OnlineCarsListParent->FindChild("BtnRefresh")->SetActive(refreshButton);
    OnlineCarsListParent->SetActive(true);
    ShowPage(*OnlineMarketParent);
}

void LaptopManager::ShowBuyCarsV2()
{
    OpenListPanelV2(Texts::GetOrTerm("Today's cars"), true);
    LaptopBuyV2::WireRefresh(*OnlineCarsListParent->FindChild("BtnRefresh")->Get<Button>(),
                             [self = Ref(this)] {
                                 if (self)
                                     self->FillBuyCarsV2();
                             });
    FillBuyCarsV2();
}

void LaptopManager::FillBuyCarsV2()
{
    if (!Object().IsActive())
        return;
    const Ref self(this);
    LaptopBuyV2::Fill(
        *listRows, [self] { self->FillBuyCarsV2(); }, [self] { self->BoughtV2(); });
}

// The tutorial goes on outside.
void LaptopManager::BoughtV2()
{
    if (!TutorialV2::Active())
        return;
    CloseLaptop();
    GameCanvas::Instance->ResetPlayerTouch();
}
