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
bool damaged = false;   // what is stored, which is put aside before it is replaced
bool leftAlone = false; // what is stored couldn't be read, and may be sound

std::filesystem::path File() {
    return DeviceRoot() / "preferences.json";
}

// Takes the settings out of a file. Lists and objects within it are none, and are passed over: keeping them
// would take many times the file's size, and writing deep ones would fill the stack.
class SettingsReader : public nlohmann::json_sax<Json> {
public:
    Json Settings = Json::object();

    bool null() override { return Take(nullptr); }
    bool boolean(bool value) override { return Take(value); }
    bool number_integer(number_integer_t value) override { return Take(value); }
    bool number_unsigned(number_unsigned_t value) override { return Take(value); }
    bool number_float(number_float_t value, const string_t& written) override { return Take(value); }
    bool string(string_t& value) override { return Take(std::move(value)); }
    bool binary(binary_t& value) override { return false; }
    bool key(string_t& name) override {
        key_ = std::move(name);
        return true;
    }
    bool start_object(size_t size) override { return ++depth_; }
    bool end_object() override { return depth_--; }
    bool start_array(size_t size) override { return depth_++; } // not for the whole file
    bool end_array() override { return depth_--; }
    bool parse_error(size_t at, const std::string& token, const Json::exception& error) override {
        return false;
    }

private:
    bool Take(Json value) {
        if (depth_ == 1) {
            Settings[key_] = std::move(value);
        }
        return depth_ > 0;
    }

    std::string key_;
    size_t depth_ = 0;
};

// Settings that can't be read are worth less than a game that doesn't start: it begins with none.
void LoadOnce() {
    if (loaded) {
        return;
    }
    SettingsReader reader;
    try {
        // As long as that fails, nothing takes the place of what is stored.
        const auto bytes = ReadWholeFile(File(), LargestRecord);
        damaged = bytes && !Json::sax_parse(*bytes, &reader);
    } catch (const TooLargeError&) {
        damaged = true;
    }
    loaded = true;
    values = damaged ? Json::object() : std::move(reader.Settings);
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
    try {
        LoadOnce();
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
        values = Json::object();
        loaded = leftAlone = true;
    }
}

bool Preferences::AreLeftAlone() {
    std::lock_guard guard(lock);
    return leftAlone;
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
    if (leftAlone) {
        throw AccessError(File().string() + " couldn't be read, and stays as it is.");
    }
    // Text that isn't valid UTF-8 is mended rather than refused.
    std::string text = values.dump(1, ' ', false, Json::error_handler_t::replace);
    if (damaged) {
        PutAside(File());
        damaged = false;
    }
    ReplaceFile(File(), {reinterpret_cast<const uint8_t*>(text.data()), text.size()}, LargestRecord);
    changed = false;
}

} // namespace platform
