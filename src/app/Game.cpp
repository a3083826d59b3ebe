#include "app/Game.h"

#include "engine/content/Scenes.h"
#include "engine/core/Loop.h"
#include "engine/prefs/Prefs.h"
#include "state/AdvancedGameManager.h"

#include <cstdlib>

Game::Beginning Game::Start(const GameOptions& options)
{
    if (!options.save.empty()) {
        const PrefOpening opening = Prefs::Store().Open(options.save);
        if (opening != PrefOpening::Ready)
            return opening == PrefOpening::InUse ? Beginning::SaveInUse : Beginning::SaveUnreadable;
    }
    Hearthforge::AdvancedGameManager::playsByTouch = options.isTouchPlay;
    return Scenes::Start(options.scene) ? Beginning::Ready : Beginning::NoScene;
}

void Game::End()
{
    Loop::Shutdown();
}

std::filesystem::path Game::SaveOfPlayer()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const std::filesystem::path folder = data && *data
                                             ? std::filesystem::path(data)
                                             : std::filesystem::path(home ? home : ".") / ".local/share";
    return folder / "brassmeadow" / "save.db";
}
