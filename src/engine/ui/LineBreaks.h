// Where the lines of a text may end besides its spaces: between the letters of Chinese and Japanese.
#pragma once

bool MayBreakBetween(char32_t before, char32_t behind);
