// The rubber that sliding tyres leave on the road, of all cars together: short strips, as many as there are
// places for. New ones take the places of the oldest, which have faded by then.
#pragma once

#include "engine/render/Drawable.h"

class TyreMarks final : public Drawable {
    MEMBERS_BY_NAME

public:
    static constexpr size_t Most = 1200;

    static TyreMarks& OfScene(); // made for the first tyre that slides

    void Add(const Vec3& from, const Vec3& to, const Vec3& up, float width, float strength);
    size_t Count() const { return places.size(); }

    Bounds WorldBounds() const override { return bounds; }
    void Collect(Collector& collector) override;

protected:
    void OnCreated() override;

private:
    std::vector<Mat4> places;
    std::vector<Vec4> colors;
    size_t oldest = 0;
    Bounds bounds;
};
