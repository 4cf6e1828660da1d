#include "engine/store.h"

#include <signal.h>
#include <sys/wait.h>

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
  for (int opening = 0; opening < 2; ++opening, Store::Close()) {
    EXPECT_EQ(Store::GetInt("number"), most);
    EXPECT_EQ(Store::GetFloat("coins"), 0.1f);
    EXPECT_EQ(Store::GetText("name"), "骷髅 'o' \"x\"");
    EXPECT_EQ(Store::GetInt("coins", 7), 7);
    EXPECT_EQ(Store::GetText("gone", "fallback"), "fallback");
  }
  Store::DeleteAll();
  Store::Close();
  EXPECT_FALSE(Store::Has("number"));
}

TEST_F(StoreTest, AKillLosesAtMostTheValueBeingSet) {
  int pipes[2];
  ASSERT_EQ(pipe(pipes), 0);
  const pid_t writer = fork();
  if (writer == 0) {
    for (int i = 1;; ++i) {
      Store::SetInt("count", i);
      Store::SetText("text", std::string(500, 'x') + std::to_string(i));
      if (write(pipes[1], "x", 1) != 1) _exit(1);
    }
  }
  close(pipes[1]);
  char told[4096];
  int64_t written = 0;
  for (ssize_t count; (count = read(pipes[0], told, sizeof told)) > 0; written += count)
    if (written > 3000) kill(writer, SIGKILL);
  close(pipes[0]);
  waitpid(writer, nullptr, 0);

  EXPECT_THAT(Store::GetInt("count"), testing::AnyOf(written, written + 1));
  EXPECT_THAT(Store::GetText("text"), testing::AnyOf(testing::EndsWith("x" + std::to_string(written)),
                                                     testing::EndsWith("x" + std::to_string(written + 1))));
}

TEST_F(StoreTest, ADamagedFileIsSetAside) {
  const auto file = Files::PlayerData() / "player.db";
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
