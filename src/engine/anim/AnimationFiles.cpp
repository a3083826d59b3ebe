#include "engine/anim/AnimationFiles.h"

#include "engine/anim/StateMachineReader.h"
#include "engine/content/GltfReader.h"
#include "engine/core/Log.h"

#include <map>

namespace {

template <class T, class Read>
const T& ReadOnce(const std::filesystem::path& path, Read read)
{
    static std::map<std::filesystem::path, T> known;
    const auto [entry, isNew] = known.try_emplace(path);
    if (isNew) {
        try {
            entry->second = read(path);
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
        }
    }
    return entry->second;
}

}

const StateMachine* AnimationFiles::Machine(const std::string& name)
{
    const StateMachine& machine = ReadOnce<StateMachine>(
        std::filesystem::path("assets/animations") / (name + ".xml"), &ReadStateMachine);
    return machine.layers.empty() ? nullptr : &machine;
}

const std::vector<Clip>& AnimationFiles::Clips(const std::string& model)
{
    return ReadOnce<std::vector<Clip>>(
        std::filesystem::path("assets") / model,
        [](const std::filesystem::path& path) { return ReadGltf(path).clips; });
}
