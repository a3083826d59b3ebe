// The walkable ground of the loaded scene: where people can stand, and the crowd that walks on it.
#pragma once

#include "engine/core/Math.h"

#include <memory>
#include <optional>
#include <string>

class dtCrowd;
class WayFinder;
struct NavData;

namespace Navigation {

void Open(std::shared_ptr<const NavData> data); // in place of what was there
void Open(NavData data);
void Close();
bool IsOpen();

std::optional<Vec3> NearestPoint(const Vec3& point, float range);
bool IsOnMesh(const Vec3& point); // within a hand's breadth
// Where somebody on his way has to turn first; none when he can go straight, or when no way is known.
std::optional<Vec3> FirstTurn(const Vec3& from, const Vec3& to);

// Obstacles take effect over the next frames; this waits for them.
void FinishChanges();

using ObstacleId = uint32_t;
ObstacleId AddObstacle(const Vec3& center, const Vec3& halfSize, float yawDegrees); // 0: no room for it
void RemoveObstacle(ObstacleId id);

// A template's own piece comes or goes.
void SetPiece(const std::string& name, const Vec3& position, bool stands);

// For agents; none while it is closed.
dtCrowd* Crowd();
WayFinder* Ways();
void EnlargeCrowd(); // all leave it, and join the larger one

}
