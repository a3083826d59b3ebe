/*
 * Walks the tree below a canvas and collects the corners of what is visible into one batch. On the
 * way down it carries the opacity and a window outside of which nothing shows, while the masks
 * form a stack that grows and shrinks with the recursion. Gather also writes down what the result
 * rests on: screen size, scale, opacity around, poses and inner canvases. IsUpToDate compares
 * these with the present state, so whatever else influences the corners has to be recorded as well
 * or reach the canvas as a noted change.
 */
#include "engine/ui/CanvasMesh.h"

#include "engine/core/Kind.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

#include <cfloat>

namespace {

// What matters here of an object's components, found in one go: thousands of rows come by in a long list.
struct Parts {
    const Canvas* canvas = nullptr;
    const CanvasGroup* group = nullptr;
    const Mask* mask = nullptr;
    Graphic* graphic = nullptr;
};

Parts PartsOf(const SceneObject& object)
{
    Parts parts;
    for (Component* component : object.AllComponents()) {
        const Kind* kind = &component->GetKind();
        // Nothing here needs the rectangle, so it is passed over before the other comparisons and
        // the dearer IsA.
        if (kind == kindOf<Rectangle>)
            continue;
        if (kind == kindOf<Canvas>)
            parts.canvas = static_cast<const Canvas*>(component);
        else if (kind == kindOf<CanvasGroup>)
            parts.group = static_cast<const CanvasGroup*>(component);
        else if (kind == kindOf<Mask>)
            parts.mask = static_cast<const Mask*>(component);
        else if (!parts.graphic && kind->IsA(*kindOf<Graphic>))
            parts.graphic = static_cast<Graphic*>(component);
    }
    return parts;
}

}

float CanvasMesh::AlphaAround() const
{
    // The canvas's own group is left out, as GatherBelow begins at the canvas's object and would
    // count it twice. A canvas that is not a root has one above it, and so a parent.
    return canvas->IsRoot() ? 1 : CanvasGroup::Of(*canvas->Object().Parent()).alpha;
}

bool CanvasMesh::IsUpToDate() const
{
    // An object or inner canvas that has gone makes the mesh outdated too, as its reference no
    // longer yields anything.
    return builtChanges == canvas->Changes() && builtScreen == Canvas::ScreenSize() &&
           builtScale == canvas->Root().Scale() && builtAlpha == AlphaAround() &&
           std::ranges::all_of(inner,
                               [](const Inner& each) {
                                   return each.canvas && each.canvas->IsPartOfOuter() == each.isPart;
                               }) &&
           std::ranges::all_of(placed, [](const Placed& each) {
               const SceneObject* object = each.object.Get();
               return object && object->PoseVersion() == each.poseVersion;
           });
}

void CanvasMesh::Gather()
{
    batch.Clear();
    placed.clear();
    inner.clear();
    builtChanges = canvas->Changes();
    builtScreen = Canvas::ScreenSize();
    builtScale = canvas->Root().Scale();
    builtAlpha = AlphaAround();

    const SceneObject& object = canvas->Object();
    if (canvas->Root().place == CanvasPlace::Screen) {
        toSheet = glm::scale(Mat4(1), Vec3(builtScale, builtScale, 1));
        GatherBelow(object, builtAlpha, {Vec2(0), builtScreen});
        return;
    }
    batch.BeginDraw(object.Layer());
    // Masks cut in the plane of the canvas.
    toSheet = object.FromWorld();
    // A canvas in the world has no edge that cuts, so the window starts without bounds. The
    // corners are gathered in the canvas's plane and moved into the world only afterwards.
    GatherBelow(object, builtAlpha, {Vec2(-FLT_MAX), Vec2(FLT_MAX)});
    for (PaintVertex& vertex : batch.vertices)
        vertex.position = object.PointToWorld(vertex.position);
}

void CanvasMesh::GatherBelow(const SceneObject& object, float alpha, const Window& window)
{
    if (!object.IsActive())
        return;
    const Parts parts = PartsOf(object);
    if (parts.canvas && canvas != parts.canvas) {
        // Recorded even if it is not drawn here, so that IsUpToDate notices when it joins or
        // leaves this canvas.
        inner.push_back({parts.canvas, parts.canvas->IsPartOfOuter()});
        if (!parts.canvas->IsPartOfOuter())
            return;
    }
    if (parts.group && parts.group->IsEnabled())
        alpha = parts.group->ignoresGroupsAbove ? parts.group->Alpha() : alpha * parts.group->Alpha();
    const bool isMasked = parts.mask && parts.mask->IsEnabled() && object.Get<Rectangle>();
    // The graphic comes before its own mask is put on the stack, so only masks further up cut it.
    // At an opacity of 0 the children are still visited, since a group among them may ignore those
    // above.
    if (parts.graphic && parts.graphic->IsEnabled() && alpha > 0 && (!isMasked || parts.mask->showsShape))
        Add(*parts.graphic, alpha, window);
    const Window inside = isMasked ? Masked(object, window) : window;
    for (size_t i = 0; i < object.ChildCount(); ++i)
        GatherBelow(*object.Child(i), alpha, inside);
    // Takes off what Masked has put on, or this mask would cut the siblings that follow.
    if (isMasked)
        masks.pop_back();
}

