// In the second economy popups that only tell something are closed with "OK".
#pragma once

#include <cstdint>

class Scene;
class SceneObject;
enum class PanelId : int32_t;

namespace OkButtonsV2 {

void Init();
void RelabelScene(const Scene& scene);
void Relabel(PanelId id, const SceneObject& panel);

}
