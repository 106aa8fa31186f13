// The device's records, and the companion application's account and cloud data.
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/PluginBase.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/URLEncoder.h"

namespace pelta {
namespace {

PeltaPlugin::Record ReadRecord(Bytes row) {
    PeltaPlugin::Record record;
    ByteArrayInputStream in(std::move(row));
    while (in.Available() > 0) {
        const String key = StreamUtil::ReadString(in).value_or(u"");
        switch (StreamUtil::ReadUnsignedByte(in)) {
        case 0:
            record[key] = StreamUtil::ReadInt(in);
            break;
        case 1:
            record[key] = StreamUtil::ReadString(in).value_or(u"");
            break;
        case 2:
            record[key] = StreamUtil::ReadBlock(in).value_or(Bytes());
            break;
        case 3:
            record[key] = std::monostate();
            break;
        }
    }
    return record;
}

// A script of the host that keeps the data of each account.
Bytes AskCloud(StringView mode, StringView account, const std::optional<Bytes>& send) {
    return PeltaPlugin::AskServer(
        PeltaPlugin::CLOUD_SERVER,
        Text(u"/android/qj904/cgi/user.php?mode=", mode, u"&userid=", URLEncoder::Encode(account)), send);
}

} // namespace

Bytes PeltaPlugin::PackRecords(const Record& record) {
    ByteArrayOutputStream out;
    for (const auto& [key, value] : record) {
        StreamUtil::WriteString(out, key);
        StreamUtil::WriteByte(out, int32_t(value.index()));
        if (auto number = std::get_if<int32_t>(&value)) {
            StreamUtil::WriteInt(out, *number);
        } else if (auto text = std::get_if<String>(&value)) {
            StreamUtil::WriteString(out, *text);
        } else if (auto bytes = std::get_if<Bytes>(&value)) {
            StreamUtil::WriteBlock(out, *bytes);
        }
    }
    return out.ToByteArray();
}

void PeltaPlugin::InsertSQL(StringView table, const Record& record) {
    PluginBase::UtilityOutsideEditor("InsertSQL", table, PackRecords(record));
}

void PeltaPlugin::UpdateSQL(StringView table, const Record& record, const std::optional<String>& where,
                            const std::vector<String>& whereArgs) {
    PluginBase::UtilityOutsideEditor("UpdateSQL", table, PackRecords(record), where, whereArgs);
}

void PeltaPlugin::DeleteSQL(StringView table, const std::optional<String>& where,
                            const std::vector<String>& whereArgs) {
    PluginBase::UtilityOutsideEditor("DeleteSQL", table, where, whereArgs);
}

bool PeltaPlugin::ExistsSQL(StringView table, const std::optional<String>& where) {
    std::optional<String> column;
    if (where) {
        column = where->substr(0, where->find(u'='));
        column->erase(column->find_last_not_of(u' ') + 1);
    }
    return PluginBase::UtilityOutsideEditor<std::optional<Bytes>>("SelectSQL", table, column, where)
        .has_value();
}

std::optional<std::vector<PeltaPlugin::Record>> PeltaPlugin::SelectSQL(StringView table,
                                                                       const std::optional<String>& column,
                                                                       const std::optional<String>& where) {
    auto answer = PluginBase::UtilityOutsideEditor<std::optional<Bytes>>("SelectSQL", table, column, where);
    if (!answer) {
        return std::nullopt;
    }
    std::vector<Record> rows;
    ByteArrayInputStream in(std::move(*answer));
    while (in.Available() > 0) {
        rows.push_back(ReadRecord(StreamUtil::ReadBlock(in).value_or(Bytes())));
    }
    return rows;
}

std::optional<String> PeltaPlugin::GetAccount() {
    constexpr StringView Users = u"club_user";
    if (!IsInstalledPeltaClub() || !ExistsSQL(Users, std::nullopt)) {
        return std::nullopt;
    }
    auto users = SelectSQL(Users, std::nullopt, std::nullopt);
    if (!users || users->empty()) {
        return std::nullopt;
    }
    const auto account = users->front().find(u"account");
    const String* text = account == users->front().end() ? nullptr : std::get_if<String>(&account->second);
    return text ? std::optional(*text) : std::nullopt;
}

std::optional<Bytes> PeltaPlugin::GetCloudData() {
    const std::optional<String> account = GetAccount();
    Bytes data = account ? AskCloud(u"get_data", *account, std::nullopt) : Bytes();
    return data.empty() ? std::nullopt : std::optional(std::move(data));
}

void PeltaPlugin::SetCloudData(const Bytes& data) {
    if (const std::optional<String> account = GetAccount()) {
        AskCloud(u"set_data", *account, data);
    }
}

} // namespace pelta
