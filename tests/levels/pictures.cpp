/*
 * Draws levels without a display and writes PNG files. Draw and Shoot both run the game through
 * Run::Go: Draw swaps the script for one that waits and takes a single picture, while Shoot runs a
 * play twice, first to learn its length and then with a Filming called after each frame. Both end
 * in Take, which lays its extras over the scene and removes them again. Pictures that belong on a
 * sheet go to a passing folder as 0.png, 1.png and so on, and Lay joins them, so the numbering
 * must have no gaps.
 */
#include "tests/levels/pictures.h"

#include <SDL_image.h>

#include <iomanip>
#include <iostream>

#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/system/log.h"
#include "engine/system/window.h"
#include "engine/widgets/pointer.h"
#include "levelkit/game/outlines.h"
#include "screens/ui_manager.h"

namespace Pictures {
namespace {
namespace fs = std::filesystem;
using Trail = std::vector<std::vector<Vec2>>;  // of a finger, in the world, touch by touch

// -- Single pictures

void AddCaption(Node& over, const std::string& caption) {
  const Ref<Node> plate = Node::Create("plate", over), letters = Node::Create("caption", plate);
  const Vec2 size{300, 170};
  plate->SetSize(size);
  // Puts the plate into a corner, as positions count from the middle: on a canvas of 1080 x 1920
  // its middle is at (-390, 875), so its edges meet those at -540 and 960.
  plate->SetLocalPosition(Vec2{size.x - Canvas::ScreenSize().x, Canvas::ScreenSize().y - size.y} / 2);
  plate->Add<Image>()->color = Text::ink;
  letters->SetSize(size);
  const Ref<Text> text = letters->Add<Text>();
  text->text = caption;
  text->size = 120;
  text->color = Color{};
}

/// Draws the game as it stands, and leaves nothing in it.
void Take(const fs::path& png, const std::string& caption, bool hasOutlines, const Trail& trail = {}) {
  const Ref<Node> over = Node::Create("over", Canvas::Main()->node);
  over->Add<Order>()->order = 1000;
  if (hasOutlines) Outlines::Show()->SetParent(over);
  if (!caption.empty()) AddCaption(*over, caption);
  for (const std::vector<Vec2>& touch : trail) {
    const Ref<Line> line = Node::Create("touch", over)->Add<Line>();
    line->points = touch;
    // A touch that never moved is a single point, drawn wider so that it shows as a dot.
    line->width = touch.size() == 1 ? 44 : 14;
    line->outline = 5;
    line->color = {0.2f, 1, 0.2f};
  }
  Window::Show();
  Window::Save(png);
  over->DestroyNow();
}

/// Takes the pictures of a film as the play goes by.
struct Filming {
  const Film& film;
  float to, every;
  fs::path folder;
  int taken = 0;
  Trail trail{};

  void operator()() {
    const Touch* touch = Pointer::Touches().empty() ? Pointer::Mouse() : &Pointer::Touches().front();
    // An empty trail also starts a touch, because a picture clears it while the finger may still
    // be down. This keeps trail.back() valid in the next step.
    if (touch && (touch->phase == Touch::Began || trail.empty()))
      trail.push_back({Canvas::ScreenToWorld(touch->at)});
    if (touch && touch->phase == Touch::Moved) trail.back().push_back(Canvas::ScreenToWorld(touch->at));
    const float due = film.from + static_cast<float>(taken) * every;
    // Forgets touches from long before the film, so the first picture shows those of about one
    // step, like the others.
    if (Time::Now() < film.from - every) trail.clear();
    // Frame times add up with small errors, hence the tolerance: from 2 with a step of 0.5, the
    // picture after three others is due at 3.5, and a frame at 3.4995 takes it. A call takes one
    // picture at most.
    if (Time::Now() < due - 0.001f || due > to + 0.001f) return;
    Take(folder / Join(taken++, ".png"),
         Join(std::fixed, std::setprecision(every < 0.1f ? 2 : 1), Time::Now()), film.hasOutlines, trail);
    trail.clear();
  }
};

/// Lets the level run untouched, and draws it in a part of its device's size.
void Draw(const Still& still, float scale, const fs::path& png, const std::string& caption = "",
          bool hasScreen = true) {
  Run run = still.run;
  // Replaces the script of the run, so only its level, twin, device and seed matter, and Sheets
  // can pass a null script.
  run.play.script = [&](LevelPlayer& player) {
    // Time that has already passed counts towards the moment asked for.
    player.Wait(still.seconds - static_cast<float>(Time::Now()));
    Hub().m_UIMgr->m_Normal->SetActive(hasScreen);
    const Vec2 pixels = run.device.window * scale;
    Window::OpenOffscreen({std::round(pixels.x), std::round(pixels.y)});
    Take(png, caption, still.hasOutlines);
  };
  const Outcome outcome = run.Go();
  if (outcome.kind == Outcome::Failed)
    throw std::runtime_error(Join("level ", run.play.level, ": ", outcome.reason));
}

// -- Sheets of them

Pixels Load(const fs::path& png) {
  Pixels picture(IMG_Load(png.c_str()));
  if (!picture) throw std::runtime_error(SDL_GetError());
  return picture;
}

Pixels Paper(int width, int height) {
  Pixels paper(SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24));
  SDL_FillRect(paper.get(), nullptr, 0);
  return paper;
}

void Save(const Pixels& picture, const std::string& png) {
  if (IMG_SavePNG(picture.get(), png.c_str()) != 0) throw std::runtime_error(png + ": " + SDL_GetError());
  std::cout << png << '\n';
}

/// Lays the pictures 0.png, 1.png … of a folder in rows, on as many sheets as they need.
void Lay(const fs::path& folder, size_t columns, size_t rows, const std::string& stem) {
  constexpr int gap = 8;
  std::vector<Pixels> pictures;
  // Ends at the first missing number.
  while (fs::exists(folder / Join(pictures.size(), ".png")))
    pictures.push_back(Load(folder / Join(pictures.size(), ".png")));
  const size_t onOne = columns * rows;
  for (size_t first = 0; first < pictures.size(); first += onOne) {
    std::vector<SDL_Rect> places;
    SDL_Rect all{};
    for (size_t i = first; i < std::min(first + onOne, pictures.size()); ++i) {
      // Since first is a multiple of columns, each sheet begins with a new row, and places.back()
      // is not called on an empty list.
      const bool isNewRow = i % columns == 0;
      const int x = isNewRow ? 0 : places.back().x + places.back().w + gap;
      // A new row goes below all that is placed so far, so pictures of unequal height do not
      // overlap. With pictures of 270 x 480 in 8 columns, the tenth lies at (278, 488).
      const int y = !isNewRow ? places.back().y : places.empty() ? 0 : all.h + gap;
      SDL_UnionRect(&all, &places.emplace_back(SDL_Rect{x, y, pictures[i]->w, pictures[i]->h}), &all);
    }
    const Pixels sheet = Paper(all.w, all.h);
    for (size_t i = 0; i < places.size(); ++i)
      SDL_BlitSurface(pictures[first + i].get(), nullptr, sheet.get(), &places[i]);
    // With 24 to a sheet, picture 24 opens the second one: 24 / 24 + 1 gives stem-2.png.
    Save(sheet, first == 0 ? stem + ".png" : Join(stem, "-", first / onOne + 1, ".png"));
  }
}
}  // namespace

