// For developers: how each service answers, to be changed by a click, and what the services have heard. In
// development builds F12 opens it, after a start with --details.
#pragma once

#include "engine/core/Component.h"

#include <functional>

class Label;

class ServicePanel final : public Component {
    MEMBERS_BY_NAME

public:
    static void Open(std::function<void()> closed = {});
    void Close();

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<SceneObject> operations; // holds a line for each
    Ref<SceneObject> line;
    Ref<Label> notes;
    std::function<void()> closed;
};
