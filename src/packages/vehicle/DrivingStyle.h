// How much the cars help their driver: the presets that the settings offer.
#pragma once

#include <string>
#include <vector>

struct DrivingStyle {
    std::string name;
    float mostSlip = 0.11f;    // at which engine and brakes are held back, in parts of the speed
    float steadying = 0.5f;    // how much a slide is damped, in parts of the turning that is too much
    float counterSteer = 0.3f; // part of the slide's angle that the wheels follow by themselves
    float rearGrip = 1;        // of the front's
    float steering = 1;        // of the angle that the speed allows

    static constexpr size_t Drift = 2;
    static const std::vector<DrivingStyle>& All();
    static const DrivingStyle& Selected();
    static int SelectedIndex();
    static void Select(int index); // what is out of range counts as the nearest
};
