// The one place where the game's values become the physics library's and back.
//
// The library only adds and multiplies vectors, so it works in the game's left-handed frame as it is.
#pragma once

#include "engine/core/Math.h"

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wall"
#pragma clang diagnostic ignored "-Wextra"
#include <btBulletDynamicsCommon.h>
#pragma clang diagnostic pop

inline btVector3 ToBullet(const Vec3& value)
{
    return {value.x, value.y, value.z};
}
inline btQuaternion ToBullet(const Quat& value)
{
    return {value.x, value.y, value.z, value.w};
}
inline btTransform ToBullet(const Vec3& position, const Quat& rotation)
{
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline Vec3 FromBullet(const btVector3& value)
{
    return {value.x(), value.y(), value.z()};
}
inline Quat FromBullet(const btQuaternion& value)
{
    return {value.w(), value.x(), value.y(), value.z()};
}
