#include "play/Sights.h"

#include "engine/core/Find.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/device/Screen.h"
#include "engine/nav/NavAgent.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "market/LaptopManager.h"
#include "meta/WorkersV2.h"
#include "packages/map/TownMap.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemHint.h"
#include "player/items/ItemScript.h"
#include "services/GarageSpot.h"
#include "services/tuning/PartShop.h"
#include "services/tuning/TuningMenu.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/FmRadioUnlockPopup.h"
#include "town/WorldMap.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/PauseMenu.h"
#include "ui/panels/MultipleSelection_Panel.h"
#include "ui/panels/PanelHandle.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <fstream>
#include <iomanip>
#include <optional>
#include <regex>
#include <sstream>

using namespace Hearthforge;

namespace {

// About so much: what hangs on a spring or floats never stands quite still.
std::string About(float number)
{
    return fmt::format("~{:.2f}", number);
}

std::string About(const Vec3& place)
{
    return About(place.x) + " " + About(place.y) + " " + About(place.z);
}

std::optional<int64_t> Amount(std::string text) // "36.000"
{
    std::erase(text, '.');
    const bool isNumber = !text.empty() && text.size() < 12 && std::ranges::all_of(text, ::isdigit);
    return isNumber ? std::optional(std::stoll(text)) : std::nullopt;
}

// What is worth a fortune loses a coin by the minute.
bool IsSame(const std::string& word, const std::string& other)
{
    constexpr float Sway = 0.15f;
    constexpr int64_t Fortune = 100'000;
    if (word == other)
        return true;
    if (word[0] == '~' && other[0] == '~')
        return std::abs(std::stof(word.substr(1)) - std::stof(other.substr(1))) < Sway;
    const std::optional<int64_t> amount = Amount(word), otherAmount = Amount(other);
    return amount && otherAmount && std::abs(*amount - *otherAmount) <= *amount / Fortune;
}

bool LooksSame(const std::string& before, const std::string& after)
{
    std::istringstream words(before), others(after);
    for (std::string word, other; words >> word;)
        if (!(others >> other) || !IsSame(word, other))
            return false;
    return (others >> std::ws).eof();
}

// Of several with one name, each has its number.
void Add(Sights& sights, const std::string& name, const std::string& look)
{
    std::string key = name;
    for (int number = 2; sights.contains(key); ++number)
        key = fmt::format("{} #{}", name, number);
    sights[key] = look;
}

// --- the world ---------------------------------------------------------------------------------------------

std::string PaintOf(const Material& material)
{
    std::string paint;
    for (const Shader::ValueSlot& slot : material.GetShader().Values()) {
        const Vec4 value = material.GetVector(slot.name);
        paint += fmt::format(" {} {:.2f} {:.2f} {:.2f} {:.2f}", slot.name.Name(), value.x, value.y, value.z,
                             value.w);
    }
    return paint;
}

// Other people's cars, the weather, and a tool that he has put down.
bool IsPassing(const SceneObject& object)
{
    const auto* car = object.GetAbove<CarInfoRandomizer>(true).Get();
    return (car && !car->isPurchased) || object.Name().starts_with("umbrella") ||
           object.Name().starts_with("cloud") || object.Name() == "Pressure washer";
}

// Without people, and what comes and goes with the distance.
void SeeThings(Sights& sights)
{
    for (const MeshRenderer* thing : Find::All<MeshRenderer>()) {
        const SceneObject& object = thing->Object();
        if (!thing->IsEnabled() || thing->isHidden || !thing->mesh || object.GetScene() != Scene::Active() ||
            dynamic_cast<const SkinnedRenderer*>(thing))
            continue;
        if (IsPassing(object))
            continue;
        const auto* car = object.GetAbove<CarInfoRandomizer>(true).Get();
        std::string look = thing->mesh->Name() + " at " + About(object.Position()) + " facing " +
                           About(glm::abs(object.Forward()));
        for (const auto& material : thing->materials.All())
            if (material) {
                look += ", " + material->Name();
                if (car && car->isPurchased)
                    look += PaintOf(*material);
                for (const Shader::TextureSlot& slot : material->GetShader().Textures())
                    if (const auto picture = material->GetTexture(slot.name))
                        look += " " + picture->Name();
            }
        Add(sights, object.Path(), look);
    }
}

void ReadSigns(Sights& sights)
{
    for (const Label* sign : Find::All<Label>())
        if (Canvas* canvas = Canvas::Of(sign->Object());
            canvas && canvas->Root().place != CanvasPlace::Screen && !IsPassing(sign->Object()) &&
            sign->Object().Parent()->Name() != "Bubble")
            Add(sights, "sign " + sign->Object().Path(), sign->Text());
}

void SeeWhatCanBeUsed(Sights& sights)
{
    for (const ItemScript* item : Find::All<ItemScript>())
        if (!IsPassing(item->Object()) && !item->Get<NavAgent>() && !item->Get<SellerCarSpawn>())
            Add(sights, "use " + item->Object().Path(), item->Name() + " " + HintFor(*item));
}

void SeeCars(Sights& sights)
{
    for (const SceneObject* object : ShowroomParkingSpots::instance->GetOwnedCars()) {
        for (const LineRenderer* neon : object->GetAllBelow<LineRenderer>())
            Add(sights, neon->Object().Path(),
                fmt::format("{} {} {}", neon->color.r, neon->color.g, neon->color.b));
        const CarController& car = *object->Get<CarController>();
        const CarCustomization& custom = *object->Get<CarCustomization>();
        sights["ride " + custom.CarPrefId] =
            fmt::format("{:.0f} Nm, brakes {:.0f}, fuel {:.2f}, {}", custom.EnginePower(), car.brakeTorque,
                        car.fuel, CarController::ActivePlayerCar.Get() == &car ? "he drives it" : "parked");
    }
}

// --- what is chosen, and shows elsewhere than on a page ----------------------------------------------------

void FeelSettings(Sights& sights)
{
    const DriverHands::Settings& hands = DriverHands::settings;
    sights["hands"] =
        fmt::format("controls {}, sensitivity {}, gas {}, brake {}, {}", int(hands.controls),
                    hands.sensitivity, hands.isGasGradual, hands.isBrakeGradual, DriverHands::UnitName());
    Renderer::TakePicture(64, 36); // which the eyes get ready for
    const Camera& eyes = *Camera::Main();
    sights["picture"] = fmt::format("quality {}, {} a second, effects {}, smooth {}", Quality::Level(),
                                    Screen::TargetFrameRate(), eyes.postProcessing, eyes.antialiasing);
    const DayNightManager& clock = *DayNightManager::Instance;
    sights["clock"] = fmt::format("day {}, {} of its quarters", clock.day, About(clock.time / (6 * 3600)));
    sights["radio"] = FmRadioUnlockPopup::IsUnlocked() ? "his" : "for sale";
    for (const WorkersV2::WorkerKind& kind : WorkersV2::WorkerKind::All())
        sights[std::string("helper ") + kind.name] = WorkersV2::Hired(kind.worker) ? "hired" : "free";
    sights["small map"] = fmt::format("{} m", WorldMap::instance->map->metersAcross);
}

// --- pages -------------------------------------------------------------------------------------------------

bool IsClock(const std::string& text) // it goes on
{
    static const std::regex clock("[0-9]+:[0-9]{2}|[0-9]+s$");
    return std::regex_search(text, clock);
}

void Read(Sights& sights, const std::string& name, const SceneObject& page)
{
    const auto add = [&](const Component& element, const std::string& look) {
        Add(sights, name + ": " + element.Object().Path(), look);
    };
    for (const Label* label : page.GetAllBelow<Label>())
        if (!IsClock(label->Text()))
            add(*label, label->Text());
    for (const Picture* picture : page.GetAllBelow<Picture>())
        if (picture->GetSprite())
            add(*picture, fmt::format("{} {:.2f}", picture->GetSprite()->name, picture->FillAmount()));
    for (const Slider* slider : page.GetAllBelow<Slider>())
        add(*slider, fmt::format("{:.2f}", slider->Value()));
    for (const Button* button : page.GetAllBelow<Button>())
        add(*button, button->IsInteractable() ? "can be pressed" : "can't be pressed");
}

void ReadLaptop(Sights& sights, Play& play)
{
    const PanelHandle laptop(PanelId::LaptopPopup);
    laptop.SetActive(true);
    play.RunFor(2); // until it has logged in
    Read(sights, "Laptop", *laptop.Instance());
    for (const char* page : {"ShowBuyCarsV2", "ShowWorkersV2", "ShowEmail", "ShowMarketPlace"})
        if (play.Press(page)) {
            play.RunFor(0.5f);
            Read(sights, page, *laptop.Instance());
            LaptopManager::Current->ShowStart();
            play.RunFor(0.3f);
        }
    PanelHandle(PanelId::UpgradeMenu).SetActive(false); // the second economy's market place
    laptop.SetActive(false);
    play.RunFor(0.3f);
}

void ReadTabs(Sights& sights, Play& play, const std::string& name, const SceneObject& page)
{
    Read(sights, name, page);
    auto* tabs = page.GetBelow<QorMenu::MultipleSelection_Panel>().Get();
    for (int i = 0; tabs && i < int(tabs->itemPanels.size()); ++i) {
        tabs->SelectPanel(i);
        play.RunFor(0.6f);
        Read(sights, fmt::format("{} {}", name, i), page);
    }
}

void ReadPages(Sights& sights, Play& play, const PanelHandle& panel)
{
    panel.SetActive(true);
    play.RunFor(0.5f);
    if (const SceneObject* page = panel.Instance())
        ReadTabs(sights, play, panel.name(), *page);
    panel.SetActive(false);
    play.RunFor(0.3f);
}

void ReadTools(Sights& sights, Play& play)
{
    play.PressKey(Key::Tab);
    play.RunFor(0.5f);
    Read(sights, "Tools", *PanelHandle(PanelId::Panel_MechanicSelection).Instance());
    play.PressKey(Key::Tab);
    play.RunFor(0.3f);
}

void ReadPause(Sights& sights, Play& play)
{
    PauseMenu& menu = *Find::First<PauseMenu>(true);
    menu.PauseGame();
    play.RunFor(0.5f);
    ReadTabs(sights, play, "Pause", *menu.PausePopup.Instance());
    menu.ResumeGame();
    play.RunFor(0.5f);
}

void ReadFurniture(Sights& sights, Play& play)
{
    GameCanvas& hud = *GameCanvas::Instance;
    hud.Show_Inventory();
    play.RunFor(0.3f);
    Read(sights, "Furniture", *hud.Panel_Inventory);
    hud.Hide_Inventory();
    play.RunFor(0.3f);
}

// What he can do with each of his cars, and what is known of it.
void ReadCars(Sights& sights, Play& play)
{
    GameCanvas& hud = *GameCanvas::Instance;
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars()) {
        const std::string& id = car->Get<CarCustomization>()->CarPrefId;
        hud.CurrentSelectedCar = hud.CurrentCarPanelStats = car;
        hud.Show_Panel_CarOptions();
        play.RunFor(0.3f);
        Read(sights, id + " options", *hud.Panel_CarOptions);
        hud.Show_Panel_CarInfo();
        play.RunFor(0.3f);
        Read(sights, id + " papers", *hud.Panel_CarSeller);
        hud.Hide_Panel_CarSale();
        hud.Hide_Panel_CarOptions();
        play.RunFor(0.3f);
    }
}

