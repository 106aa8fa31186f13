#include "framework/storage/Encrypter.h"

#include <openssl/evp.h>

#include "framework/core/Types.h"
#include "framework/storage/CRC64.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/EncodeUtil.h"

namespace pelta {
namespace {

struct Keys {
    Bytes current{0};
    std::optional<Bytes> stored;
    std::vector<Bytes> stack;
};

std::mutex lock;
Keys keys;

Bytes CurrentKey() {
    std::lock_guard guard(lock);
    return keys.current;
}

// The same in every application that exchanges packs.
constexpr std::array<uint32_t, 11> IntentWords = {0x5D1F93C7, 0x2E80B46A, 0xC3497F15, 0x9AD6E05B, 0x71B32C8E, 0x0F64DA39,
                                                  0xE8527B90, 0x46CD1FA3, 0xBB097E64, 0x13F5A8D2, 0x8C3E60B7};
Bytes IntentKey() {
    Bytes key;
    for (uint32_t word : IntentWords) {
        auto bytes = EncodeUtil::ToByteAry(word, false);
        key.insert(key.end(), bytes.begin(), bytes.end());
    }
    return key;
}

} // namespace

void Encrypter::SetEncryptionKey(std::span<const uint8_t> key) {
    std::lock_guard guard(lock);
    keys.current.assign(key.begin(), key.end());
    keys.stack.clear();
}

void Encrypter::PushEncryptionKey(std::span<const uint8_t> key) {
    std::lock_guard guard(lock);
    keys.stack.push_back(std::exchange(keys.current, Bytes(key.begin(), key.end())));
}

void Encrypter::PopEncryptionKey() {
    std::lock_guard guard(lock);
    if (!keys.stack.empty()) {
        keys.current = std::move(keys.stack.back());
        keys.stack.pop_back();
    }
}

void Encrypter::BackupKey() {
    std::lock_guard guard(lock);
    keys.stored = keys.current;
}

void Encrypter::RestoreKey() {
    std::lock_guard guard(lock);
    keys.current = keys.stored.value_or(keys.current);
}

void Encrypter::Encode(std::span<uint8_t> bytes) { Encode(bytes, CurrentKey()); }

void Encrypter::Encode(std::span<uint8_t> bytes, std::span<const uint8_t> key) {
    if (key.empty() && !bytes.empty()) {
        throw ArgumentException(u"An empty key can't scramble.");
    }
    size_t at = 0;
    for (uint8_t& byte : bytes) {
        byte ^= key[at];
        at = at + 1 == key.size() ? 0 : at + 1;
    }
}

String MD5::GetValue(std::span<const uint8_t> bytes) {
    std::array<uint8_t, EVP_MAX_MD_SIZE> digest;
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), &length, EVP_md5(), nullptr)) {
        throw NotSupportedException(u"MD5 isn't available.");
    }
    constexpr char16_t Digits[] = u"0123456789abcdef";
    String out;
    for (size_t i = 0; i < length; i++) {
        out += {Digits[digest[i] >> 4], Digits[digest[i] & 15]};
    }
    return out;
}

String Base64::Encode(std::span<const uint8_t> bytes) {
    std::string out(4 * ((bytes.size() + 2) / 3) + 1, '\0');
    out.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(out.data()), bytes.data(), int(bytes.size()))));
    return ToUtf16(out);
}

std::optional<Bytes> Base64::Decode(StringView text) {
    std::string ascii = ToUtf8(text);
    size_t padding = ascii.ends_with("==") ? 2 : ascii.ends_with('=') ? 1 : 0;
    Bytes out(ascii.size() / 4 * 3 + 3);
    if (ascii.size() % 4 != 0 || ascii.find('=') < ascii.size() - padding) {
        return std::nullopt;
    }
    int length = EVP_DecodeBlock(out.data(), reinterpret_cast<const uint8_t*>(ascii.data()), int(ascii.size()));
    if (length < 0) {
        return std::nullopt;
    }
    out.resize(size_t(length) - padding);
    return out;
}

SecureString IntentUtil::PackSendData(std::span<const uint8_t> data) {
    Bytes compressed = Compressor::Compress(data);
    auto checksum = EncodeUtil::ToByteAry(CRC64::GetValue(compressed), true);
    compressed.insert(compressed.begin(), checksum.begin(), checksum.end());
    Encrypter::Encode(compressed, IntentKey());
    return Base64::Encode(compressed);
}

Bytes IntentUtil::UnpackReceivedData(StringView received) {
    std::optional<Bytes> pack = Base64::Decode(received);
    if (!pack || pack->size() < CRC64::SIZE) {
        throw FormatException(u"no data of another application");
    }
    Encrypter::Decode(*pack, IntentKey());
    std::span<const uint8_t> compressed = std::span(*pack).subspan(CRC64::SIZE);
    if (EncodeUtil::ByteAryTo<int64_t>(*pack, true) != CRC64::GetValue(compressed)) {
        throw Exception();
    }
    return Compressor::Expand(compressed);
}

} // namespace pelta
