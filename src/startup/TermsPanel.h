// The first start's welcome. Where the publisher has pages with his terms, it asks to accept them.
#pragma once

#include "engine/core/Component.h"

class Label;

class TermsPanel final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> text, accept;

protected:
    void OnCreated() override;
};
