// Tufts on lawns and meadows around the eye, and what lies flat on roads and yards. Where they grow the
// ground's own triangles say, so none is stored.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/render/MaterialSlots.h"
#include "engine/render/Mesh.h"
#include "world/CellDatabase.h"

#include <map>
#include <optional>

class Camera;
class MeshCollider;

struct GrassKind {
    std::string ground; // the material on which it grows
    std::shared_ptr<Mesh> mesh;
    MaterialSlots materials;
    float apart = 1;     // metres from one to the next
    float wide = 0;      // metres around it that have to be of the same ground
    bool atEdge = false; // the other way round: only where the ground ends that near
};

// Stands on the object above all pieces of the ground, which aren't turned.
class Grass final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<GrassKind> kinds;
    float reach = 26; // at high quality a quarter more, at low there is no grass

    static void Renew(); // after a building has come or gone

protected:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

private:
    struct Tuft {
        Vec3 place;
        Vec2 slope; // how much the ground rises towards x and z
    };

    struct Patch {                            // a square of the ground
        std::vector<std::vector<Tuft>> tufts; // by their kind
        Bounds bounds;
    };

    struct Piece { // of the ground
        Ref<MeshCollider> collider;
        std::vector<MeshPart> parts;
        Bounds bounds;
    };

    void DrawForFrame();
    void Draw(const Camera& camera, float far);
    void GrowAgain();
    Patch GrownAt(Dunmarrow::Streaming::GridPlace at) const;
    void Grow(Patch& patch, const Piece& piece) const;
    void ClearCovered(Patch& patch) const;
    void GrowMissing(const Vec3& eye, Dunmarrow::Streaming::GridPlace first, int32_t across);
    size_t PatchesDue(size_t missing) const; // to grow in this frame

    std::vector<Piece> ground;
    std::map<Dunmarrow::Streaming::GridPlace, Patch> patches;
    Dunmarrow::Streaming::GridPlace latestGrown;
    std::optional<std::pair<Dunmarrow::Streaming::GridPlace, int32_t>> complete; // the square without a gap
    int framesSince = 0;
    std::vector<Mat4> matrices;
    ListenerId contextBegins{};
};
