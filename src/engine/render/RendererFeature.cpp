#include "engine/render/RendererFeature.h"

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
