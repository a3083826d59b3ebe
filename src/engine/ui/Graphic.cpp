#include "engine/ui/Graphic.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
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
    MarkColors();
}

void Graphic::SetTint(const Color& newTint)
{
    if (newTint == tint)
        return;
    tint = newTint;
    MarkColors();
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
    isArranged = false;
    MarkColors();
}

void Graphic::MarkColors()
{
    isMarked = true;
    Canvas::NoteChange(Object());
}

const UiMesh& Graphic::Mesh()
{
    const Vec2 size = Area().Size(), pivot = Area().Pivot();
    if (isMarked || size != builtSize || pivot != builtPivot) {
        if (!isArranged || size != builtSize)
            Arrange();
        mesh.Clear();
        Build(mesh);
        mesh.FindBounds();
        if (tint != Color())
            for (UiVertex& vertex : mesh.vertices)
                vertex.color = {vertex.color.r * tint.r, vertex.color.g * tint.g, vertex.color.b * tint.b,
                                vertex.color.a * tint.a};
        isMarked = false;
        isArranged = true;
        builtSize = size;
        builtPivot = pivot;
    }
    return mesh;
}

void Graphic::OnEnabled()
{
    Mark();
}

void Graphic::OnDisabled()
{
    Canvas::NoteChange(Object());
}
