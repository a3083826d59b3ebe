#include "engine/content/GltfReader.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>

using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Each process has a folder of its own, for tests run side by side.
class Folder {
public:
    ~Folder() { std::filesystem::remove_all(path); }
    std::string operator/(const std::string& name) const { return path / name; }

private:
    std::filesystem::path path = []() -> std::filesystem::path {
        std::string name = std::filesystem::temp_directory_path() / "gltf-XXXXXX";
        return mkdtemp(name.data());
    }();
};
const Folder folder;

const std::string Pointer = BM_SOURCE_DIR "/tests/engine/content/pointer.glb";

std::string ReadText(const std::string& path)
{
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

std::string WriteText(const std::string& name, const std::string& text)
{
    const std::string path = folder / name;
    std::ofstream(path, std::ios::binary) << text;
    return path;
}

template <class T>
std::string BytesOf(std::initializer_list<T> values)
{
    return {reinterpret_cast<const char*>(values.begin()), values.size() * sizeof(T)};
}

std::string WriteGlb(std::string json, const std::string& binary)
{
    json.resize((json.size() + 3) / 4 * 4, ' ');
    const auto word = [](size_t value) { return BytesOf({uint32_t(value)}); };
    return WriteText("model.glb", "glTF" + word(2) + word(28 + json.size() + binary.size()) +
                                      word(json.size()) + "JSON" + json + word(binary.size()) +
                                      std::string("BIN\0", 4) + binary);
}

std::string ErrorOf(const std::string& path)
{
    try {
        ReadGltf(path);
        return "";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
}

// One triangle, in the plainest form that uses each thing that can break.
const std::string TriangleJson = R"({"asset": {"version": "2.0"},
"buffers": [{"byteLength": 60}],
"bufferViews": [{"buffer": 0, "byteLength": 36}, {"buffer": 0, "byteOffset": 36, "byteLength": 24}],
"accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
    {"bufferView": 1, "componentType": 5121, "count": 3, "type": "SCALAR"},
    {"componentType": 5126, "count": 3, "type": "VEC4"},
    {"bufferView": 1, "byteOffset": 4, "componentType": 5126, "count": 2, "type": "SCALAR"},
    {"componentType": 5126, "count": 2, "type": "VEC3"}],
"materials": [{"name": "Town"}],
"meshes": [{"name": "Sheet", "primitives": [{"attributes": {"POSITION": 0, "JOINTS_0": 2, "WEIGHTS_0": 2},
    "indices": 1, "material": 0}]}],
"skins": [{"joints": [1]}],
"nodes": [{"name": "Top", "children": [1]}, {"name": "Low", "mesh": 0, "skin": 0, "translation": [0, 0, 0]}],
"animations": [{"samplers": [{"input": 3, "output": 4}],
    "channels": [{"sampler": 0, "target": {"node": 1, "path": "translation"}}]}]})";

const std::string TriangleBytes = BytesOf<float>({0, 0, 0, 1, 0, 0, 0, 1, 0}) +
                                  BytesOf<uint8_t>({0, 1, 2, 0}) + BytesOf<float>({0, 1, 0, 0, 0});

}

TEST(GltfReader, AModelMadeInBlenderLooksForwardUnmirrored)
{
    const ModelData model = ReadGltf(Pointer);
    ASSERT_EQ(model.meshes.size(), 1u);
    const MeshData& mesh = model.meshes[0];

    Vec3 front(0), left(0);
    for (const Vec3& point : mesh.positions) {
        front = point.z > front.z ? point : front;
        left = point.x < left.x ? point : left;
    }
    EXPECT_EQ(front, Vec3(0, 1, 2));
    EXPECT_EQ(left, Vec3(-1, 1, -0.5f));

    // Clockwise from outside, and normals and tangents agree with corners and texture.
    ASSERT_EQ(mesh.indices.size(), 12u);
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec3 a = mesh.positions[mesh.indices[i]], b = mesh.positions[mesh.indices[i + 1]],
                   c = mesh.positions[mesh.indices[i + 2]];
        const Vec3 outward = glm::normalize(glm::cross(b - a, c - a));
        EXPECT_GT(glm::dot(outward, a - Vec3(0, 1.3f, 0)), 0);
        EXPECT_GT(glm::dot(outward, mesh.normals[mesh.indices[i]]), 0.99f);
    }

    ASSERT_EQ(mesh.parts.size(), 2u);
    EXPECT_EQ(mesh.parts[0].material, "CarPaint");
    EXPECT_EQ(mesh.parts[1].material, "Town");
    EXPECT_EQ(mesh.parts[1].firstIndex, 9u);
    EXPECT_EQ(mesh.parts[1].indexCount, 3u);

    ASSERT_EQ(model.nodes.size(), 4u);
    EXPECT_EQ(model.nodes[0].name, "Pointer");
    EXPECT_EQ(model.nodes[0].parent, -1);
    ASSERT_EQ(model.skins.size(), 1u);
    EXPECT_EQ(model.nodes[size_t(model.skins[0].joints[0])].name, "Hips");

    // A quarter turn to the left in the second from Blender's frame 1 to 25; what stays at rest has no
    // keys.
    ASSERT_EQ(model.clips.size(), 1u);
    EXPECT_EQ(model.clips[0].name, "TurnLeft");
    EXPECT_FLOAT_EQ(model.clips[0].length, 1);
    ASSERT_EQ(model.clips[0].tracks.size(), 1u);
    const ClipTrack& track = model.clips[0].tracks[0];
    EXPECT_EQ(track.path, "Pointer/Rig/Hips");
    EXPECT_TRUE(track.position.isSet && track.position.times.empty());
    EXPECT_FLOAT_EQ(track.rotation.times.front(), 0);
    const Vec3 turned = track.rotation.values.back() * Space::Forward;
    EXPECT_NEAR(turned.x, -1, 1e-5f);
}

