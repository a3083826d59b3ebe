// Brings in the part of the town that the player can see, and lets go of the rest.
//
// The town's ground and all that the game's rules stand on are always there; what only looks good comes in
// small scenes, cell by cell. A scene stays until the one that takes its place is there, so that no hole
// opens.
//
// CellStreamer.cpp decides when to look around and in how great a hurry, CellEvaluation.cpp what has to be
// shown, and CellPrimers.cpp has the levels whose first view is known beforehand.
#pragma once

#include "engine/content/BackgroundLoad.h"
#include "engine/content/Content.h"
#include "engine/content/Scenes.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "world/StreamingPrimers.h"
#include "world/TreeTileData.h"

#include <functional>
#include <map>
#include <optional>
#include <set>

class Camera;
class CarController;

namespace Dunmarrow::Streaming {

class InstancedTreeRenderer;

class CellStreamer final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CellStreamer> Active;
    static Event<Ref<Scene>> SceneShown; // each one, as it appears

    std::shared_ptr<CellDatabase> database;
    Ref<Camera> targetCamera; // none: the main one
    Ref<InstancedTreeRenderer> treeRenderer;
    float updateInterval = 0.2f;
    int32_t maxConcurrentLoads = 2;
    int32_t fastConcurrentLoads = 6; // while the player waits for it
    float waitForPlayerTimeout = 10;
    float treeDistance = 0; // 0: all trees are there
    bool logEvents = true;
    std::shared_ptr<StreamingPrimers> primers;
    float catchUpTimeout = 60;

    bool IsTeleporting() const { return teleportStart >= 0; } // the town around him isn't there yet
    bool IsReady() const;
    float Progress() const;
    bool FastLoad = false;
    const std::shared_ptr<CellDatabase>& Database() const { return database; }

    float NearDistance() const { return nearOverride >= 0 ? nearOverride : database->nearDistance; }
    float MidDistance() const { return midOverride >= 0 ? midOverride : database->midDistance; }
    static float NearDistanceOverride() { return nearOverride; } // -1: off
    static float MidDistanceOverride() { return midOverride; }
    static void SetNearDistanceOverride(float metres);
    static void SetMidDistanceOverride(float metres);

    // Looks around there instead of the camera until the player has arrived.
    static void SetEarlyFocus(const Vec3& position) { earlyFocus = position; }

    // What a host may tell.
    static bool LegacyLoading; // unhurried, and without waiting for a player
    static std::function<bool()> IsCutscenePlaying;
    static std::function<bool()> IsLoadingScreenUp;

    void SetCellsVisible(bool visible);
    void PublishStats() const; // to StreamingStats, in development builds

    // Levels whose first view is known.
    static void SetLevel(const std::string& id, const std::string& name);
    static bool RecordPrimers;  // records instead of using them
    static bool PrimerRecorded; // a recording has ended
    bool HasPrimer() const { return primer && !catchUp && !RecordPrimers; }
    bool PrimedReady();
    float PrimedProgress();
    int32_t PrimerWanted() const { return primerWanted; }
    void BeginCatchUp(); // the rest of the first view comes without hurry
    void OnRevealed();   // the player sees the level from now on

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    enum class Mode { Normal, Cutscene, Fast };

    // What a cell or a tile shows, and what is to take its place.
    struct Slot {
        std::string currentKey, pendingKey;
        double requestTime = 0;
        Ref<Scene> current;
        std::optional<SceneLoad> pending;
        double retryAt = 0; // real time, after a load that failed; 0: none has

        bool IsLoading() const { return pending && !pending->IsDone(); }
    };
    struct CellRequest {
        Slot* slot;
        const std::string* key;
        float distance;
        GridPlace tile;
        bool primed;
    };
    struct FarRequest {
        const TileEntry* tile;
        Slot* slot;
    };
    struct Trees {
        ContentRequest request;
        std::shared_ptr<const TreeTileData> data; // once they are drawn
        double requestTime = 0;
        bool isOver = false;
    };

    // When to look around.
    const Camera* FocusCamera() const;
    void DetectTeleport();
    Mode ChooseMode() const;
    void SetMode(Mode wanted);
    bool FocusReady();
    const char* ReasonToBegin() const;
    bool IsVehicleNear(const Vec3& position) const;
    Vec3 EvalPosition();
    void LookAround();
    bool IsAwaited() const;
    void EndHold();
    bool WritesEvents() const;

    // What to show.
    void BuildMaps();
    bool Evaluate(const Vec3& point);
    void RequestCells(const TileEntry& tile, const Vec3& point);
    bool RequestAll(bool primedOnes);
    bool RequestFar(const TileEntry& tile, Slot& slot);
    bool Want(Slot& slot, const std::string& key);
    bool Request(Slot& slot, const std::string& key);
    bool SwapIn(Slot& slot);
    void Release(Slot& slot);
    void UpdateTrees(const TileEntry& tile, float distance);
    void FinishTrees(const TileEntry& tile, Trees& trees);
    void ReleaseTrees(Trees& trees);

    // Levels whose first view is known.
    void ResolvePrimer();
    void ForgetLevel();
    bool IsPrimedCell(const GridPlace& cell) const { return primer && primedCells.contains(cell); }
    bool IsPrimedTile(const GridPlace& tile) const { return primer && primedTiles.contains(tile); }
    void UpdatePrimerReadiness();
    bool IsPrimedCellShown(const GridPlace& cell) const;
    bool IsPrimedTileShown(const GridPlace& tile) const;
    bool IsFarSceneShown(const GridPlace& tile) const;
    void TickCatchUp();
    void TickRecorder();
    void Sample(const Camera& camera);
    void SaveRecording(float seconds);

    static std::optional<Vec3> earlyFocus;
    static float nearOverride, midOverride;
    static int overrideVersion;
    static std::string levelId, recordName;

    float timer = 0;
    Mode mode = Mode::Normal;
    std::optional<LoadingPriorityRequest> priority;
    bool evaluated = false, firstReady = false, focusReady = false;
    bool isHolding = false;   // the loading screen
    Ref<SceneObject> vehicle; // the first one that the player had here
    double vehicleTime = 0;
    ListenerId vehicleRegistered{};
    int loadBudget = 0;
    double startTime = 0;
    Vec3 lastEvalPos{0};
    bool lastEvalBusy = true;
    std::optional<Vec3> lastCameraPos;
    double teleportStart = -1; // below 0: there is none
    int seenOverrides = 0;

    std::map<GridPlace, Slot> cellSlots, farSlots;
    std::map<GridPlace, Trees> treeHandles;
    std::map<GridPlace, const CellEntry*> cellByCoord;
    std::map<GridPlace, const TileEntry*> tileByCoord;
    std::map<GridPlace, GridPlace> cellTile;
    std::set<GridPlace> tileFar;
    std::vector<std::pair<float, const TileEntry*>> order;
    std::vector<CellRequest> requests;
    std::vector<FarRequest> farRequests;
    std::map<GridPlace, bool> tileReady;
    int loading = 0;
    int failedLoads = 0;
    int evalWanted = 0, evalReady = 0, evalFailed = 0;
    bool cellsVisible = true;

    std::optional<StreamingPrimers::Entry> primer;
    std::set<GridPlace> primedCells, primedTiles;
    int primerEvaluations = 0;
    int32_t primerWanted = 0, primerReady = 0;
    bool catchUp = false;
    double catchUpStart = 0;
    bool recording = false, sawCutscene = false;
    double recordStart = 0, recordNext = 0, cutsceneEnd = -1;
    std::set<GridPlace> recCells, recTiles;
};

}
