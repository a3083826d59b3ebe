// The lamps of a traffic light. They belong to the lane that ends before it, which it looks at.
#pragma once

#include "engine/core/Component.h"

class MeshRenderer;

class TrafficSignal final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    int32_t FindLane() const;

    Ref<MeshRenderer> lamp; // the one that shines
    int32_t lane = -1;
    int32_t shown = -1;
};
