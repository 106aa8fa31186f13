#include "framework/online/AppList.h"

#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/Storage.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

constexpr StringView APPLIST_FILE = u"app/list.bin", APPLIST_RESOURCE = u"applist.txt";

std::vector<String> Split(StringView text, StringView separator) {
    return StringUtil::Split(text, separator, false, false, false);
}

// A line of the table. The first line says in which column each field stands.
class Row {
public:
    Row(const Table<int32_t, 50>& columns, StringView line) : columns_(columns), cells_(Split(line, u",")) {}

    String Cell(int32_t id) const { return columns_[id] == -1 ? String() : At(cells_, columns_[id]); }
    int32_t Number(int32_t id) const { return columns_[id] == -1 ? 0 : JInteger::ParseInt(Cell(id)); }
    // -1: not released; any other before that is as good as released.
    int32_t Date(int32_t id) const {
        const int64_t date = columns_[id] == -1 ? -1 : JLong::ParseLong(Cell(id));
        return date < -1 ? 0 : int32_t(date);
    }

private:
    const Table<int32_t, 50>& columns_;
    std::vector<String> cells_;
};

GameAppli ReadAppli(const Row& row) {
    return {.Pid = row.Number(0),
            .Language = String(StringUtil::Trim(StringEx::ToLowerCase(row.Cell(1)))),
            .Name = row.Cell(2),
            .AndPkg = row.Cell(10),
            .AndPrice = row.Number(11),
            .AndDate = row.Date(12),
            .IOSPkg = row.Cell(23),
            .IOSId = row.Cell(20),
            .IOSPrice = row.Number(21),
            .IOSDate = row.Date(22)};
}

bool IsForPlayer(const GameAppli& appli) {
    return appli.Language.empty() || !(Language::Japanese() || Language::English()) ||
           appli.Language == (Language::Japanese() ? u"ja" : u"en");
}

bool IsReleased(const GameAppli& appli) {
    switch (Config::APPLI_TYPE) {
    case Config::APPLITYPE_ANDROID:
        return appli.IsReleaseAndroid();
    case Config::APPLITYPE_IPHONE:
        return appli.IsReleaseIOS();
    default:
        return Config::APPLI_TYPE != Config::APPLITYPE_STEAM;
    }
}

} // namespace

// The date in 4 bytes, and the table as a text: lines with "," between their cells.
AppList::Version AppList::Parse(std::span<const uint8_t> data) {
    Version version;
    if (data.empty()) {
        return version;
    }
    ByteArrayInputStream stream(data);
    version.Date = StreamUtil::ReadInt(stream);
    const std::vector<String> lines = Split(StreamUtil::ReadString(stream).value_or(u""), u"\n");
    Table<int32_t, 50> columns;
    columns.Fill(-1);
    const std::vector<String> ids = Split(At(lines, 0), u",");
    for (size_t i = 0; i < ids.size(); i++) {
        columns[JInteger::ParseInt(ids[i])] = int32_t(i);
    }
    for (size_t i = 1; i < lines.size(); i++) {
        version.Applis.push_back(ReadAppli(Row(columns, lines[i])));
    }
    return version;
}

void AppList::Take(Version version) {
    std::lock_guard guard(lock_);
    if (version.Date > appListDate_) {
        appListDate_ = version.Date;
        appList_ = std::move(version.Applis);
    }
}

void AppList::LoadAppList() {
    const auto load = [this](StringView name, auto read) {
        try {
            if (const std::optional<Bytes> data = read()) {
                Take(Parse(*data));
            }
        } catch (const std::exception& error) {
            Log::Info(name, error); // the other one may do
        }
    };
    load(APPLIST_RESOURCE, [] { return Storage::Read(Storage::MEDIA_RESOURCE, APPLIST_RESOURCE); });
    load(APPLIST_FILE, [] {
        std::optional<Bytes> data = Storage::Read(Storage::MEDIA_DATAFOLDER, APPLIST_FILE);
        if (data) {
            Encrypter::Decode(*data);
        }
        return data;
    });
}

std::optional<Bytes> AppList::ConnectAppList(int32_t localFileDate) {
    if (!PeltaBase::IsUpdateAppList) {
        return std::nullopt;
    }
    Bytes list = PeltaBase::Connect(Text(PeltaBase::GetInstance().GetCommonServer(),
                                         u"com/cgi/appli.php?mode=update&date=", localFileDate));
    return list.empty() ? std::nullopt : std::optional(std::move(list));
}

void AppList::UpdateAppList() {
    std::unique_lock guard(lock_);
    const int32_t date = appListDate_;
    guard.unlock();
    if (std::optional<Bytes> list = ConnectAppList(date)) {
        Take(Parse(*list));
        Encrypter::Encode(*list);
        Storage::Write(Storage::MEDIA_DATAFOLDER, APPLIST_FILE, *list);
    }
}

std::vector<GameAppli> AppList::GetAppList(bool languageOnly, bool releaseOnly) {
    std::unique_lock guard(lock_);
    if (appList_.empty()) {
        guard.unlock();
        LoadAppList();
        guard.lock();
    }
    std::vector<GameAppli> list = appList_;
    guard.unlock();
    std::erase_if(list, [&](const GameAppli& appli) {
        return (languageOnly && !IsForPlayer(appli)) || (releaseOnly && !IsReleased(appli));
    });
    return list;
}

} // namespace pelta
