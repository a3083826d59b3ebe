#include "minigames/online/SharedWorld.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/render/Tint.h"
#include "minigames/online/NameBoard.h"
#include "minigames/online/RemoteMotion.h"
#include "minigames/online/r_CharacterConfig.h"
#include "packages/rooms/RoomClient.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarPicture.h"
#include "state/cars/CarLoader.h"
#include "town/ExitCarBtn.h"

#include <fmt/format.h>

KIND(SharedWorld, Component) {}

Ref<SharedWorld> SharedWorld::instance;

void SharedWorld::OnCreated()
{
    instance = this;
    RoomClient::Events& events = RoomClient::Instance().events;
    events.objectMade.Add(this, [this](int32_t id) { Make(id); });
    events.objectGone.Add(this, [this](int32_t id) { Lose(id); });
    events.moved.Add(this, [this](int32_t id) {
        SceneObject* thing = Find(id);
        if (RemoteMotion* motion = thing ? thing->Get<RemoteMotion>() : nullptr)
            motion->Hear(RoomClient::Instance().Find(uint32_t(id))->pose);
    });
    events.called.Add(
        this, [this](int32_t id, int32_t procedure, const std::string& text) { Call(id, procedure, text); });
}

// Those who were here first, then all that the room has told since.
void SharedWorld::OnStarted()
{
    RoomClient& client = RoomClient::Instance();
    for (const RoomWire::Object& object : std::vector(client.Room().objects))
        Make(int32_t(object.id));
    for (const RoomWire::Call& call : std::vector(client.Room().kept))
        Call(int32_t(call.object), int32_t(call.procedure), call.text);
    client.isQueuePaused = false;
}

SceneObject* SharedWorld::Find(int32_t object) const
{
    const auto found = things.find(object);
    return found == things.end() ? nullptr : found->second.Get();
}

static RoomWire::Pose PoseOf(const SceneObject& object, const Vec3& velocity)
{
    const Vec3 place = object.Position();
    const Quat turn = glm::normalize(object.Rotation());
    RoomWire::Pose pose;
    pose.position = {place.x, place.y, place.z};
    pose.velocity = {velocity.x, velocity.y, velocity.z};
    pose.rotation = {turn.x, turn.y, turn.z, turn.w};
    return pose;
}

void SharedWorld::Bring(RoomWire::ObjectKind kind, int32_t number, const Vec3& position, const Quat& rotation)
{
    RoomWire::Pose pose;
    pose.position = {position.x, position.y, position.z};
    pose.rotation = {rotation.x, rotation.y, rotation.z, rotation.w};
    if (instance)
        instance->isWanted[size_t(kind)] = true;
    RoomClient::Instance().MakeObject(kind, uint8_t(number), pose);
}

void SharedWorld::TakeAway(RoomWire::ObjectKind kind)
{
    RoomClient& client = RoomClient::Instance();
    if (instance)
        instance->isWanted[size_t(kind)] = false;
    for (const RoomWire::Object& object : std::vector(client.Room().objects))
        if (object.kind == kind && client.Owns(object.id)) {
            if (SceneObject* thing = instance ? instance->Find(int32_t(object.id)) : nullptr)
                thing->Destroy();
            client.DropObject(object.id);
        }
}

// --- making them -------------------------------------------------------------------------------------------

// His car stands there already, and so does he if he has got out of it.
SceneObject* SharedWorld::OwnThing(RoomWire::ObjectKind kind) const
{
    if (kind == RoomWire::ObjectKind::Car)
        return CarController::ActivePlayerCar ? &CarController::ActivePlayerCar->Object() : nullptr;
    if (isOutside)
        return ExitCarBtn::instance->Character.Get();
    const SceneObject* figure = Content::Template("Player/character0");
    return figure ? figure->Instantiate() : nullptr;
}

void SharedWorld::Make(int32_t id)
{
    const RoomWire::Object* object = RoomClient::Instance().Find(uint32_t(id));
    if (!object || things.contains(id))
        return;
    const bool isOwn = RoomClient::Instance().Owns(uint32_t(id));
    if (isOwn && !isWanted[size_t(object->kind)])
        return RoomClient::Instance().DropObject(uint32_t(id));
    const SceneObject* figure = Content::Template("Player/character0");
    SceneObject* thing = isOwn                                       ? OwnThing(object->kind)
                         : object->kind == RoomWire::ObjectKind::Car ? MakeCar(*object)
                         : figure                                    ? figure->Instantiate()
                                                                     : nullptr;
    if (!thing)
        return;
    things[id] = thing;
    if (isOwn) {
        if (r_CharacterConfig* config = thing->Get<r_CharacterConfig>()) {
            const auto& [x, y, z] = object->pose.position;
            const auto& [turnX, turnY, turnZ, turnW] = object->pose.rotation;
            if (!isOutside) // or he walks already
                thing->SetPositionAndRotation({x, y, z}, Quat(turnW, turnX, turnY, turnZ));
            config->SetupLocalPlayer(uint32_t(id));
        }
        return;
    }
    if (CharacterMover* capsule = thing->Get<CharacterMover>())
        capsule->SetEnabled(false); // or a stranger could push him about
    thing->GetOrAdd<RemoteMotion>()->Hear(object->pose);
}

