#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "engine/drawing/canvas.h"
#include "engine/scene/loop.h"
#include "engine/scene/scene.h"
#include "engine/system/bridge.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/platform.h"
#include "engine/system/store.h"

/// An empty world for one test, with templates and player data of the test's own. It fails the test on error
/// lines that the test has not taken.
class Stage : public testing::Test {
 protected:
  Stage() {
    Loop::Reset();
    LogBook::TakeErrors();
    Random::Seed(1);
    Canvas::SetWindow({1080, 1920});
    Platform::Pretend({.language = "en", .hasNetwork = true});
    Store::Close();
    Files::SetPlayerData(folder / "player");
    Layer::Named("Default");  // reads the game's layers, before a test brings files of its own
  }
  ~Stage() override {
    Loop::Reset();
    EXPECT_THAT(LogBook::TakeErrors(), testing::IsEmpty());
    Bridge::Connect();
    Clock::Set({});
    Store::Close();
    Files::SetResourceRoot("assets");
    std::filesystem::remove_all(folder);
    DropUnusedJson();
    DropUnusedSprites();
  }

  /// Puts a template or another text where the game looks for its resources.
  void Give(const std::string& path, const std::string& text, std::string_view ending = ".json") {
    Files::SetResourceRoot(folder);
    const auto file = Files::Resource(path, ending);
    std::filesystem::create_directories(file.parent_path());
    ASSERT_TRUE(Files::Write(file, text));
  }

  /// Links what lies in a folder of the game's resources, but for what the test writes itself.
  void Borrow(const std::string& from, const std::set<std::string>& own) {
    namespace fs = std::filesystem;
    fs::create_directories(folder / from);
    for (const auto& entry : fs::directory_iterator(fs::absolute("assets") / from)) {
      const fs::path name = entry.path().filename();
      if (!own.contains(name)) fs::create_symlink(entry.path(), folder / from / name);
    }
  }

  /// Lets game time pass in frames of a sixtieth of a second.
  void Pass(float seconds) {
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames)
      Loop::Frame(1 / 60.0f);
  }

  Node& root = Loop::Root();
  /// Of this test alone: its resources, and the player's data.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() /
      Join("odd-endings-", testing::UnitTest::GetInstance()->random_seed(), "-", getpid());
};
