#include "packages/vehicle/DrivingStyle.h"

#include <algorithm>

static int selected = 0;

const std::vector<DrivingStyle>& DrivingStyle::All()
{
    static const std::vector<DrivingStyle> all{
        {"Sim"},
        {.name = "Race", .mostSlip = 0.2f, .steadying = 0.3f, .counterSteer = 0.2f, .steering = 1.1f},
        {.name = "Drift",
         .mostSlip = 1000,
         .steadying = 0.12f,
         .counterSteer = 0.75f,
         .rearGrip = 0.82f,
         .steering = 1.5f},
        {.name = "SemiArcade", .steadying = 0.8f, .counterSteer = 0.4f},
        {.name = "Fun", .steadying = 1, .counterSteer = 0.5f, .steering = 1.3f},
    };
    return all;
}

const DrivingStyle& DrivingStyle::Selected()
{
    return All()[size_t(selected)];
}

int DrivingStyle::SelectedIndex()
{
    return selected;
}

void DrivingStyle::Select(int index)
{
    selected = std::clamp(index, 0, int(All().size()) - 1);
}
