#include "hud/QorProgressHudView.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarsInfo.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

using namespace Hearthforge;

KIND(QorProgressHudView, Component)
{
    FIELD(title);
    FIELD(remainingTime);
    FIELD(percentage);
    FIELD(progressFill);
    FIELD(carIcon);
    FIELD(progressTextPrefix);
    FIELD(activeTitle);
    FIELD(idleTitle);
}

void QorProgressHudView::OnEnabled()
{
    source = Object().GetAbove<GameCanvas>();
    sharedGroup = source && source->progressUI ? source->progressUI->Get<CanvasGroup>().Get() : nullptr;
    Refresh();
}

void QorProgressHudView::Refresh()
{
    FitParent();
    const bool isActive = source && source->progressUI && source->progressUI->IsActive() &&
                          ShowsProgress::ShownTitle().starts_with(progressTextPrefix);
    if (!isActive) {
        RestoreVisibility();
        return Show(idleTitle, "--:--", 0);
    }
    if (sharedGroup && !ownsVisibility) {
        originalAlpha = sharedGroup->Alpha();
        sharedGroup->SetAlpha(0);
        ownsVisibility = true;
    }
    const std::string time = source->TimeText ? source->TimeText->Text() : "";
    Show(activeTitle, time.substr(std::min(time.find_first_of("0123456789"), time.size())),
         source->progressSlider ? 1 - source->progressSlider->NormalizedValue() : 0);
}

void QorProgressHudView::Show(const std::string& itsTitle, const std::string& time, float part)
{
    HudPart::Write(title, Texts::GetOrTerm(itsTitle));
    HudPart::Write(remainingTime, time);
    HudPart::Write(percentage, fmt::format("{}%", std::lrint(part * 100)));
    if (progressFill)
        progressFill->SetFillAmount(part);
}

void QorProgressHudView::RestoreVisibility()
{
    if (std::exchange(ownsVisibility, false) && sharedGroup)
        sharedGroup->SetAlpha(originalAlpha);
}

// On narrow screens it is smaller.
void QorProgressHudView::FitParent()
{
    if (const Rectangle* parent = Object().Parent() ? Object().Parent()->Get<Rectangle>().Get() : nullptr)
        Object().SetLocalScale(Vec3(std::clamp((parent->Size().x - 840) / 850, 0.4f, 1.0f)));
}

void QorProgressHudView::ShowCar(const SceneObject* car)
{
    if (!carIcon || (car && shownCar == car))
        return;
    shownCar = car;
    const CarCustomization* custom = car ? car->Get<CarCustomization>().Get() : nullptr;
    const carInfo* model = custom ? CarsInfo::Row(custom->CarId) : nullptr;
    const SpritePtr picture =
        model ? Sprites::Named(fmt::format("CarIconsV3/car{}", model->carImage)) : nullptr;
    carIcon->SetSprite(picture);
    carIcon->Object().SetActive(bool(picture));
}
