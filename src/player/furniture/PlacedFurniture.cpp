// The furniture that stands and hangs somewhere, and what the save knows of it.
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/render/Drawable.h"
#include "hud/GameCanvas.h"
#include "player/furniture/EquipmentScript.h"
#include "player/furniture/InventoryManager.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "state/Ground.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace Hearthforge {

void InventoryManager::Place(const PhysicalEquipmentDetails& details, int32_t slot, const Pose& pose)
{
    SceneObject& piece = *details.Object().Instantiate(shop.Get());
    piece.SetLocalScale(pose.scale);
    piece.SetPositionAndRotation(pose.position, pose.rotation);
    PhysicalEquipmentDetails& own = *piece.Get<PhysicalEquipmentDetails>();
    own.equipmentIndex = slot;
    own.LoadProfile();
    CurrentEquipmentList.emplace_back(&piece);
    TakeLightOfPlace(piece);
}

// Rooms have their lamplight in the colors of all that belongs to them, and so does furniture below a roof.
void InventoryManager::TakeLightOfPlace(const SceneObject& piece)
{
    constexpr float highestCeiling = 12; // the vault of the greatest showroom is 10 m above its floor
    const Vec3 start = piece.Position() + piece.Right() * 0.1f + Vec3(0, 0.5f, 0);
    RayHit ceiling;
    const bool isIndoors = Physics::Ray(start, Space::Up, highestCeiling, ceiling);
    const auto& worn = Material::Find(isIndoors ? "Town" : "TownIndoors");
    const auto& wanted = Material::Find(isIndoors ? "TownIndoors" : "Town");
    for (Drawable* part : piece.GetAllBelow<Drawable>())
        for (size_t slot = 0; slot < part->materials.Count(); ++slot)
            if (part->materials.At(slot) == worn)
                part->materials.Set(slot, wanted);
}

// Another floor may be a little higher, and a wall elsewhere: what hung there comes back to the player.
void InventoryManager::OnBuildingLoaded(bool isUpgrade)
{
    std::vector<Ref<SceneObject>> pieces = CurrentEquipmentList;
    std::erase(pieces, nullptr);
    std::ranges::stable_sort(pieces, {}, [](const Ref<SceneObject>& piece) {
        return piece->Position().y; // what carries others moves before them
    });
    for (const Ref<SceneObject>& piece : pieces) {
        if (!piece || !piece->IsActiveItself())
            continue; // it came back with what carried it
        if (isUpgrade && !Settle(*piece))
            TakeBack(*piece);
        else
            TakeLightOfPlace(*piece);
    }
}

bool InventoryManager::Settle(SceneObject& piece)
{
    const PhysicalEquipmentDetails& details = *piece.Get<PhysicalEquipmentDetails>();
    const Vec3 place = piece.Position();
    if (details.equipmentType == EquipmentType::Poster) {
        constexpr float before = 0.1f, behind = 0.15f; // metres
        RayHit wall;
        return Physics::Ray(place + piece.Right() * before, -piece.Right(), before + behind, wall);
    }
    constexpr float step = 0.3f; // metres, up or down
    const auto floor = Ground::Below(place + Vec3(0, step, 0), 2 * step, Ground::Of::Land, &piece);
    if (floor && std::abs(floor->y - place.y) > 0.001f) {
        piece.SetPosition({place.x, floor->y, place.z});
        SavePose(details.Name, details.equipmentIndex, Space::ToPose(piece.ToWorld()));
    }
    return floor.has_value();
}

// --- the save ----------------------------------------------------------------------------------------------

// The nine numbers of a slot's pose, under these names.
static constexpr std::array PoseKeys{"_PosX", "_PosY",   "_PosZ",   "_RotX",  "_RotY",
                                     "_RotZ", "_ScaleX", "_ScaleY", "_ScaleZ"};

static std::string SlotKey(const std::string& name, int32_t slot, const char* what)
{
    return fmt::format("{}{}{}", name, slot, what);
}

static int32_t HighestSlot(const std::string& name)
{
    return Prefs::GetInt(name + "_Count", -1);
}

int32_t InventoryManager::SavetoSystem(const std::string& name, const Pose& pose)
{
    const int32_t slot = HighestSlot(name) + 1;
    Prefs::SetInt(name + "_Count", slot);
    SavePose(name, slot, pose);
    return slot;
}

void InventoryManager::SavePose(const std::string& name, int32_t slot, const Pose& pose)
{
    const Vec3 rotation = Space::ToEuler(pose.rotation);
    const std::array values{&pose.position, &rotation, &pose.scale};
    for (size_t i = 0; i < PoseKeys.size(); ++i)
        Prefs::SetFloat(SlotKey(name, slot, PoseKeys[i]), (*values[i / 3])[int(i % 3)]);
    Prefs::Save();
}

void InventoryManager::LoadBuiltObjects()
{
    for (const Ref<PhysicalEquipmentDetails>& details : Equipments) {
        const std::string& name = details->Name;
        for (int32_t slot = 0; slot <= HighestSlot(name); ++slot) {
            if (!Prefs::Has(SlotKey(name, slot, PoseKeys[0])))
                continue; // taken back
            std::array<Vec3, 3> values;
            for (size_t i = 0; i < PoseKeys.size(); ++i)
                values[i / 3][int(i % 3)] = Prefs::GetFloat(SlotKey(name, slot, PoseKeys[i]));
            Place(*details, slot, {values[0], Space::FromEuler(values[1]), values[2]});
        }
    }
}

void InventoryManager::TakeBack(SceneObject& piece)
{
    const std::string name = piece.Get<PhysicalEquipmentDetails>()->Name;
    AllOrNothing move;
    Recover(name);
    RemovefromSystem(piece, name);
    move.Keep();
    std::erase(CurrentEquipmentList, Ref<SceneObject>(&piece));
    const Bounds room = piece.Get<Collider>()->WorldBounds();
    piece.SetActive(false); // it carries nothing any more
    LetDown(room);
    piece.Destroy();
}

// What stood or hung on a piece that has gone comes to the player, too, and doesn't stay in the air.
void InventoryManager::LetDown(const Bounds& gone)
{
    const std::vector<Ref<SceneObject>> pieces = CurrentEquipmentList;
    for (const Ref<SceneObject>& piece : pieces)
        if (piece && piece->IsActiveItself() && gone.SquareDistance(piece->Position()) < 0.01f &&
            !Settle(*piece))
            TakeBack(*piece);
}

void InventoryManager::Recover(const std::string& name)
{
    EquipmentScript* row = RowOf(name);
    if (!row)
        return;
    row->Store(Prefs::GetInt(name) + 1);
    if (GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not("Added to Inventory!", true);
}

void InventoryManager::RemovefromSystem(const SceneObject& placed, const std::string& name)
{
    const int32_t slot = placed.Get<PhysicalEquipmentDetails>()->equipmentIndex;
    for (const char* key : PoseKeys)
        Prefs::Delete(SlotKey(name, slot, key));
    Prefs::Save();
}

}
