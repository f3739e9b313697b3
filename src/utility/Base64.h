#pragma once
#include <string>
#include <string_view>

namespace tessor {

// Base64 with the standard alphabet, padding and no line breaks. Any bytes will do, not only texts.
std::string ToBase64String(std::string_view bytes);

// Decodes Base64 to its bytes. Raises a FormatError for a text that is no valid Base64.
std::string BytesFromBase64String(std::string_view base64);

// Decodes Base64 to a text. Bytes that are no valid UTF-8 become U+FFFD.
std::string FromBase64String(std::string_view base64);

}  // namespace tessor
