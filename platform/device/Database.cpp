// Records that outlive the process, in tables of an SQLite file. Tables and columns are made as records bring
// them; a column keeps the kind of its first value.
//
// A record crosses as its values, one behind the other, all numbers with the highest byte first:
//   int32 length, key | uint8 kind | value
// The kinds are 0: int32, 1: int32 length, text, 2: int32 length, bytes, and 3: nothing, for null. A
// selection is int32 length, record for each row.
#include <sqlite3.h>

#include <mutex>

#include "platform/device/Classes.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"

namespace platform {
namespace {

using Data = std::vector<uint8_t>;
using Record = std::vector<std::pair<std::string, JavaValue>>;

// Unpacks a record from front to back. left_ is a view of what is still unread, not a copy, so the
// packed bytes must outlive the reader.
class RecordReader {
public:
    explicit RecordReader(const Data& packed) : left_(packed) {}

    Record Read() {
        Record record;
        while (!left_.empty()) {
            // The key is read in a statement of its own: as arguments of one call, key and value
            // could be read in either order.
            std::string key = Text();
            record.emplace_back(std::move(key), Value(Take(1)[0]));
        }
        return record;
    }

private:
    std::span<const uint8_t> Take(size_t count) {
        // Checked first, because a span's first() is undefined beyond its end.
        if (count > left_.size()) {
            throw Error("The record is cut off.");
        }
        auto taken = left_.first(count);
        left_ = left_.subspan(count);
        return taken;
    }
    int32_t Int() {
        uint32_t value = 0;
        for (uint8_t byte : Take(4)) {
            // Unsigned, so that a high first byte can be shifted without overflow: 00 00 01 02
            // gives 258.
            value = value << 8 | byte;
        }
        return int32_t(value);
    }
    std::string Text() {
        // A negative length turns into a huge one here, which Take refuses.
        auto bytes = Take(uint32_t(Int()));
        return std::string(bytes.begin(), bytes.end());
    }
    JavaValue Value(uint8_t kind) {
        switch (kind) {
        case 0:
            return Int();
        case 1:
            return Text();
        case 2: {
            auto bytes = Take(uint32_t(Int()));
            return Data(bytes.begin(), bytes.end());
        }
        case 3:
            return {};
        default:
            throw Error("The record has a value of an unknown kind.");
        }
    }

