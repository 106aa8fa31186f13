#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class InputStream;

// Reads what is packaged with the application. A file can come in several forms, in folders for dense screens
// and for languages; the one that suits best is taken.
class AssetReader {
public:
    static constexpr int32_t DPI_LDPI = 0, DPI_MDPI = 1, DPI_HDPI = 2, DPI_XHDPI = 3;

    static std::optional<Bytes> GetData(StringView file);
    static std::unique_ptr<InputStream> GetInputStream(StringView file);
    static bool Exist(StringView file);
    // The file's form in a folder whose content goes before an archive's own.
    static std::optional<Bytes> GetCustomResource(StringView customFolder, StringView file);
    // Where to look, the best first.
    static std::vector<String> GetAccessFilesList(StringView file);
    // Whether the package's archives are scrambled, with the key of Encrypter.
    static void SetSecurity(bool encrypt) { encrypt_ = encrypt; }
    static int32_t GetDensityClass(float density);

private:
    static inline std::atomic<bool> encrypt_ = false;
};

} // namespace pelta