// Which parts are his, whether they are fitted or not.
void ReadTuning(Sights& sights, Play& play)
{
    const SceneObject& garage = *GameCanvas::Instance->CarSelectTuningType;
    for (SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars()) {
        GarageSpot::instance->currentCar = car;
        garage.Get<TuningMenu>()->Object().SetActive(true);
        for (PartShop* page : garage.GetAllBelow<PartShop>(true)) {
            garage.Get<TuningMenu>()->Open(&page->Object());
            play.RunFor(0.1f);
            Read(sights, car->Get<CarCustomization>()->CarPrefId + " " + page->sells, page->Object());
            garage.Get<TuningMenu>()->ShowMenu();
        }
        garage.Get<TuningMenu>()->Open(garage.FindPath("Upgrades").Get());
        ReadTabs(sights, play, car->Get<CarCustomization>()->CarPrefId + " upgrades",
                 *garage.FindPath("Upgrades"));
        garage.Get<TuningMenu>()->ShowMenu();
        garage.Get<TuningMenu>()->Object().SetActive(false);
        play.RunFor(0.1f);
    }
}

// What turns or floats by itself is known by its name alone.
void SeeWorld(Sights& sights, Play& play)
{
    Sights things;
    SeeThings(things);
    for (const float pause : {0.5f, 0.3f}) {
        play.RunFor(pause);
        Sights later;
        SeeThings(later);
        for (auto& [name, look] : things)
            if (!LooksSame(look, later[name]))
                look = "moves";
    }
    sights.merge(things);
}

}

