// Plays the real game without a screen and faster than real time: a test starts on a save, presses what a
// player would press, and waits for what should come of it.
//
// One game lives in one process, so each test has a process of its own.
#pragma once

#include "engine/core/Math.h"
#include "engine/input/Input.h"
#include "engine/prefs/PrefValue.h"

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Button;
class Component;
class SceneObject;

class Play {
public:
    using Save = std::vector<std::pair<std::string, PrefValue>>;

    // Of somebody who has played before, whose dealership has a name, who is through the tutorial and has
    // been to the scrapyard, unless the save says {"FirstStart", {}}, {"DealershipName", {}}, {"v2_tut_step",
    // {}} or
    // {"JunkyardUnlocked", {}}. It throws when the game doesn't start. With a folder of its own a game leaves
    // its save there, and goes on with what is there already.
    explicit Play(const std::string& scene, const Save& save = {}, bool byTouch = false,
                  const std::filesystem::path& keptIn = {});
    ~Play();

    void SetFrame(float seconds) { frame = seconds; } // as slow or quick a machine as that
    void RunFor(float seconds);
    bool WaitUntil(const std::function<bool()>& isTrue, float limitSeconds); // false: it never was

    // As a player does it: the pointer goes to the middle of the first button that can be seen and calls that
    // operation, and clicks there. False: there is none.
    bool Press(std::string_view operation);
    static void Call(Component& component, std::string_view operation); // as a button that nobody sees
    void Click(const Vec2& pixels);
    void Click(const SceneObject& element);
    void PressKey(Key key);
    void PressUse(); // the key for it, or by touch the button on the screen

    // Buttons that a click would reach, and whether one is the golden one that a panel offers.
    static std::vector<Button*> ButtonsInSight();
    static bool IsOffered(const Button& button);

    static bool IsScreenTaken(); // by what wants to be read before he goes on

    void LookAt(const Vec3& point);                   // on foot
    static void GetInto(const std::string& ownedCar); // in the town, from wherever he stands
    void HoldStick(const Vec2& direction);            // zero lets go; it stays until then
    void Type(std::string_view text);

    void TakePicture(const std::filesystem::path& file) const;

    // For tests that start the game more than once. False: an expectation in that part wasn't met.
    static bool InOwnProcess(const std::function<void()>& part);

    static constexpr float Frame = 1.0f / 30;

private:
    void StepFrame();
    void MoveFinger();

    std::filesystem::path folder; // of the save
    bool isKept;
    float frame = Frame;
    Vec2 stick{0};
    Vec2 finger{0}; // where it came down, in pixels
    bool isFingerDown = false;
};
