#include "packages/adverts/ConsentService.h"

#include "base/NumberText.h"
#include "engine/core/Find.h"
#include "packages/adverts/ConsentForm.h"
#include "packages/adverts/ConsentRegion.h"

#include <atomic>

namespace {

constexpr int32_t Unread = -1;
std::atomic<int32_t> status = Unread;

constexpr const char* File = "consent.txt";

ConsentService::Status ReadStatus()
{
    const int32_t number = TextToInt32(Service::ReadFile(File)).value_or(0);
    return number > 0 && number <= int32_t(ConsentService::Status::Refused) ? ConsentService::Status(number)
                                                                            : ConsentService::Status();
}

void SetStatus(ConsentService::Status newStatus)
{
    status = int32_t(newStatus);
    Service::WriteFile(File, std::to_string(int32_t(newStatus)));
}

}

static bool HasAnswered()
{
    return ConsentService::CurrentStatus() >= ConsentService::Status::Obtained;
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
    return HasAnswered() || CurrentStatus() == Status::NotRequired; // without a yes they choose for nobody
}

void ConsentService::Update(const Answered& answered)
{
    const bool isInRegion = ConsentRegion::NeedsConsent(ConsentRegion::DeviceCountries());
    try {
        Service::AskFromAnywhere("consent.update", [isInRegion, answered](const Service::Failure* failure) {
            if (!failure && !HasAnswered())
                SetStatus(isInRegion ? Status::Required : Status::NotRequired);
            answered(failure);
        });
    } catch (const std::exception& exception) {
        const Service::Failure failure{.message = exception.what()};
        answered(&failure);
    }
}

void ConsentService::ShowFormIfRequired(Answered answered)
{
    Service::Request("consent.form", {}, 0,
                     [answered = std::move(answered)](const Service::Failure* failure) {
                         if (failure || CurrentStatus() != Status::Required) {
                             answered(failure);
                             return;
                         }
                         if (Find::First<ConsentForm>()) {
                             const Service::Failure isOpen{.message = "The form is open already"};
                             answered(&isOpen);
                             return;
                         }
                         ConsentForm::Open([answered](bool isAccepted) {
                             SetStatus(isAccepted ? Status::Accepted : Status::Refused);
                             answered(nullptr);
                         });
                     });
}
