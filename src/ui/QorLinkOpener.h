// A button that opens one of the publisher's pages; without its address there is none.
#pragma once

#include "engine/core/ValueTypes.h"

class QorLinkOpener final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Link : int32_t { TermsAndConditions, PrivacyPolicy, AppleEULA };

    Link link = Link::TermsAndConditions;

protected:
    void OnCreated() override;
};

ENUM_NAMES(QorLinkOpener::Link, {"TermsAndConditions", QorLinkOpener::Link::TermsAndConditions},
           {"PrivacyPolicy", QorLinkOpener::Link::PrivacyPolicy},
           {"AppleEULA", QorLinkOpener::Link::AppleEULA});

namespace LinkExtension {

const std::string& Url(QorLinkOpener::Link link);

}
