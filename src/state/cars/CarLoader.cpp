/*
 * Hands out car models from one table of load requests, keyed by model name, with a count of the
 * cars made from each. Preloading, waiting and instantiating all reach the table through EntryOf,
 * which creates what is absent. New cars pass through Track, which registers them with the
 * CarAssetRef that AddInstance and RemoveInstance are there for. A sweep drops finished requests
 * that have had no cars for long enough.
 */
#include "state/cars/CarLoader.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "state/cars/CarAssetRef.h"
#include "state/cars/CarParkedMode.h"

#include <algorithm>
#include <map>

// The models that are loaded, and how many cars each has.
class CarModels final : public Component {
    MEMBERS_BY_NAME

public:
    struct Entry {
        ContentRequest handle;
        int32_t instances = 0;
        // Counts only while instances is 0; a new request for an unused model also restarts it.
        double unusedSince = 0;
    };
    std::map<std::string, Entry, std::less<>> entries;

protected:
    void OnFrame() override;

private:
    double nextSweep = 0;
};

KIND(CarModels, Component) {}

static constexpr double ReleaseDelay = 30; // seconds

static Ref<CarModels> runner;

void CarModels::OnFrame()
{
    const double now = Clock::RealTime();
    if (now < nextSweep)
        return;
    nextSweep = now + 1;
    std::erase_if(entries, [now](const auto& each) {
        const Entry& entry = each.second;
        // A request still under way is never swept. With one sweep a second, a model unused since
        // 100 goes shortly after 130.
        return entry.instances == 0 && entry.handle.IsDone() && now - entry.unusedSince > ReleaseDelay;
    });
}

static CarModels::Entry& EntryOf(const std::string& key)
{
    if (!runner) {
        SceneObject* holder = SceneObject::Create("CarLoader");
        holder->KeepAcrossScenes();
        runner = holder->Add<CarModels>();
    }
    CarModels::Entry& entry = runner->entries[key];
    if (!entry.handle.IsValid())
        entry.handle = Content::RequestTemplate(key);
    if (entry.instances == 0)
        entry.unusedSince = Clock::RealTime();
    return entry;
}

static const SceneObject* ResultOf(const std::string& key)
{
    // Asking through EntryOf restarts the time of an unused model, so the caller has the full
    // delay to make a car.
    const ContentRequest handle = EntryOf(key).handle;
    if (const SceneObject* model = handle.Template())
        return model;
    Log::Error("CarLoader: failed to load {}: {}", key, handle.Failure());
    runner->entries.erase(key); // the next who asks tries anew
    return nullptr;
}

namespace CarLoader {

std::string KeyFor(std::string_view carName)
{
    if (carName.empty())
        return "car0";
    // Without an underscore, find gives npos and the whole name is taken. Car12_7 becomes Car12
    // here, then car12 below.
    std::string key(carName.substr(0, carName.find('_')));
    std::ranges::transform(key, key.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    return key;
}

std::string KeyFor(int32_t carId)
{
    return fmt::format("car{}", carId);
}

void Preload(std::string_view carName)
{
    EntryOf(KeyFor(carName));
}

bool IsLoaded(std::string_view carName)
{
    if (!runner)
        return false;
    // Looked up without EntryOf, so that asking neither starts a load nor keeps a model longer.
    const auto found = runner->entries.find(KeyFor(carName));
    return found != runner->entries.end() && found->second.handle.IsDone();
}

// The name is taken by value because the coroutine may run on after the caller's string is gone.
// After a failed load done still runs, with null.
Routine Load(std::string carName, std::function<void(const SceneObject* model)> done)
{
    const std::string key = KeyFor(carName);
    const ContentRequest model = EntryOf(key).handle; // held: one that is slow to come would go again at once
    co_await Wait::For(model);
    done(ResultOf(key));
}

const SceneObject* LoadSync(std::string_view carName)
{
    const std::string key = KeyFor(carName);
    EntryOf(key).handle.Wait();
    return ResultOf(key);
}

SceneObject* Instantiate(std::string_view carName, SceneObject* parent, KeepPose keep)
{
    const SceneObject* model = LoadSync(carName);
    return model ? Track(*model->Instantiate(parent, keep), KeyFor(carName)) : nullptr;
}

SceneObject* Instantiate(std::string_view carName, const Vec3& position, const Quat& rotation,
                         SceneObject* parent)
{
    const SceneObject* model = LoadSync(carName);
    return model ? Track(*model->Instantiate(position, rotation, parent), KeyFor(carName)) : nullptr;
}

SceneObject* Instantiate(const SceneObject& model, SceneObject* parent, KeepPose keep)
{
    // The key comes from the model's name, so that name must lead back to the entry it was loaded
    // under.
    return Track(*model.Instantiate(parent, keep), KeyFor(model.Name()));
}

SceneObject* Track(SceneObject& car, const std::string& key)
{
    car.GetOrAdd<CarAssetRef>()->Register(key);
    car.GetOrAdd<CarParkedMode>();
    return &car;
}

void AddInstance(const std::string& key)
{
    ++EntryOf(key).instances;
}

void RemoveInstance(const std::string& key)
{
    if (!runner)
        return;
    // The entry may be gone, since a failed load erases it with its count; the floor of 0 covers a
    // car that was counted in an earlier entry.
    const auto found = runner->entries.find(key);
    if (found == runner->entries.end())
        return;
    CarModels::Entry& entry = found->second;
    entry.instances = std::max(entry.instances - 1, 0);
    if (entry.instances == 0)
        entry.unusedSince = Clock::RealTime();
}

}
