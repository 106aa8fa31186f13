#pragma once

#include <atomic>
#include <exception>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/storage/Storage.h"

namespace pelta {

class OutputStream;

// For a game that keeps count of records that couldn't be written.
class RecordStoreListener {
public:
    virtual ~RecordStoreListener() = default;
    virtual void OnWriteRecordError(OutputStream& dos, const std::exception& err) = 0;
};

// The player's data: numbered stores of numbered records, each with a checksum and scrambled. A record is a
// file, or a preference of the device. Store 1 can be the application's packaged archives instead, which are
// only read.
class RecordStore {
public:
    static constexpr int32_t CRC_SIZE = 8;

    // Opens the record folder, and again when a hosted module takes over.
    static void Setup();
    static void SetPreferenceMode(bool use); // only on the phone
    // The listener is kept, and not called: who writes a record gets its error.
    static void SetListener(std::shared_ptr<RecordStoreListener> listener) {
        listener_ = std::move(listener);
    }

    explicit RecordStore(int32_t rsId);
    // A module's store, with a key of its own.
    RecordStore(int32_t rsId, StringView assemblyName, std::optional<Bytes> encryptionKey);

    int32_t GetNumRecords() const; // one more than the highest number
    bool ExistRecord(int32_t rcId) const;
    int32_t GetRecordSize(int32_t rcId) const; // as stored, with the checksum; -1: no such record
    // Answer the new record's number. Without data, not even a checksum is stored.
    int32_t AddRecord() const;
    int32_t AddRecord(std::span<const uint8_t> data) const;
    // The record holds the old data or the new, whenever the game ends.
    void WriteRecord(int32_t rcId, std::span<const uint8_t> data) const;
    // A missing record is empty. One that was changed or damaged is an IllegalFileException; any other error
    // means that it couldn't be read, and says nothing of its content.
    Bytes ReadRecord(int32_t rcId) const;
    Bytes ReadUnchecked(int32_t rcId) const; // as much as there is of it
    // Keep what is of no use in its place beside the other records, under a name that nothing has. Moving
    // needs no room on the disk, and the record needn't be readable; a missing one is no error.
    void CopyAside(int32_t rcId) const;
    void MoveAside(int32_t rcId) const;
    void RemoveLastRecord() const;
    void RemoveAllRecord() const; // of every store

    static String GetFileName(int32_t rsId, int32_t rcId);
    static void WriteRecord(int32_t rsId, int32_t rcId, std::span<const uint8_t> data) {
        RecordStore(rsId).WriteRecord(rcId, data);
    }
    static Bytes ReadRecord(int32_t rsId, int32_t rcId) { return RecordStore(rsId).ReadRecord(rcId); }

    // The packaged archives that make up store 1, by their record numbers.
    static void SetResourceFiles(std::vector<String> files) { resourceFiles_ = std::move(files); }
    static void SetResourceFiles(std::nullopt_t) { resourceFiles_.reset(); } // an ordinary store again
    static void RegistResource(int32_t id, StringView file);
    static int32_t CreateResource(StringView file); // answers its number
    static std::optional<String> GetResourceFile(int32_t id);

    // All records of store 0 in one piece, to be kept elsewhere.
    static Bytes ReadAllRecords(std::span<const int32_t> exclude, bool compress);
    // The records change together: after an error or a kill, all are as before or as in the piece, also where
    // the disk is full. Nothing is written of a damaged piece.
    static void WriteAllRecords(std::span<const uint8_t> data);

    // A copy of a record beside it. Each operation answers whether there was one to copy.
    static bool IsSupportsBackup();
    static bool Backup(int32_t rsId, int32_t rcId);
    static bool Restore(int32_t rsId, int32_t rcId);
    static bool ExistBackup(int32_t rsId, int32_t rcId);
    static String GetBackupFileName(int32_t rsId, int32_t rcId);

    // Move the records to where the mode has them.
    static void PreferencesToFile();
    static void FileToPreferences();

private:
    bool IsResource() const { return rsId_ == 1 && resourceFiles_; }
    std::vector<String> Names() const;
    std::optional<Bytes> Stored(StringView name) const;
    void Store(StringView name, std::span<const uint8_t> data) const;
    void Move(StringView from, StringView to) const;
    void Remove(StringView name) const;
    String NameAside(int32_t rcId) const;
    void Scramble(std::span<uint8_t> data) const;
    Bytes ToStored(std::span<const uint8_t> data) const;
    static void Migrate(const RecordStore& from, const RecordStore& to);
    void OfferTestData() const;
    void TakeInBundle() const;
    void PutBackOld() const;

    static inline std::optional<Storage> rootStorage_;
    static inline bool usePreference_ = false;
    static inline std::shared_ptr<RecordStoreListener> listener_;
    static inline std::atomic<bool> cutOff_ = true; // a bundle may not have been taken in whole
    static inline std::optional<std::vector<String>> resourceFiles_;

    int32_t rsId_;
    Storage storage_;
    std::optional<Bytes> encryptionKey_;
    bool preference_ = usePreference_;
};

} // namespace pelta
