/*
 * Checks that player values outlive closing, a killed process, damaged files and a rival holding
 * the database. The store opens its file when first used, so the tests call Store::Close() before
 * they touch player.db from outside or want values read from disk again. What was damaged is put
 * aside under another name, an error is logged, and the store goes on with a working file.
 */
#include "engine/system/store.h"

#include <sqlite3.h>

#include <atomic>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "tests/stage.h"

using StoreTest = Stage;
using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(StoreTest, KeepsValuesOfEachKind) {
  const int64_t most = std::numeric_limits<int64_t>::max();
  Store::SetInt("number", most);
  Store::SetFloat("coins", 0.1f);
  Store::SetText("name", "骷髅 'o' \"x\"");
  Store::SetText("gone", "x");
  Store::Delete("gone");
  // The first round reads from the store that wrote the values, the second from the file opened
  // anew.
  for (int opening = 0; opening < 2; ++opening, Store::Close()) {
    EXPECT_EQ(Store::GetInt("number"), most);
    EXPECT_EQ(Store::GetFloat("coins"), 0.1f);
    EXPECT_EQ(Store::GetText("name"), "骷髅 'o' \"x\"");
    // A value of another kind counts as missing: "coins" holds a float, so asking for an int gives
    // the fallback.
    EXPECT_EQ(Store::GetInt("coins", 7), 7);
    EXPECT_EQ(Store::GetText("gone", "fallback"), "fallback");
  }
  Store::DeleteAll();
  Store::Close();
  EXPECT_FALSE(Store::Has("number"));
}

namespace {
/// Sets value after value and tells of each that is set, until a thread of its own kills it.
void WriteUntilKilled() {
  Store::Close();
  std::filesystem::remove_all(Files::PlayerData().parent_path());  // this process gets no chance to tidy up
  Files::SetPlayerData(std::getenv("ODD_KILLED"));
  std::ofstream told(Files::PlayerData() / "told");
  std::atomic<int> count = 0;
  const std::jthread killer([&] {
    while (count < 2000) std::this_thread::yield();
    raise(SIGKILL);
  });
  while (true) {
    // The order of these steps is what the test measures: the number is stored, then one letter is
    // told, then the text is stored. The letters thus count the numbers that were surely set. The
    // flush hands each letter to the system, where it outlives the process.
    Store::SetInt("count", ++count);
    told << 'x' << std::flush;
    Store::SetText("text", std::string(500, 'x') + std::to_string(count));
  }
}
}  // namespace

TEST_F(StoreTest, AKillLosesAtMostTheValueBeingSet) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // The threadsafe style starts the program again for the child, which has a data folder of its
  // own by then. The final 0 keeps it from replacing the parent's path.
  setenv("ODD_KILLED", Files::PlayerData().c_str(), 0);  // the child runs this line, too
  EXPECT_EXIT(WriteUntilKilled(), testing::KilledBySignal(SIGKILL), "");
  unsetenv("ODD_KILLED");

  const auto written = static_cast<int64_t>(std::filesystem::file_size(Files::PlayerData() / "told"));
  // The counter reaches 2000 before that value is stored, so the kill may come when only 1999
  // letters are written.
  EXPECT_GE(written, 1999);
  // A kill between storing the number and telling of it leaves the number one ahead; a kill before
  // the text is stored leaves the text one behind. The "x" before the number keeps 1999 from
  // matching the end of a longer one.
  EXPECT_THAT(Store::GetInt("count"), testing::AnyOf(written, written + 1));
  EXPECT_THAT(Store::GetText("text"), testing::AnyOf(testing::EndsWith("x" + std::to_string(written - 1)),
                                                     testing::EndsWith("x" + std::to_string(written))));
}

TEST_F(StoreTest, ADamagedFileIsSetAside) {
  const auto file = Files::PlayerData() / "player.db";
  // The second round must find a new name, or it would overwrite the file kept in the first.
  for (int time = 1; time <= 2; ++time) {
    ASSERT_TRUE(Files::Write(file, "not what it should be"));
    EXPECT_EQ(Store::GetInt("count", 5), 5);
    const std::string aside = Join("player-damaged-", time, ".db");
    EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(testing::AllOf(HasSubstr("player.db"), HasSubstr(aside))));
    EXPECT_EQ(Files::Read(Files::PlayerData() / aside), "not what it should be");
    Store::SetInt("count", 6);
    Store::Close();
    EXPECT_EQ(Store::GetInt("count"), 6);
    Store::Close();
  }
}

TEST_F(StoreTest, AFileThatOpensButDoesNotWorkIsSetAside) {
  const auto file = Files::PlayerData() / "player.db";
  const auto damage = [&](auto change) {
    Store::SetInt("count", 1);
    Store::Close();
    std::string bytes = Files::Read(file).value();
    change(bytes);
    ASSERT_TRUE(Files::Write(file, bytes));
    // The sum shows whether the old value was readable: 11 if "count" was carried over, 10 if it
    // was lost.
    Store::SetInt("more", Store::GetInt("count") + 10);
    Store::Close();
    EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("set aside")));
  };
  damage([](std::string& bytes) { bytes[18] = 3; });  // the version that may write it
  EXPECT_EQ(Store::GetInt("more"), 11) << "what can be read is taken along";
  EXPECT_EQ(Store::GetInt("count"), 1);
  // The new name is as long as the old, so nothing in the file moves, but queries for the column
  // fail and nothing can be rescued.
  damage([](std::string& bytes) { bytes[bytes.find("value")] = 'w'; });  // the name of a column
  EXPECT_EQ(Store::GetInt("more"), 10);
}

TEST_F(StoreTest, KnowsWhenAnotherGameHoldsTheFile) {
  Store::SetInt("count", 1);
  Store::Close();
  sqlite3* other = nullptr;
  sqlite3_open((Files::PlayerData() / "player.db").c_str(), &other);
  sqlite3_exec(other, "PRAGMA locking_mode = EXCLUSIVE; SELECT * FROM kept", nullptr, nullptr, nullptr);
  EXPECT_TRUE(Store::IsInUseElsewhere());
  Store::Close();
  sqlite3_close(other);
  EXPECT_FALSE(Store::IsInUseElsewhere());
  EXPECT_EQ(Store::GetInt("count"), 1);
}
