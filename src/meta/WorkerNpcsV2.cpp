#include "meta/WorkerNpcsV2.h"

#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/Navigation.h"
#include "meta/WorkersV2.h"
#include "packages/people/Sight.h"
#include "world/DealershipDoor.h"

#include <array>
#include <utility>

using WorkersV2::Worker;
using WorkersV2::WorkerKind;

static std::array<Ref<SceneObject>, size_t(Worker::Count)> shown;
static Ref<DealershipDoor> office; // before which they stand

static Vec3 PlaceOf(const WorkerKind& kind, const SceneObject& doorway)
{
    constexpr float Reach = 4;
    const Vec3 place = doorway.Position() + doorway.Rotation() * kind.place;
    return Navigation::NearestPoint(place, Reach).value_or(place);
}

static SceneObject* Place(const SceneObject& model, const Vec3& place, const SceneObject& doorway)
{
    Vec3 way = doorway.Position() - place;
    way.y = 0;
    SceneObject* figure = model.Instantiate(
        place, glm::length(way) > 0.1f ? Space::LookAlong(glm::normalize(way)) : doorway.Rotation());
    figure->SetActive(true);
    return figure;
}

// People come and go where the player doesn't see it, unless the office itself is new.
void WorkerNpcsV2::Refresh()
{
    const SceneObject* models = Content::Template("EconomyV2/WorkerNpcs");
    DealershipDoor* door = DealershipDoor::Instance.Get();
    if (!models || !door)
        return;
    const bool isNewOffice = office != door;
    office = door;
    for (const WorkerKind& kind : WorkerKind::All()) {
        Ref<SceneObject>& figure = shown[size_t(kind.worker)];
        if (isNewOffice && figure)
            std::exchange(figure, {})->Destroy();
        const bool isHere = bool(figure), isHired = WorkersV2::Hired(kind.worker);
        if (isHere == isHired)
            continue;
        const SceneObject* model = models->FindPath(kind.name);
        if (!model)
            continue;
        const Vec3 place = PlaceOf(kind, door->Doorway());
        if (!isNewOffice && !Sight::IsHidden(place, Sight::Person))
            continue;
        if (isHired)
            figure = Place(*model, place, door->Doorway());
        else
            std::exchange(figure, {})->Destroy();
    }
}
