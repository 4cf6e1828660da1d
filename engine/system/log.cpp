#include "engine/system/log.h"

#include <cstdio>

namespace LogBook {
namespace {
constexpr size_t mostKept = 1000;  // a fault in a callback of every frame tells of itself for hours
std::vector<std::string> errors;
bool verbose = false, quiet = false;
}  // namespace

void Write(const std::string& line, bool isError) {
  if (!quiet) std::fprintf(stderr, "%s%s\n", isError ? "error: " : "", line.c_str());
  if (isError && errors.size() < mostKept) errors.push_back(line);
}

const std::vector<std::string>& Errors() { return errors; }
std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }
void SetQuiet(bool isQuiet) { quiet = isQuiet; }
void SetVerbose(bool isVerbose) { verbose = isVerbose; }
bool IsVerbose() { return verbose; }
}  // namespace LogBook