SceneObject* SharedWorld::MakeCar(const RoomWire::Object& object) const
{
    constexpr float Height = 0.5f;
    const SceneObject* model = CarLoader::LoadSync(fmt::format("car{}", object.number));
    const SceneObject* person = Content::Template("people/kofi");
    if (!model || !person)
        return nullptr;
    SceneObject* car = SceneObject::Create(fmt::format("Shared car {}", object.id));
    RemoteMotion& motion = *car->Add<RemoteMotion>();
    CarPicture::CopyInto(*car, *model, motion.wheels, Height);
    motion.driver = CarPicture::SeatDriver(*car, *model, *person);
    motion.beams = CarPicture::AddBeams(*car, model->Get<BoxCollider>()->size.z, Height);
    if (const Tint* paint = model->Get<Tint>())
        CarPicture::AddTint(*car, paint->property.c_str(), paint->color);
    motion.lamps = CarPicture::AddTint(*car, "_GlowColor", {0, 0, 0, 1});
    auto* engine = car->Add<AudioSource>();
    engine->clip = Content::Load<AudioClip>("engine-family-coasts");
    engine->isLooping = engine->isPositional = true;
    engine->minDistance = 3;
    engine->maxDistance = 40;
    if (const SceneObject* board = Content::Template("Player/name")) {
        SceneObject* over = board->Instantiate(car);
        over->SetLocalPosition({0, 1.6f, 0});
        for (const RoomWire::Player& player : RoomClient::Instance().Room().players)
            if (player.id == object.owner)
                over->Get<NameBoard>()->Write(player.name);
    }
    return car;
}

void SharedWorld::Lose(int32_t id)
{
    SceneObject* thing = Find(id);
    things.erase(id);
    if (thing && !RoomClient::Instance().Owns(uint32_t(id)))
        thing->Destroy();
}

void SharedWorld::Call(int32_t id, int32_t procedure, const std::string& text) const
{
    if (procedure != int32_t(RoomWire::Procedure::SetupPlayerName))
        return;
    if (const SceneObject* thing = Find(id))
        if (r_CharacterConfig* config = thing->Get<r_CharacterConfig>())
            config->SetupPlayerName(text);
}

// --- telling of the player's own ---------------------------------------------------------------------------

void SharedWorld::OnFrame()
{
    FollowOut();
    TellOwn();
}

// Others see him when he gets out of his car, until he gets in again.
void SharedWorld::FollowOut()
{
    const ExitCarBtn* exit = ExitCarBtn::instance.Get();
    if (!exit || exit->AvatarInsideCar != isOutside)
        return;
    isOutside = !exit->AvatarInsideCar;
    if (isOutside && exit->Character) {
        if (r_CharacterConfig* config = exit->Character->Get<r_CharacterConfig>())
            config->TakeControl();
        Bring(RoomWire::ObjectKind::Avatar, 0, exit->Character->Position(), exit->Character->Rotation());
    } else
        TakeAway(RoomWire::ObjectKind::Avatar);
}

void SharedWorld::TellOwn() const
{
    RoomClient& client = RoomClient::Instance();
    for (const auto& [id, thing] : things) {
        if (!thing || !client.Owns(uint32_t(id)))
            continue;
        const CharacterMover* walker = thing->Get<CharacterMover>();
        const Body* body = thing->Get<Body>();
        RoomWire::Pose pose = PoseOf(*thing, walker ? walker->Velocity() : body ? body->Velocity() : Vec3(0));
        if (const CarController* car = thing->Get<CarController>()) {
            pose.steering = car->inputs.steering;
            pose.throttle = car->Throttle();
            pose.isEngineOn = car->IsEngineRunning();
            pose.areLightsOn = car->areLowBeamsOn;
            pose.isDriverIn = !isOutside;
        }
        client.Move(uint32_t(id), pose);
    }
}
