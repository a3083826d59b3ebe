// Settings of the publisher, from assets/records/QorConstants.xml.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct QorConstants {
    std::string termsAndConditionsUrl;
    std::string privacyPolicyUrl;
    std::string appleEULAUrl;
    std::string cancelSubscriptionAppleUrl;
    std::string cancelSubscriptionGoogleUrl;
    std::string websiteUrl;
    std::string communityUrl; // where players meet

    enum class IAP : int32_t { none = -1 }; // what is sold is in the store's own catalogue

    static const QorConstants& Get();
};

namespace IAPEnumExtension {

std::optional<std::string_view> ID(QorConstants::IAP value); // its name; none: it has none

}
