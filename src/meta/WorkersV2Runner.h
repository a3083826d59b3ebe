// The day of the workers whom the player has hired: the sales rep opens the office in the morning and sells
// what is for sale, the washer washes what stands there dirty.
//
// Each car waits for its turn by the game's clock. These waits aren't saved: after a start they begin anew.
#pragma once

#include "engine/core/Component.h"

#include <map>
#include <string>

class SceneObject;

class WorkersV2Runner final : public Component {
    MEMBERS_BY_NAME

public:
    void Seller();
    void Washer();

protected:
    void OnStarted() override;

private:
    using Due = std::map<std::string, double>; // the game minute of each car's turn

    void Tick();
    void OpenOffice();
    bool IsForSale(const SceneObject& car) const;
    bool Sell(SceneObject& car, double dueAt) const;

    Due saleAt, washAt;
    bool openedToday = false; // whoever closes it again wants it closed
    int32_t lastDay = -1;
};
