#include "app/LiveCheck.h"

#include "app/Game.h"
#include "engine/content/AssetFiles.h"
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/text/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "market/MarketSiteV2.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "player/tasks/Errands.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskNeeds.h"
#include "services/tuning/PartKind.h"
#include "state/cars/CarCustomization.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <csignal>
#include <cstring>
#include <poll.h>
#include <set>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr const char* Stage = "Gameplay";
constexpr int Frames = 2;
constexpr int SecondsAtMost = 60; // until the stage stands, and for each template
constexpr size_t EndsAtMost = 5;  // of the game: whatever ends it more often isn't in a single template

// The process that brings them to life tells of each when it begins, and then of its faults.
constexpr char Begins = '>';
constexpr char Fails = '!';
constexpr char StaysEnglish = '"';

void Tell(int pipe, char what, std::string text)
{
    std::ranges::replace(text, '\n', ' ');
    text = what + text + '\n';
    if (write(pipe, text.data(), text.size()) < 0)
        _exit(1); // nobody listens any more
}

std::set<std::string> TextsOf(const SceneObject& object)
{
    std::set<std::string> texts;
    for (const Label* label : object.GetAllBelow<Label>(true))
        texts.insert(label->Text());
    return texts;
}

void ShowAll(SceneObject& object)
{
    object.SetActive(true);
    for (size_t i = 0; i < object.ChildCount(); ++i)
        ShowAll(*object.Child(i));
}

void RunFrames()
{
    for (int frame = 0; frame < Frames; ++frame)
        Loop::RunFrame(1.0 / 30);
}

bool HasWords(std::string_view text)
{
    return std::ranges::any_of(text, [](char letter) { return std::isalpha(uint8_t(letter)); });
}

void CheckGerman(const std::string& text, int pipe)
{
    if (Texts::Get(text).empty())
        Tell(pipe, StaysEnglish, text);
}

// Two markets are built by the second economy alone, which isn't played here.
bool IsInTown(const std::string& marker)
{
    return Find::Object(marker, true) ||
           std::ranges::count(MarketSiteV2::All(), marker, &MarketSiteV2::IconName) > 0;
}

// An errand takes German words, a marker that stands in the town, and needs that there are.
void CheckErrands(int pipe)
{
    const auto list = Content::Load<Hearthforge::ErrandList>("Errands");
    if (!list)
        return; // the log says why
    for (const Hearthforge::TaskItem& errand : list->errands) {
        CheckGerman(errand.Description, pipe);
        CheckGerman(errand.Place, pipe);
        if (errand.ShowMarker && !IsInTown(errand.MarkerName))
            Tell(pipe, Fails, fmt::format("errand {} leads to no {}", errand.ID, errand.MarkerName));
        for (const std::string& need : errand.Needs)
            if (!Hearthforge::IsNeed(need))
                Tell(pipe, Fails, fmt::format("errand {} can't need {}", errand.ID, need));
    }
}

// All that the garages sell for a car needs a price, a place on it, a model, a picture and a name.
void TryPartsOn(Hearthforge::CarCustomization& car, int pipe)
{
    using Hearthforge::PartKind;
    for (const PartKind& kind : PartKind::All()) {
        if (!kind.Parts)
            continue;
        const std::vector<PartKind::Part> parts = kind.Parts(car);
        for (int32_t number = 0; size_t(number) < parts.size(); ++number) {
            CheckGerman(parts[size_t(number)].name, pipe);
            if (!kind.Picture(car, number) || !kind.TryOn(car, number))
                Tell(pipe, Fails, fmt::format("{} {} doesn't fit", kind.item, number));
        }
    }
    for (int32_t print = 0; size_t(print) < car.printsCollection.size(); ++print) {
        CheckGerman(car.printsCollection[size_t(print)].Name, pipe);
        car.ChangePrintsColorMulti(print);
        Sprites::Named(fmt::format("CarPrints/Rows/print{}", print));
    }
}

