// What a beginner doesn't need yet appears with his first sale.
#pragma once

namespace HiddenUntilFirstSale {

bool Unlocked();

}
