#include "player/FootControls.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "player/FirstPersonController.h"
#include "state/AdvancedGameManager.h"
#include "ui/menus/PauseMenu.h"

KIND(Hearthforge::FootControls, Component)
{
    FIELD(onScreen);
}

namespace Hearthforge {

void FootControls::OnCreated()
{
    // The screen doesn't turn with the player.
    if (onScreen)
        onScreen->SetParent(nullptr, KeepPose::Local);
}

void FootControls::OnEnabled()
{
    Choose(AdvancedGameManager::IsTouchPlay());
}

void FootControls::OnDisabled()
{
    Input::SetCursor(CursorMode::Free);
    if (onScreen)
        onScreen->SetActive(false);
}

void FootControls::Choose(bool isTouchPlay)
{
    isTouch = isTouchPlay;
    Input::SetMouseIsFinger(isTouch);
    Input::SetCursor(isTouch ? CursorMode::Free : CursorMode::Locked);
    if (onScreen)
        onScreen->SetActive(isTouch);
}

// Touch play has its pad all over the screen; there a panel covers the buttons.
bool FootControls::IsScreenTaken()
{
    // Many ask in each frame. A panel that opens or shuts meanwhile counts at once.
    static std::pair<int64_t, uint32_t> asked(-1, 0);
    static bool isTaken = false;
    const std::pair now(Clock::FrameCount(), SceneObject::TreeChanges());
    if (std::exchange(asked, now) != now)
        isTaken =
            !AdvancedGameManager::IsTouchPlay() && Pointers::IsOverInterface(Canvas::ScreenSize() / 2.0f);
    return isTaken;
}

bool FootControls::IsMouseNeeded() const
{
    return !Get<FirstPersonController>()->IsEnabled() || IsScreenTaken();
}

void FootControls::OnFrame()
{
    if (isTouch != AdvancedGameManager::IsTouchPlay())
        Choose(!isTouch);
    if (isTouch) {
        if (onScreen) // a panel that stops the player needs their place
            onScreen->SetActive(Get<FirstPersonController>()->IsEnabled());
        return;
    }
    const bool isNeeded = IsMouseNeeded();
    if (isNeeded && Input::Cursor() == CursorMode::Locked) {
        Input::SetCursor(CursorMode::Free);
        isLent = true;
    } else if (isLent && !isNeeded) {
        Input::SetCursor(CursorMode::Locked);
        isLent = false;
    }
    if (Input::WentDown(Key::Escape) && !Find::First<PauseMenu>()) // which shows itself then
        Input::SetCursor(CursorMode::Free);
}

// Late, so that this click does nothing else.
void FootControls::OnLateFrame()
{
    if (!isTouch && Input::Cursor() == CursorMode::Free && Input::WentDown(Key::MouseLeft) &&
        !IsMouseNeeded() && !Pointers::IsOverInterface(Input::MousePosition()))
        Input::SetCursor(CursorMode::Locked);
}

}
