#pragma once
#include <filesystem>
#include <string>
#include <string_view>

// A persistent store of texts by key. A change is on disk when the call returns.
namespace tessor::engine::Preferences {

std::string Get(const std::string& key);  // empty if the key is absent
bool Has(const std::string& key);
std::filesystem::file_time_type TimeOf(const std::string& key);  // when it was set; the earliest time if it is absent
void Set(const std::string& key, std::string_view value);
void Remove(const std::string& key);

void SetSecret(const std::string& key, std::string_view value);  // stores the value encrypted
// Decrypts the value. One that was stored unencrypted is returned as it is; an absent or damaged one gives an empty
// text.
std::string GetSecret(const std::string& key);

}  // namespace tessor::engine::Preferences
