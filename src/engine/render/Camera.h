// Looks into the world from where its object stands, onto the screen or into a texture.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/View.h"

enum class CameraPurpose : uint8_t { Game, Preview, Reflection }; // the game's own passes run for Game only
ENUM_NAMES(CameraPurpose, {"Game", CameraPurpose::Game}, {"Preview", CameraPurpose::Preview},
           {"Reflection", CameraPurpose::Reflection});

enum class Background : uint8_t { Sky, Color };
ENUM_NAMES(Background, {"Sky", Background::Sky}, {"Color", Background::Color});

// What a camera can take over from another at once.
struct CameraSettings {
    CameraPurpose purpose = CameraPurpose::Game;
    float fieldOfView = 60; // vertical, in degrees
    float nearClip = 0.1f;
    float farClip = 1000;
    bool isOrthographic = false;
    float orthographicSize = 5; // half the height in metres
    int32_t layers = -1;        // a bit for each layer that it shows
    Background background = Background::Sky;
    Color backgroundColor{0, 0, 0, 1};
    bool postProcessing = true;
    bool antialiasing = false; // FXAA
    bool showsShadows = true;
    bool needsDepth = false; // keeps _CameraDepthTexture for later passes
};

class Camera : public Component, public CameraSettings {
    MEMBERS_BY_NAME

public:
    int32_t order = 0;                    // lower ones draw first
    float farInstead = 0;                 // of its own far clip, by the player's settings; 0: its own
    std::shared_ptr<RenderTarget> target; // none: the screen

    static Camera* Main();                    // the enabled camera tagged "MainCamera"
    static const std::vector<Camera*>& All(); // that are alive, in the order of drawing

    void CopySettings(const Camera& other) { static_cast<CameraSettings&>(*this) = other; }
    void Draw(); // now, also while it is switched off; into its target

    View GetView() const;
    Vec3 WorldToViewport(const Vec3& point) const { return GetView().ToViewport(point); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
