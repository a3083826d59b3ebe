// What players bring into the shared map: it makes everybody's figures and cars, moves those of the others,
// and tells them of the player's own.
#pragma once

#include "engine/core/Component.h"
#include "packages/rooms/RoomWire.h"

#include <array>
#include <map>

class SharedWorld final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<SharedWorld> instance;

    static void Bring(RoomWire::ObjectKind kind, int32_t number, const Vec3& position, const Quat& rotation);
    static void TakeAway(RoomWire::ObjectKind kind); // the player's own
    SceneObject* Find(int32_t object) const;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    void Make(int32_t id);
    void Lose(int32_t id);
    void Call(int32_t id, int32_t procedure, const std::string& text) const;
    SceneObject* MakeCar(const RoomWire::Object& object) const;
    SceneObject* OwnThing(RoomWire::ObjectKind kind) const;
    void FollowOut();
    void TellOwn() const;

    std::map<int32_t, Ref<SceneObject>> things; // by their number in the room
    bool isOutside = false;                     // beside his car
    std::array<bool, 2> isWanted{};             // his figure, his car: he may change his mind
};
