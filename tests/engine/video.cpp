/*
 * Makes small MP4 files in memory, writes them to the test's folder and looks at the texture that
 * VideoPlayer shows after some time. Number and Numbers write the binary fields, Box wraps them,
 * Jpeg makes the frames and Film puts it all together. Since each frame is a picture of its own, a
 * film can hold sizes that its header does not tell.
 */
#include "engine/drawing/video.h"

#include <SDL_image.h>

#include "tests/stage.h"

namespace {
// Writes the highest byte first, as MP4 wants it: Number(258, 2) gives the bytes 1 and 2. No more
// than four bytes may be asked for, as a shift by 32 or more is undefined.
std::string Number(uint32_t number, int bytes) {
  std::string text;
  while (bytes-- > 0) text += static_cast<char>(number >> 8 * bytes);
  return text;
}
std::string Numbers(const std::vector<uint32_t>& numbers) {
  std::string text;
  for (const uint32_t number : numbers) text += Number(number, 4);
  return text;
}
std::string Zeros(size_t count) { return std::string(count, '\0'); }
/// A part of an MP4 file: its length, its name, and what is in it.
std::string Box(const std::string& name, const std::string& content) {
  // The length counts its own four bytes and the four of the name, so an empty box has length 8.
  // The name must therefore have exactly four letters.
  return Number(static_cast<uint32_t>(8 + content.size()), 4) + name + content;
}

struct Frame {
  int width, height;
  Uint32 color;  // 0xrrggbb
};

std::string Jpeg(const Frame& frame) {
  // Room for the largest frame that is to be written. SDL writes into this very buffer, so it must
  // not change its size before the picture is done.
  std::string picture(1'000'000, '\0');
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormat(0, frame.width, frame.height, 32, SDL_PIXELFORMAT_RGB888);
  SDL_FillRect(surface, nullptr, frame.color);
  SDL_RWops* out = SDL_RWFromMem(picture.data(), static_cast<int>(picture.size()));
  EXPECT_EQ(IMG_SaveJPG_RW(surface, out, 0, 90), 0) << SDL_GetError();
  // The position tells how many bytes the picture took. It has to be read before the stream is
  // closed, and the 0 passed to IMG_SaveJPG_RW is what leaves the stream open until then.
  picture.resize(static_cast<size_t>(SDL_RWtell(out)));
  SDL_RWclose(out);
  SDL_FreeSurface(surface);
  return picture;
}

/// An MP4 file. Its frames are JPEG pictures, so each has a size of its own.
std::string Film(const std::vector<Frame>& frames, uint32_t perSecond = 1) {
  const auto count = static_cast<uint32_t>(frames.size());
  // The content of "stsz": no flags, 0 for "no common size", the number of frames, and then the
  // length of each one.
  std::vector<uint32_t> lengths{0, 0, count};
  std::string pictures;
  for (const Frame& frame : frames) {
    const std::string picture = Jpeg(frame);
    lengths.push_back(static_cast<uint32_t>(picture.size()));
    pictures += picture;
  }
  const std::string type = Box("ftyp", "isom" + Numbers({0}));
  // The header tells the size of the first frame alone, whatever the later ones have.
  const std::string size = Number(frames[0].width, 2) + Number(frames[0].height, 2);
  const std::string format = Box("jpeg", Zeros(6) + Number(1, 2) + Zeros(16) + size + Zeros(50));
  // Every frame lasts one tick, and perSecond ticks make a second. All frames lie in one chunk,
  // which begins behind "ftyp" and the eight bytes that head "mdat": 16 + 8 = 24. This is known
  // beforehand because the index comes last in the file.
  const std::string table = Box("stsd", Numbers({0, 1}) + format) + Box("stts", Numbers({0, 1, count, 1})) +
                            Box("stsc", Numbers({0, 1, 1, count, 1})) + Box("stsz", Numbers(lengths)) +
                            Box("stco", Numbers({0, 1, static_cast<uint32_t>(type.size() + 8)}));
  const std::string media = Box("mdhd", Numbers({0, 0, 0, perSecond, count, 0})) +
                            Box("hdlr", Numbers({0, 0}) + "vide" + Zeros(13)) +
                            Box("minf", Box("stbl", table));
  return type + Box("mdat", pictures) + Box("moov", Box("trak", Box("mdia", media)));
}

class VideoTest : public Stage {
 protected:
  Ref<VideoPlayer> Play(const std::string& film) {
    // The count gives each film a file of its own, beginning with film1.mp4, a name that the
    // playlist test relies on.
    const auto file = folder / Join("film", ++films, ".mp4");
    EXPECT_TRUE(Files::Write(file, film));
    const Ref<VideoPlayer> player = Node::Create("film", root)->Add<VideoPlayer>();
    player->SetFile(file);
    return player;
  }
  int films = 0;
};

TEST_F(VideoTest, AFilmKeepsTheSizeThatItBeganWith) {
  const Ref<VideoPlayer> film =
      Play(Film({{64, 64, 0xff0000}, {640, 480, 0x0000ff}, {5000, 5000, 0x00ff00}, {64, 64, 0xff0000}}));
  ASSERT_TRUE(film->texture);
  // Reads the texture anew at each call. Column 63 is the last of 64, so a large frame must have
  // been scaled to reach it with the right colour.
  const auto corner = [&] { return static_cast<const WritablePicture&>(*film->texture).Get(63, 0); };
  // At one frame a second, the three looks fall at 0.5, 1.5 and 2.5 seconds, in the middle of the
  // first, second and third frame.
  Pass(0.5f);
  EXPECT_GT(corner().red, 200);
  Pass(1);
  EXPECT_GT(corner().blue, 200);
  Pass(1);
  EXPECT_GT(corner().blue, 200) << "a frame that would fill the memory is left out";
  EXPECT_EQ(film->texture->Size(), (Vec2{64, 64}));
}

TEST_F(VideoTest, AHastyFilmDoesNotHoldUpTheGame) {
  // A hundred frames at a million a second are over after a tenth of a millisecond, so all are due
  // within one frame of the game. The picture must still be red: the player may not work through
  // them all to reach the blue one at once.
  std::vector<Frame> frames(100, {8, 8, 0xff0000});
  frames.back().color = 0x0000ff;
  const Ref<VideoPlayer> film = Play(Film(frames, 1'000'000));
  Pass(1 / 60.0f);
  EXPECT_GT(static_cast<const WritablePicture&>(*film->texture).Get(0, 0).red, 200);
}

// Whatever a frame writes behind its buffer lands in that of the next film.
TEST_F(VideoTest, FilmsOfAllSizesStayWithinTheirMemory) {
  // Holds all 60 films at once, so that their buffers are in memory together. None of the widths
  // is a multiple of four, so writing pixels in groups of four would run over the end of a row.
  std::vector<Ref<VideoPlayer>> all;
  for (const int width : {2, 6, 10})
    for (int i = 0; i < 20; ++i) all.push_back(Play(Film({{width, 2, 0xffffff}, {width, 2, 0xffffff}})));
  Pass(0.1f);
  for (const Ref<VideoPlayer>& film : all) EXPECT_TRUE(film->texture);
}

TEST_F(VideoTest, APlaylistIsNoFilm) {
  // Writes film1.mp4, which the playlist below names. The list thus points to a film that exists,
  // and still must not give a picture.
  Play(Film({{64, 64, 0xff0000}}));
  EXPECT_FALSE(Play("ffconcat version 1.0\nfile film1.mp4\n")->texture);
}
}  // namespace
