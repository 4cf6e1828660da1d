#pragma once

#include <filesystem>
#include <memory>

#include "engine/drawing/image.h"
#include "engine/drawing/video_reader.h"
#include "engine/drawing/writable_picture.h"

/// Shows a video round and round, without its sound. In scenes: `"video": "SmallAd/film"` for the resource
/// "SmallAd/film.mp4". While there is nothing to show it shows nothing.
class VideoPlayer : public RawImage {
 public:
  /// A file of the player's own folder.
  void SetFile(std::filesystem::path to);
  void Play();

  void Enabled() override { Play(); }
  void Disabled() override;
  void Animate() override;

 private:
  void Show();

  std::string film = Scene("film", "");
  std::filesystem::path file;
  std::unique_ptr<VideoReader> reader;
  std::shared_ptr<WritablePicture> picture;
  double time = 0, next = 0;  // since the film began; of the frame to show next
};
