#include "engine/content/GltfReader.h"

#include "engine/content/GltfFile.h"
#include "engine/content/Problems.h"

#include <algorithm>
#include <limits>
#include <numeric>
#include <set>
#include <stdexcept>

namespace {

using Json = GltfFile::Json;

Vec3 MirroredPoint(const float* xyz)
{
    return {-xyz[0], xyz[1], xyz[2]};
}

Quat MirroredRotation(const float* xyzw)
{
    return {xyzw[3], xyzw[0], -xyzw[1], -xyzw[2]};
}

Quat Unit(const Quat& rotation)
{
    const float length = glm::length(rotation);
    return length > 0 ? rotation / length : Quat(1, 0, 0, 0);
}

Mat4 MirroredMatrix(const float* columns)
{
    Mat4 matrix;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            matrix[column][row] = columns[column * 4 + row] * ((column == 0) == (row == 0) ? 1.0f : -1.0f);
    return matrix;
}

Vec3 ToScale(const float* xyz)
{
    return {xyz[0], xyz[1], xyz[2]};
}

// Makes a curved movement a row of short straight ones. For each key the file gives a slope into it, its
// value and a slope out of it.
template <class T>
void Straighten(Keys<T>& keys)
{
    constexpr int Steps = 8;
    Keys<T> straight;
    const auto add = [&straight](float time, const T& value) {
        straight.times.push_back(time);
        straight.values.push_back(value);
    };
    for (size_t i = 0; i + 1 < keys.times.size(); ++i) {
        const float from = keys.times[i], duration = keys.times[i + 1] - from;
        const T start = keys.values[i * 3 + 1], end = keys.values[i * 3 + 4];
        const T slopeOut = keys.values[i * 3 + 2] * duration, slopeIn = keys.values[i * 3 + 3] * duration;
        for (int step = 0; step < Steps; ++step) {
            const float t = float(step) / Steps, t2 = t * t, t3 = t2 * t;
            add(from + duration * t, start * (2 * t3 - 3 * t2 + 1) + slopeOut * (t3 - 2 * t2 + t) +
                                         end * (3 * t2 - 2 * t3) + slopeIn * (t3 - t2));
        }
    }
    add(keys.times.back(), keys.values[keys.values.size() - 2]);
    keys.times = std::move(straight.times);
    keys.values = std::move(straight.values);
}

// Each on the side of the one before it, so that straight from key to key is the short way round.
void Align(Keys<Quat>& keys, const Quat& rest)
{
    Quat previous = rest;
    for (Quat& value : keys.values) {
        value = Unit(value);
        if (glm::dot(value, previous) < 0)
            value = -value;
        previous = value;
    }
}

template <class T>
bool IsNear(const T& left, const T& right)
{
    constexpr float Unseen = 1e-5f;
    for (int i = 0; i < T::length(); ++i)
        if (std::abs(left[i] - right[i]) > Unseen)
            return false;
    return true;
}

// Exporters write a key for every frame of every bone; a value that never changes needs one.
template <class T>
void DropEqualKeys(Keys<T>& keys)
{
    if (std::ranges::all_of(keys.values, [&](const T& value) { return IsNear(value, keys.values[0]); })) {
        keys.times.resize(std::min<size_t>(keys.times.size(), 1));
        keys.values.resize(keys.times.size());
    }
}

class Reader {
public:
    explicit Reader(const std::filesystem::path& path) : file(path) {}

    ModelData Read()
    {
        OrderNodes();
        for (const Json& mesh : List("meshes"))
            ReadMesh(mesh);
        for (const Json& skin : List("skins"))
            ReadSkin(skin);
        for (size_t i = 0; i < model.nodes.size(); ++i)
            ReadNode(List("nodes")[fileNumbers[i]], model.nodes[i]);
        for (size_t i = 0; i < model.skins.size(); ++i)
            OrderJoints(int(i));
        for (const Json& animation : List("animations"))
            ReadClip(animation);
        return std::move(model);
    }

private:
    const Json& List(const char* key) const { return GltfFile::List(file.Description(), key); }

