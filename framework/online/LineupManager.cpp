/*
 * Picks games to advertise by weighted chance and counts how often each was made ready. Start does
 * the long work on a worker: it refreshes the list, reads it for all languages and draws from the
 * player's. It touches the lists and counts that the UI thread owns only inside UiThread::Run,
 * copying counts out before the draw and putting results in after it. Files come from the package
 * or the download folder, and the order depends on the file: the folder goes first for the list,
 * the package for pictures. Write and Load turn the counts into bytes and back.
 */
#include "framework/online/LineupManager.h"

#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/JRandom.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Try.h"
#include "framework/core/UiThread.h"
#include "framework/online/LineupSources.h"
#include "framework/online/PeltaBase.h"
#include "framework/online/ReceivedPicture.h"
#include "framework/resources/Image.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

constexpr StringView LIST = u"list.bin", UPDATE = u"update.txt"; // the list, and which one it is

// The counts of all products are stored, so a product's number can't be just any.
constexpr int32_t MaxGameId = std::numeric_limits<int16_t>::max() - 1;

// Each call reads the archive anew. Without an archive the answer is empty, and ReadFirst goes on
// to its next source.
std::optional<Bytes> ReadPackaged(StringView name) {
    std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, u"lineup.dat");
    return archive ? JarInflater(std::move(*archive)).GetData(name) : std::nullopt;
}

std::optional<Bytes> ReadDownloaded(StringView name) {
    return Storage::Read(Storage::MEDIA_DATAFOLDER, Text(u"lineup/", name));
}

void WriteDownloaded(StringView name, std::span<const uint8_t> data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, Text(u"lineup/", name), data);
}

// The first of the sources that has the file. A file that can't be read is as good as missing.
std::optional<Bytes> ReadFirst(StringView name,
                               std::initializer_list<std::optional<Bytes> (*)(StringView)> sources) {
    for (const auto source : sources) {
        try {
            std::optional<Bytes> data = source(name);
            if (data && !data->empty()) {
                return data;
            }
        } catch (const std::exception& error) {
            Log::Info(name, error);
        }
    }
    return std::nullopt;
}

// Serves both questions to the script: mode "list" with the time of the list at hand, and mode
// "img" with a picture's file name.
std::vector<Bytes> ConnectLineup(StringView mode, StringView name, StringView value) {
    return PeltaBase::Connect(Text(PeltaBase::GetInstance().GetCommonServer(), u"com/cgi/lineup.php",
                                   PeltaBase::MakeQuery(u"mode", mode), PeltaBase::MakeQuery(name, value)),
                              std::nullopt, true, false);
}

std::optional<Bytes> ConnectLineupImage(StringView name) {
    std::vector<Bytes> parts = ConnectLineup(u"img", u"files", name);
    return parts.empty() ? std::nullopt : std::optional(std::move(parts[0]));
}

} // namespace

void LineupData::Load(int32_t gameId, StringView src) {
    const std::vector<String> fields = StringUtil::Split(src, u"@");
    gameId_ = gameId;
    explain_ = At(fields, 0);
    url_ = At(fields, 1);
    file_ = At(fields, 2);
    priority_ = JInteger::ParseInt(At(fields, 3));
    // The pairs are appended below, so a second Load would otherwise add to those of the first.
    ratio_.clear();
    for (const String& pair : StringUtil::Split(At(fields, 4), u"&")) {
        const std::vector<int32_t> numbers = StringUtil::SplitIntegers(pair, u",");
        ratio_.emplace_back(At(numbers, 0), At(numbers, 1));
    }
}

String LineupData::GetURL() const {
    // A complete web address is used as it is, and an empty one stays empty, which GetRatio takes
    // as nothing to advertise. Anything else is a package name for the store's link.
    if (url_.empty() || url_.find(u"http://") != url_.npos || url_.find(u"https://") != url_.npos) {
        return url_;
    }
    const String package = IApplication::GetPackageName();
    // The referrer's inner "=" and "&" are written as %3D and %26, so that it stays a single
    // parameter of the link. Of a package "a.b.puzzle" it names "puzzle"; without a dot, npos + 1
    // is 0 and the whole name is taken.
    return Text(u"market://details?id=", url_,
                u"&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D",
                StringView(package).substr(package.rfind(u'.') + 1), u"_title%26utm_campaign%3Dbanner");
}

int32_t LineupData::GetRatio() const {
    // This also makes sure that ratio_ has a first pair, which begin() + 1 and front() below
    // depend on.
    if (explain_.empty() || url_.empty() || ratio_.empty() || gameId_ == Config::PID) {
        return 0;
    }
    const std::vector<GameAppli> applis = PeltaBase::GetInstance().GetAppList(true, true);
    if (std::ranges::find(applis, gameId_, &GameAppli::Pid) == applis.end()) {
        return 0;
    }
    // With the weights (0, 5) and (12, 20), product 12 gets 20 and any other gets 5. A pair (12,
    // -1) is passed over, so product 12 gets 5 as well. The product number in the first pair isn't
    // looked at.
    const auto own = std::find_if(ratio_.begin() + 1, ratio_.end(), [](const auto& pair) {
        return pair.first == Config::PID && pair.second != -1;
    });
    return own == ratio_.end() ? std::max(ratio_.front().second, 0) : own->second;
}

