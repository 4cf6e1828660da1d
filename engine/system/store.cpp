#include "engine/system/store.h"

#include <sqlite3.h>

#include <memory>
#include <unordered_map>
#include <variant>

#include "engine/system/files.h"
#include "engine/system/log.h"

namespace {
using Value = std::variant<int64_t, double, std::string>;

struct TextHash : std::hash<std::string_view> {
  using is_transparent = void;
};
using Values = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;

struct CloseStatement {
  void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, CloseStatement>;

/// What lies in the file itself, and will not pass as a full disk or a busy file does. Our statements are
/// fixed, so one that fails has met another table than ours.
bool IsDamage(int result) {
  constexpr int kinds[] = {SQLITE_CORRUPT,  SQLITE_NOTADB,     SQLITE_ERROR,
                           SQLITE_READONLY, SQLITE_CONSTRAINT, SQLITE_MISMATCH};
  return std::ranges::count(kinds, result & 0xff) > 0;
}

/// The file, and all of its values in memory: reading never touches the disk, and a file that turns out to
/// be damaged while the game runs is written anew from here.
class Keeper {
 public:
  Keeper() {
    const int result = Open();
    isInUse = result == SQLITE_BUSY;
    if (!isInUse) Check(result);
  }
  ~Keeper() { Close(); }
  Keeper(const Keeper&) = delete;
  Keeper& operator=(const Keeper&) = delete;

  bool IsInUse() const { return isInUse; }

  template <class T>
  const T* Find(std::string_view key) const {
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
  }
  bool Has(std::string_view key) const { return values.contains(key); }

  void Set(std::string_view key, Value value) {
    const auto [at, isNew] = values.try_emplace(std::string(key));
    if (!isNew && at->second == value) return;
    at->second = std::move(value);
    Check(Write(at->first, at->second));
  }

  void Delete(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    sqlite3_bind_text(remove.get(), 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
    const int result = Run(remove.get());
    values.erase(found);
    Check(result);
  }

  void DeleteAll() {
    values.clear();
    if (file) Check(sqlite3_exec(file, "DELETE FROM kept", nullptr, nullptr, nullptr));
  }

 private:
  /// Reads everything. The result is SQLite's; unless it is SQLITE_OK, the file is closed again.
  int Open() {
    int result = sqlite3_open(path.c_str(), &file);
    if (result == SQLITE_OK) {
      result = SetUp();
      // What cannot be written may still be read.
      const int read = result == SQLITE_BUSY ? result : ReadAll();
      if (result == SQLITE_OK) result = read;
    }
    if (result != SQLITE_OK) Close();
    return result;
  }

  int SetUp() {
    sqlite3_busy_timeout(file, 250);
    // The write-ahead log makes every single write whole without a wait for the disk. Being alone with the
    // file halves the time of a write, and keeps two running games from undoing each other's.
    const char* prepare =
        "PRAGMA locking_mode = EXCLUSIVE; PRAGMA page_size = 1024; PRAGMA journal_mode = WAL;"
        "PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 4000;"
        "CREATE TABLE IF NOT EXISTS kept (key TEXT PRIMARY KEY, value) WITHOUT ROWID;";
    if (const int result = sqlite3_exec(file, prepare, nullptr, nullptr, nullptr)) return result;
    insert = Prepare("INSERT OR REPLACE INTO kept VALUES (?, ?)");
    remove = Prepare("DELETE FROM kept WHERE key = ?");
    return insert && remove ? SQLITE_OK : SQLITE_ERROR;
  }

  /// All values, or none.
  int ReadAll() {
    const Statement check = Prepare("PRAGMA quick_check(1)");
    if (!check) return sqlite3_errcode(file);
    if (const int result = sqlite3_step(check.get()); result != SQLITE_ROW) return result;
    if (Text(check.get(), 0) != "ok") return SQLITE_CORRUPT;
    const Statement all = Prepare("SELECT key, value FROM kept");
    if (!all) return sqlite3_errcode(file);
    Values read;
    int result;
    while ((result = sqlite3_step(all.get())) == SQLITE_ROW) {
      Value& value = read[Text(all.get(), 0)];
      switch (sqlite3_column_type(all.get(), 1)) {
        case SQLITE_INTEGER:
          value = int64_t{sqlite3_column_int64(all.get(), 1)};
          break;
        case SQLITE_FLOAT:
          value = sqlite3_column_double(all.get(), 1);
          break;
        default:
          value = Text(all.get(), 1);
      }
    }
    if (result != SQLITE_DONE) return result;
    values.merge(read);
    return SQLITE_OK;
  }

  static std::string Text(sqlite3_stmt* row, int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(row, column))) : std::string();
  }

