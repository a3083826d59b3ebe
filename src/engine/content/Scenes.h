// Changes of scenes. The order is always the same: all objects of the new scene are created and enabled, then
// those who listen to Loaded hear of it, and before the next frame everything starts.
//
// What can't be loaded is logged and changes nothing.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Scene.h"

// A scene on its way. Copies lead to the same one. One that is held back when nobody holds it is given up.
class SceneLoad {
public:
    float Progress() const; // 0 to 0.9 while it is read, 1 once it is done
    bool IsReady() const;   // read, and waits to be let in
    bool IsDone() const;    // loaded, or failed
    std::string Failure() const;
    Ref<Scene> Result() const;

    // A scene that is ready enters at the end of the frame, unless it is held back.
    void HoldBack();
    void LetIn();

    struct State;

private:
    friend class SceneChanges;
    explicit SceneLoad(std::shared_ptr<State> begun) : state(std::move(begun)) {}
    std::shared_ptr<State> state;
};

namespace Scenes {

void Load(std::string_view name); // in place of all others, at the end of this frame
SceneLoad LoadInBackground(std::string_view name);
SceneLoad LoadBeside(std::string_view name); // in the background, and the others stay

Event<Ref<Scene>>& Loaded(); // after every load

// Runs the start-up hooks and, between them, loads the first scene. False: it can't be loaded.
bool Start(std::string_view firstScene);

}
