#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class Image;

// A banner for another of the maker's games.
class LineupData {
public:
    // From its form in the list: description, link, a part of the picture's name, priority and weights, with
    // "@" between them. A weight counts in the product before it, the first one in all others.
    void Load(int32_t gameId, StringView src);

    int32_t GetGameId() const { return gameId_; }
    const String& GetExplain() const { return explain_; }
    String GetURL() const;                            // a web address, or its page in the store
    int32_t GetPriority() const { return priority_; } // above 0: preferred until it has been shown once
    // How often it is chosen, compared with the others. 0: there is nothing to advertise here.
    int32_t GetRatio() const;

    String GetFileName() const;
    // Answers whether there is a picture, packaged or downloaded.
    bool LoadImage();
    void UnloadImage();
    const std::shared_ptr<Image>& GetImage() const { return image_; }

private:
    int32_t gameId_ = 0;
    String explain_, url_, file_;
    int32_t priority_ = 0;
    std::vector<std::pair<int32_t, int32_t>> ratio_; // product and weight
    std::shared_ptr<Image> image_;
};

// Chooses which of the maker's other games are shown at a start. The list and its pictures are packaged as
// "lineup.dat"; newer ones come from the server, and are kept in the folder "lineup". Without the package,
// nothing is shown. UI thread only, but for the start.
class LineupManager {
public:
    using Lineups = std::vector<std::shared_ptr<LineupData>>;

    LineupManager() = default;
    virtual ~LineupManager() = default;
    LineupManager(const LineupManager&) = delete;

    void Init() {}
    void Start(int32_t num); // makes so many ready, or none; on a worker
    bool CheckShowableLineup() const { return !showLineups_.empty(); }
    const Lineups& GetShowableLineups() const { return showLineups_; }
    const Lineups& GetLineups(); // all in the player's language
    void UnloadImage();

    // How often each was shown.
    Bytes Write() const;
    void Load(const std::optional<Bytes>& data);

private:
    using LanguageLineups = std::map<int32_t, Lineups>;
    static void UpdateLineupList();
    static LanguageLineups ReadLineupList(); // the newest that there is
    static LanguageLineups ReadLineupList(std::span<const uint8_t> data);
    static Lineups OfPlayersLanguage(LanguageLineups& all);
    int32_t& CountOf(const LineupData& lineup);
    static Lineups Choose(const Lineups& lineups, const std::vector<int32_t>& shown, int32_t num);

    // UI thread only: a save can come while a worker chooses.
    Lineups lineupList_, showLineups_;
    std::vector<int32_t> showCount_; // by product
};

} // namespace pelta
