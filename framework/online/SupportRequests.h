#pragma once

#include <exception>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace pelta {

struct Progress;

// What is sent to the maker's support and fetched from it, and what the collection of language packs is
// asked.
struct SupportRequests {
    // The address of the support server's script, with the product and its version. An error while the server
    // isn't set.
    static String URL_SP();

    // What support wants to know of an error, with the request that failed last.
    static String ErrorFacts(const std::exception& error);

    // A piece of what is sent.
    struct SpTask {
        String File; // "info" or "save"
        Bytes Data;
        int32_t Position = 0; // among those of its file
    };
    // A text for the people there, then the data, in pieces of that many bytes.
    static std::vector<SpTask> CutIntoPieces(StringView infomation, std::span<const uint8_t> data,
                                             size_t pieceSize);
    // Pieces that also tell what support wants to know of the device and the error.
    static std::vector<SpTask> MakeSendDataTask(const std::optional<Bytes>& data, StringView infomation,
                                                const std::exception* error);
    // Sends the data in pieces. Support finds them by the time and the name.
    static void SpOut(const Bytes& data, StringView name, StringView infomation = {},
                      const std::exception* error = nullptr, Progress* progress = nullptr);
    // Fetches a file that support has left for the player under a code, and deletes it there. Empty: there is
    // none.
    static Bytes SpIn(StringView code, Progress* progress = nullptr);

    static bool ConnectLangPackCheck(StringView file, int32_t ver, int32_t hash); // whether it is wanted
    static void ConnectLangPackSet(StringView file, int32_t ver, int32_t hash, StringView data);
    static void ConnectLangPackWeb(StringView file, StringView copyFile); // the page about them
    static std::vector<Bytes> ConnectLangPackLib();
    static std::vector<Bytes> ConnectLangPackLib(StringView fromLang, StringView toLang);
};

} // namespace pelta
