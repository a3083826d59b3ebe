#include "state/PaidAhead.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/prefs/Stored.h"
#include "hud/GameCanvas.h"
#include "state/AdvancedGameManager.h"

KIND(PaidAhead, Component) {}

static constexpr Stored<int32_t> CoinsAhead{"PaidAheadCoins"}, GemsAhead{"PaidAheadGems"};

Ref<PaidAhead> PaidAhead::instance;

static void Add(const Hearthforge::Price& price, int32_t sign)
{
    const Stored<int32_t>& sum = price.isInGems ? GemsAhead : CoinsAhead;
    sum.Raise(sign * price.amount);
    if (sum.Get() <= 0)
        sum.Delete();
}

void PaidAhead::Note(const Hearthforge::Price& price, float seconds)
{
    if (!instance || price.amount <= 0)
        return;
    Add(price, 1);
    instance->things.push_back({price, Clock::GameTime() + seconds});
}

void PaidAhead::HasAll()
{
    if (!instance)
        return;
    for (const Thing& thing : instance->things)
        Add(thing.price, -1);
    instance->things.clear();
}

void PaidAhead::OnStarted()
{
    AllOrNothing refund;
    bool isOwed = false;
    for (const auto& [sum, type] :
         {std::pair(CoinsAhead, CollactableType::Money), std::pair(GemsAhead, CollactableType::Gems)}) {
        const int32_t amount = sum.Get();
        sum.Delete();
        if (amount <= 0)
            continue;
        isOwed = true;
        Hearthforge::AdvancedGameManager::Get(type, amount, {"other", "refund"});
    }
    refund.Keep();
    if (!isOwed)
        return;
    Prefs::Save();
    Hearthforge::GameCanvas::Instance->Show_Warning_Not("The game ended too soon. You have your money back.",
                                                        true);
}

void PaidAhead::OnFrame()
{
    const auto had = std::erase_if(things, [](const Thing& thing) {
        if (Clock::GameTime() < thing.had)
            return false;
        Add(thing.price, -1);
        return true;
    });
    if (had > 0)
        Prefs::Save();
}
