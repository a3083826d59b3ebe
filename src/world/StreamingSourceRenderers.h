// Switches off a town as it was built by hand, where the streamed one takes its place.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Drawable;

namespace Dunmarrow::Streaming {

class StreamingSourceRenderers final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Drawable>> staticRenderers;
    std::vector<Ref<Drawable>> treeRenderers; // with all their levels of detail
    std::vector<Ref<SceneObject>> hideObjects;

protected:
    void OnCreated() override;
};

}