void Large(const Still& still, const std::string& stem) {
  Draw(still, 0.75f, stem + ".png");
  // Draw prints nothing, unlike Save.
  std::cout << stem << ".png\n";
}

void Views(const Still& still, const std::string& stem) {
  const PassingFolder folder;
  Still view = still;
  int count = 0;
  for (const Device& device : devices) {
    view.run.device = device;
    view.hasOutlines = device.name == std::string_view("slow");  // its window is the usual one
    // Brings all views to a height of 960, so that they line up in one row: 1080 x 1920 becomes
    // 540 x 960.
    Draw(view, 960 / device.window.y, folder.path / Join(count++, ".png"));
  }
  Lay(folder.path, count, 1, stem);
}

void Sheets(const std::vector<int>& levels, const std::string& stem) {
  const PassingFolder folder;
  int count = 0;
  for (const int level : levels)
    Draw({Run{{level, "", nullptr}}}, 0.375f, folder.path / Join(count++, ".png"), Join(level));
  Lay(folder.path, 5, 4, stem);
}

void Tile(const Still& still, Vec2 middle, float width, const std::string& stem) {
  constexpr Vec2 size{268, 212};
  const PassingFolder folder;
  Still wide = still;
  wide.run.device = devices[1];
  const float scale = size.x / width;
  // Pixels count downwards from the upper left corner, so y is negated. With a width of 536 the
  // scale is 0.5, and the place (100, 200) in a window of 1440 x 1920 gives (820, 760) * 0.5 -
  // (134, 106) = (276, 274).
  const Vec2 corner = (wide.run.device.window / 2 + Vec2{middle.x, -middle.y}) * scale - size / 2;
  const Vec2 room = wide.run.device.window * scale - size;
  // Checked before the level is run; a part beyond the edge would stay black in the tile.
  if (corner.x < 0 || corner.y < 0 || corner.x > room.x || corner.y > room.y)
    throw std::invalid_argument("the tile must lie within the middle 1440 x 1920 units");
  Draw(wide, scale, folder.path / "all.png", "", false);
  SDL_Rect part{static_cast<int>(corner.x), static_cast<int>(corner.y), static_cast<int>(size.x),
                static_cast<int>(size.y)};
  const Pixels tile = Paper(part.w, part.h);
  SDL_BlitSurface(Load(folder.path / "all.png").get(), &part, tile.get(), nullptr);
  Save(tile, stem + ".png");
}

Outcome Shoot(const Film& film, const std::string& stem) {
  constexpr size_t frames = 24;
  const size_t columns = film.run.device.window.x > 1080 ? 6 : 8;
  const Outcome outcome = film.run.Go();
  // A play that is stuck has waited long for nothing; after an end it is worth seeing what comes to rest.
  const float afterwards = outcome.kind == Outcome::Stuck ? 10 - LevelPlayer().patience : 1;
  // With a patience of 30, a play that got stuck at 100 s is filmed up to 80 s.
  const float to = film.to.value_or(
      outcome.seconds + (outcome.kind == Outcome::Open || outcome.kind == Outcome::Failed ? 0 : afterwards));
  // Both ends get a picture, so 24 pictures have 23 steps: 11.5 s gives one each 0.5 s. The
  // minimum keeps the step above zero. A given step may need more sheets.
  const float every = film.every.value_or(std::max(to - film.from, 0.5f) / (frames - 1));
  const PassingFolder folder;
  // The second run has to go like the first, whose times and outcome are used.
  film.run.Go([&](LevelPlayer& player) {
    Window::OpenOffscreen(film.run.device.window / 4);  // a power of two leaves the canvas exactly as it is
    player.afterFrame = Filming{film, to, every, folder.path};
  });
  Lay(folder.path, columns, frames / columns, stem);
  return outcome;
}
}  // namespace Pictures
