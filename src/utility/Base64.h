#pragma once
#include <string>
#include <string_view>

namespace tessor {

// Base64 with the standard alphabet, padding and no line breaks. Any bytes will do, not only texts.
std::string ToBase64String(std::string_view bytes);

// The bytes again. What is no valid Base64 raises a FormatError.
std::string BytesFromBase64String(std::string_view base64);

// The same for a text: what is no valid UTF-8 in it becomes U+FFFD.
std::string FromBase64String(std::string_view base64);

}  // namespace tessor
