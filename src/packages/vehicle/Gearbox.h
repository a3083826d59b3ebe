// The gears of a car: which one is in, and how long a change takes.
#pragma once

struct Gearbox {
    int count = 5;
    int index = 0;           // the first gear is 0
    int direction = 1;       // -1 backwards, 0 neutral
    bool isNeutral = false;  // held out of gear, whatever the direction
    float shiftDelay = 1.5f; // seconds from one change to the next upwards that is made by itself

    float changingFor = 0; // seconds until the next gear is in
    float waitingFor = 0;  // seconds until it may change upwards by itself

    bool IsChanging() const { return changingFor > 0; }
    bool IsDriving() const { return !isNeutral && direction != 0 && !IsChanging(); }

    void ShiftUp();
    void ShiftDown();
    void ShiftTo(int newIndex);
    void Turn(int newDirection);
    void Step(float seconds);
};
