#include "app/Game.h"
#include "app/GroundBake.h"
#include "app/LiveCheck.h"
#include "app/Pictures.h"
#include "engine/content/AssetFiles.h"
#include "engine/content/Content.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Problems.h"
#include "engine/core/CrashReport.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/device/Window.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Renderer.h"
#include "packages/rooms/RoomClient.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <iterator>
#include <memory>
#include <string>
#include <unistd.h>

namespace {

constexpr const char* Help = R"(Usage: ./play [OPTION]

  --scene NAME             start in that scene
  --save FILE              keep the save there
  --touch                  stick and pad on the screen, and the mouse as a finger
  --test-store             everything in the store, for nothing
  --cost                   show what frames cost
  --details                log what adverts and reports do, too; F12 chooses what they answer
  --shot [NAME FILE.png]   render a scene, a template or a model without a display; alone, list the names
      --size 1280x720  --hour 21  --quality 0|1|2  --seconds 2  --from "x y z"|player  --to "x y z"
      --save FILE          of the game that is kept there
      --behind SCENE       of a panel
      --cutout true        a template without ground and sky
      --views LIST         many pictures in one go; FILE.png is how their names begin
      --drive car5         the player at its wheel; it stands at --from and looks to --to
  --paths-from FOLDER      where the FILEs of the options behind it begin
  --check-content          read everything in assets/, bring it to life, and list what fails
  --bake                   make the walkable ground of the scenes anew where something solid has changed
)";

int Report(const std::vector<std::string>& faults)
{
    for (const std::string& fault : faults)
        std::printf("%s\n", fault.c_str());
    std::printf("%zu faults\n", faults.size());
    return faults.empty() ? 0 : 1;
}

int CheckAssets()
{
    auto [faults, fixedTexts] = CheckLife();
    for (const std::string& text : fixedTexts)
        faults.push_back("not in German: " + text);
    std::ranges::move(GroundBake::Check(), std::back_inserter(faults));
    const OffscreenContext context; // templates bring materials, and these their textures
    std::ranges::move(CheckContent(), std::back_inserter(faults));
    if (AssetFiles::List("scenes", ".xml").empty())
        faults.emplace_back("there are no scenes in assets/");
    return Report(faults);
}

// In English: the player's own language is in the save.
std::string ReasonOf(Game::Beginning failure, const GameOptions& options)
{
    const std::string save = options.save.string();
    switch (failure) {
    case Game::Beginning::Ready:
        break;
    case Game::Beginning::SaveInUse:
        return "The game is running already, on the same save.";
    case Game::Beginning::SaveTooNew:
        return "Your save comes from a newer version of the game. Please update the game to play on.\n\n"
               "The save was left as it is: " +
               save;
    case Game::Beginning::SaveUnreadable:
        return "The save can't be read: " + save;
    case Game::Beginning::NoScene:
        return "The game's files are incomplete: " + Problems::All().front();
    }
    return {};
}

constexpr const char* Title = "Brassmeadow";

// Also in a box: whoever starts the game by an icon sees no console.
void Refuse(const std::string& reason)
{
    std::fprintf(stderr, "%s\n", reason.c_str());
    // The box waits for the player, and the game does nothing meanwhile.
    std::signal(SIGTERM, SIG_DFL);
    std::signal(SIGINT, SIG_DFL);
    Window::Tell(Title, reason.c_str());
}

std::unique_ptr<Window> Begin(const GameOptions& options, bool showsCost) // none: the player knows why
{
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) {
        std::fprintf(stderr,
                     "There is no display. For pictures without one: ./play --shot Street street.png\n");
        return nullptr;
    }
    std::unique_ptr<Window> window;
    try {
        window = std::make_unique<Window>(Title, 1280, 720);
        Renderer::Start();
    } catch (const std::exception& exception) {
        Refuse(exception.what());
        return nullptr;
    }
    const Game::Beginning beginning = Game::Start(options);
    if (beginning != Game::Beginning::Ready) {
        Prefs::Store().Close();
        Refuse(ReasonOf(beginning, options));
        return nullptr;
    }
    if (const SceneObject* cost = showsCost ? Content::Template("FrameCost") : nullptr)
        cost->Instantiate()->KeepAcrossScenes();
    return window;
}

void Play(Window& window)
{
    window.whileMinimized = [] { RoomClient::Instance().Pump(); }; // or the server gives him up
    while (!Loop::IsQuitting()) {
        window.HandleEvents();
        Renderer::SetOutput(RenderTarget::ForWindow(window.Width(), window.Height()));
        Loop::RunFrame(window.SecondsOfFrame());
        window.Show();
    }
    Game::End();
}

}

int main(int count, char** arguments)
{
    CrashReport::Begin();
    GameOptions options;
    options.save = Game::SaveOfPlayer();
    std::unique_ptr<Window> window;
    std::filesystem::path pathsFrom;
    bool showsCost = false;
    try {
        for (int i = 1; i < count; ++i) {
            const std::string argument = arguments[i];
            const bool hasValue = i + 1 < count;
            if (argument == "--shot")
                return TakePicture({arguments + i + 1, arguments + count}, pathsFrom);
            if (argument == "--check-content")
                return CheckAssets();
            if (argument == "--bake")
                return Report(GroundBake::Write());
            if (argument == "--scene" && hasValue)
                options.scene = arguments[++i];
            else if (argument == "--save" && hasValue)
                options.save = pathsFrom / arguments[++i];
            else if (argument == "--paths-from" && hasValue)
                pathsFrom = arguments[++i];
            else if (argument == "--touch")
                options.isTouchPlay = true;
            else if (argument == "--test-store")
                options.hasTestStore = true;
            else if (argument == "--cost")
                showsCost = true;
            else if (argument == "--details")
                Log::ShowDetails();
            else {
                std::fputs(Help, argument == "--help" ? stdout : stderr);
                return argument == "--help" ? 0 : 2;
            }
        }
        window = Begin(options, showsCost);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
    if (!window)
        return 1;
    Play(*window); // what it throws is a crash, and is reported with the way there
    return 0;
}
