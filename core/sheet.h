#pragma once

#include <deque>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/node.h"
#include "engine/system/log.h"

/// One column of a sheet. The fields of a row take their values by it, in their initialisers:
///
///   struct Param {
///     int itemId = Column("itemId");
///     std::string pic = Column("pic");
///   };
///
/// Columns are whole numbers, floats, texts, and lists of numbers. What a row leaves out is empty, or the
/// number given here, else 0.
class Column {
 public:
  explicit Column(const char* name, float number = 0) : name(name), number(number) {}

  template <class T>
  operator T() const {
    T value{};
    if constexpr (std::is_arithmetic_v<T>) value = static_cast<T>(number);
    if (const Json* cell = Take()) Read(*cell, value);
    return value;
  }

 private:
  const Json* Take() const;
  void Read(const Json& cell, int& out) const;
  void Read(const Json& cell, float& out) const;
  void Read(const Json& cell, std::string& out) const;
  template <class T>
  void Read(const Json& cell, std::vector<T>& out) const {
    if (!cell.is_array()) return Refuse("a list");
    for (const Json& each : cell) Read(each, out.emplace_back());
  }
  void Refuse(const char* wanted) const;

  const char* name;
  float number;
};

/// A row of a sheet, shared by all who ask for it, or none. Using a missing one ends the running callback
/// with a line that names sheet and key.
template <class Param>
class Row {
 public:
  Row() = default;
  Row(Param* row, int key) : row(row), key(key) {}

  explicit operator bool() const { return row; }
  bool operator==(const Row& other) const { return row == other.row; }
  Param& operator*() const {
    if (!row) throw std::out_of_range(Join("there is no ", TypeName(typeid(Param)), " ", key));
    return *row;
  }
  Param* operator->() const { return &**this; }
  /// The key by which it was asked for, also when there is none.
  int Key() const { return key; }

 private:
  Param* row = nullptr;
  int key = 0;
};

/// The rows of a sheet as they stand in its files: all files in the folder "Table/" + name, put together.
///
/// A file is a JSON list with each row on a line of its own. It may hold comment lines, and forgives a comma
/// too many or too few:
///
///   [
///     // the saw
///     {"itemId": 9001, "ActionLevel": 9, "pic": "Kit/tools/saw"},
///   ]
class SheetFiles {
 public:
  explicit SheetFiles(const std::string& name);

  /// Makes a row of each entry, in turn. What is wrong goes to the problems, with file, line and column.
  template <class Make>
  void ForEachRow(Make make) {
    for (const Entry& entry : entries) {
      Begin(entry);
      make();
      End();
    }
  }
  std::vector<std::string> problems;

 private:
  struct Entry {
    std::string place;
    Json values;
  };
  void Begin(const Entry& entry);
  void End();

  std::vector<Entry> entries;
};

/// One data sheet: its rows in the order of their keys, and each by its key.
template <class Td>
class Sheet {
 public:
  using Param = typename Td::Param;

  Sheet(const char* name, int Param::*key) : name(name), key(key) {}

  /// Of rows with the same key the first counts here, and all are listed. Loading again adds new keys.
  void Load(std::vector<std::string>& problems) {
    SheetFiles files(name);
    list.clear();
    files.ForEachRow([&] {
      Param& row = rows.emplace_back();
      list.emplace_back(&row, row.*key);
    });
    std::ranges::stable_sort(list, {}, [this](const Row<Param>& row) { return (*row).*key; });
    for (const Row<Param>& row : list) byKey.try_emplace((*row).*key, row);
    problems.insert(problems.end(), files.problems.begin(), files.problems.end());
  }

  /// One more row, the last of the list, until the game ends.
  void Add(Param values) {
    Param& row = rows.emplace_back(std::move(values));
    byKey.try_emplace(row.*key, list.emplace_back(&row, row.*key));
  }

  Row<Param> operator[](int wanted) const {
    const auto found = byKey.find(wanted);
    return found == byKey.end() ? Row<Param>(nullptr, wanted) : found->second;
  }
  /// The one shared list: who sorts it sorts it for everyone.
  std::vector<Row<Param>>& List() { return list; }
  const std::unordered_map<int, Row<Param>>& ByKey() const { return byKey; }
  const char* Name() const { return name; }

 private:
  const char* name;
  int Param::*key;
  std::deque<Param> rows;  // never moved, so that rows can be shared
  std::vector<Row<Param>> list;
  std::unordered_map<int, Row<Param>> byKey;
};
