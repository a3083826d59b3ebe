// What kind of build this is.
#pragma once

namespace Build {

// Those for players leave out what only helps to make the game: -DBM_SHIPPING=ON.
#ifdef BM_SHIPPING
inline constexpr bool IsDevelopment = false;
#else
inline constexpr bool IsDevelopment = true;
#endif

}
