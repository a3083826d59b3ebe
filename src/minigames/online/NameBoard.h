// Who somebody is, over his head or his car, for whoever looks.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class Label;

class NameBoard final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> text;

    void Write(std::string_view name);

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    Vec3 size{1};
};
