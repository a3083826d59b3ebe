#include "engine/render/RendererFeature.h"

#include "engine/core/Layers.h"
#include "engine/render/Collector.h"
#include "engine/render/Mesh.h"

void DrawVertices(const Material& material, uint32_t count, int pass)
{
    Shader& shader = material.GetShader();
    std::span<const Vec4> values = material.Packed();
    if (shader.ReadsValuesFromTexture()) {
        static VectorTexture texture("_Values");
        static const Vec4 begin(0);
        texture.Clear();
        texture.Add(values);
        texture.Upload();
        texture.Show();
        values = {&begin, 1};
    }
    if (!shader.Program(material.Keywords() | ShaderGlobals::Keywords(), pass).Use())
        return;
    material.BindTextures();
    Gpu::SetState(shader.State(pass));
    GLuint place = Attribute::Values;
    for (const Vec4& vector : values)
        Gl::VertexAttrib4fv(place++, &vector.x);
    Gpu::DrawVertices(count);
}

void DrawShape(Drawable& object, const Camera& camera, const Material& material, int pass)
{
    static DrawLists lists;
    static InstanceData data;

    const View view = camera.GetView();
    lists.Clear();
    data.Begin(view.position);
    Collector collector(lists, data, view, Layers::All, nullptr);
    collector.DrawAllIn(material);
    object.Collect(collector);
    lists.opaque.Prepare(data);
    data.Upload();
    lists.opaque.Draw(data, pass);
}