    std::span<const uint8_t> left_;
};

// Writes the lowest 32 bits, so a negative int widened to size_t keeps its pattern: -1 becomes FF
// FF FF FF.
void PutInt(Data& out, size_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) {
        out.push_back(uint8_t(value >> shift));
    }
}
// SQLite gives a null pointer for an empty blob; with length 0 only the four bytes of the length
// are added.
void PutBytes(Data& out, const void* bytes, int length) {
    PutInt(out, size_t(length));
    out.insert(out.end(), static_cast<const uint8_t*>(bytes), static_cast<const uint8_t*>(bytes) + length);
}

Data PackRow(sqlite3_stmt* row) {
    Data out;
    for (int i = 0; i < sqlite3_column_count(row); i++) {
        const char* name = sqlite3_column_name(row, i);
        PutBytes(out, name, int(std::strlen(name)));
        switch (sqlite3_column_type(row, i)) {
        case SQLITE_INTEGER:
            out.push_back(0);
            // SQLite's integers have 64 bits; this call hands out the lower 32, as the record's
            // kind 0 holds no more.
            PutInt(out, size_t(sqlite3_column_int(row, i)));
            break;
        case SQLITE_NULL:
            out.push_back(3);
            break;
        case SQLITE_BLOB:
            out.push_back(2);
            PutBytes(out, sqlite3_column_blob(row, i), sqlite3_column_bytes(row, i));
            break;
        // Texts, and also floating-point numbers, which have no kind of their own: SQLite converts
        // them, so 0.5 crosses as the text "0.5".
        default:
            out.push_back(1);
            PutBytes(out, sqlite3_column_text(row, i), sqlite3_column_bytes(row, i));
        }
    }
    return out;
}

std::mutex lock;

// A name in double quotes that no column has would become a text.
std::string Quoted(const std::string& name) {
    std::string out = "`";
    for (char c : name) {
        // A backquote in the name is doubled, or it would end the quoting: a`b becomes `a``b`.
        out += c == '`' ? "``" : std::string(1, c);
    }
    return out + "`";
}

// The file is read and replaced whole, as all that the device keeps. Left to SQLite, the journal of a
// prepared folder could name any file to be deleted.
//
// A forged file is an error, and stays as it is. Its pages or values could be endless, and its views,
// triggers or computed columns could keep whoever asks it busy for ever.
class Database {
public:
    Database() {
        const int opened = sqlite3_open(":memory:", &database_);
        // Owned before the check, since SQLite may hand out a connection even when opening fails,
        // and that must be closed too.
        owner_.reset(database_);
        Check(opened);
        sqlite3_limit(database_, SQLITE_LIMIT_LENGTH, int(LargestDatabase));
        // SQLite calls HasEnough after about every 1000 steps, and a true answer interrupts the
        // statement. counts_ is not set back between statements, so the limit of some 50 million
        // steps holds for all that one Database runs, its opening checks included.
        sqlite3_progress_handler(database_, StepsOfCount, HasEnough, &counts_);
        // This comes before the stored content is attached, because CheckContent already queries
        // its schema.
        for (const int trust :
             {SQLITE_DBCONFIG_TRUSTED_SCHEMA, SQLITE_DBCONFIG_ENABLE_VIEW, SQLITE_DBCONFIG_ENABLE_TRIGGER}) {
            Check(sqlite3_db_config(database_, trust, 0, nullptr));
        }
        const auto stored = ReadWholeFile(File(), LargestDatabase);
        // Without stored content the database in memory stays empty, and MakeRoom makes the tables
        // as they are needed.
        if (!stored || stored->empty()) {
            return;
        }
        // The memory must come from SQLite's allocator: the flags below let SQLite enlarge it and
        // free it on closing. SQLite frees it as well if attaching fails, so nothing here does.
        auto* content = static_cast<unsigned char*>(sqlite3_malloc64(stored->size()));
        if (!content) {
            throw std::bad_alloc();
        }
        std::ranges::copy(*stored, content);
        const auto size = sqlite3_int64(stored->size());
        Check(sqlite3_deserialize(database_, "main", content, size, size,
                                  SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE));
        CheckContent();
    }

    // Changes live in memory until this writes the whole database out. A statement that throws
    // before it therefore leaves the file as it was.
    void Save() {
        sqlite3_int64 size = 0;
        const std::unique_ptr<unsigned char, void (*)(void*)> content(
            sqlite3_serialize(database_, "main", &size, 0), sqlite3_free);
        if (!content) {
            throw std::bad_alloc();
        }
        ReplaceFile(File(), {content.get(), size_t(size)}, LargestDatabase);
    }

    // Runs one statement with the values for its question marks.
    void Run(const std::string& sql, std::span<const JavaValue> values = {},
             const std::function<void(sqlite3_stmt*)>& onRow = {}) {
        sqlite3_stmt* made = nullptr;
        const char* rest = nullptr;
        // SQLite compiles just the first statement and sets rest behind it. If a caller's
        // condition holds a semicolon and more text, rest is not at the end and nothing runs.
        Check(sqlite3_prepare_v2(database_, sql.c_str(), int(sql.size()), &made, &rest));
        std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(made, sqlite3_finalize);
        if (rest != sql.c_str() + sql.size()) {
            throw Error("A condition of the database ends too early: " + sql);
        }
        for (size_t i = 0; i < values.size(); i++) {
            // SQLite counts the question marks from 1.
            Check(Bind(made, int(i) + 1, values[i]));
        }
        int state;
        // What SQLite returns for a row is valid only until the next step, so onRow has to copy
        // what it wants to keep.
        while ((state = sqlite3_step(made)) == SQLITE_ROW) {
            if (onRow) {
                onRow(made);
            }
        }
        // The loop also ends on errors, such as the interruption by HasEnough; only SQLITE_DONE
        // passes as success.
        Check(state);
    }
    bool Has(const std::string& sql, std::initializer_list<JavaValue> values) {
        bool found = false;
        Run(sql, values, [&](sqlite3_stmt*) { found = true; });
        return found;
    }
    bool HasTable(const std::string& table) { return Has("SELECT 1 FROM pragma_table_info(?)", {table}); }

private:
    // 4 << 20 is 4194304 bytes. It bounds the file when read and when written, and also a single
    // value or row within SQLite.
    static constexpr uint64_t LargestDatabase = 4 << 20;
    // Going through the largest file takes a few million steps.
    static constexpr int StepsOfCount = 1000, MostCounts = 50'000;

