#include "ui/QorLinkOpener.h"

#include "engine/core/Members.h"
#include "engine/device/Browser.h"
#include "engine/ui/Button.h"
#include "startup/QorConstants.h"

KIND(QorLinkOpener, Component)
{
    FIELD(link);
}

void QorLinkOpener::OnCreated()
{
    Object().SetActive(!LinkExtension::Url(link).empty());
    Get<Button>()->onClick.Add(this, [this] { Browser::Open(LinkExtension::Url(link)); });
}

const std::string& LinkExtension::Url(QorLinkOpener::Link link)
{
    const QorConstants& settings = QorConstants::Get();
    switch (link) {
    case QorLinkOpener::Link::TermsAndConditions:
        return settings.termsAndConditionsUrl;
    case QorLinkOpener::Link::PrivacyPolicy:
        return settings.privacyPolicyUrl;
    case QorLinkOpener::Link::AppleEULA:
        return settings.appleEULAUrl;
    }
    return settings.websiteUrl;
}
