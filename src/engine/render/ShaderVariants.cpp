/*
 * Gathers the combinations of shader, keywords and pass that may be needed, then compiles and
 * draws them a few at a time. The Add methods all end in one list without duplicates. WarmUp walks
 * it from where it last stopped, so it is called until it returns true, and entries added later
 * are picked up by further calls.
 */
#include "engine/render/ShaderVariants.h"

#include "engine/content/AssetFiles.h"
#include "engine/core/Find.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/TargetPool.h"

#include <algorithm>

static constexpr int HighQuality = 2;

void ShaderVariants::Add(Shader& shader, KeywordSet keywords, int pass)
{
    // Keywords that the shader doesn't know are dropped first, so combinations that differ only in
    // those become one variant.
    const Variant variant{&shader, keywords & shader.Keywords(), pass};
    if (std::ranges::find(variants, variant) == variants.end())
        variants.push_back(variant);
}

void ShaderVariants::AddInEveryLight(Shader& shader, KeywordSet own)
{
    static const KeywordSet night = Keyword("PLOVAN_NIGHT_LIGHT"), lamps = Keyword("LAMPS"),
                            wet = Keyword("WET"), mirrors = Keyword("REFLECTION_PROBE");
    // Two weathers times four lights make 8 variants, or 16 at high quality; fewer where the
    // shader doesn't know some of the keywords.
    for (const KeywordSet weather : {KeywordSet(0), wet})
        for (const KeywordSet light : {KeywordSet(0), night, lamps, night | lamps}) {
            Add(shader, own | weather | light); // also in what others mirror
            if (Quality::Level() == HighQuality)
                Add(shader, own | weather | light | mirrors);
        }
}

void ShaderVariants::AddAllMaterials()
{
    for (const std::string& name : AssetFiles::List("materials", ".xml")) {
        const Material& material = *Material::Find(name);
        AddInEveryLight(material.GetShader(), material.Keywords());
    }
}

void ShaderVariants::AddWhatStandsInScenes()
{
    static const KeywordSet skinned = Keyword("SKINNED"), noShadows = Keyword("NO_SHADOWS"),
                            backdrop = Keyword("BACKDROP");
    for (const Drawable* drawable : Find::All<Drawable>(true)) {
        const bool isSkinned = dynamic_cast<const SkinnedRenderer*>(drawable);
        // These keywords come from the drawable and not from its material, so AddAllMaterials
        // can't add them.
        const KeywordSet more = (isSkinned ? skinned : 0) | (drawable->receivesShadows ? 0 : noShadows) |
                                (drawable->isBackdrop ? backdrop : 0);
        for (const std::shared_ptr<Material>& material : drawable->materials.All())
            if (material)
                AddInEveryLight(material->GetShader(), material->Keywords() | more);
        if (isSkinned)
            Add(Material::Find("Shadow")->GetShader(), skinned);
    }
}

// Many drivers finish a program only when something is drawn with it: here that is all in one point. Those of
// an earlier scene are ready.
bool ShaderVariants::WarmUp(size_t count)
{
    const TargetPool::Loan nowhere = TargetPool::Borrow(Renderer::PictureOptions(4, 4));
    nowhere->Bind();
    // Programs used before don't lower the count, so one call makes at most that many new ones,
    // however many entries it passes.
    for (; count > 0 && ready < variants.size(); ++ready) {
        const auto& [shader, keywords, pass] = variants[ready];
        ShaderProgram& program = shader->Program(keywords, pass);
        if (program.IsUsed())
            continue;
        --count;
        // A program that doesn't compile has used up its turn and is passed too, or ready would
        // never reach the end.
        if (!program.Use())
            continue;
        Gpu::SetState(shader->State(pass));
        Gpu::DrawVertices(3);
    }
    return ready == variants.size();
}
