/*
 * Keeps one mesh for each shown canvas of a place, in drawing order, and draws them all from a
 * single vertex buffer. Update brings the meshes in line with the canvases; if anything changed,
 * CollectDraws joins their draws anew and marks the buffer as outdated. Draw creates the buffers
 * at its first use, uploads when marked, and then issues the joined draws.
 */
#include "engine/ui/CanvasSheet.h"

#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/ui/GlyphAtlas.h"
#include "engine/ui/Sprites.h"

#include <algorithm>
#include <cstddef>

namespace {

// A picture that is still being read shows nothing; white would flash up.
const Texture& ShownOf(Texture* texture)
{
    static const std::shared_ptr<Texture> nothing = Texture::Make("nothing", {1, 1, {0, 0, 0, 0}});
    if (!texture)
        return *Texture::White();
    texture->Want();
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
    // Rows of single bytes are packed tightly, while OpenGL by default expects each row to start
    // at a multiple of 4 bytes.
    Gl::PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // A texture of another height needs new storage and all its pixels, which also covers the
    // first call. Otherwise only the changed rows go over: 40 to 56 sends 16 rows, read from byte
    // 40 * Width.
    if (height != GlyphAtlas::Height()) {
        height = GlyphAtlas::Height();
        Gl::TexImage2D(GL_TEXTURE_2D, 0, GL_R8, GlyphAtlas::Width, height, 0, GL_RED, GL_UNSIGNED_BYTE,
                       GlyphAtlas::Pixels().data());
        // The default filter for shrinking asks for mipmaps, and without them the texture would be
        // incomplete.
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            Gl::TexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    } else
        Gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.begin, GlyphAtlas::Width, rows.end - rows.begin, GL_RED,
                          GL_UNSIGNED_BYTE, &GlyphAtlas::Pixels()[size_t(rows.begin) * GlyphAtlas::Width]);
    return glyphs;
}

}

bool CanvasSheet::Update()
{
    bool hasChanged = false;
    size_t count = 0;
    for (Canvas* canvas : Canvas::InOrder()) {
        if (canvas->Root().place != place || !canvas->IsShownByItself())
            continue;
        // The meshes before this place already match the canvases seen so far, so the search
        // starts here.
        const auto from = meshes.begin() + ptrdiff_t(count++);
        const auto known =
            std::find_if(from, meshes.end(), [&](const auto& mesh) { return mesh->IsOf(*canvas); });
        if (known == meshes.end())
            meshes.insert(from, std::make_unique<CanvasMesh>(*canvas));
        else if (known != from) {
            // Brings the found mesh forward and keeps the order of those it passes: A B C with C
            // wanted becomes C A B.
            std::rotate(from, known, known + 1);
            hasChanged = true;
        }
        // Taken by index, since the insertion above may have invalidated the iterators. A mesh
        // just inserted is still ungathered, so it sets hasChanged here.
        if (CanvasMesh& mesh = *meshes[count - 1]; !mesh.IsUpToDate()) {
            mesh.Gather();
            hasChanged = true;
        }
    }
    // What is left behind the last shown canvas belongs to canvases that are gone, hidden or no
    // longer of this place.
    if (count < meshes.size()) {
        meshes.resize(count);
        hasChanged = true;
    }
    if (hasChanged)
        CollectDraws();
    return hasChanged;
}

// What lies on one another and needs no other picture is drawn at once.
void CanvasSheet::CollectDraws()
{
    draws.clear();
    quadCount = 0;
    for (const auto& mesh : meshes) {
        for (PaintDraw draw : mesh->Batch().draws) {
            if (draw.quadCount == 0)
                continue;
            // A batch counts from its own first quad: quad 5 of a mesh that follows 100 others
            // becomes 105.
            draw.firstQuad += quadCount;
            PaintDraw* last = draws.empty() ? nullptr : &draws.back();
            // A draw without a texture fits any other and takes on its texture: none, A, none, B
            // become two draws, with A and with B. Only the count grows, so this relies on
            // neighbouring draws having their quads directly after one another.
            if (last && last->layer == draw.layer &&
                (!last->texture || !draw.texture || last->texture == draw.texture)) {
                last->quadCount += draw.quadCount;
                last->texture = last->texture ? last->texture : draw.texture;
            } else
                draws.push_back(draw);
        }
        quadCount += uint32_t(mesh->Batch().vertices.size() / 4);
    }
    isUploaded = false;
}

void CanvasSheet::Prepare()
{
    vertexBuffer = Gpu::MakeBuffer();
    indexBuffer = Gpu::MakeBuffer();
    vertexArray = Gpu::MakeVertexArray();
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    // The vertex array remembers this binding, so it must be bound first. Upload relies on that
    // and fills the index buffer without binding it again.
    Gl::BindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto attribute = [](GLuint index, int count, GLenum type, bool isNormalised, size_t offset) {
        Gl::EnableVertexAttribArray(index);
        Gl::VertexAttribPointer(index, count, type, isNormalised, sizeof(PaintVertex),
                                reinterpret_cast<const void*>(offset));
    };
    attribute(Attribute::Position, 3, GL_FLOAT, false, offsetof(PaintVertex, position));
    attribute(Attribute::Uv, 2, GL_FLOAT, false, offsetof(PaintVertex, uv));
    attribute(Attribute::Color, 4, GL_UNSIGNED_BYTE, true, offsetof(PaintVertex, color));
    // The slot for normals carries the mask coordinates here.
    attribute(Attribute::Normal, 4, GL_FLOAT, false, offsetof(PaintVertex, maskUv));
}

void CanvasSheet::Upload()
{
    isUploaded = true;
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    // Fresh storage spares waiting for draws that may still read the old one.
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(QuadCount() * 4 * sizeof(PaintVertex)), nullptr,
                   GL_DYNAMIC_DRAW);
    GLsizeiptr begin = 0;
    for (const auto& mesh : meshes) {
        const std::vector<PaintVertex>& vertices = mesh->Batch().vertices;
        const auto size = GLsizeiptr(vertices.size() * sizeof(PaintVertex));
        Gl::BufferSubData(GL_ARRAY_BUFFER, begin, size, vertices.data());
        begin += size;
    }
    if (QuadCount() <= indexedQuads)
        return;
    // The indices depend on nothing but the number of the quad, so twice as many as needed are
    // made: after 100 quads, growth up to 200 costs nothing here. Quad 1 gets 4, 5, 6, 4, 6, 7.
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
    if (quadCount == 0 || !program.Use())
        return;
    if (!vertexArray)
        Prepare();
    Gpu::BindVertexArray(vertexArray);
    if (!isUploaded)
        Upload();
    Gpu::BindTexture(0, Sprites::Atlas()->Object());
    Gpu::BindTexture(1, Letters());
    for (const PaintDraw& draw : draws) {
        if (!(layers >> draw.layer & 1))
            continue;
        Gpu::BindTexture(2, ShownOf(draw.texture).Object());
        Gpu::DrawIndexed(draw.firstQuad * 6, draw.quadCount * 6, 1);
    }
}