TEST(GltfReader, ReadsCompactSparseAndPartialArrays)
{
    const std::string json = R"({"asset": {"version": "2.0"}, "extensionsRequired": ["KHR_mesh_quantization"],
"buffers": [{"byteLength": 60}],
"bufferViews": [{"buffer": 0, "byteLength": 24, "byteStride": 8}, {"buffer": 0, "byteOffset": 24, "byteLength": 8},
    {"buffer": 0, "byteOffset": 32, "byteLength": 12}, {"buffer": 0, "byteOffset": 44, "byteLength": 16}],
"accessors": [{"bufferView": 0, "componentType": 5122, "normalized": true, "count": 3, "type": "VEC3"},
    {"componentType": 5126, "count": 3, "type": "VEC3", "sparse": {"count": 1,
        "indices": {"bufferView": 1, "byteOffset": 2, "componentType": 5121}, "values": {"bufferView": 2}}},
    {"bufferView": 3, "componentType": 5121, "normalized": true, "count": 3, "type": "VEC3"},
    {"bufferView": 1, "componentType": 5121, "count": 3, "type": "SCALAR"}],
"materials": [{"name": "Town"}, {"name": "Rim"}],
"meshes": [{"primitives": [{"attributes": {"POSITION": 0}, "material": 1},
    {"attributes": {"POSITION": 1, "COLOR_0": 2}, "indices": 3, "material": 0}]}],
"nodes": [{"mesh": 0, "matrix": [0, 0, -2, 0,  0, 2, 0, 0,  2, 0, 0, 0,  5, 6, 7, 1]}]})";
    const std::string binary = BytesOf<int16_t>({32767, 0, -32768, 0, 0, 32767, 0, 0, 0, 0, 0, 0}) +
                               BytesOf<uint8_t>({0, 1, 2, 0, 0, 0, 0, 0}) + BytesOf<float>({1, 2, 3}) +
                               BytesOf<uint8_t>({255, 0, 51, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
    const ModelData model = ReadGltf(WriteGlb(json, binary));
    const MeshData& mesh = model.meshes.at(0);
    ASSERT_EQ(mesh.positions.size(), 6u);
    EXPECT_EQ(mesh.positions[0], Vec3(-1, 0, -1));
    EXPECT_EQ(mesh.positions[1], Vec3(0, 1, 0));
    EXPECT_EQ(mesh.positions[5], Vec3(-1, 2, 3)); // the replaced one
    EXPECT_EQ(mesh.colors.at(0), Vec4(1));        // the first part has no colours of its own
    EXPECT_EQ(mesh.colors.at(3), Vec4(1, 0, 0.2f, 1));
    EXPECT_EQ(mesh.indices, (std::vector<uint32_t>{0, 2, 1, 3, 5, 4}));
    EXPECT_EQ(mesh.parts.at(0).material, "Rim");

    const Pose& pose = model.nodes.at(0).pose;
    EXPECT_EQ(pose.position, Vec3(-5, 6, 7));
    EXPECT_NEAR(pose.scale.x, 2, 1e-5f);
    // In the file +z turns to +x: for us, forward turns to the left.
    EXPECT_NEAR((pose.rotation * Space::Forward).x, -1, 1e-5f);
}

TEST(GltfReader, ReadsTextFilesWithTheirBuffersBesideOrInside)
{
    WriteText("sheet 1.bin", TriangleBytes);
    const std::string size = R"({"byteLength": 60)";
    for (const char* uri :
         {"sheet%201.bin", "data:application/octet-stream;base64,"
                           "AAAAAAAAAAAAAAAAAACAPwAAAAAAAAAAAAAAAAAAgD8AAAAAAAECAAAAAAAAAIA/"
                           "AAAAAAAAAAAAAAAA"}) {
        std::string json = TriangleJson;
        json.replace(json.find(size), size.size(), size + R"(, "uri": ")" + uri + "\"");
        const ModelData model = ReadGltf(WriteText("sheet.gltf", json));
        EXPECT_EQ(model.meshes.at(0).positions.at(1), Vec3(-1, 0, 0)) << uri;
        EXPECT_EQ(model.clips.at(0).length, 1) << uri;
    }
}

