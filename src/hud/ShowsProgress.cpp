#include "hud/ShowsProgress.h"

#include "engine/text/Texts.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace Hearthforge {

static std::vector<ShowsProgress*>& Askers()
{
    static std::vector<ShowsProgress*>& all = *new std::vector<ShowsProgress*>; // the last leave it at exit
    return all;
}

static std::string_view shownTitle;

std::string_view ShowsProgress::ShownTitle()
{
    return shownTitle;
}

void ShowsProgress::Pass()
{
    const std::vector<ShowsProgress*> askers = Askers();
    for (ShowsProgress* each : askers) {
        const bool isHidden = each != askers.back();
        if (std::exchange(each->stopShowingCountdown, isHidden) != isHidden)
            each->OnProgressShown(!isHidden);
    }
}

// Until its new owner draws on it.
static void HideBar()
{
    if (GameCanvas* hud = GameCanvas::Instance.Get())
        HudPart::Show(hud->progressUI, false);
}

void ShowsProgress::ShowProgress()
{
    if (stopShowingCountdown)
        HideBar();
    std::erase(Askers(), this);
    Askers().push_back(this);
    Pass();
}

void ShowsProgress::HideProgress()
{
    if (std::erase(Askers(), this) == 0 || std::exchange(stopShowingCountdown, true))
        return;
    HideBar();
    OnProgressShown(false);
    Pass();
}

void ShowsProgress::DrawProgress(const char* title, float secondsLeft, float secondsInAll, Bar bar)
{
    GameCanvas* hud = GameCanvas::Instance.Get();
    if (stopShowingCountdown || !hud)
        return;
    const float left = secondsInAll > 0 ? std::clamp(secondsLeft / secondsInAll, 0.0f, 1.0f) : 0;
    const float part = bar == Bar::Fills ? 1 - left : left;
    HudPart::Show(hud->progressUI, true);
    shownTitle = title;
    HudPart::Write(hud->ProgressText, Texts::GetOrTerm(title));
    HudPart::Write(hud->percentText, fmt::format("{}%", std::lrint(part * 100)));
    hud->UpdateCountdownUI(secondsLeft);
    if (hud->progressSlider)
        hud->progressSlider->SetNormalizedValue(part);
}

}
