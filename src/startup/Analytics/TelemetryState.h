// What the reports remember from launch to launch. Its keys begin with "tlm_"; what concerns one car is in
// that car's record.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace TelemetryState {

int64_t NowUnix(); // seconds since 1970, like all moments here

bool Once(std::string_view key); // true for the first time ever
int64_t InstallUnixSeconds();    // when reports began
int64_t AppInstallUnixSeconds(); // as the device tells it, or else the same
int32_t LastLevelLogged();       // -1: none yet
void SetLastLevelLogged(int32_t level);
float PlaySeconds(); // of all launches
void SetPlaySeconds(float seconds);
int32_t PurchaseCount(); // without what was only restored
void SetPurchaseCount(int32_t count);
std::string InstallVersion();
void SetInstallVersion(std::string_view version);
double AdRevenueUsd();
void SetAdRevenueUsd(double dollars);

// Of an owned car, by its id.
void SetCarAcquired(std::string_view carKey);    // now
int32_t CarHoldMinutes(std::string_view carKey); // since then; -1: nobody knows
void AddCarSpend(std::string_view carKey, int32_t coins);
int32_t CarSpend(std::string_view carKey); // on its services
void ForgetCar(std::string_view carKey);

bool RememberTransaction(const std::string& transactionId); // false: it is known already
int32_t IncrementOfferSeen(std::string_view offerId);       // the new count

// A milestone is sent once: it is on its way until its report has been handed over, also in a later launch.
enum class Milestone : int32_t { Open, Sending, Done };
Milestone MilestoneState(std::string_view key);
void MilestoneSending(const std::string& key, std::string_view extras);
void MilestoneSent(const std::string& key);
void MilestoneSkipped(std::string_view key);
std::string MilestoneExtras(std::string_view key);
std::vector<std::string> SendingMilestones();

}
