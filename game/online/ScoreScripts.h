#pragma once

#include <array>
#include <optional>
#include <vector>

#include "framework/core/Types.h"

namespace game {

// Scores, rankings and data files on one of the maker's old servers. A value that is missing isn't sent; one
// that is there goes into the address as it is.
struct ScoreScripts {
    static constexpr int32_t CGI_REGIST = 0, CGI_RANKING = 1, CGI_REGIST_SCORE = 2, CGI_GET_SCORE = 3;
    using Value = std::optional<pelta::String>;

    static ScoreScripts OfFirstVersion(); // whose server is gone

    pelta::String URL_CGI, URL_DAT;   // the folders of the scripts and of the files
    std::array<pelta::String, 4> CGI; // the scripts with their queries

    pelta::String GetCgiUrl(int32_t cgiId) const; // an error while there is no such script
    static pelta::String MakeQuery(pelta::StringView query, const Value& param);
    pelta::String CgiRegistScoreURL(const Value& m, const Value& s, const Value& r) const;
    pelta::String CgiGetScoreURL(const Value& m) const;
    pelta::String CgiRankingURL(const Value& m, const Value& r, const Value& p) const;

    // The replies as they come.
    pelta::Bytes CgiRegistScore(const Value& m, const Value& s, const Value& r) const;
    pelta::Bytes CgiGetScore(const Value& m) const;
    pelta::Bytes CgiRanking(const Value& m, const Value& r, const Value& p) const;
    std::vector<pelta::Bytes> PhpDlFile(const Value& dir, pelta::StringView file) const;
};

} // namespace game
