#include "engine/content/Content.h"

#include "engine/content/BackgroundLoad.h"
#include "engine/content/Catalogue.h"
#include "engine/content/Problems.h"

struct ContentRequest::State {
    AssetStore::Entry asset; // none: there is no such content
    std::string failure;
    std::shared_ptr<BackgroundLoad> load;

    State(AssetStore::Entry claimed, std::string whyNot)
        : asset(std::move(claimed)), failure(std::move(whyNot))
    {
        if (!asset)
            return;
        AssetStore::Claim(*asset);
        if (!asset->IsDone())
            load = BackgroundLoad::Start(asset);
    }
    ~State()
    {
        if (asset)
            AssetStore::Unclaim(*asset);
    }
    State(const State&) = delete;
    State& operator=(const State&) = delete;
};

bool ContentRequest::IsDone() const
{
    return state && (!state->asset || state->asset->IsDone());
}

void ContentRequest::Wait()
{
    if (state && state->asset)
        AssetStore::Finish(*state->asset);
}

std::string ContentRequest::Failure() const
{
    if (!state || !IsDone())
        return {};
    return state->asset ? state->asset->failure : state->failure;
}

AssetType::Data ContentRequest::Result(const AssetType* type) const
{
    const bool isThere = state && state->asset && &state->asset->type == type &&
                         state->asset->state == StoredAsset::State::Ready;
    return isThere ? state->asset->data : nullptr;
}

AssetType::Data LoadContent(const AssetType& type, std::string_view path)
{
    const AssetStore::Entry asset = AssetStore::Find(type, path);
    return asset ? AssetStore::Finish(*asset) : nullptr;
}

ContentRequest RequestContent(const AssetType& type, std::string_view key)
{
    const std::string path = Catalogue::PathOf(key);
    AssetStore::Entry asset;
    std::string failure;
    if (path.empty())
        failure = fmt::format("there is no content with the key \"{}\"", key);
    else if (!(asset = AssetStore::Find(type, path)))
        failure = MissingAsset(type.name, path).what();

    ContentRequest request;
    request.state = std::make_shared<ContentRequest::State>(std::move(asset), std::move(failure));
    return request;
}

SceneObject* Content::Template(std::string_view path)
{
    const AssetStore::Entry asset = AssetStore::Find(*assetTypeOf<SceneObject>, path);
    if (!asset)
        return nullptr;
    const auto made = std::static_pointer_cast<SceneObject>(AssetStore::Finish(*asset));
    asset->isKept |= made != nullptr;
    return made.get();
}

void Content::ReleaseUnused()
{
    AssetStore::ReleaseUnused();
}
