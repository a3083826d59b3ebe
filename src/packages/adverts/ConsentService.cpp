#include "packages/adverts/ConsentService.h"

#include "base/NumberText.h"
#include "packages/adverts/ConsentForm.h"
#include "startup/Ads/ConsentRegion.h"

#include <atomic>
#include <fstream>
#include <iterator>

namespace {

constexpr int32_t Unread = -1;
std::atomic<int32_t> status = Unread;

std::filesystem::path File()
{
    return Service::Folder().empty() ? std::filesystem::path() : Service::Folder() / "consent.txt";
}

ConsentService::Status ReadStatus()
{
    std::ifstream file(File());
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    const int32_t number = TextToInt32(text).value_or(0);
    return number > 0 && number <= int32_t(ConsentService::Status::Obtained) ? ConsentService::Status(number)
                                                                             : ConsentService::Status();
}

void SetStatus(ConsentService::Status newStatus)
{
    status = int32_t(newStatus);
    if (!File().empty())
        std::ofstream(File()) << int32_t(newStatus) << '\n';
}

}

void ConsentService::StartAnew()
{
    status = Unread;
}

ConsentService::Status ConsentService::CurrentStatus()
{
    int32_t known = status;
    if (known == Unread && status.compare_exchange_strong(known, int32_t(ReadStatus())))
        known = status;
    return Status(known);
}

bool ConsentService::CanRequestAds()
{
    const Status known = CurrentStatus();
    return known == Status::NotRequired || known == Status::Obtained;
}

void ConsentService::Update(Answered answered)
{
    const bool isInRegion = ConsentRegion::NeedsConsent(ConsentRegion::DeviceCountries());
    Service::Ask("consent.update",
                 [isInRegion, answered = std::move(answered)](const Service::Failure* failure) {
                     if (!failure && !isInRegion)
                         SetStatus(Status::NotRequired);
                     else if (!failure && CurrentStatus() != Status::Obtained)
                         SetStatus(Status::Required);
                     answered(failure);
                 });
}

void ConsentService::ShowFormIfRequired(Answered answered)
{
    Service::Ask("consent.form", [answered = std::move(answered)](const Service::Failure* failure) {
        if (failure || CurrentStatus() != Status::Required) {
            answered(failure);
            return;
        }
        ConsentForm::Open([answered](bool isAccepted) {
            if (isAccepted)
                SetStatus(Status::Obtained);
            answered(nullptr);
        });
    });
}
