#pragma once

#include <memory>
#include <optional>
#include <span>

#include "framework/core/JString.h"
#include "framework/core/Masked.h"

namespace pelta {

// Scrambles bytes with a key that repeats; the same step brings them back. The current key is what stores and
// packaged files use by themselves; a hosted module brings its own.
class Encrypter {
public:
    static void SetEncryptionKey(std::span<const uint8_t> key); // forgets the pushed ones
    static void PushEncryptionKey(std::span<const uint8_t> key);
    static void PopEncryptionKey();
    static void BackupKey();
    static void RestoreKey();
    // While a keeper lives, others may do with the keys what they like: these come back as they were.
    class KeyKeeper {
    public:
        KeyKeeper();
        ~KeyKeeper();
        KeyKeeper(const KeyKeeper&) = delete;
        struct Keys;

    private:
        const std::unique_ptr<const Keys> before_;
    };

    static void Encode(std::span<uint8_t> bytes);
    static void Encode(std::span<uint8_t> bytes, std::span<const uint8_t> key);
    static void Decode(std::span<uint8_t> bytes) { Encode(bytes); }
    static void Decode(std::span<uint8_t> bytes, std::span<const uint8_t> key) { Encode(bytes, key); }
};

class MD5 {
public:
    static String GetValue(std::span<const uint8_t> bytes); // 32 digits
};

class Base64 {
public:
    static String Encode(std::span<const uint8_t> bytes);
    static String Encode(StringView text) { return Encode(StringEx::GetBytes(text)); }
    static std::optional<Bytes> Decode(StringView text); // none for what is no Base64
    static std::optional<Bytes> Decode(std::span<const uint8_t> text) { return Decode(JString::New(text)); }
};

// Data that passes between this and the maker's other applications: compressed, with its checksum in front,
// scrambled, as Base64.
class IntentUtil {
public:
    static SecureString PackSendData(std::span<const uint8_t> data);
    // A pack that was changed on its way is an error.
    static Bytes UnpackReceivedData(StringView received);
};

} // namespace pelta
