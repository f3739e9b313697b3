#pragma once
#include <string>
#include <string_view>

// Texts by key, on disk when the call returns.
namespace tessor::engine::Preferences {

std::string Get(const std::string& key);  // absent: empty
bool Has(const std::string& key);
void Set(const std::string& key, std::string_view value);
void Remove(const std::string& key);

void SetSecret(const std::string& key, std::string_view value);  // encrypted
std::string GetSecret(const std::string& key);                   // a plain text as it is; absent or damaged: empty

}  // namespace tessor::engine::Preferences
