#include "hud/GameCanvas.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"

KIND(Hearthforge::GameCanvas, Component)
{
    FIELD(isPaused);
    OPERATION(Show_Warning_Not);
}

namespace Hearthforge {

Ref<GameCanvas> GameCanvas::Instance;

void GameCanvas::OnCreated()
{
    Instance = this;
}

void GameCanvas::Show_Warning_Not(const std::string& text, bool /*positive*/)
{
    Log::Info(text);
}

}
