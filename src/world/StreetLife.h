// Keeps the town's people about the player, as traffic does with cars: who is far off and out of his sight
// walks on near him. Where he has just arrived, they have been there before him.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>
#include <vector>

class CivilianController;

class StreetLife final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    void LookAround();
    int CountWithin(const Vec3& point, float metres) const;
    void Bring(CivilianController& person, bool hasArrived) const;
    std::optional<Vec3> FindPlace(const Vec3& eye, bool hasArrived) const;
    static const SceneObject& TargetPast(const Vec3& eye, const Vec3& start);

    std::vector<Ref<CivilianController>> people;
    Vec3 lastEye{0, 1e6f, 0};
};
