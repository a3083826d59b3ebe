// A social network that wants to know when the game is played.
#pragma once

#include <functional>

namespace SocialNetwork {

bool IsInitialized();
void Initialize(std::function<void()> completed); // which may never come
void ActivateApp();

}
