// The real town in a bench, a frame after its start, and eyes that look about in it without the player.
#pragma once

#include "RunFrame.h"
#include "StartRenderer.h"
#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"

#include <benchmark/benchmark.h>

// False: there is none, and the bench has said so.
inline bool StartTown(benchmark::State& state, bool hasTraffic = true)
{
    StartRenderer(1280, 720);
    Prefs::SetText("DealershipName", "Brassmeadow");
    Prefs::SetInt("TrafficEnabled", hasTraffic);
    if (Game::Start({.scene = "Gameplay", .save = {}}) != Game::Beginning::Ready) {
        state.SkipWithError("there is no game");
        return false;
    }
    Clock::DriveByHand(0);
    RunFrame();
    return true;
}

inline SceneObject* MakeEyes()
{
    Camera* player = Camera::Main();
    SceneObject* eyes = SceneObject::Create("Eyes");
    eyes->SetTag("MainCamera");
    eyes->Add<Camera>()->CopySettings(*player);
    player->SetEnabled(false);
    return eyes;
}