    // Parents before their children. The file may list them in any order, and a broken one has rings.
    void OrderNodes()
    {
        const Json& entries = List("nodes");
        std::vector<int> parents(entries.size(), -1);
        for (size_t i = 0; i < entries.size(); ++i)
            for (const Json& child : GltfFile::List(entries[i], "children")) {
                int& parent = parents[GltfFile::Index(child, entries.size())];
                if (parent != -1)
                    Refuse("a node has two parents");
                parent = int(i);
            }

        constexpr int DeepestNesting = 200;
        nodeNumbers.assign(entries.size(), -1);
        std::vector<int> depths;
        std::vector<size_t> waiting;
        for (size_t i = entries.size(); i-- > 0;)
            if (parents[i] == -1)
                waiting.push_back(i);
        while (!waiting.empty()) {
            const size_t number = waiting.back();
            waiting.pop_back();
            const int parent = parents[number] == -1 ? -1 : nodeNumbers[size_t(parents[number])];
            nodeNumbers[number] = int(model.nodes.size());
            fileNumbers.push_back(number);
            model.nodes.emplace_back().parent = parent;
            depths.push_back(parent == -1 ? 0 : depths[size_t(parent)] + 1);
            if (depths.back() > DeepestNesting)
                Refuse("nodes are nested too deeply");
            const Json& children = GltfFile::List(entries[number], "children");
            for (size_t i = children.size(); i-- > 0;)
                waiting.push_back(children[i].get<size_t>());
        }
        if (model.nodes.size() != entries.size())
            Refuse("a node is its own ancestor");
    }

    void ReadMesh(const Json& entry)
    {
        MeshData& mesh = model.meshes.emplace_back();
        mesh.name = GltfFile::Text(entry, "name");
        for (const Json& primitive : GltfFile::List(entry, "primitives"))
            ReadPrimitive(primitive, mesh);
    }

    void ReadPrimitive(const Json& primitive, MeshData& mesh)
    {
        if (GltfFile::Number(primitive, "mode", 4) != 4)
            Refuse("the mesh \"{}\" isn't made of triangles", mesh.name);
        const Json& attributes = GltfFile::Member(primitive, "attributes");
        const size_t positions = GltfFile::Number(attributes, "POSITION");
        if (positions == GltfFile::None)
            Refuse("the mesh \"{}\" has no positions", mesh.name);

        const size_t first = mesh.positions.size();
        const std::vector<float> points = file.Read<float>(positions, 3);
        for (size_t i = 0; i < points.size(); i += 3)
            mesh.positions.push_back(MirroredPoint(&points[i]));

        const auto tangent = [](const float* v) { return Vec4(-v[0], v[1], v[2], -v[3]); };
        const auto vec2 = [](const float* v) { return Vec2(v[0], v[1]); };
        const auto vec4 = [](const float* v) { return Vec4(v[0], v[1], v[2], v[3]); };
        const auto opaque = [](const float* v) { return Vec4(v[0], v[1], v[2], 1); };
        const size_t colors = GltfFile::Number(attributes, "COLOR_0");
        Append(attributes, "NORMAL", 3, mesh, first, mesh.normals, MirroredPoint, Space::Up);
        Append(attributes, "TANGENT", 4, mesh, first, mesh.tangents, tangent, Vec4(1, 0, 0, 1));
        Append(attributes, "TEXCOORD_0", 2, mesh, first, mesh.uv, vec2, Vec2(0));
        if (colors != GltfFile::None && file.WidthOf(colors) == 3)
            Append(attributes, "COLOR_0", 3, mesh, first, mesh.colors, opaque, Vec4(1));
        else
            Append(attributes, "COLOR_0", 4, mesh, first, mesh.colors, vec4, Vec4(1));
        Append(attributes, "WEIGHTS_0", 4, mesh, first, mesh.weights, vec4, Vec4(1, 0, 0, 0));
        ReadJoints(attributes, mesh, first);
        ReadIndices(primitive, mesh, first);
    }

