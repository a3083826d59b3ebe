// Bytes as text, in the usual alphabet, filled up with "=".
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string BytesToBase64(std::string_view bytes);
std::optional<std::string> Base64ToBytes(std::string_view text); // the "=" may be missing
