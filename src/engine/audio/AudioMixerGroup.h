// What sounds that belong together pass through on their way to the ears. Written in assets/records.
#pragma once

struct AudioMixerGroup {
    float volume = 1;
    float highs = 1; // what is left of the highest tones: less sounds duller
};
