#include "meta/CollectionV2.h"

#include "economy/CarCatalogV2.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"

#include <algorithm>
#include <tuple>

using Economy::CarModelDefV2;

static constexpr std::string_view Prefix = "v2coll_";

static std::string PageOf(const CarModelDefV2& model)
{
    return std::string(Prefix) + model.id;
}

void CollectionV2::Sold(int32_t carId)
{
    if (!EconomyService::IsV2())
        return;
    if (const CarModelDefV2* model = Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), carId))
        Prefs::SetInt(PageOf(*model), 1);
}

const CarModelDefV2* CollectionV2::ModelOf(std::string_view key)
{
    if (!key.starts_with(Prefix))
        return nullptr;
    return Economy::CarCatalogV2::FindById(EconomyService::Catalog(), key.substr(Prefix.size()));
}

static TaskInfo Page(const CarModelDefV2& model)
{
    const std::string name = NamesV2::Car(model.ourCarId);
    return {
        .TaskName = PageOf(model),
        .TaskDescription =
            Texts::Fill(Texts::Get("V2_CarAlbum", "Car Album: {0}"), name.empty() ? model.displayName : name),
        .Hint = Texts::Get("V2_CarAlbumHint", "Each model you sell for the first time adds a page to your "
                                              "album, with gems to claim."),
        .Target1 = 1,
        .Target1Reward = model.collectionGems,
        .Target2Reward = 0,
        .Target3Reward = 0};
}

std::vector<TaskInfo> CollectionV2::Tasks()
{
    std::vector<const CarModelDefV2*> models;
    for (const CarModelDefV2& model : EconomyService::Catalog())
        if (Prefs::GetInt(PageOf(model)) == 1)
            models.push_back(&model);
    std::ranges::sort(models, {},
                      [](const CarModelDefV2* model) { return std::tie(model->tier, model->displayName); });
    std::vector<TaskInfo> pages;
    for (const CarModelDefV2* model : models)
        if (TaskInfo page = Page(*model); !page.IsFinished())
            pages.push_back(std::move(page));
    return pages;
}
