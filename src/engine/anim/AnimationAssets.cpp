// How clips and state machines come from the assets.
#include "engine/anim/StateMachineReader.h"
#include "engine/content/Content.h"
#include "engine/content/GltfReader.h"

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
    for (const std::string& path : machine->clipSets)
        if (std::shared_ptr<ClipSet> clips = Content::Load<ClipSet>(path))
            machine->clips.push_back(std::move(clips));
        else
            throw std::runtime_error(file.file + ": there are no clips \"" + path + "\"");
    return machine;
}

const AssetLoader<ClipSet> clipSets({.name = "clips", .folders = {"models"}, .extensions = {".glb"}},
                                    &ReadClips);
const AssetLoader<StateMachine>
    machines({.name = "state machine", .folders = {"animations"}, .extensions = {".xml"}, .needs = &NeedsOf},
             &ReadMachine, &AddClips);

}
