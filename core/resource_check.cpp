/*
 * Loads or looks up resources so that faults end as error lines in the log book, which
 * CheckResources returns as its result. It walks the resource folder, where CheckFile picks a
 * check by ending and folder, and then scans the source code line by line for quoted paths and
 * sound names. The sheets are loaded first, because CheckNames looks up text keys in them.
 */
#include "core/resource_check.h"

#include "core/music_mgr.h"
#include "core/singleton.h"
#include "core/spare/small_ad_mgr.h"
#include "core/table_mgr.h"
#include "engine/drawing/font.h"
#include "engine/drawing/material.h"
#include "engine/drawing/picture_file.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/sound.h"

namespace {
namespace fs = std::filesystem;

/// All files below a folder, by their way from there.
std::vector<fs::path> FilesIn(const fs::path& folder) {
  std::vector<fs::path> files;
  // With an error code, a missing folder gives an empty walk instead of an exception.
  std::error_code absent;
  for (const auto& entry : fs::recursive_directory_iterator(folder, absent))
    if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(folder));
  // The file system promises no order; sorting keeps the error lines in the same order from run to
  // run.
  std::ranges::sort(files);
  return files;
}

// -- Files

void CheckSound(const std::string& name, const std::string& user) {
  if (!name.empty() && !fs::exists(Files::Resource("Music/" + name, ".ogg")))
    LogError("Music/", name, ": no such sound, though ", user, " names it");
}

/// The texts and the sounds of effects that a template names are there.
void CheckNames(const Json& part, const std::string& path) {
  if (const auto effect = part.find("effect"); effect != part.end()) {
    // An effect is either an object with a "sound" or the sound's name itself. Other kinds of
    // value fail the string test below.
    const Json sound = effect->is_object() ? effect->value("sound", Json()) : *effect;
    if (sound.is_string()) CheckSound(sound, path + ".json");
  }
  if (const auto key = part.find("textKey"); key != part.end() && key->is_number_integer() && *key != 0) {
    if (!TableMgr::Instance().GetLanguage(key->get<int>()))
      LogError(path, ".json: the sheet \"Language\" has no text ", *key);
  }
  // Goes down through lists and objects alike. On a list the two lookups above find nothing, so
  // only its members matter.
  for (const Json& inner : part)
    if (inner.is_structured()) CheckNames(inner, path);
}

// The catch belongs to the whole body, so a broken picture costs one error line and the remaining
// files are still checked.
void CheckPicture(const std::string& path) try {
  constexpr float tiny = 0.01f;  // all of it is read at any size
  if (const PictureFile* picture = PictureFile::Find(path, {})) picture->Draw(tiny);
} catch (const std::runtime_error& fault) {
  LogError(fault.what());
}

void CheckFile(const fs::path& file) {
  // The loaders take a path without its ending: "Music/boy.ogg" becomes "Music/boy".
  const std::string path = fs::path(file).replace_extension().generic_string();
  const fs::path ending = file.extension(), room = *file.begin();
  if (ending == ".ogg") {
    LoadSoundClip(path);
  } else if (ending == ".svg" || ending == ".png") {
    CheckPicture(path);
  } else if (ending == ".json" && room == "Font") {
    LoadFont(path);
  } else if (ending == ".json" && room == "Mat") {
    LoadMaterial(path);
  } else if (ending == ".json" && room != "Table") {
    if (const auto text = LoadJson(path)) CheckNames(*text, path);
  }
}

// -- What the code names

bool IsResource(const std::string& path) {
  // The empty ending accepts folders, and paths that already carry their ending.
  return std::ranges::any_of(std::array{".json", ".svg", ".png", ".ogg", ""},
                             [&](const char* ending) { return fs::exists(Files::Resource(path, ending)); });
}

/// A quoted text that begins with one of these folders is a resource path, unless more is joined to it.
void CheckLine(const std::string& line, const fs::path& source) {
  // A missing mark gives npos, the largest value, so the smaller of the two is still the right
  // end. The loop below stops on npos for the same reason, as npos is never less than `end`.
  const size_t end = std::min(line.find("//"), line.find("Join("));
  for (const char* folder :
       {"\"UI/", "\"FX/", "\"Font/", "\"Mat/", "\"Scene/", "\"Game/", "\"Help/", "\"SmallAd/"}) {
    for (size_t at = line.find(folder); at < end; at = line.find(folder, at + 1)) {
      // Without a closing quote on this line, the last character takes its place, which keeps the
      // positions below within the line.
      const size_t close = std::min(line.find('"', at + 1), line.size() - 1);
      const std::string path = line.substr(at + 1, close - at - 1);
      // A quote followed by " +" closes only the first part of a longer path, which cannot be
      // looked up by itself.
      if (line.compare(close + 1, 2, " +") != 0 && !IsResource(path))
        LogError(path, ": no such file, though ", source.generic_string(), " names it");
    }
  }
}

/// The same for the texts in a call of a function that plays a sound by its name.
void CheckSoundsOf(const std::string& function, const std::string& line, const fs::path& source) {
  const size_t call = line.find(function + '(');
  // Also leaves when the line has no call, since npos is at least as large as whatever the other
  // search gives.
  if (call >= line.find("//")) return;
  const size_t end = std::min(line.find(';', call), line.find("Join(", call));
  for (size_t at = line.find('"', call); at < end;) {
    const size_t close = std::min(line.find('"', at + 1), line.size() - 1);
    if (line.compare(close + 1, 2, " +") != 0)
      CheckSound(line.substr(at + 1, close - at - 1), source.generic_string());
    // Goes on behind the closing quote, which would otherwise be taken for the opening of the next
    // text.
    at = line.find('"', close + 1);
  }
}

void CheckSources(const fs::path& sources) {
  for (const char* room : {"app", "core", "levelkit", "levels", "screens", "meta"}) {
    for (const fs::path& file : FilesIn(sources / room)) {
      if (file.extension() == ".md") continue;
      std::istringstream lines(Files::Read(sources / room / file).value_or(""));
      for (std::string line; std::getline(lines, line);) {
        CheckLine(line, room / file);
        for (const char* function : {"PlaySound", "PlayerSound", "SoundAfter"})
          CheckSoundsOf(function, line, room / file);
      }
    }
  }
}
}  // namespace

std::vector<std::string> CheckResources(const fs::path& sources) {
  TableMgr::Instance().Init();
  LogBook::SetQuiet(true);
  for (const char* folder : {"Kit", "UI/Pieces"}) PictureFile::CheckPieces(folder);
  for (const fs::path& file : FilesIn(Files::ResourceRoot())) CheckFile(file);
  Layer::Named("Default");
  DeathConfig::Load();
  // PlayerBoy and PlayerGirl pass constants, not quoted texts, so the scan of the sources would
  // not find these names.
  for (const char* name : {MusicMgr::Bgm1, MusicMgr::Boy, MusicMgr::Girl}) CheckSound(name, "MusicMgr");
  *Hub().m_SmallAdMgr;  // reads its settings
  CheckSources(sources);
  LogBook::SetQuiet(false);
  return LogBook::TakeErrors();
}
