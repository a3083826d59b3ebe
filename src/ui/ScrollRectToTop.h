// A list always opens at its first entry.
#pragma once

#include "engine/core/Component.h"

class ScrollView;

class ScrollRectToTop final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ScrollView> scrollRect; // none: the one on the same object

protected:
    void OnEnabled() override;
};
