#include "framework/storage/Encrypter.h"

#include <openssl/evp.h>

#include <cstring>

#include "framework/core/Config.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/Types.h"
#include "framework/storage/CRC64.h"
#include "framework/storage/Compressor.h"

namespace pelta {

struct Encrypter::KeyKeeper::Keys {
    Bytes current{0};
    std::optional<Bytes> stored;
    std::vector<Bytes> stack;
};

namespace {

std::mutex lock;
Encrypter::KeyKeeper::Keys keys;

Bytes CurrentKey() {
    std::lock_guard guard(lock);
    return keys.current;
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

Encrypter::KeyKeeper::KeyKeeper()
    : before_([] {
          std::lock_guard guard(lock);
          return std::make_unique<const Keys>(keys);
      }()) {}

Encrypter::KeyKeeper::~KeyKeeper() {
    std::lock_guard guard(lock);
    keys = *before_;
}

void Encrypter::Encode(std::span<uint8_t> bytes) {
    Encode(bytes, CurrentKey());
}

void Encrypter::Encode(std::span<uint8_t> bytes, std::span<const uint8_t> key) {
    if (bytes.empty()) {
        return;
    }
    if (key.empty()) {
        throw ArgumentException(u"An empty key can't scramble.");
    }
    // Eight bytes at a time: the key repeats in whole words after eight times its length.
    std::vector<uint64_t> words(key.size());
    for (size_t i = 0; i < key.size() * sizeof(uint64_t); i++) {
        reinterpret_cast<uint8_t*>(words.data())[i] = key[i % key.size()];
    }
    size_t at = 0;
    for (size_t word = 0; at + sizeof(uint64_t) <= bytes.size(); at += sizeof(uint64_t)) {
        uint64_t eight;
        std::memcpy(&eight, &bytes[at], sizeof eight);
        eight ^= words[word];
        std::memcpy(&bytes[at], &eight, sizeof eight);
        word = word + 1 == words.size() ? 0 : word + 1;
    }
    for (; at < bytes.size(); at++) {
        bytes[at] ^= key[at % key.size()];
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
    out.resize(
        size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(out.data()), bytes.data(), int(bytes.size()))));
    return ToUtf16(out);
}

std::optional<Bytes> Base64::Decode(StringView text) {
    std::string ascii = ToUtf8(text);
    std::erase_if(
        ascii, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; }); // folded on its way
    size_t padding = ascii.ends_with("==") ? 2 : ascii.ends_with('=') ? 1 : 0;
    Bytes out(ascii.size() / 4 * 3 + 3);
    // A "-" would end the text for the decoder.
    if (ascii.size() % 4 != 0 || ascii.find('=') < ascii.size() - padding || ascii.find('-') != ascii.npos) {
        return std::nullopt;
    }
    int length =
        EVP_DecodeBlock(out.data(), reinterpret_cast<const uint8_t*>(ascii.data()), int(ascii.size()));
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
    Encrypter::Encode(compressed, Config::INTENT_KEY);
    return Base64::Encode(compressed);
}

Bytes IntentUtil::UnpackReceivedData(StringView received) {
    std::optional<Bytes> pack = Base64::Decode(received);
    if (!pack || pack->size() < CRC64::SIZE) {
        throw FormatException(u"no data of another application");
    }
    Encrypter::Decode(*pack, Config::INTENT_KEY);
    std::span<const uint8_t> compressed = std::span(*pack).subspan(CRC64::SIZE);
    if (EncodeUtil::ByteAryTo<int64_t>(*pack, true) != CRC64::GetValue(compressed)) {
        throw Exception();
    }
    return Compressor::Expand(compressed);
}

} // namespace pelta
