/*
 * Stores numbered records, each with a checksum and scrambled, either as files or as Android
 * preferences. Public methods build a record's name with GetFileName and go through Stored, Store,
 * Move and Remove, which choose the place by preference_. A bundle of records is first written
 * beside the current ones and then moved over them. The static cutOff_ says that such a change may
 * have been left half done; the next plain store 0 to be opened completes or undoes it. Setup is
 * meant to come first, as it opens the folder that the stores share.
 */
#include "framework/storage/RecordStore.h"

#include <map>

#include "framework/core/Config.h"
#include "framework/core/Device.h"
#include "framework/core/InputStream.h"
#include "framework/core/Log.h"
#include "framework/core/OutputStream.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/CRC64.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Encrypter.h"

namespace pelta {
namespace {

constexpr int32_t RECORDS = 1000; // of a store, by the digits of a record's name

// The records of a bundle lie beside the others, with this before their names, until all are there. From then
// on the second file exists, and they only have to move.
constexpr StringView INCOMING = u"incoming_", INCOMING_WHOLE = u"incoming";

// An earlier version kept here what a bundle replaced, for as long as that went on.
constexpr StringView OLD_RECORDS = u"old_records";

// Nothing but decimal digits counts, and leading zeros are allowed: "0012" gives 12. The test
// before each multiplication keeps the 64-bit sum small however long the text is; the last one
// catches values such as 2147483649, which pass the first.
std::optional<int32_t> RecordNumber(StringView digits) {
    int64_t number = 0;
    for (char16_t digit : digits) {
        if (digit < u'0' || digit > u'9' || number > INT32_MAX / 10) {
            return std::nullopt;
        }
        number = number * 10 + (digit - u'0');
    }
    return digits.empty() || number > INT32_MAX ? std::nullopt : std::optional(int32_t(number));
}

Storage OpenFolder(StringView module = {}) {
    return Storage::Open(Storage::MEDIA_RECORDSTORE, module).value();
}

// Answers whether there was anything to copy.
bool Copy(const Storage& storage, StringView from, StringView to) {
    std::optional<Bytes> data = storage.Read(from);
    // A file without bytes counts as nothing to copy. So a record that was added without data gets
    // no backup, and an empty backup isn't restored.
    if (!data || data->empty()) {
        return false;
    }
    storage.Write(to, *data);
    return true;
}

struct OldRecords {
    std::optional<int32_t> Count; // how many there were; none: nothing to put back
    std::vector<std::pair<String, std::optional<Bytes>>> All; // that were replaced, by their names
};

// How many records there were (int32); then for each that was replaced its number (int32) and its stored
// form, as a block that can be missing. Anything else is none that a version of the game has written.
OldRecords ReadOld(std::span<const uint8_t> packed) {
    if (packed.empty()) {
        return {};
    }
    try {
        OldRecords old;
        ByteArrayInputStream stream(packed);
        old.Count = std::clamp(StreamUtil::ReadInt(stream), 0, RECORDS);
        while (stream.Available() > 0) {
            // Read in a statement of its own, since the number must leave the stream before the
            // block does.
            String name = RecordStore::GetFileName(0, StreamUtil::ReadInt(stream));
            old.All.emplace_back(std::move(name), StreamUtil::ReadBlock(stream));
        }
        return old;
    } catch (const Exception& error) {
        Log::Info(error);
        // What was read so far is given up too: without a Count, PutBackOld changes no record and
        // just removes the packed file.
        return {};
    }
}

} // namespace

void RecordStore::Setup() {
    rootStorage_ = OpenFolder();
    cutOff_ = true;
}

void RecordStore::SetPreferenceMode(bool use) {
    usePreference_ = use && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::ENGINE_EDITOR;
    // The other place may hold an unfinished bundle of its own, so the next store 0 has to look
    // again.
    cutOff_ = true;
}

RecordStore::RecordStore(int32_t rsId) : RecordStore(rsId, {}, std::nullopt) {}

// Without an assembly name the store shares the folder that Setup opened, or opens it itself if
// Setup hasn't run. With a name it gets the module's own folder and takes no part in the recovery
// below.
RecordStore::RecordStore(int32_t rsId, StringView assemblyName, std::optional<Bytes> encryptionKey)
    : rsId_(rsId), storage_(assemblyName.empty() && rootStorage_ ? *rootStorage_ : OpenFolder(assemblyName)),
      encryptionKey_(std::move(encryptionKey)) {
    if (rsId_ == 0 && assemblyName.empty() && cutOff_) {
        // The old records go back first; in the other order they would overwrite those that a
        // whole bundle brings. cutOff_ is cleared last, so if either step throws, the next store 0
        // tries again.
        PutBackOld();
        TakeInBundle();
        cutOff_ = false;
    }
    static std::atomic<bool> asked = false;
    // The exchange comes last, so the question counts as asked only once the other conditions
    // hold, and only one thread gets to ask it.
    if (Config::DEBUG && !Config::ENGINE_EDITOR && rsId_ == 0 && !asked && GetNumRecords() == 0 &&
        !asked.exchange(true)) {
        OfferTestData();
    }
}

// A debug build can start with packaged saves: "TEST", int32 count, then for each its name as a text and its
// stored form as a block.
void RecordStore::OfferTestData() const {
    constexpr StringView Mark = u"TEST";
    constexpr int32_t YesNo = 3, Yes = 4;
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, u"save.bin");
    if (!data || data->size() < Mark.size() || !std::equal(Mark.begin(), Mark.end(), data->begin()) ||
        Device::ShowDialog(YesNo, u"確認", u"テストデータを使いますか？", std::nullopt) != Yes) {
        return;
    }
    ByteArrayInputStream stream{std::span<const uint8_t>(*data).subspan(Mark.size())};
    for (int32_t left = StreamUtil::ReadInt(stream); left > 0; left--) {
        String name = StreamUtil::ReadString(stream).value_or(u"");
        // The data is in stored form already, so it goes to Store and not to WriteRecord, which
        // would add a second checksum and scramble it again.
        Store(name, StreamUtil::ReadBlock(stream).value_or(Bytes()));
    }
}

