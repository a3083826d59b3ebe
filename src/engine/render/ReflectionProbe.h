// A picture of the surroundings in all directions, which shiny things mirror at high quality.
//
// Renders are made on request, before the cameras of a frame draw; below high quality they wait.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>

class Camera;
class CubeTexture;

class ReflectionProbe : public Component {
    MEMBERS_BY_NAME

public:
    enum class Faces : uint8_t { AllAtOnce, OneAFrame };

    float intensity = 1;    // in place of the environment's
    Vec3 roomSize{0, 0, 0}; // of the box around it in which things mirror it; 0: wherever there is no room.
                            // It turns with the object, by right angles.
    int32_t layers = -1;    // what stands on another layer is left out, with all below it
    float renewsEvery = 0;  // seconds, while the camera is in its room; 0: on request only

    ReflectionProbe();
    ~ReflectionProbe() override;

    int Render(Faces faces); // the number by which to ask whether it has finished
    bool IsFinished(int render) const { return render <= finished; }

    static bool IsInRoom(const Vec3& point); // of any that is alive
    static void DrawRequested();
    static void ShowTo(const Camera& camera); // lets shaders see the probe of the place where it stands

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static const ReflectionProbe* At(const Vec3& point);
    bool IsRoom() const { return roomSize.x > 0; }
    Vec3 HalfRoom() const; // along the world's axes
    bool Contains(const Vec3& point) const;
    bool IsSeen() const;
    void DrawSome();
    void DrawFace(int face);

    std::unique_ptr<CubeTexture> picture; // none before the first render
    Camera* eye = nullptr;
    Faces pace = Faces::AllAtOnce;
    int requested = 0;
    int finished = 0;
    int nextFace = 0;
    double renewsAt = 0;
};
