// One object on its way: the template of a key is loaded in the background, then a copy of it is made. That
// takes until a later frame, unless somebody waits for it.
#pragma once

#include "engine/content/Content.h"

class Instantiation {
public:
    Instantiation() = default;
    Instantiation(std::string_view key, SceneObject* parent);

    bool IsValid() const { return request.IsValid(); } // begun, and not released
    bool IsDone() const { return IsValid() && hasEnded; }
    SceneObject* Result() const { return object.Get(); } // none until it is done, or when it failed
    std::string Failure() const { return request.Failure(); }

    void Advance(); // once a frame, by whoever holds it
    void Wait();
    void Release(); // the object goes, and the claim on its template

private:
    void Make();

    ContentRequest request;
    Ref<SceneObject> parent;
    Ref<SceneObject> object;
    int64_t firstFrame = 0;
    bool hasEnded = false;
};
