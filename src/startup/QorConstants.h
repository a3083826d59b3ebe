// Settings of the publisher, from assets/records/QorConstants.xml.
#pragma once

#include <string>

struct QorConstants {
    std::string termsAndConditionsUrl;
    std::string privacyPolicyUrl;
    std::string appleEULAUrl;
    std::string cancelSubscriptionAppleUrl;
    std::string cancelSubscriptionGoogleUrl;
    std::string websiteUrl;
    std::string communityUrl; // where players meet

    static const QorConstants& Get();
};
