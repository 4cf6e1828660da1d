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
    if (avformat_open_input(&opened, name, nullptr, nullptr) < 0) return false;
    file.reset(opened);
    if (avformat_find_stream_info(opened, nullptr) < 0) return false;
    const AVCodec* codec = nullptr;
    stream = av_find_best_stream(opened, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
    if (stream < 0) return false;
    decoder.reset(avcodec_alloc_context3(codec));
    if (avcodec_parameters_to_context(decoder.get(), opened->streams[stream]->codecpar) < 0) return false;
    if (avcodec_open2(decoder.get(), codec, nullptr) < 0) return false;
    constexpr int largest = 4096;
    if (Width() <= 0 || Height() <= 0 || Width() > largest || Height() > largest) return false;
    pixels.resize(size_t{4} * Width() * Height());
    return true;
  }

  int Width() const override { return decoder->width; }
  int Height() const override { return decoder->height; }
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
  void Convert() {
    if (frame->width != Width() || frame->height != Height()) return;  // a film does not change its size
    scaler =
        sws_getCachedContext(scaler, Width(), Height(), static_cast<AVPixelFormat>(frame->format), Width(),
                             Height(), AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    uint8_t* const to[] = {pixels.data()};
    const int pitch[] = {4 * Width()};
    if (scaler) sws_scale(scaler, frame->data, frame->linesize, 0, Height(), to, pitch);
  }

 public:
  ~Reader() override { sws_freeContext(scaler); }

 private:
  std::unique_ptr<AVFormatContext, Free<avformat_close_input>> file;
  std::unique_ptr<AVCodecContext, Free<avcodec_free_context>> decoder;
  std::unique_ptr<AVFrame, Free<av_frame_free>> frame{av_frame_alloc()};
  std::unique_ptr<AVPacket, Free<av_packet_free>> packet{av_packet_alloc()};
  SwsContext* scaler = nullptr;
  std::vector<uint8_t> pixels;
  int stream = -1;
  bool isAtEnd = false;
};
}  // namespace

extern "C" VideoReader* OpenVideo(const char* file) {
  auto reader = std::make_unique<Reader>();
  return reader->Open(file) ? reader.release() : nullptr;
}