// Where records lie

// The device lists a module's preferences with its folder in front, and those of the modules in it.
std::vector<String> RecordStore::Names() const {
    if (!preference_) {
        return storage_.GetFiles();
    }
    std::vector<String> names;
    for (const String& key : Device::GetPreferenceKeys()) {
        // With the folder "a/", the key "a/0001" becomes "0001" and is listed, while "a/b/0001"
        // becomes "b/0001" and is left out as that of an inner module.
        StringView name = StringView(key).substr(Config::ROOT_FOLDER.size());
        if (name.find(u'/') == name.npos) {
            names.emplace_back(name);
        }
    }
    return names;
}

std::optional<Bytes> RecordStore::Stored(StringView name) const {
    return preference_ ? Device::GetPreference(name) : storage_.Read(name);
}

void RecordStore::Store(StringView name, std::span<const uint8_t> data) const {
    if (preference_) {
        Device::PutPreference(name, data);
    } else {
        storage_.Write(name, data);
    }
}

void RecordStore::Move(StringView from, StringView to) const {
    if (preference_) {
        // Written before the old name is removed, so a stop in between leaves the record under
        // both names rather than under none. The two names must differ, or the record would be
        // removed right after it was written.
        Device::PutPreference(to, Stored(from).value_or(Bytes()));
        Remove(from);
    } else {
        storage_.Move(from, to);
    }
}

void RecordStore::Remove(StringView name) const {
    if (preference_) {
        Device::RemovePreference(name);
    } else {
        storage_.Delete(name);
    }
}

// Records

