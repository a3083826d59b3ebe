// Hides groups of things, and of canvases, that stand beyond a distance from the player's eyes. It shows
// again only what it has hidden itself.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Canvas;
class Drawable;

class DistanceCuller final : public Component {
    MEMBERS_BY_NAME

public:
    struct Group {
        float distance = 100; // m
        std::vector<Ref<Drawable>> renderers;
        std::vector<Ref<Canvas>> canvases;
    };
    std::vector<Group> groups;
    float interval = 0.25f; // s

    void ShowAll();

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    template <class T>
    void Cull(const std::vector<Ref<T>>& things, const Vec3& eyes, float distance);

    std::vector<Ref<Component>> hiddenByUs;
    double nextCheck = 0;
};