String LineupData::GetFileName() const {
    // Game 12 with the name part "_x" has "qj12_x.png". The same name serves in the package, in
    // the folder and in the question to the server.
    return Text(u"qj", gameId_, file_, u".png");
}

bool LineupData::LoadImage() {
    // A picture that is loaded already is kept, so asking again costs no reading. After a failure,
    // the next call looks at both sources again, which Choose uses once it has downloaded the
    // file.
    if (!image_) {
        Try(GetFileName(), [this] {
            if (const auto data = ReadFirst(GetFileName(), {ReadPackaged, ReadDownloaded})) {
                image_ = LoadReceivedPicture(*data);
            }
        });
    }
    return image_ != nullptr;
}

void LineupData::UnloadImage() {
    if (image_) {
        // image_ is emptied before the picture is disposed of, so a later LoadImage loads it
        // afresh.
        std::exchange(image_, nullptr)->Dispose();
    }
}

void LineupManager::UnloadImage() {
    for (const auto& lineup : lineupList_) {
        lineup->UnloadImage();
    }
}

void LineupManager::UpdateLineupList() {
    if (!PeltaBase::IsUpdateLineup) {
        return;
    }
    // Without an update.txt in either place, the server is sent an empty time.
    const Bytes time = ReadFirst(UPDATE, {ReadDownloaded, ReadPackaged}).value_or(Bytes());
    const std::vector<Bytes> parts = ConnectLineup(u"list", u"time", JString::New(time));
    if (!parts.empty()) {
        ReadLineupList(At(parts, 0)); // one that can't be read would hide the one that there is
        // The list goes before its time. If writing it throws, the old time stays, and the next
        // start asks for the list again.
        WriteDownloaded(LIST, At(parts, 0));
        WriteDownloaded(UPDATE, At(parts, 1));
        LineupSources::CopyList(parts[0], parts[1]);
    }
}

void LineupManager::Start(int32_t num) {
    UiThread::Run([this] { showLineups_.clear(); }); // their pictures have gone with the screen
    Try(u"Lineup", [&] {
        if (!Storage::Exists(Storage::MEDIA_RESOURCE, u"lineup.dat")) {
            return;
        }
        Try(u"UpdateLineupList", UpdateLineupList);
        LanguageLineups all = ReadLineupList();
        for (const auto& [language, lineups] : all) {
            for (const auto& lineup : lineups) {
                Try(u"CopyImage",
                    [&] { LineupSources::CopyImage(lineup->GetFileName(), ConnectLineupImage); });
            }
        }
        const Lineups lineups = OfPlayersLanguage(all);
        std::vector<int32_t> shown;
        // The worker gets a copy of the counts, in the order of lineups, because showCount_
        // belongs to the UI thread. CountOf may enlarge it on the way.
        UiThread::Run([&] {
            std::ranges::transform(lineups, std::back_inserter(shown),
                                   [this](const auto& lineup) { return CountOf(*lineup); });
        });
        const Lineups chosen = Choose(lineups, shown, num);
        UiThread::Run([&] {
            lineupList_ = lineups;
            // All or none: with too few, showLineups_ stays empty as it was cleared above.
            // lineupList_ is set first, so that UnloadImage reaches the pictures that Choose has
            // loaded.
            if (int32_t(chosen.size()) < num) {
                UnloadImage();
                return;
            }
            showLineups_ = chosen;
            for (const auto& lineup : chosen) {
                // Counted when made ready, whether or not a screen shows it later. From then on,
                // Choose no longer treats the game as new.
                CountOf(*lineup)++;
            }
        });
    });
}

// A new product gets its place among the stored counts.
int32_t& LineupManager::CountOf(const LineupData& lineup) {
    const size_t product = size_t(lineup.GetGameId());
    // The list only grows, and new places start at 0. The reference holds until a higher product
    // number enlarges it again.
    showCount_.resize(std::max(showCount_.size(), product + 1));
    return showCount_[product];
}

const LineupManager::Lineups& LineupManager::GetLineups() {
    // Read on the first call, unless Start has filled it. While the result is empty, each call
    // reads again.
    if (lineupList_.empty()) {
        Try(LIST, [this] {
            LanguageLineups all = ReadLineupList();
            lineupList_ = OfPlayersLanguage(all);
        });
    }
    return lineupList_;
}