String RecordStore::GetFileName(int32_t rsId, int32_t rcId) {
    // Once an archive is registered, store 1 stands for packaged files and rcId is an index into
    // their list; an index outside it throws.
    if (rsId == 1 && resourceFiles_) {
        const String& file = At(*resourceFiles_, rcId);
        return file.ends_with(u".dat") ? file : file + u".dat";
    }
    // Record 12 of store 0 is "0012": the store's number, then three digits.
    return Text(rsId, StringUtil::Format(rcId, 3, u'0'));
}

int32_t RecordStore::GetNumRecords() const {
    int32_t count = 0;
    if (!IsResource()) {
        for (const String& name : Names()) {
            // An ending after the last dot is ignored. Names with letters, such as "0012_backup",
            // "0012_aside" or "incoming_0012", give no number and so don't count as records.
            std::optional<int32_t> number = RecordNumber(StringView(name).substr(0, name.rfind(u'.')));
            if (number && name[0] == u'0' + rsId_) {
                // This is the highest number plus one, not the number of files: "0000" and "0004"
                // give 5. The first character is compared with a single digit, so rsId must lie
                // between 0 and 9.
                count = std::max(count, *number % RECORDS + 1);
            }
        }
    }
    return count;
}

bool RecordStore::ExistRecord(int32_t rcId) const {
    if (IsResource()) {
        return true;
    }
    String name = GetFileName(rsId_, rcId);
    return preference_ ? Device::GetPreference(name).has_value() : storage_.Exists(name);
}

int32_t RecordStore::GetRecordSize(int32_t rcId) const {
    if (IsResource()) {
        return 0;
    }
    std::optional<Bytes> stored = Stored(GetFileName(rsId_, rcId));
    // The size as stored, with the checksum: more than ReadRecord returns. A record added without
    // data gives 0, a missing one -1.
    return stored ? int32_t(stored->size()) : -1;
}

int32_t RecordStore::AddRecord() const {
    if (IsResource()) {
        return -1;
    }
    int32_t number = GetNumRecords();
    // No checksum is written here; ReadRecord takes a record without bytes as empty and doesn't
    // check it.
    Store(GetFileName(rsId_, number), {});
    return number;
}

int32_t RecordStore::AddRecord(std::span<const uint8_t> data) const {
    // For a packaged store the number is -1, and WriteRecord then writes nothing.
    const int32_t number = IsResource() ? -1 : GetNumRecords();
    WriteRecord(number, data);
    return number;
}

// Used both to write and to read, so Encode must undo itself when it is applied twice with the
// same key. A store must be opened with the key its records were written with.
void RecordStore::Scramble(std::span<uint8_t> data) const {
    if (encryptionKey_) {
        Encrypter::Encode(data, *encryptionKey_);
    } else {
        Encrypter::Encode(data);
    }
}

// The checksum in 64 bits, the highest byte first, and the data; all of it scrambled. An added record without
// data has no bytes at all.
Bytes RecordStore::ToStored(std::span<const uint8_t> data) const {
    Bytes record(CRC_SIZE + data.size());
    std::ranges::copy(EncodeUtil::ToByteAry(CRC64::GetValue(data), true), record.begin());
    std::ranges::copy(data, record.begin() + CRC_SIZE);
    // Comes after the checksum was taken, which therefore covers the plain data. ReadRecord has to
    // go the other way: unscramble first, then compare.
    Scramble(record);
    return record;
}

void RecordStore::WriteRecord(int32_t rcId, std::span<const uint8_t> data) const {
    if (!IsResource()) {
        Store(GetFileName(rsId_, rcId), ToStored(data));
    }
}

