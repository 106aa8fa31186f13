#pragma once

#include <exception>

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace pelta {

class Progress;

// What is sent to the maker's support and fetched from it, and what the collection of language packs is
// asked.
struct SupportRequests {
    static String URL_SP(); // of the support server's script, with the product

    // A piece of what is sent.
    struct SpTask {
        String File; // "info" or "save"
        Bytes Data;
        int32_t Position = 0; // among those of its file
    };
    static std::vector<SpTask> MakeSendDataTask(const std::optional<Bytes>& data, StringView infomation,
                                                const std::exception* error);

    static bool ConnectLangPackCheck(StringView file, int32_t ver, int32_t hash); // whether it is wanted
    static void ConnectLangPackSet(StringView file, int32_t ver, int32_t hash, StringView data);
    static void ConnectLangPackWeb(StringView file, StringView copyFile);
    static std::vector<Bytes> ConnectLangPackLib();
    static std::vector<Bytes> ConnectLangPackLib(StringView fromLang, StringView toLang);
};

} // namespace pelta
