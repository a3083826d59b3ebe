#include "engine/render/Camera.h"

#include "engine/core/Members.h"
#include "engine/render/Renderer.h"
#include "engine/render/SortIfNeeded.h"

KIND(Camera, Component)
{
    FIELD(purpose);
    FIELD(fieldOfView);
    FIELD(nearClip);
    FIELD(farClip);
    FIELD(isOrthographic);
    FIELD(orthographicSize);
    FIELD(layers);
    FIELD(background);
    FIELD(backgroundColor);
    FIELD(postProcessing);
    FIELD(antialiasing);
    FIELD(showsShadows);
    FIELD(needsDepth);
    FIELD(order);
}

static std::vector<Camera*> cameras;

const std::vector<Camera*>& Camera::All()
{
    SortIfNeeded(cameras, [](const Camera* left, const Camera* right) { return left->order < right->order; });
    return cameras;
}

Camera* Camera::Main()
{
    for (Camera* camera : cameras)
        if (camera->Object().HasTag("MainCamera"))
            return camera;
    return nullptr;
}

void Camera::OnEnabled()
{
    cameras.push_back(this);
}
void Camera::OnDisabled()
{
    std::erase(cameras, this);
}

void Camera::Draw()
{
    Renderer::DrawCamera(*this);
}

View Camera::GetView() const
{
    const Vec2 picture = target ? Vec2(target->Width(), target->Height()) : Renderer::OutputSize();
    const float aspect = picture.x / picture.y;
    const Vec3 position = Object().Position();
    const Quat& rotation = Object().Rotation();
    const float far = farInstead > 0 ? farInstead : farClip;
    return isOrthographic ? View::Flat(position, rotation, orthographicSize, aspect, nearClip, far)
                          : View::Perspective(position, rotation, fieldOfView, aspect, nearClip, far);
}
