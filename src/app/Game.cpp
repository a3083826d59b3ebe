#include "app/Game.h"

#include "engine/content/Scenes.h"
#include "engine/core/Build.h"
#include "engine/core/Loop.h"
#include "engine/input/Input.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "packages/device/Device.h"
#include "packages/services/Service.h"
#include "packages/store/StoreService.h"
#include "state/AdvancedGameManager.h"
#include "world/CellStreamer.h"

#include <chrono>
#include <cstdlib>
#include <pwd.h>
#include <unistd.h>

using namespace Dunmarrow::Streaming;

// Until the player chooses a language himself.
static void FollowSystemLanguage()
{
    if (!Texts::IsLanguageChosen() && Device::Known().language == "de")
        Texts::SetLanguage("German");
}

Game::Beginning Game::Start(const GameOptions& options)
{
    if (!options.save.empty()) {
        switch (Prefs::Store().Open(options.save)) {
        case PrefOpening::Ready:
            break;
        case PrefOpening::InUse:
            return Beginning::SaveInUse;
        case PrefOpening::TooNew:
            return Beginning::SaveTooNew;
        case PrefOpening::Unreadable:
            return Beginning::SaveUnreadable;
        }
    }
    FollowSystemLanguage();
    Service::SetFolder(options.save.parent_path());
    if (Build::IsDevelopment && !options.save.empty())
        Service::ReadAnswers();
    Hearthforge::AdvancedGameManager::playsByTouch = options.isTouchPlay;
    Input::SetMouseIsFinger(options.isTouchPlay);
    StoreService::UseTestStore(options.hasTestStore);
    return Scenes::Start(options.scene) ? Beginning::Ready : Beginning::NoScene;
}

void Game::ShowTown()
{
    constexpr std::chrono::seconds LongestWait(30);
    const auto end = std::chrono::steady_clock::now() + LongestWait;
    CellStreamer::IsCutscenePlaying = [] { return true; }; // whoever has the camera, it needn't be the player
    do
        Loop::RunFrame(0);
    while (CellStreamer::Active && !CellStreamer::Active->IsReady() &&
           std::chrono::steady_clock::now() < end);
    CellStreamer::IsCutscenePlaying = nullptr;
}

void Game::End()
{
    Loop::Shutdown();
    Prefs::Store().Close();
}

static std::filesystem::path HomeOfPlayer()
{
    if (const char* home = std::getenv("HOME"); home && *home)
        return home;
    const passwd* player = getpwuid(getuid());
    return player ? player->pw_dir : ".";
}

std::filesystem::path Game::SaveOfPlayer()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const std::filesystem::path folder =
        data && *data ? std::filesystem::path(data) : HomeOfPlayer() / ".local/share";
    return folder / "brassmeadow" / "save.db";
}
