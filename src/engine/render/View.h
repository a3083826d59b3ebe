// One look at the world: where from, how wide, and the matrices that follow from it.
#pragma once

#include "engine/core/Bounds.h"

struct View {
    Vec3 position{0, 0, 0};
    Quat rotation{1, 0, 0, 0};
    float near = 0.1f;
    float far = 1000;    // what lies wholly beyond isn't drawn; nothing is cut in two there
    Vec2 slope{1, 1};    // half the picture's width and height at a distance of 1 m, or half its size
    bool isFlat = false; // no perspective: slope is half the picture's size in metres
    Mat4 toClip{1};
    Mat4 turnToClip{1}; // the same for places measured from the position

    // The field of view is vertical, in degrees.
    static View Perspective(const Vec3& position, const Quat& rotation, float fieldOfView, float aspect,
                            float near, float far);
    static View Flat(const Vec3& position, const Quat& rotation, float halfHeight, float aspect, float near,
                     float far);

    Vec3 Forward() const { return rotation * Space::Forward; }
    Mat4 ToClipFrom(const Vec3& origin) const;     // for places measured from there: exact wherever that is
    float DetailDistance(const Vec3& point) const; // how far off it seems, seen with 60 degrees

    // In the viewport x and y go from 0 to 1 from the bottom left, and z is the distance ahead.
    Vec3 ToViewport(const Vec3& point) const;
};
