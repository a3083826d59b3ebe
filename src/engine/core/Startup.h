// Work that the program does of its own accord while it starts, registered by the file that needs it:
//
//     static const StartupHook hook(StartupMoment::BeforeFirstScene, &ReviewPrompt::Init);
#pragma once

enum class StartupMoment { Earliest, BeforeFirstScene, AfterFirstScene };

struct StartupHook {
    StartupHook(StartupMoment moment, void (*action)());
};

void RunStartupHooks(StartupMoment moment);
