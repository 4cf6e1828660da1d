/*
 * Turns the lines of a sheet's files into entries and fills the fields of records from them. Begin
 * puts an entry into the shared `row`, the field initialisers of the new record fetch their cells
 * through Column, and End reports cells that no field took. There is one `row` for the whole
 * program, so records must be filled one after another, not within each other. Faults are
 * collected as texts and reading goes on.
 */
#include "core/sheet.h"

#include <nlohmann/json.hpp>

#include "engine/system/files.h"

namespace {
/// The row whose fields are taking their values.
struct RowInWork {
  // The references point into the entry and the problem list of SheetFiles, so both must outlast
  // the row.
  const Json& values;
  const std::string& place;
  std::vector<std::string>& problems;
  std::vector<std::string> columns;
};
std::optional<RowInWork> row;
}  // namespace

const Json* Column::Take() const {
  // Outside Begin and End there is no row, and a record made by hand, as for Sheet::Add, gets its
  // defaults.
  if (!row) return nullptr;
  row->columns.emplace_back(name);
  const auto cell = row->values.find(name);
  return cell == row->values.end() ? nullptr : &*cell;
}

void Column::Refuse(const char* wanted) const {
  row->problems.push_back(Join(row->place, ", column ", name, ": should be ", wanted));
}

void Column::Read(const Json& cell, int& out) const {
  // The range counts too: 3000000000 is whole but does not fit an int, so it is refused and the
  // default stays.
  if (!cell.is_number_integer() || !std::in_range<int>(cell.get<int64_t>())) return Refuse("a whole number");
  out = cell.get<int>();
}

void Column::Read(const Json& cell, float& out) const {
  if (!cell.is_number()) return Refuse("a number");
  out = cell.get<float>();
}

void Column::Read(const Json& cell, std::string& out) const {
  if (!cell.is_string()) return Refuse("a text");
  out = cell.get<std::string>();
}

SheetFiles::SheetFiles(const std::string& name) {
  const auto folder = Files::Resource("Table/" + name, "");
  std::vector<std::filesystem::path> files;
  std::error_code error;
  for (const auto& file : std::filesystem::directory_iterator(folder, error))
    if (file.path().extension() == ".json") files.push_back(file.path());
  if (files.empty()) problems.push_back("Table Error---------" + name);
  // Of rows with the same key the first counts in Sheet, so the order of files must not be left to
  // the file system.
  std::ranges::sort(files);

  for (const auto& file : files) {
    const std::string shownName = Join("Table/", name, "/", file.filename().string());
    const auto text = Files::Read(file);
    if (!text) {
      problems.push_back(shownName + ": cannot be read");
      continue;
    }
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
      line.erase(0, line.find_first_not_of(" \t"));
      // Dropping the comma at the end leaves a bare object to parse. On a blank line the erase has
      // removed everything, and npos + 1 wraps to 0 here.
      line.resize(line.find_last_not_of(" \t\r,") + 1);
      if (line.empty() || line == "[" || line == "]" || line.starts_with("//")) continue;
      const std::string place = Join(shownName, ", line ", number);
      Json values = ParseRecord(line);
      if (values.is_object())
        entries.push_back({place, std::move(values)});
      else
        problems.push_back(place + ": holds no row");
    }
  }
}

void SheetFiles::Begin(const Entry& entry) { row.emplace(entry.values, entry.place, problems); }

void SheetFiles::End() {
  // A misspelt column shows up here, because no field has asked for it by that name.
  for (const auto& [column, value] : row->values.items())
    if (std::ranges::count(row->columns, column) == 0)
      problems.push_back(Join(row->place, ", column ", column, ": there is no such column"));
  row.reset();
}
