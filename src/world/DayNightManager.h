// The game's clock: the time of day, the days, and all that happens when night falls and when the sun rises.
//
// In the second economy it stops at sunset until the player sleeps.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <string>
#include <vector>

class Label;
class Light;
class SellerCarSpawn;

class DayNightManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DayNightManager> Instance;

    float time = 0; // seconds since midnight
    int32_t day = 0;
    int32_t speed = 128; // seconds of the game in one of the player's
    float sunRiseHour = 8, sunSetHour = 20;
    float firstSaleTimeCapHour = 18; // in the first economy it isn't later before the first sale
    bool isDark = false;             // since night fell
    bool canStartDayNight = true;    // it runs
    Ref<Label> timetext, daytext;
    std::vector<Ref<Light>> lights; // on at night
    std::vector<Ref<SellerCarSpawn>> Sellers;
    Event<> EventToInvokeWhenSunRise, EventToInvokeWhenSunSet;

    bool IsHeld() const { return time >= LatestTime(); } // until the newcomer has done his task
    void Sleep();                                        // until the next morning
    void ForceNight10PM();
    std::string NightfallMessageV2() const;
    void StartFreeSellerRespawns(); // where there is no car

protected:
    void OnCreated() override { Instance = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    float LatestTime() const; // seconds
    void Advance();
    void Save() const;
    void ShowTime() const;
    void ShowDay() const;
    bool IsNight() const;
    void FallNight();
    void ChargeNight() const;
    void RiseSun();
    static void PayBillboards();
    static void ShowBills();
    Routine RespawnFreeSellerCars();

    bool loadedAtNight = false; // that night has been charged already
    float sinceSaved = 0;       // seconds
    Color timeTextColor;
};
