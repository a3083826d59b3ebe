#include "packages/services/GameRest.h"

#include "engine/audio/Audio.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"

KIND(GameRest, Component) {}

static CursorMode cursorOfGame = CursorMode::Free;

void GameRest::OnEnabled()
{
    if (Loop::IsFrozen())
        return;
    isResting = true;
    cursorOfGame = Input::Cursor();
    Input::SetCursor(CursorMode::Free);
    Audio::SetPaused(true);
    Loop::Freeze(Object());
}

void GameRest::OnDisabled()
{
    if (!isResting)
        return;
    isResting = false;
    Input::SetCursor(cursorOfGame);
    Audio::SetPaused(false);
    Loop::Thaw();
}