Bytes RecordStore::ReadRecord(int32_t rcId) const {
    String name = GetFileName(rsId_, rcId);
    if (IsResource()) {
        return Storage::Read(Storage::MEDIA_RESOURCE, name).value_or(Bytes());
    }
    Bytes record = Stored(name).value_or(Bytes());
    // A missing record ends here as well, so the caller can't tell it from an empty one;
    // ExistRecord can.
    if (record.empty()) {
        return record;
    }
    Scramble(record);
    // The length is tested first, because the checksum can only be read from a record that holds
    // all of its bytes.
    if (record.size() < CRC_SIZE || EncodeUtil::ByteAryTo<int64_t>(record, true) !=
                                        CRC64::GetValue(std::span(record).subspan(CRC_SIZE))) {
        throw IllegalFileException();
    }
    record.erase(record.begin(), record.begin() + CRC_SIZE);
    return record;
}

Bytes RecordStore::ReadUnchecked(int32_t rcId) const {
    Bytes record = Stored(GetFileName(rsId_, rcId)).value_or(Bytes());
    Scramble(record);
    // Drops the checksum without comparing it, so damaged data is returned too. A record shorter
    // than the checksum becomes empty.
    record.erase(record.begin(), record.begin() + std::min(ptrdiff_t(CRC_SIZE), std::ssize(record)));
    return record;
}

String RecordStore::NameAside(int32_t rcId) const {
    const std::vector<String> names = Names();
    const String first = Text(GetFileName(rsId_, rcId), u"_aside");
    String name = first;
    // Record 12 gets "0012_aside", then "0012_aside2", "0012_aside3" and so on, so earlier copies
    // aren't overwritten. Since the name has letters, GetNumRecords and Migrate pass over it.
    for (int32_t number = 2; std::ranges::find(names, name) != names.end(); ++number) {
        name = Text(first, number);
    }
    return name;
}

void RecordStore::CopyAside(int32_t rcId) const {
    if (const std::optional<Bytes> stored = Stored(GetFileName(rsId_, rcId))) {
        // The stored bytes are copied as they are, so this works for a record whose checksum is
        // wrong.
        Store(NameAside(rcId), *stored);
    }
}

void RecordStore::MoveAside(int32_t rcId) const {
    const std::vector<String> names = Names();
    const String name = GetFileName(rsId_, rcId);
    // Looks for the name in the list, since Move would make an empty record out of a missing
    // preference.
    if (std::ranges::find(names, name) != names.end()) {
        Move(name, NameAside(rcId));
    }
}

void RecordStore::RemoveLastRecord() const {
    // With no records, as in a packaged store, the count is 0 and nothing happens.
    if (int32_t count = GetNumRecords()) {
        Remove(GetFileName(rsId_, count - 1));
    }
}

void RecordStore::RemoveAllRecord() const {
    if (!IsResource()) {
        // Names isn't limited to this store: records of the other stores in the same place go too,
        // along with backups and copies set aside.
        for (const String& name : Names()) {
            Remove(name);
        }
    }
}

// Packaged archives

void RecordStore::RegistResource(int32_t id, StringView file) {
    if (id < 0) {
        ThrowIndexOutOfRange(id, int64_t(resourceFiles_ ? resourceFiles_->size() : 0));
    }
    std::vector<String>& files = resourceFiles_ ? *resourceFiles_ : resourceFiles_.emplace();
    // Ids may come in any order. Id 3 in a list of one makes it four long, with empty names at 1
    // and 2; an id that is taken gets the new file.
    files.resize(std::max(files.size(), size_t(id) + 1));
    files[size_t(id)] = file;
}

int32_t RecordStore::CreateResource(StringView file) {
    // The first id after the highest one registered; gaps in between aren't filled.
    int32_t id = resourceFiles_ ? int32_t(resourceFiles_->size()) : 0;
    RegistResource(id, file);
    return id;
}

std::optional<String> RecordStore::GetResourceFile(int32_t id) {
    return resourceFiles_ && id >= 0 && size_t(id) < resourceFiles_->size()
               ? std::optional((*resourceFiles_)[size_t(id)])
               : std::nullopt;
}

// All records in one piece: a byte that tells whether the rest is compressed; then for each record its number
// (int32) and its data after its length (int32).

