#include "town/BusCardV2.h"

#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/HudPart.h"
#include "market/MarketNoticesV2.h"
#include "market/MarketServiceV2.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "town/Destination.h"
#include "town/MinimapOptions.h"
#include "town/TaxiCardV2.h"
#include "town/TransportV2.h"

#include <fmt/format.h>

#include <array>

KIND(BusCardV2, Component)
{
    FIELD(box);
    FIELD(lockRow);
    FIELD(lockValue);
    FIELD(dayValue);
    FIELD(openValue);
    FIELD(timeValue);
    FIELD(shut);
    FIELD(route);
    FIELD(driveLabel);
    FIELD(taxi);
}

static constexpr Color Green{0.36f, 0.95f, 0.45f, 1}, Red{1, 0.36f, 0.32f, 1};
static constexpr float RowHeight = 50, BoxPadding = 6;

static void Write(const Ref<Label>& label, const std::string& text, bool isGood)
{
    HudPart::Write(label, text);
    label->SetColor(isGood ? Green : Red);
}

void BusCardV2::Apply(MinimapOptions& options)
{
    BusCardV2* details = options.Get<BusCardV2>();
    if (!EconomyService::IsV2() || !details)
        return;
    const Destination& place = Destination::Of(options.currentOption);
    details->card = &options;
    options.BgImage->SetSprite(Sprites::Named(place.Picture()));
    if (place.market)
        HudPart::Write(options.Title, NamesV2::Market(int32_t(*place.market)));
    else if (options.currentOption == Destination::Id::DragRace)
        HudPart::Write(options.Title, NamesV2::Feature("race"));
    const bool isTaxi = !TransportV2::AtBusStop();
    const bool hasRoute = isTaxi || TransportV2::DrivenCar(); // his own bays are beside a stop
    HudPart::Show(details->route, hasRoute);
    HudPart::Show(details->driveLabel, hasRoute);
    HudPart::Show(details->box ? &details->box->Object() : nullptr, true);
    details->taxi->Show(isTaxi, hasRoute);
    details->Refresh();
}

void BusCardV2::OnFrame()
{
    if (card && Clock::UnscaledTime() >= nextRefresh)
        Refresh();
}

void BusCardV2::Refresh()
{
    nextRefresh = Clock::UnscaledTime() + 1;
    const int32_t minute = int32_t(MarketServiceV2::Hour() * 60) % 1440;
    HudPart::Write(timeValue,
                   fmt::format("{}  {:02}:{:02}", MarketNoticesV2::WeekdayName(MarketServiceV2::Day()),
                               minute / 60, minute % 60));
    card->ShowLock(); // he may reach its level while he looks
    ShowLock();
    ShowHours();
}

void BusCardV2::ShowLock() const
{
    const Destination& place = Destination::Of(card->currentOption);
    const bool isLocked = place.IsLocked();
    HudPart::Show(lockRow, isLocked);
    if (isLocked)
        Write(lockValue,
              Texts::Fill(Texts::Get("V2_CardAtLevel", "AT LEVEL {0}"), fmt::to_string(place.UnlockLevel())),
              false);
    box->SetSizeDelta({box->SizeDelta().x, 2 * BoxPadding + RowHeight * (isLocked ? 4 : 3)});
}

struct Opening {
    int32_t opens, closes;
    std::string days; // on which it is
    bool isToday = true, isNow = false;
};

static Opening OpeningOf(const Destination& place)
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const std::string everyDay = Texts::Get("V2_CardEveryDay", "EVERY DAY");
    Opening opening{profile.time.dayStart, profile.time.dayEnd, everyDay};
    const double hour = MarketServiceV2::Hour();
    opening.isNow = hour >= opening.opens && hour < opening.closes;
    if (!place.market)
        return opening;

    const Economy::MarketLocation market = *place.market;
    const Economy::MarketV2::Hours hours = Economy::MarketV2::HoursOf(profile, market);
    opening.opens = hours.opens;
    opening.closes = hours.closes;
    const auto isOpenOn = [&](int32_t day) {
        return Economy::MarketV2::IsOpen(profile, market, day, opening.opens);
    };
    std::string days;
    int32_t count = 0;
    for (int32_t day = 0; day < 7; ++day)
        if (isOpenOn(day)) {
            days += (days.empty() ? "" : ", ") + MarketNoticesV2::WeekdayName(day);
            ++count;
        }
    if (count < 7)
        opening.days = days;
    opening.isToday = isOpenOn(MarketServiceV2::Day());
    opening.isNow = opening.isToday && MarketServiceV2::IsOpenNow(market);
    return opening;
}

void BusCardV2::ShowHours() const
{
    const Destination& place = Destination::Of(card->currentOption);
    HudPart::Show(shut, false);
    if (place.hours == Destination::Hours::Always) {
        Write(openValue, Texts::Get("V2_CardAllDay", "24 H"), true);
        return Write(dayValue, Texts::Get("V2_CardEveryDay", "EVERY DAY"), true);
    }
    const Opening opening = OpeningOf(place);
    Write(dayValue, opening.days, opening.isToday);
    Write(openValue, fmt::format("{:02}:00 – {:02}:00", opening.opens, opening.closes), opening.isNow);
    HudPart::Show(shut, !opening.isNow && !place.IsLocked());
}
