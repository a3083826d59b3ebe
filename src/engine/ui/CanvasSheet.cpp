#include "engine/ui/CanvasSheet.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GlyphAtlas.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"

#include <cstddef>

namespace {

std::vector<MaskPiece> PiecesOf(const SceneObject& object, const Mat4& toSheet)
{
    const auto corner = [&](const Vec2& point) {
        return Vec3(toSheet * object.ToWorld() * Vec4(point, 0, 1));
    };
    std::vector<MaskPiece> pieces;
    const Mask& mask = *object.Get<Mask>();
    Picture* picture = object.Get<Picture>();
    if (mask.usesShape && picture) {
        const std::vector<UiVertex>& vertices = picture->Mesh().vertices;
        for (size_t quad = 0; quad + 4 <= vertices.size(); quad += 4) {
            MaskPiece& piece = pieces.emplace_back();
            piece.hasShape = true;
            for (size_t i = 0; i < 4; ++i) {
                piece.corners[i] = corner(vertices[quad + i].position);
                piece.uvs[i] = vertices[quad + i].uv;
            }
        }
        return pieces;
    }
    const Area area = object.Get<Rectangle>()->LocalArea();
    pieces.push_back({{corner(area.min), corner({area.min.x, area.max.y}), corner(area.max),
                       corner({area.max.x, area.min.y})},
                      {},
                      false});
    return pieces;
}

// A picture that is still being read shows nothing; white would flash up.
const Texture& ShownOf(const Texture* texture)
{
    static const std::shared_ptr<Texture> nothing = Texture::Make("nothing", {1, 1, {0, 0, 0, 0}});
    if (!texture)
        return *Texture::White();
    return texture->IsReady() ? *texture : *nothing;
}

// The letters on the graphics card, in step with the atlas.
GLuint Letters()
{
    static Gpu::TextureObject glyphs;
    static int height = 0;
    const GlyphAtlas::Rows rows = GlyphAtlas::TakeChangedRows();
    if (glyphs && rows.begin == rows.end)
        return glyphs;
    if (!glyphs)
        glyphs = Gpu::MakeTexture();
    Gpu::BindForChange(glyphs);
    Gl::PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (height != GlyphAtlas::Height()) {
        height = GlyphAtlas::Height();
        Gl::TexImage2D(GL_TEXTURE_2D, 0, GL_R8, GlyphAtlas::Width, height, 0, GL_RED, GL_UNSIGNED_BYTE,
                       GlyphAtlas::Pixels().data());
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            Gl::TexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    } else
        Gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.begin, GlyphAtlas::Width, rows.end - rows.begin, GL_RED,
                          GL_UNSIGNED_BYTE, &GlyphAtlas::Pixels()[size_t(rows.begin) * GlyphAtlas::Width]);
    return glyphs;
}

}

bool CanvasSheet::IsUpToDate() const
{
    if (builtChanges != Graphic::Changes() || builtTree != SceneObject::TreeChanges() ||
        builtSize != Canvas::ScreenSize())
        return false;
    for (const Shown& each : shown)
        if (each.poseVersion != each.graphic->Object().PoseVersion())
            return false;
    return true;
}

void CanvasSheet::Gather()
{
    batch.Clear();
    shown.clear();
    for (Canvas* canvas : Canvas::InOrder()) {
        if (canvas->Root().place != place || !canvas->IsShownByItself())
            continue;
        const SceneObject& object = canvas->Object();
        const float alpha = object.Parent() ? CanvasGroup::Of(*object.Parent()).alpha : 1;
        if (place == CanvasPlace::Screen) {
            const float scale = canvas->Root().Scale();
            GatherBelow(object, glm::scale(Mat4(1), Vec3(scale, scale, 1)), alpha);
            continue;
        }
        // Masks cut in the plane of the canvas.
        const size_t first = batch.vertices.size();
        batch.BeginDraw(object.Layer());
        GatherBelow(object, glm::inverse(object.ToWorld()), alpha);
        for (size_t i = first; i < batch.vertices.size(); ++i)
            batch.vertices[i].position = object.PointToWorld(batch.vertices[i].position);
    }
    builtChanges = Graphic::Changes();
    builtTree = SceneObject::TreeChanges();
    builtSize = Canvas::ScreenSize();
    isUploaded = false;
}

