// The laptop's page of workers, in the second economy: for a day, or for good.
#include "economy/EconomyProfileV2.h"
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "market/LaptopManager.h"
#include "meta/WorkersV2.h"
#include "store/PurchasesV2.h"

#include <fmt/format.h>

#include <cmath>

using WorkersV2::Worker;
using WorkersV2::WorkerKind;

namespace {

std::string Hours(const char* term, const char* english, double hours)
{
    return Texts::Fill(Texts::Get(term, english), fmt::to_string(int32_t(std::ceil(hours))));
}

std::string Status(Worker worker)
{
    if (!WorkersV2::Hired(worker))
        return "";
    std::string status = WorkersV2::Permanent(worker)
                             ? Texts::Get("V2_WorkerForGood", "hired for good")
                             : Hours("V2_WorkerHoursLeft", "{0}h left", WorkersV2::HoursLeft(worker));
    if (worker == Worker::Driver && !WorkersV2::DriverReady() && WorkersV2::Missing(worker).empty())
        status += " - " + Hours("V2_DriverResting", "resting {0}h", WorkersV2::DriverRestHoursLeft());
    return status;
}

void ShowTexts(const SceneObject& row, Worker worker)
{
    const WorkerKind& kind = WorkerKind::Of(worker);
    const std::string status = Status(worker), missing = WorkersV2::Missing(worker);
    std::string title = Texts::Get(kind.titleTerm, kind.title);
    if (!status.empty())
        title += "  (" + status + ")";
    row.FindPath("Info/CarNameTxt")->Get<Label>()->SetText(title);
    row.FindPath("Info/CarYearTxt")
        ->Get<Label>()
        ->SetText(!missing.empty()               ? missing
                  : WorkersV2::Permanent(worker) ? Texts::GetOrTerm(kind.textForGood)
                                                 : Texts::Get(kind.textTerm, kind.text));
}

// The store may take its time: the page is filled anew once he is the player's.
void OfferForGood(const SceneObject& row, Worker worker, const std::function<void()>& refill)
{
    const std::string_view product = WorkerKind::Of(worker).product;
    Button& button = *row.FindPath("Buttons/TeleportBtn")->Get<Button>();
    button.Object().SetActive(!WorkersV2::Permanent(worker) && WorkersV2::Missing(worker).empty() &&
                              PurchasesV2::Available(product));
    button.Object().GetBelow<Label>(true)->SetText(Texts::Get("V2_WorkerBuyForGood", "FOR GOOD") + "\n" +
                                                   PurchasesV2::Price(product));
    button.onClick.Add([product] { PurchasesV2::Buy(product, "laptop_workers"); });
    PurchasesV2::Granted().Add(Ref<Referable>(&button), [product, refill](const std::string& granted) {
        if (granted == product)
            refill();
    });
}

}

void LaptopManager::ShowWorkersV2()
{
    OpenListPanelV2(Texts::GetOrTerm("Workers"), false);
    FillWorkersV2();
}

void LaptopManager::FillWorkersV2()
{
    listRows->ForEachChild([](SceneObject& row) { row.Destroy(); });
    for (const WorkerKind& kind : WorkerKind::All()) {
        const Worker worker = kind.worker;
        const SceneObject& row = *Content::Template("dealerships/WorkerElement")->Instantiate(listRows.Get());
        ShowTexts(row, worker);
        OfferForGood(row, worker, [this] { FillWorkersV2(); });
        const bool isHired = WorkersV2::Hired(worker);
        Button& hire = *row.FindPath("Buttons/OnSaleBtn")->Get<Button>();
        hire.SetInteractable(!isHired && WorkersV2::Missing(worker).empty());
        hire.Object().GetBelow<Label>(true)->SetText(
            isHired ? Texts::Get("V2_WorkerHired", "HIRED")
                    : Texts::Fill(Texts::Get("V2_WorkerHire", "HIRE {0} GEMS"),
                                  fmt::to_string(WorkersV2::DayGems(worker))));
        hire.onClick.Add(this, [this, worker] {
            if (WorkersV2::HireForADay(worker))
                FillWorkersV2();
        });
    }
}
