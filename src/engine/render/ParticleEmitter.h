// Small pictures that are thrown out, move for a while and fade: steam, dust, sparks, soap.
#pragma once

#include "engine/render/Drawable.h"

class ParticleEmitter : public Drawable {
    MEMBERS_BY_NAME

public:
    bool playsAtStart = true;
    float rate = 10;    // particles a second
    int32_t burst = 0;  // at once when it starts playing
    float duration = 0; // seconds until it stops by itself; 0: never
    float lifetime = 1.5f;
    float speed = 1;
    float spread = 25;     // degrees around the object's up
    float turned = 360;    // degrees within which their pictures start; 0: upright
    float spin = 0;        // degrees a second, either way round
    float gravity = 0;     // times 9.81 m/s²
    Vec3 boxSize{0, 0, 0}; // where they start, around the object
    float startSize = 0.1f;
    float endSize = 0.3f;
    float stretch = 0; // seconds of its flight that a picture is long: water, sparks
    Color startColor;
    Color endColor{1, 1, 1, 0};

    void Play();
    void Stop(); // what flies already finishes its way
    void Clear() { particles.clear(); }
    bool IsPlaying() const { return isPlaying; }
    size_t Count() const { return particles.size(); }

    Bounds WorldBounds() const override { return bounds; }
    void Collect(Collector& collector) override;

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    struct Particle {
        Vec3 position;
        Vec3 velocity;
        float age;
        float life;
        float turn; // degrees
        float spin;
    };
    void Emit(float secondsAgo); // a jet comes in lumps if all begin at its mouth in each frame
    Pose PlaceAgo(float seconds) const;
    void Move(float seconds);

    std::vector<Particle> particles;
    std::vector<Mat4> matrices; // for the camera that is being drawn
    std::vector<Vec4> colors;
    Bounds bounds;
    Pose last;           // place, a frame ago
    float sinceLast = 0; // seconds; 0: it wasn't playing then
    bool isPlaying = false;
    float playedFor = 0;
    float due = 0; // part of the next particle
};
