// Programs to compile before they are needed: made in the middle of a drive, each would cost a hitch.
//
// They follow from the materials that there are and the ways in which these may be lit, so that nobody keeps
// a list of them.
#pragma once

#include "engine/render/Material.h"

class ShaderVariants {
public:
    void Add(Shader& shader, KeywordSet keywords, int pass = 0); // each once
    void AddInEveryLight(Shader& shader, KeywordSet own);        // by day and night, dry and wet
    void AddAllMaterials();                                      // that have a file
    void AddWhatStandsInScenes();                                // shown or not

    size_t Count() const { return variants.size(); }
    bool WarmUp(size_t count); // true: all are ready

private:
    struct Variant {
        Shader* shader;
        KeywordSet keywords;
        int pass;
        bool operator==(const Variant&) const = default;
    };
    std::vector<Variant> variants;
    size_t ready = 0;
};