    static std::filesystem::path File() { return DeviceRoot() / "records.db"; }
    static int HasEnough(void* counts) { return ++*static_cast<int*>(counts) > MostCounts; }

    // Only tables with plain columns are stored. Their text is what MakeRoom has written, piece by piece.
    void CheckContent() {
        // The names are gathered first, so that the query of the schema is finished before Columns
        // runs others. Whatever is not a table gets an empty text and fails the test below.
        std::map<std::string, std::string> tables;
        Run("SELECT name, iif(type = 'table', sql, '') FROM sqlite_schema", {},
            [&](sqlite3_stmt* row) { tables[TextOf(row, 0)] = TextOf(row, 1); });
        for (const auto& [table, sql] : tables) {
            // Anything else may run as soon as it is asked for its columns.
            const bool isTable = sql.starts_with("CREATE TABLE ");
            // The statement is built again from the table's columns and must match to the letter,
            // as in CREATE TABLE `a` (`b` INTEGER, `c` TEXT). A default, a constraint or a
            // computed column makes the texts differ. MakeRoom, Column and Quoted must keep their
            // spelling in step with Columns, or files already stored would be refused.
            if (!isTable || sql != "CREATE TABLE " + Quoted(table) + " (" + Columns(table) + ")") {
                throw Error("The database holds something else than records: " + table);
            }
        }
        // Stops at the first problem; a sound file gives the single row "ok".
        Run("PRAGMA quick_check(1)", {}, [](sqlite3_stmt* row) {
            if (const std::string found = TextOf(row, 0); found != "ok") {
                throw Error("The database is damaged: " + found);
            }
        });
    }
    std::string Columns(const std::string& table) {
        std::string columns;
        Run("SELECT name, type FROM pragma_table_info(?)", std::array{JavaValue(table)},
            [&](sqlite3_stmt* row) {
                const std::string type = TextOf(row, 1);
                columns +=
                    (columns.empty() ? "" : ", ") + Quoted(TextOf(row, 0)) + (type.empty() ? "" : " ") + type;
            });
        return columns;
    }
    static std::string TextOf(sqlite3_stmt* row, int column) {
        const auto* text = sqlite3_column_text(row, column);
        // A null column has no text and becomes an empty string. The length is asked for, so zero
        // bytes inside a text are kept.
        return text ? std::string(reinterpret_cast<const char*>(text),
                                  size_t(sqlite3_column_bytes(row, column)))
                    : std::string();
    }
    void Check(int result) {
        if (result != SQLITE_OK && result != SQLITE_DONE) {
            throw Error(std::string("The database: ") + sqlite3_errmsg(database_));
        }
    }
    static int Bind(sqlite3_stmt* statement, int place, const JavaValue& value) {
        if (auto number = std::get_if<int32_t>(&value)) {
            return sqlite3_bind_int(statement, place, *number);
        }
        if (auto text = std::get_if<std::string>(&value)) {
            // SQLITE_TRANSIENT makes SQLite copy the bytes, so the value need not stay alive until
            // the statement runs.
            return sqlite3_bind_text(statement, place, text->data(), int(text->size()), SQLITE_TRANSIENT);
        }
        if (auto bytes = std::get_if<Data>(&value)) {
            // An empty vector may have a null pointer, which SQLite would bind as null; a blob of
            // zero length keeps the two apart.
            return bytes->empty() ? sqlite3_bind_zeroblob(statement, place, 0)
                                  : sqlite3_bind_blob(statement, place, bytes->data(), int(bytes->size()),
                                                      SQLITE_TRANSIENT);
        }
        return sqlite3_bind_null(statement, place);
    }

