// Shows on a car's body how dirty, rusty, damaged and polished it is, and how a wash or a paint job clears
// it.
//
// It gives the body's paint the wear shader, whatever paint is put on, and looks four times a second.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "state/cars/PaintTrace.h"

#include <memory>
#include <optional>

class Material;
class MeshRenderer;
class PaintTraces;

namespace Hearthforge {
class CarCustomization;
class CarInfoRandomizer;
}

class CarWear final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Job { Wash, Paint };

    static void ShowProgress(SceneObject* car, Job job, float progress); // 0 to 1, in each frame of the job

    // What a tool leaves where it touches the paint, at a point of the world and some metres around it.
    // Amount 1 does all at once; a hose gives 6 a second.
    enum class Reach { There, AllRound }; // AllRound: also above, and on the far side
    static void Touch(SceneObject* car, const Vec3& point, float radius, PaintTrace trace, float amount,
                      Reach reach = Reach::There);
    void ForgetTraces();                      // when a job ends
    void CoverCoat(std::optional<Color> old); // the spray gun puts new paint over this, or over the same
    void SetHaze(float dull);                 // 0 to 1: what the polisher clears

    enum class After : uint8_t { Nothing, Paint, WashAndPaint };
    void Preview(After work); // shows the car as it would be then

    Vec4 Levels(); // dirt, rust, damage and polish, from 0 to 1

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    // While the car is being worked on its last level stays, so that the job has something to clear.
    struct Held {
        float last = 0;
        bool isHeld = false;
        float Show(float level, bool isAtWork);
    };
    struct Progress {
        float part = 0;
        double seen = -10; // game time
        float Now() const;
    };

    void Check();
    void Attach(const std::shared_ptr<Material>& paint);
    void ShowJobs();
    PaintTraces& Traces();
    void ShowTraces();

    Ref<Hearthforge::CarCustomization> custom;
    Ref<Hearthforge::CarInfoRandomizer> info;
    Ref<MeshRenderer> body;
    std::shared_ptr<Material> mat; // this car's own
    double nextCheck = 0;          // real time
    Vec4 shown{-1};
    Held dirt, rust, damage;
    Progress wash, painting;

    std::unique_ptr<PaintTraces> traces; // from the first touch until the job ends
    After previewed = After::Nothing;
    Color oldCoat{0, 0, 0, 0};
    float haze = 0;
};
