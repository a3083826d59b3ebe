/*
 * Keeps a stack of the enabled components: the first stores the cursor mode and the sound's state,
 * the last to go restores them, and meanwhile the loop is frozen for the uppermost one.
 */
#include "packages/services/GameRest.h"

#include "engine/audio/Audio.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"

#include <vector>

KIND(GameRest, Component) {}

static std::vector<Ref<GameRest>> open; // the uppermost last
static CursorMode cursorOfGame = CursorMode::Free;
static bool wasSilent = false;

void GameRest::OnEnabled()
{
    if (open.empty()) {
        cursorOfGame = Input::Cursor();
        Input::SetCursor(CursorMode::Free);
        wasSilent = Audio::SetPaused(true);
    }
    open.push_back(this);
    Loop::Freeze(Object());
}

void GameRest::OnDisabled()
{
    // They may go in any order, so it is looked up, not popped.
    std::erase(open, this);
    if (!open.empty()) {
        Loop::Freeze(open.back()->Object());
        return;
    }
    Input::SetCursor(cursorOfGame);
    Audio::SetPaused(wasSilent);
    Loop::Thaw();
}
