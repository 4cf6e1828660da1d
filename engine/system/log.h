#pragma once

#include <sstream>
#include <string>
#include <vector>

/// Where every line of the game's trace ends up. Error lines name something that a developer must mend:
/// they are counted, and a test fails on one that it did not expect.
namespace LogBook {
void Write(const std::string& line, bool isError);
/// The error lines since the last call of TakeErrors; of very many, the first.
const std::vector<std::string>& Errors();
std::vector<std::string> TakeErrors();
/// Keeps error lines without writing them, for those who take them and tell them in their own way.
void SetQuiet(bool isQuiet);
/// Debug lines are written only when asked for; errors always are.
void SetVerbose(bool isVerbose);
bool IsVerbose();
}  // namespace LogBook

template <class... Parts>
std::string Join(const Parts&... parts) {
  std::ostringstream line;
  (line << ... << parts);
  return line.str();
}

template <class... Parts>
void Log(const Parts&... parts) {
  if (LogBook::IsVerbose()) LogBook::Write(Join(parts...), false);
}

template <class... Parts>
void LogError(const Parts&... parts) {
  LogBook::Write(Join(parts...), true);
}