TEST(GltfReader, BrokenFilesAreErrorsWithTheFilesName)
{
    ASSERT_EQ(ErrorOf(WriteGlb(TriangleJson, TriangleBytes)), "");

    const struct {
        const char *what, *with, *error;
    } cases[] = {
        {R"("version": "2.0")", R"("version": "1.0")", "not a glTF 2 file"},
        {R"("asset")", R"("extensionsRequired": ["KHR_draco_mesh_compression"], "asset")", "KHR_draco"},
        {R"([{"byteLength": 60)", R"([{"byteLength": 61)", "shorter than it says"},
        {R"([{"byteLength": 60)", R"([{"uri": "../secret.bin", "byteLength": 60)", "isn't beside the model"},
        {R"([{"byteLength": 60)", R"([{"uri": "none.bin", "byteLength": 60)", "can't open none.bin"},
        {R"("byteOffset": 36)", R"("byteOffset": 4294967290)", "beyond its buffer"},
        {R"("byteOffset": 36)", R"("byteOffset": -36)", "whole number"},
        {R"("byteOffset": 36)", R"("byteOffset": 18446744073709551615)", "out of range"},
        {R"("count": 3, "type": "VEC3")", R"("count": 4, "type": "VEC3")", "beyond its buffer view"},
        {R"("count": 3, "type": "VEC4")", R"("count": 4000000000, "type": "VEC4")", "too much memory"},
        {R"("count": 3, "type": "VEC4")", R"("count": 2, "type": "VEC4")", "too few or too many"},
        {R"("type": "VEC3")", R"("type": "VEC9")", "unknown accessor type"},
        {R"("componentType": 5121, "count": 3)", R"("componentType": 5126, "count": 3)", "holds fractions"},
        {R"("componentType": 5121, "count": 3)", R"("componentType": 5121, "count": 2)", "broken triangle"},
        {R"("bufferView": 1, "componentType": 5121)",
         R"("bufferView": 1, "byteOffset": 9, "componentType": 5121)", "broken triangle"},
        {R"("joints": [1])", R"("joints": [])", "bone that its skin hasn't"},
        {R"("joints": [1])", R"("joints": [7])", "out of range"},
        {R"("skin": 0)", R"("skin": 1)", "out of range"},
        {R"("name": "Low")", R"("name": "Low", "children": [0])", "its own ancestor"},
        {R"("children": [1])", R"("children": [1, 1])", "two parents"},
        {R"("translation": [0, 0, 0])", R"("translation": [0, 0])", "wrong length"},
        {R"("translation": [0, 0, 0])", R"("translation": [0, 1e300, 0])", "too large"},
        {R"("translation": [0, 0, 0])", R"("matrix": [0,0,0,0, 0,0,0,0, 0,0,0,0, 0,0,0,0])", ""},
        {R"("input": 3)", R"("input": 1)", "broken keys"},
        {R"("sampler": 0)", R"("sampler": 5)", "out of range"},
        {R"({"asset")", R"({asset)", "parse error"},
    };
    for (const auto& broken : cases) {
        std::string json = TriangleJson;
        ASSERT_NE(json.find(broken.what), std::string::npos) << broken.what;
        json.replace(json.find(broken.what), strlen(broken.what), broken.with);
        const std::string path = WriteGlb(json, TriangleBytes);
        const std::string error = ErrorOf(path);
        EXPECT_THAT(error, HasSubstr(broken.error)) << broken.with;
        EXPECT_TRUE(error.empty() || error.starts_with(path)) << broken.with;
    }

    const std::string noNumber = BytesOf({std::numeric_limits<float>::quiet_NaN()}) + TriangleBytes.substr(4);
    EXPECT_THAT(ErrorOf(WriteGlb(TriangleJson, noNumber)), HasSubstr("no number"));
    EXPECT_THAT(ErrorOf("no/such.glb"), StartsWith("no/such.glb: can't open"));
    EXPECT_THAT(ErrorOf(folder / ""), HasSubstr("can't open"));

    // Nested more deeply than any recursion could stand.
    std::string chain = R"({"asset": {"version": "2.0"}, "nodes": [)";
    for (int i = 1; i < 50000; ++i)
        chain += R"({"children": [)" + std::to_string(i) + "]}, ";
    EXPECT_THAT(ErrorOf(WriteText("chain.gltf", chain + "{}]}")), HasSubstr("nested too deeply"));
    EXPECT_NE(ErrorOf(WriteText("deep.gltf", R"({"asset": {"version": )" + std::string(200000, '['))), "");
    const std::string brackets = std::string(200000, '[') + std::string(200000, ']');
    EXPECT_NE(ErrorOf(WriteText("deep.gltf", R"({"asset": {"version": "2.0"}, "nodes": )" + brackets + "}")),
              "");
}

TEST(GltfReader, DamagedFilesNeverCrash)
{
    const std::string whole = ReadText(Pointer);
    std::mt19937 random(7);
    for (int i = 0; i < 1000; ++i) {
        std::string damaged = whole;
        for (int k = 0; k < 1 + i % 4; ++k)
            damaged[random() % damaged.size()] = char(random());
        if (i % 10 == 0)
            damaged.resize(random() % damaged.size());
        ErrorOf(WriteText("damaged.glb", damaged));
    }
}
