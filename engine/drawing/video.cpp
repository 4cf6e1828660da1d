#include "engine/drawing/video.h"

#include <dlfcn.h>

#include "engine/system/files.h"
#include "engine/system/log.h"

COMPONENT(VideoPlayer, "video", "film");

namespace {
/// The library beside the program; null, after one line that tells why, when it does not load.
OpenVideoFunction Library() {
  static const auto open = [] {
    const auto file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "libodd-video.so";
    void* library = dlopen(file.c_str(), RTLD_NOW);
    void* function = library ? dlsym(library, "OpenVideo") : nullptr;
    if (!function) Log("videos cannot be played: ", dlerror());
    return reinterpret_cast<OpenVideoFunction>(function);
  }();
  return open;
}
}  // namespace

void VideoPlayer::SetFile(std::filesystem::path to) {
  file = std::move(to);
  reader.reset();
  if (IsRunning()) Play();
}

void VideoPlayer::Play() {
  const auto wanted = file.empty() && !film.empty() ? Files::Resource(film, ".mp4") : file;
  if (wanted.empty() || !Library()) return;
  reader.reset(Library()(wanted.c_str()));
  if (!reader) return Log(wanted.filename().string(), " is no video");
  picture = std::make_shared<WritablePicture>(reader->Width(), reader->Height());
  texture = picture;
  time = 0;
  next = reader->Next();
}

void VideoPlayer::Disabled() { reader.reset(); }

void VideoPlayer::Animate() {
  if (!reader) return;
  time += Time::Delta();
  // Enough for 60 a second in the game's longest frame. A broken film may have all of them at one moment.
  constexpr int mostAtOnce = 8;
  for (int shown = 0; shown < mostAtOnce && next >= 0 && next <= time; ++shown) {
    Show();
    next = reader->Next();
  }
  if (next < 0) Play();
}

void VideoPlayer::Show() {
  const uint8_t* pixel = reader->Pixels();
  for (int row = reader->Height() - 1; row >= 0; --row)
    for (int column = 0; column < reader->Width(); ++column, pixel += 4)
      picture->Set(column, row, {pixel[0], pixel[1], pixel[2], pixel[3]});
}