    // One attribute of a primitive; where only some primitives of a mesh have it, the others get a fallback.
    template <class T, class Make>
    void Append(const Json& attributes, const char* name, size_t width, const MeshData& mesh, size_t first,
                std::vector<T>& to, Make make, const T& fallback)
    {
        const size_t accessor = GltfFile::Number(attributes, name);
        if (accessor == GltfFile::None) {
            if (!to.empty())
                to.resize(mesh.positions.size(), fallback);
            return;
        }
        const std::vector<float> values = file.Read<float>(accessor, width);
        if (values.size() != (mesh.positions.size() - first) * width)
            Refuse("the mesh \"{}\" has too few or too many values of {}", mesh.name, name);
        to.resize(first, fallback);
        for (size_t i = 0; i < values.size(); i += width)
            to.push_back(make(&values[i]));
    }

    void ReadJoints(const Json& attributes, MeshData& mesh, size_t first)
    {
        const size_t accessor = GltfFile::Number(attributes, "JOINTS_0");
        if (accessor == GltfFile::None || mesh.weights.empty()) {
            mesh.joints.resize(mesh.weights.size());
            return;
        }
        const std::vector<uint32_t> joints = file.Read<uint32_t>(accessor, 4);
        mesh.joints.resize(mesh.positions.size());
        if (joints.size() != (mesh.positions.size() - first) * 4)
            Refuse("the mesh \"{}\" has too few or too many joints", mesh.name);
        for (size_t i = first; i < mesh.positions.size(); ++i) {
            Vec4& weights = mesh.weights[i];
            const float sum = weights.x + weights.y + weights.z + weights.w;
            weights = sum > 0 ? weights / sum : Vec4(1, 0, 0, 0);
            for (size_t k = 0; k < 4; ++k) {
                const uint32_t joint = joints[(i - first) * 4 + k];
                if (weights[int(k)] == 0)
                    continue; // whatever the file says there
                if (joint > UINT8_MAX)
                    Refuse("the mesh \"{}\" hangs on more than 256 bones", mesh.name);
                mesh.joints[i][k] = uint8_t(joint);
            }
        }
    }

    void ReadIndices(const Json& primitive, MeshData& mesh, size_t first)
    {
        const size_t count = mesh.positions.size() - first;
        std::vector<uint32_t> indices;
        if (const size_t accessor = GltfFile::Number(primitive, "indices"); accessor != GltfFile::None) {
            indices = file.Read<uint32_t>(accessor, 1);
        } else {
            indices.resize(count);
            std::iota(indices.begin(), indices.end(), 0u);
        }
        if (indices.size() % 3 != 0 || std::ranges::any_of(indices, [&](uint32_t i) { return i >= count; }))
            Refuse("the mesh \"{}\" has a broken triangle", mesh.name);

        const Json& materials = List("materials");
        const size_t material = GltfFile::Index(primitive, "material", materials.size());
        mesh.parts.push_back({uint32_t(mesh.indices.size()), uint32_t(indices.size()),
                              material == GltfFile::None ? "" : GltfFile::Text(materials[material], "name")});
        for (size_t i = 0; i < indices.size(); i += 3)
            for (const size_t corner : {i, i + 2, i + 1})
                mesh.indices.push_back(uint32_t(first) + indices[corner]);
    }

