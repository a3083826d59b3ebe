// Popups take turns: one at a time, in the order of the requests, never while the player is busy, with a
// short gap after each. A popup is an object of the scene or the handle of a panel.
#pragma once

#include "engine/core/Component.h"
#include "ui/panels/PanelHandle.h"

#include <deque>
#include <functional>
#include <optional>

class PopupQueue final : public Component {
    MEMBERS_BY_NAME

public:
    using Action = std::function<void()>;

    static constexpr float DelayBetweenPopups = 0.3f;
    static constexpr int MaxLoadAttempts = 3;
    static constexpr float LoadRetryDelay = 1;

    // Without a trigger, the reason for an offer is guessed.
    static void Show(SceneObject* popup, Action beforeShow = {},
                     std::optional<std::string> offerTrigger = {});
    static void Show(PanelHandle handle, Action beforeShow = {}, std::optional<std::string> offerTrigger = {},
                     Action onLoadFailed = {});

    // Outside the order, whatever else is open: the player asked for it, or it answers what he did.
    enum class Kind { AskedFor, Answer };
    static void ShowNow(SceneObject* popup, Kind kind = Kind::AskedFor);
    static void ShowNow(PanelHandle handle);

    static bool AnyOpen();
    static bool AnyUnasked(); // one that the player didn't open
    static bool IsIdle();
    static bool IsPlayerBusy();

    static bool IsFirstSessionOffer(PanelId id);
    static std::optional<std::string> GuessOfferTrigger();
    static std::optional<std::string> GuessOfferTrigger(PanelId id);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct Entry {
        Ref<SceneObject> popup;
        std::optional<PanelHandle> handle;
        Action beforeShow;
        std::optional<std::string> offerTrigger;
        Action onLoadFailed;
        int loadAttempts = 0;

        bool Is(const SceneObject* object) const { return object && popup == object; }
        bool Is(PanelHandle other) const { return handle && handle->Id() == other.Id(); }
    };

    struct Shown {
        Ref<SceneObject> popup;
        bool isAskedFor;
    };

    static PopupQueue& Instance();
    void Enqueue(Entry entry);
    void TryShowNext();
    void HandleMissing(Entry entry);
    bool IsOpen(const SceneObject* popup) const;

    static Ref<PopupQueue> instance;

    std::deque<Entry> pending;
    std::vector<Shown> open;
    double nextShowTime = 0;
};
