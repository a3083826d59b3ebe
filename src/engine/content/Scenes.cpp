#include "engine/content/Scenes.h"

#include "engine/content/BackgroundLoad.h"
#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/content/Template.h"
#include "engine/core/Chores.h"
#include "engine/core/Loop.h"
#include "engine/core/Startup.h"

#include <optional>

struct SceneLoad::State {
    std::string name;
    bool isBeside = false;
    bool isHeldBack = false;
    std::shared_ptr<BackgroundLoad> load = {}; // none once it is over
    std::string failure = {};
    Ref<Scene> scene = {};
};

// What happens at the ends of frames.
class SceneChanges {
public:
    using Load = std::shared_ptr<SceneLoad::State>;

    static SceneLoad Begin(const Load& load);
    static void Make();
    static bool LoadNow(const std::string& name);

    std::optional<std::string> next; // in place of all others
    std::vector<Load> loads;

private:
    static AssetStore::Entry Find(std::string_view name, std::string& failure);
    static Ref<Scene> Enter(const std::string& name, const StoredAsset& file, bool isBeside);
    static bool IsOver(const Load& load);
};

namespace {

// Never destroyed: scenes that didn't enter reach into the engine, which is half gone by then.
SceneChanges& Changes()
{
    static SceneChanges& changes = *new SceneChanges;
    return changes;
}

const Loop::Hook changeHook(Loop::Moment::End, -100, &SceneChanges::Make);

}

AssetStore::Entry SceneChanges::Find(std::string_view name, std::string& failure)
{
    const AssetType& type = *assetTypeOf<SceneContent>;
    const AssetFile file = type.Find(name);
    if (!file.file.empty())
        return AssetStore::MakeUnshared(type, file);
    failure = MissingAsset(type.name, name).what();
    Problems::Add(failure);
    return nullptr;
}

Ref<Scene> SceneChanges::Enter(const std::string& name, const StoredAsset& file, bool isBeside)
{
    const Ref<Scene> scene = Scene::Create(name, false);
    if (!isBeside) {
        Scene::SetActive(scene.Get());
        const std::vector<Scene*> loaded = Scene::All();
        for (const Ref<Scene> old : std::vector<Ref<Scene>>(loaded.begin(), loaded.end()))
            if (old && old != scene && old != Scene::Kept())
                old->Unload();
        Loop::Leave();
    }
    scene->TakeChildrenOf(*static_cast<SceneContent*>(file.data.get())->holder);
    scene->GoLive();
    Scenes::Loaded().Raise(scene);
    if (!isBeside)
        Content::ReleaseUnused();
    return scene;
}

bool SceneChanges::LoadNow(const std::string& name)
{
    std::string failure;
    const AssetStore::Entry file = Find(name, failure);
    if (!file || !AssetStore::Finish(*file))
        return false;
    Enter(name, *file, false);
    return true;
}

SceneLoad SceneChanges::Begin(const Load& load)
{
    if (const AssetStore::Entry file = Find(load->name, load->failure)) {
        load->load = BackgroundLoad::Start(file);
        Changes().loads.push_back(load);
    }
    return SceneLoad(load);
}

void SceneChanges::Make()
{
    SceneChanges& changes = Changes();
    if (changes.next)
        LoadNow(*std::exchange(changes.next, std::nullopt));
    for (size_t i = 0; i < changes.loads.size();)
        if (const Load load = changes.loads[i]; IsOver(load))
            changes.loads.erase(changes.loads.begin() + ptrdiff_t(i));
        else
            ++i;
}

bool SceneChanges::IsOver(const Load& load)
{
    constexpr int OwnCount = 2; // the list's, and that of who walks through it
    const StoredAsset& file = load->load->Asset();
    const bool hasFailed = file.state == StoredAsset::State::Failed;
    if (load->isHeldBack && !hasFailed)
        return load.use_count() == OwnCount;
    const bool isInPlay = load->isBeside && LoadingPriorityRequest::InForce() == LoadingPriority::Low;
    if (!file.IsDone() || (isInPlay && !hasFailed && !Chores::Begin()))
        return false;
    if (hasFailed)
        load->failure = file.failure;
    else
        load->scene = Enter(load->name, file, load->isBeside);
    load->load.reset();
    return true;
}

// --- the handle --------------------------------------------------------------------------------------------

float SceneLoad::Progress() const
{
    return state->load ? 0.9f * state->load->Progress() : 1;
}

bool SceneLoad::IsReady() const
{
    return state->load && state->load->IsDone() && state->load->Asset().state != StoredAsset::State::Failed;
}

bool SceneLoad::IsDone() const
{
    return !state->load;
}

std::string SceneLoad::Failure() const
{
    return state->failure;
}

Ref<Scene> SceneLoad::Result() const
{
    return state->scene;
}

void SceneLoad::HoldBack()
{
    state->isHeldBack = true;
}

void SceneLoad::LetIn()
{
    state->isHeldBack = false;
}

// --- for the game ------------------------------------------------------------------------------------------

void Scenes::Load(std::string_view name)
{
    Changes().next = name;
}

SceneLoad Scenes::LoadInBackground(std::string_view name)
{
    return SceneChanges::Begin(std::make_shared<SceneLoad::State>(SceneLoad::State{std::string(name)}));
}

SceneLoad Scenes::LoadBeside(std::string_view name)
{
    return SceneChanges::Begin(std::make_shared<SceneLoad::State>(SceneLoad::State{std::string(name), true}));
}

Event<Ref<Scene>>& Scenes::Loaded()
{
    static Event<Ref<Scene>>& loaded = *new Event<Ref<Scene>>;
    return loaded;
}

bool Scenes::Start(std::string_view firstScene)
{
    RunStartupHooks(StartupMoment::Earliest);
    RunStartupHooks(StartupMoment::BeforeFirstScene);
    if (!SceneChanges::LoadNow(std::string(firstScene)))
        return false;
    RunStartupHooks(StartupMoment::AfterFirstScene);
    return true;
}
