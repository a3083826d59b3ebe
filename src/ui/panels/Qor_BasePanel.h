// A panel that fades in and out, in a pause too.
#pragma once

#include "engine/core/Component.h"

#include <functional>

namespace QorMenu {

class Qor_BasePanel : public Component {
    MEMBERS_BY_NAME

public:
    virtual void Hide(bool animated = true, std::function<void()> completion = {});
    virtual void Show(bool animated = true, std::function<void()> completion = {});
};

}
