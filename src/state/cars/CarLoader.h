// Makes cars from their models. A model is loaded when somebody needs it, and goes half a minute after the
// last of its cars has gone.
//
//     SceneObject* car = CarLoader::Instantiate("car12_7", place, rotation); // at once, or none
//     co_await CarLoader::Load("car12", [this](const SceneObject* model) { Offer(model); }); // in its time
//
// A car's name is that of its model or the id of an owned car: car12, Car12 and car12_7 are all made from
// car12.
#pragma once

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

#include <functional>
#include <string>
#include <string_view>

namespace CarLoader {

std::string KeyFor(std::string_view carName);
std::string KeyFor(int32_t carId);

void Preload(std::string_view carName);
bool IsLoaded(std::string_view carName); // or found to be missing
Routine Load(std::string carName, std::function<void(const SceneObject* model)> done);
const SceneObject* LoadSync(std::string_view carName);

// None when there is no such model.
SceneObject* Instantiate(std::string_view carName, SceneObject* parent = nullptr,
                         KeepPose keep = KeepPose::Local);
SceneObject* Instantiate(std::string_view carName, const Vec3& position, const Quat& rotation,
                         SceneObject* parent = nullptr);
SceneObject* Instantiate(const SceneObject& model, SceneObject* parent = nullptr,
                         KeepPose keep = KeepPose::Local);

SceneObject* Track(SceneObject& car, const std::string& key); // one that was made in another way

// For CarAssetRef.
void AddInstance(const std::string& key);
void RemoveInstance(const std::string& key);

}
