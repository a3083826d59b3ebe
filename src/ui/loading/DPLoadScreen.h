// Every change between the big scenes: a loading scene comes up, the new scene is read behind it, and its
// canvas stays on top until the new scene's own start-up work has ended.
//
// That work says so with a hold, opened within two frames of the scene's start. The bar gives reading 80 %
// and the holds the rest.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <functional>
#include <string>
#include <string_view>

class DPLoadScreen final : public Component {
    MEMBERS_BY_NAME

public:
    using LoadEvent = Event<>;

    static Ref<DPLoadScreen> instance;
    static DPLoadScreen& Instance(); // made when it is needed for the first time

    float MinimumScreenSeconds = 1.5f; // before the new scene enters
    float HoldTimeoutSeconds = 30;
    static constexpr float SceneShare = 80;

    // Each load starts over, whatever was running.
    void LoadLevel(const std::string& levelName, const std::string& customLoadScene);
    void LoadLevel(const std::string& levelName, bool isAsked, const std::string& customLoadScene);
    void LeaveFor(const std::string& levelName);      // an advert may come first
    void LoadLevelAddictive(const std::string& name); // beside the others, without a loading scene

    int32_t Progress() const { return progress; }                         // 0 to 100
    static bool IsBeforeScene() { return instance && instance->carried; } // nobody sees it yet
    static bool IsShown() { return instance && (instance->isLoading || instance->carried); }

    LoadEvent OnStartWaitingEventToActivateScene; // once a load, when the scene has been read
    LoadEvent OnStartLoadEventAddictive;
    LoadEvent OnEndLoadEventAddictive;

    static void BeginHold(std::string_view who);
    static void EndHold(std::string_view who);
    static void ReportHold(float progress);
    static int32_t Holds() { return holds; }

    static std::function<void(const std::string&)> Trace; // hears of each step

private:
    Routine Load(std::string levelName, std::string loadScene);
    Routine Read(std::string levelName, std::string loadScene);
    Routine LoadBeside(std::string name);
    Routine FadeOutCarried(float seconds);
    void CarryCanvas(const std::string& loadScene);

    static int32_t holds;
    static float holdProgress; // 0 to 1

    int32_t progress = 0;
    bool isLoading = false;
    bool hasEntered = false;  // the scene that was read last
    Ref<SceneObject> carried; // the loading scene's canvas
};
