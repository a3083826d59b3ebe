#include "engine/render/ParticleEmitter.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/render/Collector.h"

#include <cmath>

KIND(ParticleEmitter, Drawable)
{
    FIELD(playsAtStart);
    FIELD(rate);
    FIELD(burst);
    FIELD(duration);
    FIELD(lifetime);
    FIELD(speed);
    FIELD(spread);
    FIELD(turned);
    FIELD(spin);
    FIELD(gravity);
    FIELD(boxSize);
    FIELD(startSize);
    FIELD(endSize);
    FIELD(stretch);
    FIELD(startColor);
    FIELD(endColor);
}

static constexpr size_t MaxParticles = 500;

void ParticleEmitter::OnEnabled()
{
    Drawable::OnEnabled();
    Clear(); // what flew when it was switched off
    if (playsAtStart)
        Play();
}

void ParticleEmitter::Play()
{
    if (isPlaying)
        return;
    isPlaying = true;
    playedFor = due = sinceLast = 0;
    for (int32_t i = 0; i < burst; ++i)
        Emit(0);
}

void ParticleEmitter::Stop()
{
    isPlaying = false;
}

void ParticleEmitter::Emit(float secondsAgo)
{
    if (particles.size() >= MaxParticles)
        return;
    Random& random = Random::Shared();
    const auto spot = [&](float size) { return random.Between(-0.5f, 0.5f) * size; };
    const float away = glm::radians(random.Between(0, spread)), around = random.Between(0, 6.2832f);
    const Vec3 direction{std::sin(away) * std::cos(around), std::cos(away),
                         std::sin(away) * std::sin(around)};
    const Vec3 start{spot(boxSize.x), spot(boxSize.y), spot(boxSize.z)};
    const Pose place = PlaceAgo(secondsAgo);
    const Vec3 velocity = place.rotation * direction * speed;
    particles.push_back({place.position + place.rotation * (place.scale * start) + velocity * secondsAgo,
                         velocity, secondsAgo, lifetime * random.Between(0.7f, 1.3f),
                         random.Between(0.0f, turned), random.Between(-spin, spin)});
}

// A jet from a hand that moves is one line, and not a piece for each frame.
Pose ParticleEmitter::PlaceAgo(float seconds) const
{
    constexpr float Jump = 0.5f; // metres
    const Pose now{Object().Position(), Object().Rotation(), Object().Scale()};
    if (sinceLast <= 0 || glm::distance(last.position, now.position) > Jump)
        return now;
    const float part = seconds / sinceLast;
    return {glm::mix(now.position, last.position, part), glm::slerp(now.rotation, last.rotation, part),
            now.scale};
}

void ParticleEmitter::OnLateFrame()
{
    const float seconds = Clock::GameFrame();
    Move(seconds);
    if (!isPlaying)
        return;
    playedFor += seconds;
    if (duration > 0 && playedFor >= duration)
        isPlaying = false;
    for (due += rate * seconds; due >= 1; --due)
        Emit((due - 1) / rate);
    last = {Object().Position(), Object().Rotation(), Vec3(1)};
    sinceLast = seconds;
}

void ParticleEmitter::Move(float seconds)
{
    std::erase_if(particles,
                  [seconds](Particle& particle) { return (particle.age += seconds) >= particle.life; });
    bounds = Bounds::Around(Object().Position(), Vec3(0));
    const Vec3 reach(std::max(startSize, endSize) / 2);
    for (Particle& particle : particles) {
        particle.velocity.y -= 9.81f * gravity * seconds;
        particle.position += particle.velocity * seconds;
        particle.turn += particle.spin * seconds;
        bounds = bounds.Joined(
            Bounds::Around(particle.position, reach + glm::abs(particle.velocity) * (stretch / 2)));
    }
}

// Each particle is a square that faces the camera.
void ParticleEmitter::Collect(Collector& collector)
{
    if (particles.empty() || materials.Count() == 0)
        return;
    const View& view = collector.GetView();
    matrices.clear();
    colors.clear();
    for (const Particle& particle : particles) {
        const float part = particle.age / particle.life, size = glm::mix(startSize, endSize, part);
        float turn = glm::radians(particle.turn), longer = 0;
        if (stretch > 0) { // along its way, as the camera sees it
            const Vec3 way = glm::conjugate(view.rotation) * particle.velocity;
            turn = std::atan2(-way.x, way.y);
            longer = std::hypot(way.x, way.y) * stretch;
        }
        const Quat rotation = view.rotation * glm::angleAxis(turn, Space::Forward);
        matrices.push_back(Space::ToMatrix({particle.position, rotation, {size, size + longer, size}}));
        colors.push_back(glm::mix(Vec4(startColor.r, startColor.g, startColor.b, startColor.a),
                                  Vec4(endColor.r, endColor.g, endColor.b, endColor.a), part));
    }
    collector.AddSquares(*this, matrices, colors);
}