Bytes RecordStore::ReadAllRecords(std::span<const int32_t> exclude, bool compress) {
    RecordStore store(0);
    ByteArrayOutputStream body;
    for (int32_t i = 0, count = store.GetNumRecords(); i < count; i++) {
        if (std::find(exclude.begin(), exclude.end(), i) == exclude.end()) {
            StreamUtil::WriteInt(body, i);
            // ReadRecord throws on a damaged record, so no bundle is made then, unless that record
            // is excluded. A number that is missing below the count goes in as an empty record.
            StreamUtil::WriteBlock(body, store.ReadRecord(i));
        }
    }
    Bytes bundle = compress ? Compressor::Compress(body.ToByteArray()) : body.ToByteArray();
    bundle.insert(bundle.begin(), compress);
    return bundle;
}

void RecordStore::WriteAllRecords(std::span<const uint8_t> data) {
    if (data.empty()) {
        throw IllegalFileException();
    }
    // The bundle is unpacked and read to its end before anything is stored, so one that fails here
    // leaves the records as they were.
    Bytes body = data[0] == 1 ? Compressor::Expand(data.subspan(1)) : Bytes(data.begin() + 1, data.end());
    ByteArrayInputStream stream(std::move(body));
    std::map<int32_t, Bytes> records; // each is written once, however often it comes
    while (stream.Available() > 0) {
        int32_t number = StreamUtil::ReadInt(stream);
        if (number < 0 || number >= RECORDS) {
            throw IllegalFileException();
        }
        records.insert_or_assign(number, StreamUtil::ReadBlock(stream).value_or(Bytes()));
    }
    const RecordStore store(0);
    const int32_t count = store.GetNumRecords(), end = records.empty() ? 0 : records.rbegin()->first + 1;
    // Opening store 0 with cutOff_ set is what runs TakeInBundle, the same way as after a restart.
    const auto finish = [] {
        cutOff_ = true;
        RecordStore(0);
    };
    try {
        // With 2 records stored and a bundle of 0 and 3, the records 0 and 3 come from the bundle,
        // 1 keeps its old content, and 2 is added empty so that the numbers have no gap.
        for (int32_t number = 0; number < end; number++) {
            const String name = Text(INCOMING, GetFileName(0, number));
            if (const auto record = records.find(number); record != records.end()) {
                store.Store(name, store.ToStored(record->second));
            } else if (number >= count) {
                store.Store(name, {});
            }
        }
        // Must come after all incoming records: this name turns them from leftovers to be removed
        // into records to be moved.
        store.Store(INCOMING_WHOLE, {});
    } catch (const std::exception&) {
        finish(); // removes the incoming records
        throw;
    }
    finish();
}

void RecordStore::TakeInBundle() const {
    // Only the presence of the marker counts, as it is stored without data.
    const bool whole = preference_ ? Stored(INCOMING_WHOLE).has_value() : storage_.Exists(INCOMING_WHOLE);
    for (const String& name : Names()) {
        if (name.starts_with(INCOMING)) {
            const StringView record = StringView(name).substr(INCOMING.size());
            if (whole && RecordNumber(record)) {
                Move(name, record);
            } else {
                Remove(name);
            }
        }
    }
    // The marker goes last. If the moves are interrupted, it is still there, and the next store 0
    // moves those that remain.
    if (whole) {
        Remove(INCOMING_WHOLE);
    }
}

