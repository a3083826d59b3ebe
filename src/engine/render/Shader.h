// A shader file: what its materials can set, how it is drawn, and a program for each set of keywords.
//
// assets/shaders/<name>.glsl holds both stages in one source, for OpenGL 3.3 and ES 3.0 alike. Its pragmas:
//
//     #pragma color _BaseColor 1 1 1 1     a colour, authored in sRGB, handed to the shader as light
//     #pragma vector _UVRect 1 1 0 0
//     #pragma float _Smoothness 0.5
//     #pragma texture _BaseMap white       a picture; white, black or normal while none is set
//     #pragma data _BumpMap normal         a picture of plain numbers
//     #pragma keyword _NORMALMAP
//     #pragma blend alpha                  or add, or multiply
//     #pragma cull none                    or front
//     #pragma depth off                    neither tested nor written; keep: tested only
//     #pragma pass 1                       what follows is about the shader's second pass (PASS is 1 there)
//
// All numbers travel with each instance, so only textures, keywords and the shader separate draws.
#pragma once

#include "engine/render/Gpu.h"
#include "engine/render/ShaderValues.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <deque>
#include <vector>

class ShaderProgram {
public:
    ShaderProgram(int passIndex, KeywordSet keywordSet) : pass(passIndex), keywords(keywordSet) {}

    // Makes it current, with the global values as they are now. False: it doesn't compile.
    bool Use();
    bool IsUsed() const { return isUsed; } // it has been current before

private:
    friend class Shader;
    struct Vector {
        PropertyId name;
        GLint location;
        bool isFloat;
        uint32_t seenVersion = 0;
    };
    struct GlobalTexture {
        PropertyId name;
        int unit;
    };

    int pass;
    KeywordSet keywords;
    bool isUsed = false;
    Gpu::Program program;
    std::vector<Vector> vectors;
    std::vector<GlobalTexture> textures;
};

class Shader {
public:
    struct ValueSlot {
        enum class Type : uint8_t { Color, Vector, Float };
        PropertyId name;
        Type type;
        uint8_t vector;    // which of the material's
        uint8_t component; // of a float
        Vec4 fallback;     // as authored
    };
    struct TextureSlot {
        PropertyId name;
        TextureContent content;
        const std::shared_ptr<Texture>* fallback;
    };

    // None while there is no such file. Shaders live as long as the process.
    static Shader* Find(std::string_view name);
    static Shader& StandIn(); // a magenta checker for what is missing or broken

    const std::string& Name() const { return name; }
    uint32_t Number() const { return number; }
    // A pass of which the file says nothing is drawn as the one before.
    const RasterState& State(int pass = 0) const { return passes[std::min(size_t(pass), passes.size() - 1)]; }
    const std::vector<ValueSlot>& Values() const { return values; }
    const std::vector<TextureSlot>& Textures() const { return textures; } // bound to the first units
    int ValueCount() const { return valueCount; }                         // in vectors
    const ValueSlot* FindValue(PropertyId value) const;

    // Few values travel with each instance; of many, only where they begin in a texture.
    bool ReadsValuesFromTexture() const;
    int VectorCount() const { return ReadsValuesFromTexture() ? 1 : valueCount; } // that travel

    KeywordSet Keywords() const { return keywordSet; } // that it knows
    // Compiled on first need.
    ShaderProgram& Program(KeywordSet keywords, int pass = 0);
    static size_t UsedProgramCount(); // so far: whatever raises it in play is a hitch

private:
    Shader(std::string shaderName, const std::string& path);
    void Read(const std::string& path);
    void ReadPragma(const std::string& line);
    void PlaceValues();
    std::string Declarations(bool isVertexStage) const;
    void Compile(ShaderProgram& made);
    GLuint CompileStage(const ShaderProgram& made, bool isVertexStage) const;
    void FindUniforms(ShaderProgram& made) const;

    std::string name;
    std::vector<std::string> files; // this one and those it includes, by their number in #line
    std::string source;
    uint32_t number;
    std::vector<RasterState> passes{1};
    std::vector<std::string> keywords;
    KeywordSet keywordSet = 0;
    std::vector<ValueSlot> values;
    std::vector<TextureSlot> textures;
    int valueCount = 0;
    std::deque<ShaderProgram> programs;
};