Sights LookRound(Play& play)
{
    Sights sights;
    if (EconomyService::IsV2()) // in the first one he begins at home
        sights["he"] = About(HeroPlayerScript::Instance->Object().Position()) + " " +
                       About(glm::radians(CameraScript::Instance->h));
    ReadCars(sights, play); // each takes him to the car
    SeeWorld(sights, play);
    ReadSigns(sights);
    SeeWhatCanBeUsed(sights);
    SeeCars(sights);
    FeelSettings(sights);
    for (const char* part : {"Money", "RightArea", "Level", "Tasks"})
        Read(sights, "HUD", *GameCanvas::Instance->Panel_GameUI->FindBelow(part));
    for (const PanelId id : {PanelId::UpgradeMenu, PanelId::MissionsTaskMenu, PanelId::IapPopup})
        ReadPages(sights, play, id);
    ReadTools(sights, play);
    ReadLaptop(sights, play);
    ReadFurniture(sights, play);
    ReadPause(sights, play);
    ReadTuning(sights, play);
    return sights;
}

std::string Differences(const Sights& before, const Sights& after)
{
    std::string text;
    for (const auto& [name, look] : before)
        if (!after.contains(name))
            text += fmt::format("gone: {} ({})\n", name, look);
        else if (!LooksSame(look, after.at(name)))
            text += fmt::format("changed: {}\n    from {}\n    to   {}\n", name, look, after.at(name));
    for (const auto& [name, look] : after)
        if (!before.contains(name))
            text += fmt::format("new: {} ({})\n", name, look);
    return text;
}

void Keep(const Sights& sights, const std::filesystem::path& file)
{
    std::ofstream out(file);
    for (const auto& [name, look] : sights)
        out << std::quoted(name) << ' ' << std::quoted(look) << '\n';
}

Sights Remember(const std::filesystem::path& file)
{
    Sights sights;
    std::ifstream in(file);
    for (std::string name, look; in >> std::quoted(name) >> std::quoted(look);)
        sights[name] = look;
    return sights;
}
