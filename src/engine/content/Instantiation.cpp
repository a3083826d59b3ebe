#include "engine/content/Instantiation.h"

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"

Instantiation::Instantiation(std::string_view key, SceneObject* parentOfObject)
    : request(Content::RequestTemplate(key)), parent(parentOfObject), firstFrame(Clock::FrameCount())
{
}

void Instantiation::Advance()
{
    if (IsValid() && !hasEnded && request.IsDone() && Clock::FrameCount() > firstFrame)
        Make();
}

void Instantiation::Wait()
{
    if (!IsValid() || hasEnded)
        return;
    request.Wait();
    Make();
}

void Instantiation::Make()
{
    hasEnded = true;
    if (const SceneObject* original = request.Template())
        object = original->Instantiate(parent.Get());
}

void Instantiation::Release()
{
    if (SceneObject* made = object.Get())
        made->Destroy();
    *this = Instantiation();
}