Mat4 CanvasMesh::ToSheet(const SceneObject& object)
{
    const Mat4& toWorld = object.ToWorld();
    placed.push_back({&object, object.PoseVersion()});
    return toSheet * toWorld;
}

void CanvasMesh::Add(Graphic& graphic, float alpha, const Window& window)
{
    const UiMesh& mesh = graphic.Mesh();
    if (mesh.vertices.empty())
        return;
    // The pose is recorded before the test against the window, so that a graphic now outside is
    // noticed when it moves in.
    const Mat4 toCanvas = ToSheet(graphic.Object());
    const Vec2 middle = Vec2(toCanvas * Vec4((mesh.lowest + mesh.highest) * 0.5f, 0, 1));
    const Vec2 half = (mesh.highest - mesh.lowest) * 0.5f;
    // Half the size of the upright rectangle around the turned mesh: a half size of 10 by 5 after
    // a quarter turn gives 5 by 10.
    const Vec2 reach = glm::abs(Vec2(toCanvas[0])) * half.x + glm::abs(Vec2(toCanvas[1])) * half.y;
    const Vec2 min = middle - reach, max = middle + reach;
    if (max.x <= window.min.x || max.y <= window.min.y || min.x >= window.max.x || min.y >= window.max.y)
        return;
    // What lies wholly within an exact window needs no cutting, so the batch gets no masks for it.
    const bool isWhole = window.isExact && min.x >= window.min.x && min.y >= window.min.y &&
                         max.x <= window.max.x && max.y <= window.max.y;
    batch.Add(mesh, toCanvas, alpha, isWhole ? std::span<const std::vector<MaskPiece>>() : masks);
}

CanvasMesh::Window CanvasMesh::Masked(const SceneObject& object, const Window& window)
{
    std::vector<MaskPiece>& pieces = masks.emplace_back();
    const Mat4 toCanvas = ToSheet(object);
    const auto corner = [&](const Vec2& point) { return Vec3(toCanvas * Vec4(point, 0, 1)); };
    Picture* picture = object.Get<Picture>();
    if (object.Get<Mask>()->usesShape && picture) {
        const std::vector<UiVertex>& vertices = picture->Mesh().vertices;
        for (size_t quad = 0; quad + 4 <= vertices.size(); quad += 4) {
            if (vertices[quad].ink == UiInk::Shape)
                continue;
            MaskPiece& piece = pieces.emplace_back();
            piece.hasShape = true;
            for (size_t i = 0; i < 4; ++i) {
                piece.corners[i] = corner(vertices[quad + i].position);
                piece.uvs[i] = vertices[quad + i].uv;
            }
        }
    } else {
        const Area area = object.Get<Rectangle>()->LocalArea();
        pieces.push_back({{corner(area.min), corner({area.min.x, area.max.y}), corner(area.max),
                           corner({area.max.x, area.min.y})},
                          {},
                          false});
    }

    // Starts inside out and grows around the pieces. Without any piece it stays so, and Add drops
    // everything below the mask.
    Window inside{Vec2(FLT_MAX), Vec2(-FLT_MAX), window.isExact};
    for (const MaskPiece& piece : pieces) {
        for (const Vec3& each : piece.corners) {
            inside.min = glm::min(inside.min, Vec2(each));
            inside.max = glm::max(inside.max, Vec2(each));
        }
        // Corners 0 and 1 are the ends of the left side, 0 and 3 those of the lower one. A turned
        // mask or one with a shape hides parts of its surrounding rectangle, so its window is not
        // exact and graphics within it are still cut.
        const bool isUpright =
            piece.corners[0].x == piece.corners[1].x && piece.corners[0].y == piece.corners[3].y;
        inside.isExact &= isUpright && !piece.hasShape;
    }
    inside.min = glm::max(inside.min, window.min);
    inside.max = glm::min(inside.max, window.max);
    return inside;
}
