#include "platform/engine/Preferences.h"

#include <mutex>
#include <nlohmann/json.hpp>

#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

using Json = nlohmann::json;

std::mutex lock;
Json values;
bool loaded = false;
bool changed = false;

std::filesystem::path File() {
    return DeviceRoot() / "preferences.json";
}

// Settings that can't be read are worth less than a game that doesn't start: it begins with none, and the
// damaged file is kept beside.
void LoadOnce() {
    if (loaded) {
        return;
    }
    auto bytes = ReadWholeFile(File()); // as long as that fails, nothing takes the place of what is stored
    loaded = true;
    values = Json::object();
    if (bytes) {
        Json read = Json::parse(*bytes, nullptr, false);
        if (read.is_object()) {
            // Lists and objects are no settings, and writing deep ones would fill the stack.
            for (auto& [key, value] : read.items()) {
                if (value.is_primitive()) {
                    values[key] = std::move(value);
                }
            }
        } else {
            try {
                PutAside(File());
            } catch (const Error&) {
                // The damaged file lies there until the next settings replace it.
            }
        }
    }
}

template <class T> T Get(std::string_view key, T fallback, bool (Json::*is)() const noexcept) {
    std::lock_guard guard(lock);
    LoadOnce();
    auto found = values.find(key);
    return found != values.end() && ((*found).*is)() ? found->template get<T>() : fallback;
}

void Set(std::string_view key, Json value) {
    std::lock_guard guard(lock);
    LoadOnce();
    Json& place = values[std::string(key)];
    changed |= place != value;
    place = std::move(value);
}

} // namespace

void Preferences::Load() {
    std::lock_guard guard(lock);
    LoadOnce();
}

int32_t Preferences::GetInt(std::string_view key, int32_t fallback) {
    return Get(key, fallback, &Json::is_number_integer);
}
float Preferences::GetFloat(std::string_view key, float fallback) {
    return Get(key, fallback, &Json::is_number);
}
std::string Preferences::GetString(std::string_view key, std::string_view fallback) {
    return Get(key, std::string(fallback), &Json::is_string);
}
void Preferences::SetInt(std::string_view key, int32_t value) {
    Set(key, value);
}
void Preferences::SetFloat(std::string_view key, float value) {
    Set(key, value);
}
void Preferences::SetString(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

bool Preferences::HasKey(std::string_view key) {
    std::lock_guard guard(lock);
    LoadOnce();
    return values.contains(key);
}

void Preferences::DeleteKey(std::string_view key) {
    std::lock_guard guard(lock);
    LoadOnce();
    changed |= values.erase(std::string(key)) > 0;
}

void Preferences::DeleteAll() {
    std::lock_guard guard(lock);
    LoadOnce();
    changed |= !values.empty();
    values = Json::object();
}

std::vector<std::string> Preferences::Keys() {
    std::lock_guard guard(lock);
    LoadOnce();
    std::vector<std::string> keys;
    for (const auto& [key, value] : values.items()) {
        keys.push_back(key);
    }
    return keys;
}

void Preferences::Save() {
    std::lock_guard guard(lock);
    if (!changed) {
        return;
    }
    // Text that isn't valid UTF-8 is mended rather than refused.
    std::string text = values.dump(1, ' ', false, Json::error_handler_t::replace);
    ReplaceFile(File(), {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    changed = false;
}

} // namespace platform
