#include "store/BrothersDealV2.h"

namespace BrothersDealV2 {

void Trigger(std::string_view /*why*/, std::function<bool()> /*ready*/, float /*delay*/) {}

}