    // As the first member it is destroyed last, so the lock is held until the database is closed.
    // The mutex is not recursive: a thread that has a Database must not make a second one.
    std::lock_guard<std::mutex> guard_{lock}; // or what one thread has stored would be lost to another
    int counts_ = 0;
    sqlite3* database_ = nullptr;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> owner_{nullptr, sqlite3_close};
};

// Bytes and null give a column without a type, which stores later values as they come. A typed
// column converts: the text "12" put into an INTEGER column is stored as the number 12 and returns
// as kind 0.
std::string Column(const Record::value_type& value) {
    const JavaValue& first = value.second;
    return Quoted(value.first) + (std::holds_alternative<int32_t>(first)       ? " INTEGER"
                                  : std::holds_alternative<std::string>(first) ? " TEXT"
                                                                               : "");
}

void MakeRoom(Database& database, const std::string& table, const Record& record) {
    for (const auto& value : record) {
        // Asked anew for each value, because the first one may just have made the table, with its
        // own column alone.
        if (!database.HasTable(table)) {
            database.Run("CREATE TABLE " + Quoted(table) + " (" + Column(value) + ")");
        } else if (!database.Has("SELECT 1 FROM pragma_table_info(?) WHERE name = ? COLLATE NOCASE",
                                 {table, value.first})) {
            database.Run("ALTER TABLE " + Quoted(table) + " ADD COLUMN " + Column(value));
        }
    }
}

// The condition goes into the statement as it stands. Null or an empty text means all rows.
std::string Where(const std::optional<std::string>& where) {
    return where && !where->empty() ? " WHERE " + *where : "";
}

void Insert(const std::string& table, const Data& packed) {
    // Unpacked before the Database is made, so a malformed record fails without taking the lock or
    // reading the file.
    const Record record = RecordReader(packed).Read();
    std::string columns, places;
    std::vector<JavaValue> values;
    for (const auto& [key, value] : record) {
        // Columns, question marks and values grow together, which keeps the nth value with the nth
        // column.
        columns += (columns.empty() ? "" : ", ") + Quoted(key);
        places += places.empty() ? "?" : ", ?";
        values.push_back(value);
    }
    Database database;
    MakeRoom(database, table, record);
    database.Run("INSERT INTO " + Quoted(table) + " (" + columns + ") VALUES (" + places + ")", values);
    database.Save();
}

void Update(const std::string& table, const Data& packed, const std::optional<std::string>& where,
            const std::vector<std::string>& whereArgs) {
    const Record record = RecordReader(packed).Read();
    std::string changes;
    std::vector<JavaValue> values;
    for (const auto& [key, value] : record) {
        changes += (changes.empty() ? "" : ", ") + Quoted(key) + " = ?";
        values.push_back(value);
    }
    // The marks of SET come before those of the condition: with two changed values and one
    // argument, the argument is number 3. Arguments are bound as texts; against an INTEGER column
    // SQLite compares "5" as a number, but in a column without a type it does not equal the number
    // 5.
    values.insert(values.end(), whereArgs.begin(), whereArgs.end());
    Database database;
    // Missing columns are added even if the condition then matches no row, and Save stores them.
    MakeRoom(database, table, record);
    database.Run("UPDATE " + Quoted(table) + " SET " + changes + Where(where), values);
    database.Save();
}

void Delete(const std::string& table, const std::optional<std::string>& where,
            const std::vector<std::string>& whereArgs) {
    Database database;
    // Without the table there is nothing to delete, and the file is not written.
    if (database.HasTable(table)) {
        database.Run("DELETE FROM " + Quoted(table) + Where(where),
                     std::vector<JavaValue>(whereArgs.begin(), whereArgs.end()));
        database.Save();
    }
}

// One column or all; null when there is no such record.
JavaValue Select(const std::string& table, const std::optional<std::string>& column,
                 const std::optional<std::string>& where) {
    Database database;
    Data rows;
    if (database.HasTable(table)) {
        database.Run("SELECT " + (column ? Quoted(*column) : "*") + " FROM " + Quoted(table) + Where(where),
                     {}, [&](sqlite3_stmt* row) {
                         // Packed on its own first, because the row's length goes before its
                         // bytes.
                         const Data packed = PackRow(row);
                         PutBytes(rows, packed.data(), int(packed.size()));
                     });
    }
    // A row found adds at least its four bytes of length, so empty means that none matched.
    return rows.empty() ? JavaValue() : JavaValue(std::move(rows));
}

} // namespace

JavaMethods DatabaseMethods() {
    return {Java("InsertSQL", Insert), Java("UpdateSQL", Update), Java("DeleteSQL", Delete),
            Java("SelectSQL", Select)};
}

} // namespace platform
