/*
 * Splits the source text of an enumeration into names and values, then searches that list from the
 * front. Where members share a value, Name therefore gives the first of them.
 */
#include "core/named_enum.h"

#include <algorithm>
#include <cctype>
#include <charconv>

EnumNames::EnumNames(std::string_view text) {
  int next = 0;
  while (!text.empty()) {
    std::string member(text.substr(0, text.find(',')));
    text.remove_prefix(std::min(text.size(), member.size() + 1));
    // from_chars does not skip leading spaces, so they have to go before the value is read.
    std::erase_if(member, [](unsigned char c) { return std::isspace(c); });
    if (member.empty()) continue;  // after the last comma
    const size_t equals = member.find('=');
    // A written value resets the count: "Win, Faild, Ready = 3" gives 0, 1 and 3, and a further
    // member would get 4.
    if (equals != std::string::npos)
      std::from_chars(member.data() + equals + 1, member.data() + member.size(), next);
    members.emplace_back(member.substr(0, equals), next++);
  }
}

const std::string& EnumNames::Name(int value) const {
  static const std::string unknown;
  const auto found = std::ranges::find(members, value, &std::pair<std::string, int>::second);
  return found == members.end() ? unknown : found->first;
}

const int* EnumNames::Value(std::string_view name) const {
  const auto found = std::ranges::find(members, name, &std::pair<std::string, int>::first);
  return found == members.end() ? nullptr : &found->second;
}
