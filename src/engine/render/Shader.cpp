#include "engine/render/Shader.h"

#include "engine/core/Log.h"
#include "engine/render/Mesh.h"
#include "engine/render/Srgb.h"
#include "engine/render/VectorTexture.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <unordered_map>

static const std::string Folder = "assets/shaders/";

Shader* Shader::Find(std::string_view name)
{
    static std::unordered_map<std::string, std::unique_ptr<Shader>> shaders;
    const auto known = shaders.find(std::string(name));
    if (known != shaders.end())
        return known->second.get();
    const std::string path = Folder + std::string(name) + ".glsl";
    if (!std::ifstream(path))
        return nullptr;
    return (shaders[std::string(name)] = std::unique_ptr<Shader>(new Shader(std::string(name), path))).get();
}

Shader& Shader::StandIn()
{
    Shader* shader = Find("StandIn");
    if (!shader)
        throw std::runtime_error(Folder + "StandIn.glsl: no such file");
    return *shader;
}

Shader::Shader(std::string shaderName, const std::string& path) : name(std::move(shaderName))
{
    static uint32_t last = 0;
    number = ++last;
    Read(Folder + "Common.glsl");
    Read(path);
    PlaceValues();
}

void Shader::Read(const std::string& path)
{
    const size_t file = files.size();
    files.push_back(path);
    std::ifstream stream(path);
    if (!stream)
        Log::Error("{}: no such file", path);
    const auto markLine = [&](int line) { source += fmt::format("#line {} {}\n", line, file); };

    markLine(1);
    std::string line;
    for (int i = 1; std::getline(stream, line); ++i) {
        if (line.starts_with("#include \"")) {
            Read(Folder + line.substr(10, line.rfind('"') - 10));
            markLine(i + 1);
            continue;
        }
        if (line.starts_with("#pragma "))
            ReadPragma(line);
        source += line + '\n';
    }
}

void Shader::ReadPragma(const std::string& line)
{
    std::istringstream words(line);
    std::string pragma, kind, word;
    words >> pragma >> kind >> word;
    RasterState& state = passes.back();

    if (kind == "color" || kind == "vector" || kind == "float") {
        using Type = ValueSlot::Type;
        const Type type = kind == "color" ? Type::Color : kind == "vector" ? Type::Vector : Type::Float;
        ValueSlot value{PropertyId(word), type, 0, 0, Vec4(0)};
        for (int i = 0; i < 4; ++i)
            words >> value.fallback[i];
        values.push_back(value);
    } else if (kind == "texture" || kind == "data") {
        std::string fallback;
        words >> fallback;
        textures.push_back({PropertyId(word), kind == "data" ? TextureContent::Data : TextureContent::Color,
                            fallback == "black"    ? &Texture::Black()
                            : fallback == "normal" ? &Texture::FlatNormal()
                                                   : &Texture::White()});
    } else if (kind == "keyword") {
        keywords.push_back(word);
        keywordSet |= Keyword(word);
    } else if (kind == "blend") {
        state.blend = word == "add" ? Blend::Add : word == "multiply" ? Blend::Multiply : Blend::Alpha;
        state.writesDepth = false;
    } else if (kind == "cull") {
        state.cull = word == "front" ? Cull::Front : Cull::None;
    } else if (kind == "depth") {
        state.testsDepth = word == "keep";
        state.writesDepth = false;
    } else if (kind == "pass") {
        passes.emplace_back();
    } else {
        Log::Error("{}: unknown {}", files.back(), line);
    }
}

// Four floats share a vector.
void Shader::PlaceValues()
{
    int floats = 0;
    for (ValueSlot& value : values)
        if (value.type != ValueSlot::Type::Float)
            value.vector = uint8_t(valueCount++);
    for (ValueSlot& value : values)
        if (value.type == ValueSlot::Type::Float) {
            value.vector = uint8_t(valueCount + floats / 4);
            value.component = uint8_t(floats++ % 4);
        }
    valueCount += (floats + 3) / 4;
}

bool Shader::ReadsValuesFromTexture() const
{
    return valueCount > Attribute::MaxValues;
}

const Shader::ValueSlot* Shader::FindValue(PropertyId value) const
{
    const auto found = std::ranges::find(values, value, &ValueSlot::name);
    return found == values.end() ? nullptr : &*found;
}

static size_t usedCount = 0;

size_t Shader::UsedProgramCount()
{
    return usedCount;
}

ShaderProgram& Shader::Program(KeywordSet wanted, int pass)
{
    wanted &= keywordSet;
    for (ShaderProgram& program : programs)
        if (program.keywords == wanted && program.pass == pass)
            return program;
    ShaderProgram& made = programs.emplace_back(pass, wanted);
    Compile(made);
    return made;
}

// The values by their names: attributes in the vertex stage, handed on unchanged to the fragment stage.
std::string Shader::Declarations(bool isVertexStage) const
{
    const int vectorCount = VectorCount();
    const std::string_view prefix = isVertexStage ? "value" : "passedValue";
    std::string text;
    for (int i = 0; i < vectorCount; ++i)
        text += isVertexStage
                    ? fmt::format("layout(location = {}) in vec4 value{};\nflat out vec4 passedValue{};\n",
                                  Attribute::Values + GLuint(i), i, i)
                    : fmt::format("flat in vec4 passedValue{};\n", i);
    if (ReadsValuesFromTexture())
        text += fmt::format("uniform sampler2D _Values;\nvec4 ValueAt(int i)\n{{\n    i += int({0}0.x);\n"
                            "    return texelFetch(_Values, ivec2(i % {1}, i / {1}), 0);\n}}\n",
                            prefix, VectorTexture::Width);
    for (const ValueSlot& value : values)
        text += fmt::format("#define {} {}{}\n", value.name.Name(),
                            ReadsValuesFromTexture() ? fmt::format("ValueAt({})", value.vector)
                                                     : fmt::format("{}{}", prefix, value.vector),
                            value.type == ValueSlot::Type::Float ? std::string{'.', "xyzw"[value.component]}
                                                                 : "");
    for (const TextureSlot& texture : textures)
        text += fmt::format("uniform sampler2D {};\n", texture.name.Name());
    if (isVertexStage) {
        text += "void PassValues()\n{\n";
        for (int i = 0; i < vectorCount; ++i)
            text += fmt::format("passedValue{} = value{};\n", i, i);
        text += "}\n";
    }
    return text;
}