  Statement Prepare(const char* text) {
    sqlite3_stmt* made = nullptr;
    sqlite3_prepare_v3(file, text, -1, SQLITE_PREPARE_PERSISTENT, &made, nullptr);
    return Statement(made);
  }

  int Write(const std::string& key, const Value& value) {
    sqlite3_stmt* row = insert.get();
    sqlite3_bind_text(row, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
    if (const auto* number = std::get_if<int64_t>(&value)) {
      sqlite3_bind_int64(row, 2, *number);
    } else if (const auto* real = std::get_if<double>(&value)) {
      sqlite3_bind_double(row, 2, *real);
    } else {
      const auto& text = std::get<std::string>(value);
      sqlite3_bind_text(row, 2, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
    }
    return Run(row);
  }

  static int Run(sqlite3_stmt* statement) {
    if (!statement) return SQLITE_OK;  // no file: said when it was opened
    const int result = sqlite3_step(statement);
    sqlite3_reset(statement);
    return result == SQLITE_DONE ? SQLITE_OK : result;
  }

  /// Tells what went wrong, and gives a damaged file up for a new one.
  void Check(int result) {
    if (IsDamage(result)) {
      Replace(result);
    } else if (result != SQLITE_OK) {
      Tell(result);
    }
  }

  void Tell(int result, const std::string& more = "") const {
    LogError("player data ", path.string(), ": ", sqlite3_errstr(result), more);
  }

  void Replace(int reason) {
    Close();
    std::filesystem::path aside;
    std::error_code failure;
    int number = 0;
    do aside = path.parent_path() / Join("player-damaged-", ++number, ".db");
    while (std::filesystem::exists(aside, failure));
    std::filesystem::rename(path, aside, failure);
    if (failure) return Tell(reason, "; nothing is saved");
    for (const char* ending : {"-wal", "-shm"})  // where there are any
      std::filesystem::rename(path.string() + ending, aside.string() + ending, failure);
    Tell(reason, "; set aside as " + aside.filename().string());
    if (const int result = Open()) return Tell(result);
    for (const auto& [key, value] : values) Write(key, value);
  }

  void Close() {
    insert.reset();
    remove.reset();
    sqlite3_close(file);
    file = nullptr;
  }

  const std::filesystem::path path = Files::PlayerData() / "player.db";
  sqlite3* file = nullptr;
  Statement insert, remove;
  Values values;
  bool isInUse = false;  // by another program
};

std::unique_ptr<Keeper>& Its() {
  static auto& keeper = *new std::unique_ptr<Keeper>;  // outlives objects with static lifetime
  return keeper;
}
Keeper& Open() {
  if (!Its()) Its() = std::make_unique<Keeper>();
  return *Its();
}
}  // namespace

namespace Store {
bool IsInUseElsewhere() { return Open().IsInUse(); }
int64_t GetInt(std::string_view key, int64_t fallback) {
  const auto* value = Open().Find<int64_t>(key);
  return value ? *value : fallback;
}
float GetFloat(std::string_view key, float fallback) {
  const auto* value = Open().Find<double>(key);
  return value ? static_cast<float>(*value) : fallback;
}
std::string GetText(std::string_view key, std::string_view fallback) {
  const auto* value = Open().Find<std::string>(key);
  return value ? *value : std::string(fallback);
}
void SetInt(std::string_view key, int64_t value) { Open().Set(key, value); }
void SetFloat(std::string_view key, float value) { Open().Set(key, double{value}); }
void SetText(std::string_view key, std::string_view value) { Open().Set(key, std::string(value)); }
bool Has(std::string_view key) { return Open().Has(key); }
void Delete(std::string_view key) { Open().Delete(key); }
void DeleteAll() { Open().DeleteAll(); }
void Close() { Its().reset(); }
}  // namespace Store
