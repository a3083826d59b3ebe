// Knows which offer a popup sells by the products of its purchase buttons.
#pragma once

#include <string>
#include <string_view>

class SceneObject;

namespace IapTelemetryRelay {

std::string OfferIdOf(const SceneObject* panel); // empty: it sells none
std::string OfferIdOfProduct(std::string_view productId);

}
