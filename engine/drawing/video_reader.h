#pragma once

#include <cstdint>

/// Reads a video file frame by frame. What does the reading is a library of its own ("odd-video"), which is
/// loaded when the first video plays, so that the game also starts on machines without it.
class VideoReader {
 public:
  virtual ~VideoReader() = default;
  virtual int Width() const = 0;
  virtual int Height() const = 0;
  /// Goes on to the next frame and returns the second at which it shows; below 0 at the end.
  virtual double Next() = 0;
  /// The frame's pixels of four bytes (red, green, blue, alpha), the top row first, without gaps.
  virtual const uint8_t* Pixels() const = 0;
};

/// What the library offers under the name "OpenVideo": null when the file is no video.
using OpenVideoFunction = VideoReader* (*)(const char* file);
