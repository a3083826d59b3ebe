#include "packages/adverts/AdvertScreen.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Taps.h"

#include <cmath>
#include <utility>

KIND(AdvertScreen, Component)
{
    FIELD(sheets);
    FIELD(ring);
    FIELD(count);
    FIELD(rewardAhead);
    FIELD(rewardEarned);
    FIELD(closeSymbol);
    OPERATION(Close);
}

static constexpr float Length = 5; // seconds

void AdvertScreen::Open(Show show)
{
    SceneObject* object = Content::Template("adverts/screen")->Instantiate();
    object->KeepAcrossScenes();
    AdvertScreen& screen = *object->Get<AdvertScreen>();
    screen.show = std::move(show);
    screen.remaining = Length;
}

bool AdvertScreen::IsOpen()
{
    return Find::First<AdvertScreen>();
}

void AdvertScreen::OnStarted()
{
    static size_t next = 0;
    for (size_t i = 0; i < sheets.size(); ++i)
        sheets[i]->SetActive(i == next % sheets.size());
    ++next;
    rewardAhead->SetActive(show.isRewarded);
    ShowRemaining();
}

void AdvertScreen::OnFrame()
{
    if (isWatched)
        return;
    remaining -= Clock::UnscaledFrame();
    ShowRemaining();
    if (remaining > 0)
        return;
    isWatched = true;
    rewardAhead->SetActive(false);
    rewardEarned->SetActive(show.isRewarded);
    if (show.onWatched)
        show.onWatched();
}

void AdvertScreen::ShowRemaining() const
{
    ring->SetFillAmount(remaining / Length);
    count->SetText(std::to_string(int(std::ceil(std::max(remaining, 0.0f)))));
    count->Object().SetActive(remaining > 0);
    closeSymbol->SetActive(remaining <= 0);
}

void AdvertScreen::Close()
{
    const std::function<void()> onClosed = std::move(show.onClosed);
    Taps::OnLookedAway();
    Object().Destroy();
    if (onClosed)
        onClosed();
}