void CanvasSheet::GatherBelow(const SceneObject& object, const Mat4& toSheet, float alpha)
{
    if (!object.IsActive())
        return;
    if (const CanvasGroup* group = object.Get<CanvasGroup>(); group && group->IsEnabled())
        alpha = group->ignoresGroupsAbove ? group->Alpha() : alpha * group->Alpha();
    const Mask* mask = object.Get<Mask>();
    const bool isMasked = mask && mask->IsEnabled() && object.Get<Rectangle>();
    Graphic* graphic = object.Get<Graphic>();
    if (graphic && graphic->IsEnabled()) {
        shown.push_back({graphic, object.PoseVersion()});
        if (!isMasked || mask->showsShape)
            batch.Add(graphic->Mesh(), toSheet * object.ToWorld(), alpha, masks);
    }
    if (isMasked)
        masks.push_back(PiecesOf(object, toSheet));
    for (size_t i = 0; i < object.ChildCount(); ++i) {
        const Canvas* inner = object.Child(i)->Get<Canvas>();
        if (!inner || inner->IsPartOfOuter())
            GatherBelow(*object.Child(i), toSheet, alpha);
    }
    if (isMasked)
        masks.pop_back();
}

void CanvasSheet::Prepare()
{
    vertexBuffer = Gpu::MakeBuffer();
    indexBuffer = Gpu::MakeBuffer();
    vertexArray = Gpu::MakeVertexArray();
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    Gl::BindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto attribute = [](GLuint index, int count, GLenum type, bool isNormalised, size_t offset) {
        Gl::EnableVertexAttribArray(index);
        Gl::VertexAttribPointer(index, count, type, isNormalised, sizeof(PaintVertex),
                                reinterpret_cast<const void*>(offset));
    };
    attribute(Attribute::Position, 3, GL_FLOAT, false, offsetof(PaintVertex, position));
    attribute(Attribute::Uv, 2, GL_FLOAT, false, offsetof(PaintVertex, uv));
    attribute(Attribute::Color, 4, GL_UNSIGNED_BYTE, true, offsetof(PaintVertex, color));
    attribute(Attribute::Normal, 4, GL_FLOAT, false, offsetof(PaintVertex, maskUv));
}

void CanvasSheet::Upload()
{
    isUploaded = true;
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(batch.vertices.size() * sizeof(PaintVertex)),
                   batch.vertices.data(), GL_DYNAMIC_DRAW);
    if (QuadCount() <= indexedQuads)
        return;
    indexedQuads = QuadCount() * 2;
    std::vector<uint32_t> indices;
    for (uint32_t quad = 0; quad < indexedQuads; ++quad)
        for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
            indices.push_back(quad * 4 + corner);
    Gl::BufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                   GL_STATIC_DRAW);
}

void CanvasSheet::Draw(ShaderProgram& program, uint32_t layers)
{
    if (batch.vertices.empty() || !program.Use())
        return;
    if (!vertexArray)
        Prepare();
    Gpu::BindVertexArray(vertexArray);
    if (!isUploaded)
        Upload();
    Gpu::BindTexture(0, Sprites::Atlas()->Object());
    Gpu::BindTexture(1, Letters());
    for (const PaintDraw& draw : batch.draws) {
        if (draw.quadCount == 0 || !(layers >> draw.layer & 1))
            continue;
        Gpu::BindTexture(2, ShownOf(draw.texture).Object());
        Gpu::DrawIndexed(draw.firstQuad * 6, draw.quadCount * 6, 1);
    }
}
