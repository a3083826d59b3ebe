#include "engine/ui/Taps.h"

#include "engine/core/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double TimeToRead = 1.5;    // seconds, for whoever stops tapping
constexpr double TimeToGrasp = 1;     // what has come up by itself
constexpr double LongestTapping = 10; // by somebody who hasn't looked

// The last press that was heard, and how it goes on in the same place.
struct {
    Vec2 position{0};
    Ref<SceneObject> pressed;
    double heardAt = -TimeToRead, lastTap = -TimeToRead;
    double readAt = 0;   // however he goes on
    bool isRead = true;  // what he has pressed
    bool mayDeal = true; // and he doesn't just tap twice to be sure
} tapping;

struct {
    Ref<SceneObject> control;
    double until = 0;
} waiting;

struct {
    Ref<SceneObject> news; // none: everything
    bool isAll = true;
    double since = 0, until = 0;
} resting;

double lookedAwayAt = -TimeToGrasp;

double lastDeal = -TimeToGrasp;
double lastPress = -TimeToGrasp, tapsSince = -TimeToGrasp; // wherever, without a look in between

}

bool Taps::Hear(const Pointer& press)
{
    constexpr double Look = 0.7; // s
    const double now = Clock::UnscaledTime();
    if (now > std::exchange(lastPress, now) + Look)
        tapsSince = now;
    const float reach = Pointers::Finger / 2 * Canvas::ScreenSize().y / 1080;
    SceneObject* over = Pointers::ReceiverAbove(press.over.Get());
    const bool goesOn =
        now < tapping.lastTap + TimeToRead &&
        (glm::distance(press.position, tapping.position) <= reach || (over && over == tapping.pressed.Get()));
    const auto lyingThere = [&press] {
        const Vec2& place = tapping.position;
        return Pointers::ReceiverAbove(press.isFinger ? Pointers::TopForFinger(place)
                                                      : Pointers::TopAt(place));
    };
    const bool isNew = goesOn && over != tapping.pressed.Get() && lyingThere() != tapping.pressed.Get();
    if (goesOn)
        tapping.lastTap = now;
    if (IsResting() && (resting.isAll || (over && resting.news && over->IsBelow(*resting.news)))) {
        if (!goesOn) // his next one is as blind, but he has aimed at it
            tapping = {press.position, over, tapping.heardAt, now, now + TimeToRead, false, false};
        return false;
    }
    if (isNew && now < tapping.heardAt + TimeToNotice) {
        waiting = {over, tapping.heardAt + TimeToNotice};
        return false;
    }
    const bool isRead = !isNew && (!goesOn || tapping.isRead || now >= tapping.readAt);
    const double readAt = isNew ? now + LongestTapping : tapping.readAt;
    const bool mayDeal = isRead && now >= lastDeal + (goesOn ? TimeToGrasp : TimeToNotice);
    tapping = {press.position, over, now, now, readAt, isRead, mayDeal};
    return true;
}

// What he meant may have lain there until a moment ago: this has come up since, says something else, or its
// list was moved.
static double NewAt(const SceneObject& pressed)
{
    double newAt = lookedAwayAt;
    for (const Label* words : pressed.GetAllBelow<Label>())
        newAt = std::max(newAt, words->NewAt());
    if (const ScrollView* list = pressed.GetAbove<ScrollView>())
        newAt = std::max(newAt, list->MovedAt());
    return resting.news && pressed.IsBelow(*resting.news) ? std::max(newAt, resting.since) : newAt;
}

// Nor does he look who has been tapping about since before it came.
static bool IsNews(const SceneObject& pressed)
{
    const double now = Clock::UnscaledTime(), newAt = NewAt(pressed);
    return now < newAt + TimeToGrasp || (tapsSince < newAt && now < newAt + LongestTapping);
}

// Keys and what goes on by itself have tapped on nothing.
bool Taps::MayDeal()
{
    if (!Pointers::IsClicking())
        return true;
    if (Pointers::IsSwiping()) // he only looks round
        return false;
    if (tapping.pressed && IsNews(*tapping.pressed)) {
        if (tapping.isRead) // whoever just taps on still doesn't look
            tapping.readAt = tapping.heardAt + LongestTapping;
        tapping.isRead = tapping.mayDeal = false;
    }
    if (tapping.mayDeal)
        lastDeal = Clock::UnscaledTime();
    else if (!tapping.isRead)
        waiting = {tapping.pressed, std::min(tapping.lastTap + TimeToRead, tapping.readAt)};
    return tapping.mayDeal;
}

void Taps::Forget()
{
    tapping.lastTap = -TimeToRead;
}

void Taps::Rest(SceneObject* news)
{
    const double now = Clock::UnscaledTime();
    resting = {news, !news, now, now + TimeToNotice};
}

void Taps::OnLookedAway()
{
    lookedAwayAt = Clock::UnscaledTime();
}

bool Taps::IsResting()
{
    return Clock::UnscaledTime() < resting.until;
}

bool Taps::KeepsWaiting(const SceneObject& control)
{
    return waiting.control.Get() == &control && Clock::UnscaledTime() < waiting.until;
}
