// What the town's lamps throw on the ground at night, as one picture seen from above: any number of lamps
// costs no more than that.
//
// Each object named "Light" is a lamp; a smaller one, by its scale, hangs lower and reaches less far: a
// shop's front is half a street lamp.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <vector>

class Texture;

// A picture of the ground in lamp light, as shaders have it.
struct LampPicture {
    std::shared_ptr<Texture> texture; // none: there are no lamps
    Vec4 rect{0, 0, 0, 0};            // x and z of its corner, 1 / width and 1 / depth
    Vec4 height{0, 10, 5, 0}; // lowest ground; above it where the light ends, and lamps; rise in alpha
};

class LampMap final : public Component {
    MEMBERS_BY_NAME

public:
    float lampHeight = 4.3f;
    float reach = 17;
    Color color{1, 0.68f, 0.37f, 1};

    LampPicture Draw() const;                                     // of all lamps
    LampPicture Draw(const Vec2& corner, const Vec2& size) const; // of one place, finer
    static void Renew();                                          // lamps have come or gone

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    struct Lamp {
        Vec3 place;
        float size;
    };
    std::vector<Lamp> FindLamps() const;
    LampPicture Draw(const std::vector<Lamp>& lamps, const Vec2& corner, const Vec2& size, float cell) const;
};
