/*
 * Reads the QorConstants record on the first call of Get and hands the same object to later
 * callers. A load that gives nothing is replaced by a record of empty strings, so callers test a
 * URL for emptiness.
 */
#include "startup/QorConstants.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(QorConstants)
{
    FIELD(termsAndConditionsUrl);
    FIELD(privacyPolicyUrl);
    FIELD(appleEULAUrl);
    FIELD(cancelSubscriptionAppleUrl);
    FIELD(cancelSubscriptionGoogleUrl);
    FIELD(websiteUrl);
    FIELD(communityUrl);
}

static const RecordAsset<QorConstants> asset("QorConstants");

const QorConstants& QorConstants::Get()
{
    // The lambda runs once, even if several threads come first together.
    static const std::shared_ptr<const QorConstants> settings = [] {
        const auto loaded = Content::Load<QorConstants>("QorConstants");
        return loaded ? loaded : std::make_shared<QorConstants>();
    }();
    return *settings;
}

std::optional<std::string_view> IAPEnumExtension::ID(QorConstants::IAP value)
{
    return value == QorConstants::IAP::none ? std::optional<std::string_view>("none") : std::nullopt;
}
