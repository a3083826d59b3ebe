#include "ui/menus/TravelCard.h"

#include "base/Unicode.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Rectangle.h"

KIND(TravelCard, Component)
{
    FIELD(group);
    FIELD(blink);
    FIELD(header);
    FIELD(destination);
    FIELD(tip);
    FIELD(track);
    FIELD(travelled);
    FIELD(bus);
    FIELD(tipTerms);
    FIELD(tipFallbacks);
    OPERATION(Begin);
    OPERATION(Finish);
    OPERATION(Hide);
}

int32_t TravelCard::lastTip = -1;

namespace {

constexpr float LongestStep = 0.1f;

}

std::string TravelCard::Tr(std::string_view term, const std::string& fallback)
{
    return Texts::Get(term, fallback);
}

void TravelCard::Begin(const std::string& to)
{
    Object().SetActive(true);
    header->Object().SetActive(!to.empty());
    destination->Object().SetActive(!to.empty());
    header->SetText(Tr("TRAVEL_To", "TRAVELLING TO"));
    destination->SetText(ToUpper(to));
    ShowTip();
    progress = 0;
    running = true;
    finished = false;
    Place();
    Follow();
}

// Never the same one twice in a row.
void TravelCard::ShowTip()
{
    if (tipTerms.empty())
        return;
    const auto count = int32_t(tipTerms.size());
    int32_t next = Random::Shared().Below(count);
    if (next == lastTip && count > 1)
        next = (next + 1) % count;
    lastTip = next;
    const size_t i = size_t(next);
    tip->SetText(Tr("TRAVEL_Tip", "TIP") + ": " +
                 Tr(tipTerms[i], i < tipFallbacks.size() ? tipFallbacks[i] : ""));
}

void TravelCard::Finish()
{
    finished = true;
}

void TravelCard::Hide()
{
    running = false;
    Object().SetActive(false);
}

void TravelCard::OnFrame()
{
    if (!running) {
        Hide();
        return;
    }
    const float step = std::min(Clock::UnscaledFrame(), LongestStep);
    progress = finished ? Space::MoveTowards(progress, 1, FinishRate * step)
                        : glm::mix(progress, WhileLoading, Motion::Approach(LoadingRate, step));
    Place();
    Follow();
    if (finished && progress >= 1 && group->Alpha() <= 0.01f)
        Hide();
}

void TravelCard::Place()
{
    const float way = track->Size().x * progress;
    travelled->SetSize({way, travelled->Size().y});
    bus->SetPosition({way, bus->Position().y});
}

void TravelCard::Follow()
{
    group->SetAlpha(blink && blink->Object().IsActive() ? blink->GetColor().a : 0);
}
