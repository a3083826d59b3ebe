#include "engine/ui/CanvasPainter.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GlyphAtlas.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PaintBatch.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"

#include <cstddef>

namespace {

struct Shown {
    Graphic* graphic;
    uint32_t poseVersion;
};

CanvasPainter::Counters counters;
PaintBatch batch;
std::vector<Shown> shown;
std::vector<std::vector<MaskPiece>> masks;
uint32_t builtChanges = 0;
uint32_t builtTree = 0;
Vec2 builtSize{0};

Gpu::Buffer vertexBuffer, indexBuffer;
Gpu::VertexArray vertexArray;
Gpu::TextureObject glyphs;
size_t indexedQuads = 0;

const PropertyId screenSize("_ScreenSize");

const ListenerId drawLast =
    Renderer::CamerasAreDone().Add([] { CanvasPainter::DrawScreen(Renderer::Output()); });

// --- gathering ---------------------------------------------------------------------------------------------

std::vector<MaskPiece> PiecesOf(const SceneObject& object, const Mat4& toPixels)
{
    const auto corner = [&](const Vec2& point) {
        return Vec3(toPixels * object.ToWorld() * Vec4(point, 0, 1));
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

void Gather(const SceneObject& object, const Mat4& toPixels, float alpha)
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
            batch.Add(graphic->Mesh(), toPixels * object.ToWorld(), alpha, masks);
    }
    if (isMasked)
        masks.push_back(PiecesOf(object, toPixels));
    for (size_t i = 0; i < object.ChildCount(); ++i) {
        const Canvas* inner = object.Child(i)->Get<Canvas>();
        if (!inner || !inner->IsEnabled() || !inner->hasOwnOrder)
            Gather(*object.Child(i), toPixels, alpha);
    }
    if (isMasked)
        masks.pop_back();
}

bool IsUpToDate()
{
    if (builtChanges != Graphic::Changes() || builtTree != SceneObject::TreeChanges() ||
        builtSize != Canvas::ScreenSize())
        return false;
    for (const Shown& each : shown)
        if (each.poseVersion != each.graphic->Object().PoseVersion())
            return false;
    return true;
}

void GatherAll()
{
    ++counters.rebuilds;
    batch.Clear();
    shown.clear();
    for (Canvas* canvas : Canvas::InOrder()) {
        if (canvas->Root().place != CanvasPlace::Screen || (!canvas->IsRoot() && !canvas->hasOwnOrder))
            continue;
        const float scale = canvas->Root().Scale();
        const SceneObject* parent = canvas->Object().Parent();
        Gather(canvas->Object(), glm::scale(Mat4(1), Vec3(scale, scale, 1)),
               parent ? CanvasGroup::Of(*parent).alpha : 1);
    }
    builtChanges = Graphic::Changes();
    builtTree = SceneObject::TreeChanges();
    builtSize = Canvas::ScreenSize();
}

// --- drawing -----------------------------------------------------------------------------------------------

void Prepare()
{
    vertexBuffer = Gpu::MakeBuffer();
    indexBuffer = Gpu::MakeBuffer();
    vertexArray = Gpu::MakeVertexArray();
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    Gl::BindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto attribute = [](GLuint place, int count, GLenum type, bool isNormalised, size_t offset) {
        Gl::EnableVertexAttribArray(place);
        Gl::VertexAttribPointer(place, count, type, isNormalised, sizeof(PaintVertex),
                                reinterpret_cast<const void*>(offset));
    };
    attribute(Attribute::Position, 3, GL_FLOAT, false, offsetof(PaintVertex, position));
    attribute(Attribute::Uv, 2, GL_FLOAT, false, offsetof(PaintVertex, uv));
    attribute(Attribute::Color, 4, GL_UNSIGNED_BYTE, true, offsetof(PaintVertex, color));
    attribute(Attribute::Normal, 4, GL_FLOAT, false, offsetof(PaintVertex, maskUv));

    glyphs = Gpu::MakeTexture();
    Gpu::BindForChange(glyphs);
    Gl::PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    Gl::TexImage2D(GL_TEXTURE_2D, 0, GL_R8, GlyphAtlas::Size, GlyphAtlas::Size, 0, GL_RED, GL_UNSIGNED_BYTE,
                   GlyphAtlas::Pixels().data());
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        Gl::TexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    GlyphAtlas::TakeChangedRows();
}

void UploadGlyphs()
{
    const GlyphAtlas::Rows rows = GlyphAtlas::TakeChangedRows();
    if (rows.begin == rows.end)
        return;
    Gpu::BindForChange(glyphs);
    Gl::PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    Gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.begin, GlyphAtlas::Size, rows.end - rows.begin, GL_RED,
                      GL_UNSIGNED_BYTE, &GlyphAtlas::Pixels()[size_t(rows.begin) * GlyphAtlas::Size]);
}

void UploadCorners()
{
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(batch.vertices.size() * sizeof(PaintVertex)),
                   batch.vertices.data(), GL_DYNAMIC_DRAW);
    const size_t quads = batch.vertices.size() / 4;
    if (quads <= indexedQuads)
        return;
    indexedQuads = quads * 2;
    std::vector<uint32_t> indices;
    for (uint32_t quad = 0; quad < indexedQuads; ++quad)
        for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
            indices.push_back(quad * 4 + corner);
    Gl::BufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                   GL_STATIC_DRAW);
}

}

void CanvasPainter::DrawScreen(const RenderTarget& output)
{
    Canvas::SetScreenSize(Vec2(output.Width(), output.Height()));
    const bool isNew = !IsUpToDate();
    if (isNew)
        GatherAll();
    counters.drawCalls = uint32_t(batch.draws.size());
    counters.quads = uint32_t(batch.vertices.size() / 4);
    if (batch.vertices.empty())
        return;

    if (!vertexArray)
        Prepare();
    Gpu::BindVertexArray(vertexArray);
    UploadGlyphs();
    if (isNew)
        UploadCorners();

    static Shader& shader = *Shader::Find("Interface");
    ShaderGlobals::SetVector(screenSize, {2 / builtSize.x, 2 / builtSize.y, output.IsWindow() ? 1 : -1, 0});
    output.Bind();
    Gpu::SetEncoding(false); // colours are mixed as they are written
    if (!shader.Program(0).Use())
        return;
    Gpu::SetState(shader.State());
    Gpu::BindTexture(0, Sprites::Atlas()->Object());
    Gpu::BindTexture(1, glyphs);
    for (const PaintDraw& draw : batch.draws) {
        Gpu::BindTexture(2, draw.texture ? draw.texture->Object() : Texture::White()->Object());
        Gpu::DrawIndexed(draw.firstQuad * 6, draw.quadCount * 6, 1);
    }
}

const CanvasPainter::Counters& CanvasPainter::Latest()
{
    return counters;
}