    void ReadSkin(const Json& entry)
    {
        SkinData& skin = model.skins.emplace_back();
        for (const Json& joint : GltfFile::List(entry, "joints"))
            skin.joints.push_back(nodeNumbers[GltfFile::Index(joint, nodeNumbers.size())]);
        skin.inverseBindPoses.resize(skin.joints.size(), Mat4(1));
        if (const size_t accessor = GltfFile::Number(entry, "inverseBindMatrices");
            accessor != GltfFile::None) {
            const std::vector<float> values = file.Read<float>(accessor, 16);
            if (values.size() < skin.joints.size() * 16)
                Refuse("a skin has fewer bind poses than joints");
            for (size_t i = 0; i < skin.joints.size(); ++i)
                skin.inverseBindPoses[i] = MirroredMatrix(&values[i * 16]);
        }
    }

    void ReadNode(const Json& entry, ModelNode& node)
    {
        node.name = GltfFile::Text(entry, "name");
        const std::vector<float> position = GltfFile::Floats(entry, "translation", {0, 0, 0});
        const std::vector<float> rotation = GltfFile::Floats(entry, "rotation", {0, 0, 0, 1});
        const std::vector<float> scale = GltfFile::Floats(entry, "scale", {1, 1, 1});
        node.pose = {MirroredPoint(position.data()), MirroredRotation(rotation.data()),
                     ToScale(scale.data())};
        if (!GltfFile::Member(entry, "matrix").is_null()) {
            const std::vector<float> matrix = GltfFile::Floats(entry, "matrix", std::vector<float>(16));
            node.pose = Space::ToPose(MirroredMatrix(matrix.data()));
        }
        if (!Space::IsFinite(node.pose.position) || !Space::IsFinite(node.pose.rotation))
            Refuse("the node \"{}\" stands nowhere", node.name);

        node.mesh = int(GltfFile::Index(entry, "mesh", model.meshes.size())); // None becomes -1
        node.skin = int(GltfFile::Index(entry, "skin", model.skins.size()));
        if (node.mesh == -1 || node.skin == -1)
            return;
        const size_t jointCount = model.skins[size_t(node.skin)].joints.size();
        for (const auto& joints : model.meshes[size_t(node.mesh)].joints)
            if (std::ranges::any_of(joints, [&](uint8_t joint) { return joint >= jointCount; }))
                Refuse("the mesh of \"{}\" hangs on a bone that its skin hasn't", node.name);
    }

    // Bones that only the finest mesh needs come last, so that simpler levels are drawn with the first few.
    // The first of all stays: it carries the others.
    void OrderJoints(int skinNumber)
    {
        SkinData& skin = model.skins[size_t(skinNumber)];
        std::set<MeshData*> meshes;
        for (const ModelNode& node : model.nodes)
            if (node.mesh != -1 && node.skin == skinNumber)
                meshes.insert(&model.meshes[size_t(node.mesh)]);
        std::vector<int> uses(skin.joints.size());
        for (const MeshData* mesh : meshes) {
            std::set<uint8_t> used;
            for (const std::array<uint8_t, 4>& joints : mesh->joints)
                used.insert(joints.begin(), joints.end());
            for (const uint8_t joint : used)
                ++uses[joint];
        }
        std::vector<size_t> order(skin.joints.size());
        std::iota(order.begin(), order.end(), size_t(0));
        if (order.size() > 1)
            std::stable_sort(order.begin() + 1, order.end(),
                             [&uses](size_t left, size_t right) { return uses[left] > uses[right]; });

        const SkinData before = skin;
        std::vector<uint8_t> places(order.size());
        for (size_t i = 0; i < order.size(); ++i) {
            skin.joints[i] = before.joints[order[i]];
            skin.inverseBindPoses[i] = before.inverseBindPoses[order[i]];
            places[order[i]] = uint8_t(i);
        }
        for (MeshData* mesh : meshes)
            for (std::array<uint8_t, 4>& joints : mesh->joints)
                for (uint8_t& joint : joints)
                    joint = places[joint];
    }

    std::string PathOf(int number) const
    {
        const ModelNode& node = model.nodes[size_t(number)];
        return node.parent == -1 ? node.name : PathOf(node.parent) + "/" + node.name;
    }

