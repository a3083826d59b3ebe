#include "app/GroundBake.h"

#include "app/Game.h"
#include "engine/content/AssetFiles.h"
#include "engine/content/XmlFile.h"
#include "engine/core/Find.h"
#include "engine/device/OffscreenContext.h"
#include "engine/nav/NavData.h"
#include "engine/nav/NavGround.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

namespace {

struct BakedScene {
    std::string name;
    std::string file;
};

std::vector<BakedScene> ScenesWithGround()
{
    std::vector<BakedScene> scenes;
    for (const std::string& name : AssetFiles::List("scenes", ".xml")) {
        const XmlFile scene(AssetFiles::Find("scenes/" + name + ".xml"));
        const pugi::xml_node ground = scene.Top().find_node([](const pugi::xml_node& node) {
            return std::string_view(node.name()) == "NavGround" && node.attribute("baked");
        });
        if (ground)
            scenes.push_back(
                {name, std::string("assets/ground/") + ground.attribute("baked").value() + ".nav"});
    }
    return scenes;
}

bool DoApart(const std::function<bool()>& action)
{
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        bool isDone = false;
        try {
            isDone = action();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
        }
        std::fflush(nullptr);
        _exit(isDone ? 0 : 1);
    }
    int status = 0;
    return child > 0 && waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

const NavGround& Enter(const std::string& scene)
{
    setenv("ALSOFT_DRIVERS", "null", 0);
    static const OffscreenContext context;
    const NavGround* ground =
        Game::Start({.scene = scene}) == Game::Beginning::Ready ? Find::First<NavGround>() : nullptr;
    if (!ground)
        throw std::runtime_error(scene + ": the scene doesn't start, or has no ground");
    return *ground;
}

// A scene can't be read without the file that it names.
void MakeReadable(const std::string& file)
{
    try {
        NavData::Read(file);
    } catch (const std::runtime_error&) {
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        NavData().Write(file);
    }
}

}

std::vector<std::string> GroundBake::Write()
{
    std::vector<std::string> faults;
    const std::vector<BakedScene> scenes = ScenesWithGround();
    for (const BakedScene& scene : scenes)
        MakeReadable(scene.file);
    AssetFiles::SetFolder("assets"); // lists the new ones too
    for (const BakedScene& scene : scenes)
        if (!DoApart([&scene] {
                const NavGround& ground = Enter(scene.name);
                if (!ground.IsUpToDate())
                    ground.Bake().Write(scene.file);
                return true;
            }))
            faults.push_back(scene.file + ": not baked");
    return faults;
}

std::vector<std::string> GroundBake::Check()
{
    std::vector<std::string> faults;
    for (const BakedScene& scene : ScenesWithGround())
        if (!DoApart([&scene] { return Enter(scene.name).IsUpToDate(); }))
            faults.push_back(scene.file + ": out of date since something solid has changed in the scene " +
                             scene.name + "; ./play --bake makes it anew");
    return faults;
}