// Where there is nothing in the player's language, one that is listed before it serves.
LineupManager::Lineups LineupManager::OfPlayersLanguage(LanguageLineups& all) {
    Lineups lineups;
    // With language 2 and products only under 0, it tries 2, 1 and 0. A language that is missing
    // gets an empty entry in the map, which is why the map isn't const.
    for (int32_t language = Language::Get(); language >= 0 && lineups.empty(); language--) {
        lineups = all[language];
    }
    return lineups;
}

LineupManager::LanguageLineups LineupManager::ReadLineupList() {
    const std::optional<Bytes> data = ReadFirst(LIST, {ReadDownloaded, ReadPackaged});
    return data ? ReadLineupList(*data) : LanguageLineups();
}

// A line for each product: its number, and for each language what LineupData::Load takes, with tabs between
// them.
LineupManager::LanguageLineups LineupManager::ReadLineupList(std::span<const uint8_t> data) {
    LanguageLineups languages;
    for (const String& line : StringUtil::Split(JString::New(Compressor::Expand(data)), u"\n")) {
        const std::vector<String> cells = StringUtil::Split(line, u"\t");
        const int32_t gameId = JInteger::ParseInt(At(cells, 0));
        // The highest number, 32766, makes 32767 counts, the most that the 2 bytes in Write can
        // hold.
        if (gameId < 0 || gameId > MaxGameId) {
            continue;
        }
        for (size_t i = 1; i < cells.size(); i++) {
            if (cells[i].empty()) {
                continue;
            }
            auto lineup = std::make_shared<LineupData>();
            lineup->Load(gameId, cells[i]);
            // The name becomes part of a path below "lineup/", so a product whose name has a slash
            // or backslash is left out.
            const bool staysInFolder = lineup->GetFileName().find_first_of(u"/\\") == String::npos;
            if (staysInFolder && lineup->GetRatio() > 0) {
                // Cell 0 is the product's number, so cell 1 belongs to language 0.
                languages[int32_t(i) - 1].push_back(std::move(lineup));
            }
        }
    }
    return languages;
}

// Games are chosen by chance and weight, among those that have a picture.
LineupManager::Lineups LineupManager::Choose(const Lineups& lineups, const std::vector<int32_t>& shown,
                                             int32_t num) {
    // Far above usual weights, so new games with a priority nearly always come first: one of
    // weight 5 beside old ones of 30 in all is drawn in 10,000,005 of 10,000,035 cases.
    constexpr int64_t First = 10'000'000;
    std::vector<int64_t> weights;
    for (size_t i = 0; i < lineups.size(); i++) {
        const bool isNew = lineups[i]->GetPriority() > 0 && shown[i] == 0;
        weights.push_back(lineups[i]->GetRatio() + (isNew ? First : 0));
    }
    JRandom random(JSystem::CurrentTimeMillis());
    Lineups chosen;
    while (int32_t(chosen.size()) < num) {
        const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t(0));
        if (sum < 1) {
            break;
        }
        // NextInt takes 32 bits. 215 new games already add up to more than that, and the draw then
        // covers only the front of the list.
        int64_t drawn = random.NextInt(int32_t(std::min<int64_t>(sum, std::numeric_limits<int32_t>::max())));
        size_t index = 0;
        // With weights 5, 20 and 10, a drawn 7 passes the first, leaves 2 and stops at the second.
        // As drawn is below the sum, the walk ends within the list.
        while (drawn >= weights[index]) {
            drawn -= weights[index++];
        }
        // No game is drawn twice, even if its picture can't be had. Each round removes one weight,
        // so the loop ends.
        weights[index] = 0;
        LineupData& lineup = *lineups[index];
        if (!lineup.LoadImage()) {
            Try(u"ConnectLineupImage", [&] {
                if (const auto image = ConnectLineupImage(lineup.GetFileName())) {
                    WriteDownloaded(lineup.GetFileName(), *image);
                }
            });
        }
        // Reads the file just written, or finds the picture loaded before. A game without one is
        // dropped, and another is drawn in its place.
        if (lineup.LoadImage()) {
            chosen.push_back(lineups[index]);
        }
    }
    return chosen;
}

// The number of products in 2 bytes, and a byte for each product, from number 0 on.
Bytes LineupManager::Write() const {
    ByteArrayOutputStream os;
    StreamUtil::WriteShort(os, int16_t(showCount_.size()));
    for (int32_t count : showCount_) {
        StreamUtil::WriteByte(os, count);
    }
    return os.ToByteArray();
}

void LineupManager::Load(const std::optional<Bytes>& data) {
    // Without stored data, the counts stay as they are.
    if (!data) {
        return;
    }
    ByteArrayInputStream stream{std::span(*data)};
    // Read into a list of its own, so that an exception halfway leaves showCount_ untouched.
    std::vector<int32_t> counts;
    for (int32_t count = StreamUtil::ReadShort(stream); count > 0; count--) {
        counts.push_back(StreamUtil::ReadByte(stream));
    }
    showCount_ = std::move(counts);
}

} // namespace pelta
