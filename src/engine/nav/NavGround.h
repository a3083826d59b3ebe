// Makes a scene walkable: all that stands still within a box, baked when the scene is built (./play --bake).
//
// Without a baked ground it is made when the scene starts, which takes its time.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <vector>

struct NavData;

class NavGround final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<NavData> baked;
    Vec3 size{100, 20, 100};             // about the object
    std::vector<Ref<SceneObject>> roads; // with all below them: crossed, but not walked along

    // For tools, in a scene that hasn't run a frame yet. They put every template of every NavPlace there for
    // a moment.
    NavData Bake() const;
    bool IsUpToDate() const;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    struct Source;
    Source Collect() const;
    Source CollectWithPieces() const;
};
