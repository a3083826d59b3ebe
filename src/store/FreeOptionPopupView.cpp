#include "store/FreeOptionPopupView.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "state/VouchersV2.h"
#include "store/FreeRewards.h"

#include <fmt/format.h>

using Hearthforge::GameCanvas;

KIND(FreeOptionPopupView, Component)
{
    FIELD(kind);
    FIELD(freeColumn);
    FIELD(freeCountText);
    FIELD(freeAvailableText);
    FIELD(infoText);
    FIELD(infoWithFree);
    FIELD(infoWithoutFree);
    FIELD(onUseFree);
    FIELD(gameCanvasMethod);
    FIELD(routeThroughPayButton);
    OPERATION(Refresh);
    OPERATION(UseFree);
}

// Of the count, by its button.
static constexpr Color OnGreen{0.024f, 0.157f, 0.059f, 1};
static constexpr Color OnGrey{0.435f, 0.51f, 0.69f, 1};

void FreeOptionPopupView::Show(bool isOffered, const std::string& count, const std::string& available,
                               bool isEnough)
{
    if (freeColumn) {
        freeColumn->SetActive(isOffered);
        if (Button* use = freeColumn->GetBelow<Button>(true))
            use->SetInteractable(isEnough);
    }
    if (freeCountText)
        freeCountText->SetText(count);
    if (freeAvailableText) {
        freeAvailableText->SetText(available);
        freeAvailableText->SetColor(isEnough ? OnGreen : OnGrey);
    }
    if (infoText)
        infoText->SetTerm(isEnough ? infoWithFree : infoWithoutFree);
}

void FreeOptionPopupView::Refresh()
{
    if (EconomyService::IsV2())
        return RefreshV2();
    const int32_t count = FreeRewards::Count(kind);
    Show(count > 0, fmt::to_string(count), fmt::format("{} {}", count, Texts::GetOrTerm("AVAILABLE")),
         count > 0);
}

void FreeOptionPopupView::RefreshV2()
{
    const std::optional<VouchersV2::Kind> voucher = VouchersV2::From(kind);
    const int32_t owned = voucher ? VouchersV2::Count(*voucher) : 0;
    const int32_t needed = voucher ? VouchersV2::Needed(VouchersV2::PopupCar.Get(), *voucher) : 1;
    Show(owned > 0 && !TutorialV2::Active(), fmt::to_string(owned),
         fmt::format("{} OF {} VOUCHERS", needed, owned), owned >= needed);
    const bool hasVideo = kind == FreeKind::Refuelling;
    if (SceneObject* video = Object().FindBelow("VideoColumn"))
        video->SetActive(hasVideo);
    if (infoText) // both of its texts speak of a video
        infoText->Object().SetActive(hasVideo);
}

void FreeOptionPopupView::UseFree()
{
    if (routeThroughPayButton) {
        GameCanvas::UseFreeOnNextPay = true;
        routeThroughPayButton->onClick.Raise();
        GameCanvas::UseFreeOnNextPay = false;
        return;
    }
    onUseFree.Raise();
    if (!gameCanvasMethod.empty() && GameCanvas::Instance)
        GameCanvas::Instance->Object().Send(gameCanvasMethod);
}
