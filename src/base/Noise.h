// Noise that changes smoothly, for what trembles.
#pragma once

float SmoothNoise(float x, float y); // 0 to 1, the same for the same place
