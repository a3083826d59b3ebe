#include "engine/ui/Graphic.h"

#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"

KIND(Graphic, LayoutPart)
{
    FIELD(color);
    FIELD(takesTouches);
    FIELD(outlineColor);
    FIELD(outlineWidth);
    FIELD(shadowColor);
    FIELD(shadowOffset);
}

void Graphic::SetColor(const Color& newColor)
{
    if (newColor == color)
        return;
    color = newColor;
    Mark();
}

void Graphic::SetTint(const Color& newTint)
{
    if (newTint == tint)
        return;
    tint = newTint;
    Mark();
}

void Graphic::SetAlpha(float alpha)
{
    SetColor({color.r, color.g, color.b, alpha});
}

Rectangle& Graphic::Area() const
{
    return *Object().GetOrAdd<Rectangle>();
}

void Graphic::Mark()
{
    isMarked = true;
    ++changes;
}

void Graphic::MarkTree(const SceneObject& root)
{
    for (Graphic* graphic : root.GetAllBelow<Graphic>(true))
        graphic->Mark();
}

const UiMesh& Graphic::Mesh()
{
    const Vec2 size = Area().Size();
    if (isMarked || size != builtSize) {
        mesh.Clear();
        Build(mesh);
        if (tint != Color())
            for (UiVertex& vertex : mesh.vertices)
                vertex.color = {vertex.color.r * tint.r, vertex.color.g * tint.g, vertex.color.b * tint.b,
                                vertex.color.a * tint.a};
        isMarked = false;
        builtSize = size;
    }
    return mesh;
}

uint32_t Graphic::Changes()
{
    return changes;
}

void Graphic::OnEnabled()
{
    Mark();
}

void Graphic::OnDisabled()
{
    ++changes;
}
