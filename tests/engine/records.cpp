/*
 * Turns structs into JSON and back through the fields listed in RECORD, whose order is also the
 * order of the output.
 */
#include "engine/system/records.h"

#include <gmock/gmock.h>

namespace {
struct Inner {
  int x = 0;
  RECORD(x)
};
struct Everything {
  std::string text;
  int64_t big = 7;
  int small = 7;
  float part = 0.5f;
  bool flag = true;
  std::vector<Inner> list;
  Inner inner;
  RECORD(text, big, small, part, flag, list, inner)
};
}  // namespace

TEST(RecordsTest, AreCompactAndOrdered) {
  // 9007199254740993 is 2^53 + 1, which a double cannot hold, so it survives only if it stays an
  // integer both ways.
  EXPECT_EQ(
      ToJson(Everything{"初始\"化", 9007199254740993, -1, 0.1f, false, {{1}, {2}}, {3}}),
      R"({"text":"初始\"化","big":9007199254740993,"small":-1,"part":0.1,"flag":false,"list":[{"x":1},{"x":2}],"inner":{"x":3}})");
}

TEST(RecordsTest, ReadingTakesWhatFits) {
  // A value that does not fit leaves the default: 5000000000 exceeds an int, so `small` stays 7.
  const auto read = FromJson<Everything>(
      R"({"new":1,"big":9007199254740993,"small":5000000000,"part":2,"flag":"yes","list":[{"x":4}],"text":null})");
  ASSERT_TRUE(read);
  EXPECT_EQ(
      ToJson(*read),
      R"({"text":"","big":9007199254740993,"small":7,"part":2.0,"flag":true,"list":[{"x":4}],"inner":{"x":0}})");
  for (const char* text : {"", "[]", "{\"x\":", "null"}) EXPECT_FALSE(FromJson<Inner>(text)) << text;
}
