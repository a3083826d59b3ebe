// How clips and state machines come from the assets.
#include "engine/anim/StateMachineReader.h"
#include "engine/content/Content.h"
#include "engine/content/GltfReader.h"
#include "engine/content/Problems.h"

#include <set>

namespace {

std::shared_ptr<ClipSet> ReadClips(const AssetFile& file)
{
    return std::make_shared<ClipSet>(ReadGltf(file.file).clips);
}

std::shared_ptr<StateMachine> ReadMachine(const AssetFile& file)
{
    return std::make_shared<StateMachine>(ReadStateMachine(file.file));
}

std::vector<AssetNeed> NeedsOf(const AssetType::Data& machine)
{
    std::vector<AssetNeed> needs;
    for (const std::string& path : static_cast<const StateMachine*>(machine.get())->clipSets)
        needs.push_back({assetTypeOf<ClipSet>, path});
    return needs;
}

std::shared_ptr<StateMachine> AddClips(const AssetFile& file, StateMachine& read)
{
    auto machine = std::make_shared<StateMachine>(std::move(read));
    std::set<std::string> names;
    for (const std::string& path : machine->clipSets) {
        machine->clips.push_back(Content::Load<ClipSet>(path));
        if (!machine->clips.back())
            Refuse("{}: there are no clips \"{}\"", file.file, path);
        for (const Clip& clip : machine->clips.back()->clips)
            names.insert(clip.name);
    }
    for (const StateMachine::Layer& layer : machine->layers)
        for (const StateMachine::State& state : layer.states)
            for (const StateMachine::Motion& motion : state.motions)
                if (!names.contains(motion.clip))
                    Problems::Add(
                        fmt::format("{}: \"{}\" lacks its clip \"{}\"", file.file, state.name, motion.clip));
    return machine;
}

const AssetLoader<ClipSet> clipSets({.name = "clips", .folders = {"models"}, .extensions = {".glb"}},
                                    &ReadClips);
const AssetLoader<StateMachine>
    machines({.name = "state machine", .folders = {"animations"}, .extensions = {".xml"}, .needs = &NeedsOf},
             &ReadMachine, &AddClips);

}
