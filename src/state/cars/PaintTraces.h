// What tools have left on a car's paint: a small picture of its skin laid flat, from nose to tail and round
// an axis that runs lengthwise. The shader CarWear reads it in the same way.
#pragma once

#include "engine/core/Math.h"
#include "engine/render/Image.h"
#include "state/cars/PaintTrace.h"

#include <memory>

class Texture;

class PaintTraces {
public:
    // How the body lies in its mesh, in that mesh's units.
    struct Body {
        Vec3 up{0, 1, 0}, forward{0, 0, 1};
        float bottom = 0, height = 1;
        float nose = 1, length = 2;
        float metres = 1; // in a unit
    };

    explicit PaintTraces(const Body& itsBody);

    const std::shared_ptr<Texture>& Picture() const { return picture; }
    void Touch(const Vec3& place, float radius, PaintTrace trace, float amount);
    void TouchAllRound(const Vec3& place, float radius, PaintTrace trace, float amount);
    void Age(double now); // foam slides off, water dries

private:
    uint8_t& At(int row, int column, PaintTrace trace);
    float Behind(const Vec3& place) const; // the nose, in the mesh's units
    void Add(int row, int column, PaintTrace trace, float amount, float distance);
    void SlideFoam();

    Body body;
    Image pixels;
    std::shared_ptr<Texture> picture;
    double nextAge = 0;
    uint32_t ages = 0;
};
