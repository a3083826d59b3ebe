// What a wallet can be given.
#pragma once

#include <cstdint>

enum class CollactableType : int32_t { Money, Experience, Gems };