GLuint Shader::CompileStage(const ShaderProgram& made, bool isVertexStage) const
{
    std::string header = Gl::IsEmbedded() ? "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                            "precision highp sampler2D;\nprecision highp sampler2DShadow;\n"
                                            "precision highp samplerCube;\n"
                                          : "#version 330 core\n";
    header += isVertexStage ? "#define VERTEX\n" : "#define FRAGMENT\n";
    header += fmt::format("#define PASS {}\n", made.pass);
    for (const std::string& keyword : keywords)
        if (made.keywords & Keyword(keyword))
            header += "#define " + keyword + "\n";
    header += Declarations(isVertexStage);

    const char* texts[] = {header.c_str(), source.c_str()};
    const GLuint stage = Gl::CreateShader(isVertexStage ? GL_VERTEX_SHADER : GL_FRAGMENT_SHADER);
    Gl::ShaderSource(stage, 2, texts, nullptr);
    Gl::CompileShader(stage);
    GLint isGood = 0;
    Gl::GetShaderiv(stage, GL_COMPILE_STATUS, &isGood);
    if (!isGood) {
        char log[2000] = "";
        Gl::GetShaderInfoLog(stage, sizeof log, nullptr, log);
        Log::Error("{}: doesn't compile (files 0 to {}: {})\n{}", Folder + name + ".glsl", files.size() - 1,
                   fmt::join(files, ", "), log);
    }
    return isGood ? stage : 0;
}

void Shader::Compile(ShaderProgram& made)
{
    const GLuint vertex = CompileStage(made, true), fragment = CompileStage(made, false);
    if (!vertex || !fragment)
        return;
    Gpu::Program program(Gl::CreateProgram());
    Gl::AttachShader(program, vertex);
    Gl::AttachShader(program, fragment);
    Gl::LinkProgram(program);
    Gl::DeleteShader(vertex);
    Gl::DeleteShader(fragment);
    GLint isGood = 0;
    Gl::GetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (isGood) {
        made.program = std::move(program);
        FindUniforms(made);
        return;
    }
    char log[2000] = "";
    Gl::GetProgramInfoLog(program, sizeof log, nullptr, log);
    Log::Error("{}: doesn't link\n{}", Folder + name + ".glsl", log);
}

// The material's textures take the first units, global ones those behind.
void Shader::FindUniforms(ShaderProgram& made) const
{
    Gpu::UseProgram(made.program);
    const GLuint frame = Gl::GetUniformBlockIndex(made.program, "Frame");
    if (frame != GL_INVALID_INDEX)
        Gl::UniformBlockBinding(made.program, frame, 0);

    int nextUnit = int(textures.size());
    GLint count = 0;
    Gl::GetProgramiv(made.program, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char uniform[64];
        GLint size = 0;
        GLenum type = 0;
        Gl::GetActiveUniform(made.program, GLuint(i), sizeof uniform, nullptr, &size, &type, uniform);
        const GLint location = Gl::GetUniformLocation(made.program, uniform);
        if (location < 0)
            continue; // in the Frame block
        const PropertyId id(uniform);
        if ((type == GL_FLOAT_VEC4 || type == GL_FLOAT) && size == 1) {
            made.vectors.push_back({id, location, type == GL_FLOAT});
            continue;
        }
        if (type == GL_SAMPLER_CUBE) {
            Gl::Uniform1i(location, Gpu::CubeUnit);
            continue;
        }
        if (type != GL_SAMPLER_2D && type != GL_SAMPLER_2D_SHADOW) {
            Log::Error("{}: the uniform {} must be a float, a vec4 or a sampler", Folder + name + ".glsl",
                       uniform);
            continue;
        }
        const auto own = std::ranges::find(textures, id, &TextureSlot::name);
        const int unit = own != textures.end() ? int(own - textures.begin()) : nextUnit++;
        Gl::Uniform1i(location, unit);
        if (own == textures.end())
            made.textures.push_back({id, unit});
    }
}

bool ShaderProgram::Use()
{
    if (!program)
        return false;
    if (!std::exchange(isUsed, true))
        ++usedCount;
    Gpu::UseProgram(program);
    for (Vector& vector : vectors) {
        const ShaderGlobals::Global& global = ShaderGlobals::Get(vector.name);
        if (vector.seenVersion != global.version) {
            vector.seenVersion = global.version;
            (vector.isFloat ? Gl::Uniform1fv : Gl::Uniform4fv)(vector.location, 1, &global.vector.x);
        }
    }
    for (const GlobalTexture& texture : textures) {
        const std::shared_ptr<Texture>& global = ShaderGlobals::Get(texture.name).texture;
        Gpu::BindTexture(texture.unit, (global ? global : Texture::Black())->Object());
    }
    return true;
}