void RecordStore::PutBackOld() const {
    std::optional<Bytes> packed;
    try {
        packed = Stored(OLD_RECORDS);
    } catch (const IllegalFileException& error) {
        Log::Info(OLD_RECORDS, error); // too large for any that was written: it mustn't lock the records
    }
    if (!packed) {
        return;
    }
    if (auto [count, old] = ReadOld(*packed); count) {
        // Records that already have their old content are left alone, which also spares those that
        // an interrupted attempt had put back.
        std::erase_if(old, [&](const auto& record) { return record.second == Stored(record.first); });
        for (const auto& [name, record] : old) {
            Remove(name); // the room may be needed for the old records
        }
        // Runs from the last record downwards. With 7 records now and 5 before, it removes numbers
        // 6 and 5.
        for (int32_t added = GetNumRecords(); added-- > *count;) {
            Remove(GetFileName(rsId_, added));
        }
        for (const auto& [name, record] : old) {
            // One without data in the list didn't exist before, so the removal above was all it
            // needed.
            if (record) {
                Store(name, *record);
            }
        }
        // Without bytes, ReadOld gives no Count. If the run stops before the removal below, the
        // next attempt therefore doesn't put the old records over newer ones.
        Store(OLD_RECORDS, {}); // from here on, the old records are back
    }
    Remove(OLD_RECORDS);
}

// Copies beside the records

bool RecordStore::IsSupportsBackup() {
    // Backups are handled through storage_ alone, so there are none while records lie in
    // preferences.
    return !usePreference_ && (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ||
                               Config::APPLI_TYPE == Config::APPLITYPE_IPHONE);
}

String RecordStore::GetBackupFileName(int32_t rsId, int32_t rcId) {
    String name = GetFileName(rsId, rcId);
    // The mark goes before the ending or, without a dot, at the end: "a.dat" gives "a_backup.dat"
    // and "0012" gives "0012_backup".
    name.insert(std::min(name.rfind(u'.'), name.size()), u"_backup");
    return name;
}

bool RecordStore::Backup(int32_t rsId, int32_t rcId) {
    // Copies the stored bytes without checking them, so a damaged record would replace a good
    // backup.
    return IsSupportsBackup() &&
           Copy(RecordStore(rsId).storage_, GetFileName(rsId, rcId), GetBackupFileName(rsId, rcId));
}

bool RecordStore::Restore(int32_t rsId, int32_t rcId) {
    if (!IsSupportsBackup()) {
        return false;
    }
    RecordStore store(rsId);
    String backup = GetBackupFileName(rsId, rcId);
    if (!Copy(store.storage_, backup, GetFileName(rsId, rcId))) {
        return false;
    }
    // Only after the copy was written; if writing throws, the backup is still there. A second
    // Restore then finds none and answers false.
    store.storage_.Delete(backup);
    return true;
}

bool RecordStore::ExistBackup(int32_t rsId, int32_t rcId) {
    return IsSupportsBackup() && RecordStore(rsId).storage_.Exists(GetBackupFileName(rsId, rcId));
}

// Moving between files and preferences

void RecordStore::PreferencesToFile() {
    if (!usePreference_) {
        RecordStore from(0), to(0);
        // Both stores are opened in the current mode, and only the source is turned to the other
        // place. This does nothing unless files are the mode in use.
        from.preference_ = true;
        Migrate(from, to);
    }
}

void RecordStore::FileToPreferences() {
    if (usePreference_) {
        RecordStore from(0), to(0);
        from.preference_ = false;
        Migrate(from, to);
    }
}

// A record without data goes along: the game tells the layout of its records by their count.
void RecordStore::Migrate(const RecordStore& from, const RecordStore& to) {
    for (const String& name : from.Names()) {
        // A record's name has at least four digits, and markers, backups and copies set aside have
        // letters. They stay where they are, while the records of all stores move.
        if (name.size() < 4 || !RecordNumber(name)) {
            continue;
        }
        try {
            // A record that is already in the new place wins, and the old one is dropped.
            if (!to.Stored(name)) {
                to.Store(name, from.Stored(name).value_or(Bytes()));
            }
            // Reached only when the new place has the record. If storing throws, the old one
            // stays, the error is logged, and the loop goes on with the next name.
            from.Remove(name);
        } catch (const std::exception& error) {
            Log::Info(error);
        }
    }
}

} // namespace pelta