void BringToLife(const std::string& name, int pipe)
{
    SceneObject* shown = Content::Template(name);
    if (!shown)
        return; // the log says why
    SceneObject* parent = nullptr;
    if (shown->Get<Rectangle>()) {
        parent = SceneObject::Create("Canvas");
        parent->Add<Rectangle>();
        parent->Add<Canvas>();
    }
    const Ref<SceneObject> object = shown->Instantiate(parent);
    RunFrames();
    if (object) {
        ShowAll(*object); // other pages, and what is hidden until it is needed
        RunFrames();
        if (auto* car = object->Get<Hearthforge::CarCustomization>().Get())
            TryPartsOn(*car, pipe);
        const auto* furniture = object->Get<Hearthforge::PhysicalEquipmentDetails>().Get();
        if (furniture && !furniture->Name.empty())
            CheckGerman(furniture->Name, pipe);
    }
    const bool isWholePanel = parent && name.find('/') == name.npos; // else a part, whose texts are samples
    if (isWholePanel)
        Renderer::TakePicture(64, 36);
    if (isWholePanel && object) {
        const std::set<std::string> authored = TextsOf(*shown);
        for (const std::string& text : TextsOf(*object))
            if (HasWords(text) && authored.contains(text) && Texts::Get(text).empty())
                Tell(pipe, StaysEnglish, text);
    }
    for (const Ref<SceneObject>& each : {object, Ref<SceneObject>(parent)})
        if (each)
            each->Destroy();
    Loop::RunFrame(1.0 / 30);
}

void TellFaults(const Log::Capture& log, int pipe)
{
    for (const Log::Line& line : log.Lines())
        if (line.type == Log::Type::Error || line.type == Log::Type::Exception)
            Tell(pipe, Fails, line.place.empty() ? line.message : line.place + ": " + line.message);
}

[[noreturn]] void Perform(const std::vector<std::string>& names, size_t first, int pipe)
{
    Log::SetOutput(false);
    setenv("ALSOFT_DRIVERS", "null", 1);
    const OffscreenContext context;
    {
        const Log::Capture log;
        Renderer::Start();
        Quality::SetLevel(0);
        if (Game::Start({.scene = Stage, .save = {}}) != Game::Beginning::Ready)
            _exit(1);
        Texts::SetLanguage("German");
        Loop::RunFrame(1.0 / 30);
        CheckErrands(pipe);
        TellFaults(log, pipe);
    }
    for (size_t i = first; i < names.size(); ++i) {
        Tell(pipe, Begins, names[i]);
        const Log::Capture log;
        BringToLife(names[i], pipe);
        TellFaults(log, pipe);
    }
    _exit(0);
}

// The other process as it is heard and seen from here.
struct Performance {
    pid_t process;
    int pipe;
    bool isStuck = false;

    std::string NextLine() // none when it has ended or is silent for too long
    {
        std::string line;
        for (char letter = 0; letter != '\n'; line += letter) {
            pollfd wanted{.fd = pipe, .events = POLLIN, .revents = 0};
            isStuck = poll(&wanted, 1, SecondsAtMost * 1000) == 0;
            if (isStuck || read(pipe, &letter, 1) != 1)
                return {};
        }
        line.pop_back();
        return line;
    }

    std::string Fault() // of its end
    {
        close(pipe);
        if (isStuck)
            kill(process, SIGKILL);
        int status = 0;
        waitpid(process, &status, 0);
        if (isStuck)
            return "never ends";
        if (WIFSIGNALED(status))
            return std::string("ends the game: ") + strsignal(WTERMSIG(status));
        return WEXITSTATUS(status) == 0 ? "" : "ends the game";
    }
};

Performance Begin(const std::vector<std::string>& names, size_t first)
{
    int ends[2];
    if (pipe(ends) != 0)
        throw std::runtime_error("no way to talk to another process");
    const pid_t process = fork();
    if (process == 0)
        Perform(names, first, ends[1]);
    close(ends[1]);
    return {process, ends[0]};
}

}

LiveFindings CheckLife()
{
    std::vector<std::string> names;
    for (const char* folder : {"templates", "panels"})
        for (const std::string& name : AssetFiles::List(folder, ".xml"))
            names.push_back(name);

    LiveFindings findings;
    for (size_t next = 0, ends = 0; next < names.size(); ++ends) {
        if (ends == EndsAtMost) {
            findings.faults.push_back(
                fmt::format("{} more templates and panels aren't tried", names.size() - next));
            break;
        }
        Performance performance = Begin(names, next);
        std::string current = Stage;
        for (std::string line = performance.NextLine(); !line.empty(); line = performance.NextLine()) {
            const std::string text = line.substr(1);
            if (line[0] == Begins) {
                current = text;
                ++next;
            } else
                (line[0] == Fails ? findings.faults : findings.fixedTexts).push_back(current + ": " + text);
        }
        const std::string fault = performance.Fault();
        if (!fault.empty())
            findings.faults.push_back(current + ": " + fault);
        if (fault.empty() || current == Stage)
            break;
    }
    return findings;
}
