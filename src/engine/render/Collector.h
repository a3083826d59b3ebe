// Gathers what one camera shows: each item goes to the passes in which it is seen.
#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Frustum.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShadowMap.h"

#include <deque>
#include <optional>

struct DrawLists {
    std::array<DrawList, ShadowMap::Cascades> shadows{DrawList(DrawList::Order::ByLook),
                                                      DrawList(DrawList::Order::ByLook)};
    DrawList opaque{DrawList::Order::ByLook};
    DrawList stains{DrawList::Order::ByLook}; // darken what is there; their order doesn't matter
    DrawList transparent{DrawList::Order::BackToFront};

    // Where things are drawn that aren't quite where they stand; it stays until the lists are cleared.
    const Mat4& Keep(const Mat4& place);

    void Clear();

private:
    std::deque<Mat4> places;
    size_t placeCount = 0;
};

class Collector {
public:
    InstanceData& data;

    Collector(DrawLists& drawLists, InstanceData& instanceData, const View& cameraView, uint32_t layerMask,
              const ShadowMap* shadowMap);

    static const Mesh& Square(); // made at the first call, so that it is on its way before it is needed

    void DrawAllIn(const Material& material) { instead = &material; } // whatever objects have, as if opaque

    const View& GetView() const { return view; }
    const Mat4& Keep(const Mat4& place) { return lists.Keep(place); }
    bool Shows(int layer) const { return (layers >> layer & 1) != 0; }

    // Whether any of it can be seen or throw a shadow, judged by a ball around it.
    bool MaySee(const Vec4& ball, const Drawable& drawable) const;

    // A whole object: culled, and one draw for each part of the mesh. Returns the finest mesh of which
    // anything is seen, if only its shadow; or none.
    struct Shape {
        const Mesh* mesh;
        const Mesh* shadow; // none: throws none
        const Mat4* toWorld;
        Bounds bounds;
        KeywordSet keywords = 0;
    };
    const Mesh* Add(Drawable& drawable, const Shape& shape);

    void Add(const InstancedDraw& draw); // known to be seen; only its shadows are culled

    // Flat squares in the object's first material, each in its own colour unless there are none.
    void AddSquares(Drawable& drawable, std::span<const Mat4> places, std::span<const Vec4> colors);

private:
    void AddVisible(DrawList::Item item);
    bool MaySeeShadow(const Vec3& center, float radius, float height) const;
    bool AddShadows(const Drawable& drawable, const Shape& shape);
    const Material& ShadowMaterial(ShadowMode mode) const
    {
        return mode == ShadowMode::TwoSided ? shadowOfLeaves : shadow;
    }

    DrawLists& lists;
    const View& view;
    uint32_t layers;
    Frustum frustum;
    std::array<std::optional<Frustum>, ShadowMap::Cascades> cascades; // none without shadows
    Vec4 aroundCascades{0, 0, 0, -INFINITY};
    Vec3 toSun{0, 1, 0};
    const Material& shadow;
    const Material& shadowOfLeaves;
    const Material* instead = nullptr;
};