    void ReadClip(const Json& animation)
    {
        std::vector<ClipTrack> tracks(model.nodes.size());
        const Json& samplers = GltfFile::List(animation, "samplers");
        for (const Json& channel : GltfFile::List(animation, "channels")) {
            const Json& target = GltfFile::Member(channel, "target");
            const size_t node = GltfFile::Index(target, "node", tracks.size());
            if (node == GltfFile::None)
                continue;
            ClipTrack& track = tracks[size_t(nodeNumbers[node])];
            const Json& sampler =
                samplers[GltfFile::Index(GltfFile::Member(channel, "sampler"), samplers.size())];
            const std::string path = GltfFile::Text(target, "path");
            if (path == "translation")
                ReadKeys(sampler, 3, MirroredPoint, track.position);
            else if (path == "rotation")
                ReadKeys(sampler, 4, MirroredRotation, track.rotation);
            else if (path == "scale")
                ReadKeys(sampler, 3, ToScale, track.scale);
        }

        // Blender's first frame is 1, but a clip begins at 0.
        float start = std::numeric_limits<float>::max(), end = 0;
        const auto forAllKeys = [&tracks](auto&& action) {
            for (ClipTrack& track : tracks) {
                action(track.position);
                action(track.rotation);
                action(track.scale);
            }
        };
        forAllKeys([&](const auto& keys) {
            if (!keys.times.empty()) {
                start = std::min(start, keys.times.front());
                end = std::max(end, keys.times.back());
            }
        });
        forAllKeys([&](auto& keys) {
            for (float& time : keys.times)
                time -= start;
        });

        Clip& clip = model.clips.emplace_back();
        clip.name = GltfFile::Text(animation, "name");
        clip.length = std::max(end - start, 0.0f);
        for (size_t i = 0; i < tracks.size(); ++i) {
            ClipTrack& track = tracks[i];
            if (!track.position.isSet && !track.rotation.isSet && !track.scale.isSet)
                continue;
            const Pose& rest = model.nodes[i].pose;
            Align(track.rotation, rest.rotation);
            DropEqualKeys(track.position);
            DropEqualKeys(track.rotation);
            DropEqualKeys(track.scale);
            // A bone that only turns keeps its own length in bodies with other proportions.
            if (track.position.times.size() == 1 && IsNear(track.position.values[0], rest.position))
                track.position = {.isSet = true};
            track.path = PathOf(int(i));
            track.rest = rest;
            clip.tracks.push_back(std::move(track));
        }
    }

    template <class T, class Make>
    void ReadKeys(const Json& sampler, size_t width, Make make, Keys<T>& keys)
    {
        const std::string interpolation = GltfFile::Text(sampler, "interpolation");
        const bool isCurved = interpolation == "CUBICSPLINE";
        keys.times = file.Read<float>(GltfFile::Number(sampler, "input"), 1);
        const std::vector<float> values = file.Read<float>(GltfFile::Number(sampler, "output"), width);
        if (values.size() != keys.times.size() * width * (isCurved ? 3 : 1) ||
            !std::ranges::is_sorted(keys.times))
            Refuse("an animation has broken keys");
        for (size_t i = 0; i < values.size(); i += width)
            keys.values.push_back(make(&values[i]));
        keys.jumps = interpolation == "STEP";
        keys.isSet = !keys.times.empty();
        if (isCurved && keys.isSet)
            Straighten(keys);
    }

    GltfFile file;
    ModelData model;
    std::vector<int> nodeNumbers;    // in the model, by the number in the file
    std::vector<size_t> fileNumbers; // and the other way
};

}

ModelData ReadGltf(const std::filesystem::path& path)
{
    try {
        ModelData model = Reader(path).Read();
        model.path = path.string();
        return model;
    } catch (const std::exception& failure) {
        throw std::runtime_error(path.string() + ": " + failure.what());
    }
}
