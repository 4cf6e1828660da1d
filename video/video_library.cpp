// The library that reads videos; engine/drawing/video_reader.h tells how the game uses it.
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <vector>

#include "engine/drawing/video_reader.h"

namespace {
/// Ends what the C libraries have made.
template <auto free>
struct Free {
  template <class T>
  void operator()(T* object) const {
    free(&object);
  }
};

class Reader : public VideoReader {
 public:
  bool Open(const char* name) {
    AVFormatContext* opened = nullptr;
    // Only as a film: a playlist would name other files and addresses, and the library would read those.
    if (avformat_open_input(&opened, name, av_find_input_format("mp4"), nullptr) < 0) return false;
    file.reset(opened);
    if (avformat_find_stream_info(opened, nullptr) < 0) return false;
    const AVCodec* codec = nullptr;
    stream = av_find_best_stream(opened, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
    if (stream < 0) return false;
    decoder.reset(avcodec_alloc_context3(codec));
    if (avcodec_parameters_to_context(decoder.get(), opened->streams[stream]->codecpar) < 0) return false;
    constexpr int largest = 4096;
    decoder->max_pixels = largest * largest;  // later frames that are larger are left out
    if (avcodec_open2(decoder.get(), codec, nullptr) < 0) return false;
    width = decoder->width, height = decoder->height;
    if (width <= 0 || height <= 0 || width > largest || height > largest) return false;
    constexpr size_t behind = 64;  // the scaler writes whole blocks, also at the end of the last row
    pixels.resize(size_t{4} * width * height + behind);
    return true;
  }

  int Width() const override { return width; }
  int Height() const override { return height; }
  const uint8_t* Pixels() const override { return pixels.data(); }

  double Next() override {
    while (avcodec_receive_frame(decoder.get(), frame.get()) < 0) {
      if (isAtEnd) return -1;
      isAtEnd = av_read_frame(file.get(), packet.get()) < 0;
      if (isAtEnd || packet->stream_index == stream)
        avcodec_send_packet(decoder.get(), isAtEnd ? nullptr : packet.get());
      av_packet_unref(packet.get());
    }
    Convert();
    const double time =
        static_cast<double>(frame->best_effort_timestamp) * av_q2d(file->streams[stream]->time_base);
    return std::max(time, 0.0);
  }

 private:
  /// A film may change its size on the way. It is shown in the one that it began with.
  void Convert() {
    scaler =
        sws_getCachedContext(scaler, frame->width, frame->height, static_cast<AVPixelFormat>(frame->format),
                             width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    uint8_t* const to[4] = {pixels.data()};  // the library reads four of each
    const int pitch[4] = {4 * width};
    if (scaler) sws_scale(scaler, frame->data, frame->linesize, 0, frame->height, to, pitch);
  }

 public:
  ~Reader() override { sws_freeContext(scaler); }

 private:
  std::unique_ptr<AVFormatContext, Free<avformat_close_input>> file;
  std::unique_ptr<AVCodecContext, Free<avcodec_free_context>> decoder;
  std::unique_ptr<AVFrame, Free<av_frame_free>> frame{av_frame_alloc()};
  std::unique_ptr<AVPacket, Free<av_packet_free>> packet{av_packet_alloc()};
  SwsContext* scaler = nullptr;
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;
  int stream = -1;
  bool isAtEnd = false;
};
}  // namespace

extern "C" VideoReader* OpenVideo(const char* file) {
  auto reader = std::make_unique<Reader>();
  return reader->Open(file) ? reader.release() : nullptr;
}
