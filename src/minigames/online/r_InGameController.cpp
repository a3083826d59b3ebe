#include "minigames/online/r_InGameController.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "hud/HudPart.h"
#include "minigames/online/OnlyOne.h"
#include "minigames/online/SharedWorld.h"
#include "minigames/online/r_AudioController.h"
#include "packages/rooms/RoomClient.h"
#include "packages/vehicle/CarController.h"
#include "startup/QorPlayerPref.h"
#include "state/cars/OwnedCars.h"
#include "town/SpawnLevel.h"

#include <algorithm>

KIND(r_InGameController, Component)
{
    FIELD(m_SpawnPoints);
    FIELD(m_SpawnButton);
    FIELD(m_DriveButton);
    FIELD(m_LeaveButton);
    FIELD(m_EndGameButton);
    FIELD(pause);
    FIELD(view);
}

Ref<r_InGameController> r_InGameController::instance;

void r_InGameController::OnCreated()
{
    OnlyOne::TakeOver(instance, *this);
    const auto bind = [this](const Ref<Button>& button, auto act) {
        button->onClick.Add(this, [act] {
            act();
            r_AudioController::PlayClickSound();
        });
    };
    bind(m_SpawnButton, [this] { SpawnPlayer(); });
    bind(m_DriveButton, [this] { Drive(); });
    bind(m_LeaveButton, [] { RoomClient::Instance().LeaveRoom(); });
    bind(m_EndGameButton, [this] { StartRoutine(EndGame()); });
    RoomClient::Events& events = RoomClient::Instance().events;
    events.masterChanged.Add(this, [this] { ShowMaster(); });
    events.objectMade.Add(this, [this](int32_t id) {
        if (RoomClient::Instance().Owns(uint32_t(id)))
            HudPart::Show(view, false); // he has eyes of his own now
    });
}

void r_InGameController::OnStarted()
{
    ShowMaster();
}

void r_InGameController::ShowMaster() const
{
    m_EndGameButton->Object().SetActive(RoomClient::Instance().IsMaster());
}

void r_InGameController::SpawnPlayer()
{
    if (m_Spawned)
        return;
    m_Spawned = true;
    m_SpawnButton->SetInteractable(false);
    m_SpawnButton->Object().SetActive(false);
    const size_t drawn = size_t(Random::Shared().Below(int32_t(m_SpawnPoints.size())));
    if (drawn < m_SpawnPoints.size() && m_SpawnPoints[drawn])
        SharedWorld::Bring(RoomWire::ObjectKind::Avatar, 0, m_SpawnPoints[drawn]->Position(),
                           m_SpawnPoints[drawn]->Rotation());
}

static bool IsTaken(const Vec3& place)
{
    constexpr float Near = 5; // metres
    return std::ranges::any_of(RoomClient::Instance().Room().objects, [&](const RoomWire::Object& each) {
        const auto& [x, y, z] = each.pose.position;
        return each.kind == RoomWire::ObjectKind::Car && glm::distance(Vec3(x, y, z), place) < Near;
    });
}

// Each has a place of his own. When somebody leaves, the others move up in the list, but their cars don't.
static void ChoosePlace(SpawnLevel& level)
{
    const RoomClient& client = RoomClient::Instance();
    const auto& players = client.Room().players;
    const auto own =
        size_t(std::ranges::find(players, client.Me().id, &RoomWire::Player::id) - players.begin());
    for (size_t i = 0; i < level.SpawnPoints.size(); ++i) {
        const Ref<SceneObject>& place = level.SpawnPoints[(own + i) % level.SpawnPoints.size()];
        if (!IsTaken(place->Position())) {
            level.SpawnPoint = place;
            return;
        }
    }
}

// In the car that he has chosen in the main menu, or in one like his latest.
void r_InGameController::Drive()
{
    if (!SpawnLevel::instance)
        return;
    const std::vector<std::string> cars = OwnedCars::Ids();
    if (!cars.empty() && !OwnedCars::HasOwnedModel(QorPlayerPref::CurrentSelectedCar.Get()))
        QorPlayerPref::CurrentSelectedCar.Set(OwnedCars::ModelOf(cars.back()));
    SharedWorld::TakeAway(RoomWire::ObjectKind::Avatar);
    ChoosePlace(*SpawnLevel::instance);
    SpawnLevel::instance->SpawnCar();
    const CarController* car = CarController::ActivePlayerCar.Get();
    if (!car)
        return;
    m_DriveButton->Object().SetActive(false);
    m_SpawnButton->Object().SetActive(false);
    HudPart::Show(view, false);
    SharedWorld::Bring(RoomWire::ObjectKind::Car, QorPlayerPref::CurrentSelectedCar.Get(),
                       car->Object().Position(), car->Object().Rotation());
}

Routine r_InGameController::EndGame()
{
    RoomClient& client = RoomClient::Instance();
    if (!client.IsMaster())
        co_return;
    m_EndGameButton->SetInteractable(false);
    HudPart::Show(pause, false);
    RoomWire::Properties properties = client.Room().properties;
    properties.roomState = "InLobby";
    client.SetProperties(properties);
    co_await Wait::RealSeconds{3};
    if (client.IsMaster())
        client.LoadScene("Menu");
}
