#include "engine/device/Browser.h"

#include "engine/core/Log.h"

#include <SDL.h>

void Browser::Open(const std::string& address)
{
    if (SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("{} can't be opened: {}", address, SDL_GetError());
}
