#include "engine/render/RendererFeature.h"

#include "engine/core/Layers.h"
#include "engine/render/Collector.h"
#include "engine/render/Mesh.h"

void DrawVertices(const Material& material, uint32_t count, int pass)
{
    Shader& shader = material.GetShader();
    if (!shader.Program(material.Keywords() | ShaderGlobals::Keywords(), pass).Use())
        return;
    material.BindTextures();
    Gpu::SetState(shader.State(pass));
    GLuint place = Attribute::Values;
    for (const Vec4& vector : material.Packed())
        Gl::VertexAttrib4fv(place++, &vector.x);
    Gpu::DrawVertices(count);
}

void DrawShape(Drawable& object, const Camera& camera, const Material& material, int pass)
{
    static DrawLists lists;
    static BoneTexture bones;
    static std::vector<Vec4> instances;
    static const Gpu::Buffer instanceBuffer = Gpu::MakeBuffer();

    lists.Clear();
    instances.clear();
    const View view = camera.GetView();
    bones.Begin(view.position);
    Collector collector(lists, bones, view, Layers::All, nullptr);
    collector.DrawAllIn(material);
    object.Collect(collector);
    bones.Upload();
    lists.opaque.Prepare(view.position, instances);
    Gl::BindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size() * sizeof(Vec4)), instances.data(),
                   GL_STREAM_DRAW);
    lists.opaque.Draw(instanceBuffer, pass);
}
