/*
 * Packs pictures onto shared pages, and gives one longer than 1024 pixels a page to itself. A new
 * place tries the current shared page first and opens another when that has no room or no texture
 * left. Pages enter and leave the registry by themselves, while the places own them. Taking a
 * page's texture away is how places learn that their picture is lost, since Get() then returns
 * nothing.
 */
#include "engine/drawing/atlas.h"

#include <SDL.h>

#include <algorithm>
#include <set>
#include <vector>

#include "engine/drawing/texture.h"

namespace {
constexpr int pageSize = 2048, gap = 1;
constexpr int largest = 1024;  // pictures longer than this get a page of their own
constexpr Vec2 whiteSpot{2.0f / pageSize, 2.0f / pageSize};
constexpr int whiteSize = 4;

/// All pages that have their texture.
std::set<AtlasPage*>& Pages() {
  static auto& pages = *new std::set<AtlasPage*>;  // outlives the pictures with static lifetime
  return pages;
}
}  // namespace

/// Keeps its pictures under a skyline: each goes where its top ends lowest.
struct AtlasPage {
  AtlasPage(int width, int height) : width(width), height(height), texture(width, height, Texture::Written) {
    Pages().insert(this);
  }
  ~AtlasPage() { Pages().erase(this); }
  size_t Bytes() const { return static_cast<size_t>(width) * height * 4; }

  /// The upper left corner of a free place; a negative one when the page is full.
  SDL_Point Place(int w, int h) {
    // Still this value after the search when nothing fits. The first bestY, one row too low, makes
    // the test below accept only places that end within the page.
    size_t best = skyline.size();
    int bestY = height - h + 1;
    for (size_t i = 0; i < skyline.size() && skyline[i].x + w <= width; ++i) {
      int y = 0;
      // A picture rests on the lowest-reaching step under its whole width, so the greatest y
      // counts.
      for (size_t j = i; j < skyline.size() && skyline[j].x < skyline[i].x + w; ++j)
        y = std::max(y, skyline[j].y);
      if (y < bestY) best = i, bestY = y;
    }
    if (best == skyline.size()) return {-1, -1};
    const int x = skyline[best].x, end = x + w;
    const auto first = skyline.begin() + static_cast<std::ptrdiff_t>(best);
    auto next = first;
    int level = 0;  // of the last step that it covers
    while (next != skyline.end() && next->x < end) level = next++->y;
    const bool isCut = (next == skyline.end() ? width : next->x) > end;
    // The steps underneath give way to one at the new lower edge, and the rest of a half covered
    // step keeps its old level. On a new page the white block leaves {0, 4}, {4, 0}; a place of
    // 102 x 52 then goes to 4, 0 and leaves {0, 4}, {4, 52}, {106, 0}.
    const auto placed = skyline.insert(skyline.erase(first, next), {x, bestY + h});
    if (isCut) skyline.insert(placed + 1, {end, level});
    return {x, bestY};
  }

  int width, height;
  Texture texture;
  std::vector<SDL_Point> skyline{{0, 0}};  // where each step starts, and how low it lies
};

namespace {
// Weak, so that the page goes with its last picture.
std::weak_ptr<AtlasPage> current;

std::shared_ptr<AtlasPage> NewPage() {
  auto page = std::make_shared<AtlasPage>(pageSize, pageSize);
  if (SDL_Texture* texture = page->texture.Get()) {
    uint32_t white[whiteSize * whiteSize];
    std::ranges::fill(white, ~0u);
    page->texture.Write({0, 0, whiteSize, whiteSize}, white, whiteSize * 4);
    // This mark also tells shared pages from those of large pictures, which never get it.
    SDL_SetTextureUserData(texture, const_cast<Vec2*>(&whiteSpot));
  }
  // Must be the first place taken: only then is it the corner where the white was written.
  page->Place(whiteSize, whiteSize);
  current = page;
  return page;
}

/// The picture with its outermost pixels repeated around it, so that smooth scaling finds no foreign ones.
void WriteWithBorder(Texture& texture, int x, int y, const SDL_Surface& picture) {
  const int w = picture.w, h = picture.h;
  static std::vector<uint32_t> pixels;
  pixels.resize(static_cast<size_t>(w + 2) * (h + 2));
  for (int row = 0; row < h + 2; ++row) {
    // Clamping repeats the first and last row: a picture 3 high is read as rows 0, 0, 1, 2, 2. The
    // pitch counts bytes, hence the char pointer.
    const auto* from = reinterpret_cast<const uint32_t*>(static_cast<const char*>(picture.pixels) +
                                                         std::clamp(row - 1, 0, h - 1) * picture.pitch);
    uint32_t* to = &pixels[static_cast<size_t>(row) * (w + 2)];
    std::copy_n(from, w, to + 1);
    to[0] = from[0], to[w + 1] = from[w - 1];
  }
  texture.Write({x, y, w + 2, h + 2}, pixels.data(), (w + 2) * 4);
}
}  // namespace

AtlasPlace::AtlasPlace(const SDL_Surface& picture) {
  if (picture.w < 1 || picture.h < 1) return;
  if (std::max(picture.w, picture.h) > largest) {
    page = std::make_shared<AtlasPage>(picture.w, picture.h);
    page->texture.Write({0, 0, picture.w, picture.h}, picture.pixels, picture.pitch);
    area = {0, 0, 1, 1};
    return;
  }
  const int w = picture.w + 2 * gap, h = picture.h + 2 * gap;
  page = current.lock();
  // The current page may still be held by old places after its texture was freed, so having a page
  // is not enough.
  SDL_Point at = page && page->texture.Get() ? page->Place(w, h) : SDL_Point{-1, -1};
  if (at.x < 0) {
    page = NewPage();
    at = page->Place(w, h);
  }
  WriteWithBorder(page->texture, at.x, at.y, picture);
  constexpr float unit = 1.0f / pageSize;
  // Leaves the border out: 100 x 50 pixels placed at 4, 0 get the area 5, 1, 100, 50, each divided
  // by 2048.
  area = {(at.x + gap) * unit, (at.y + gap) * unit, picture.w * unit, picture.h * unit};
}

Sprite::Place AtlasPlace::Get() const {
  if (!page || !page->texture.Get()) return {};
  return {page->texture.Get(), area};
}

namespace Atlas {
const Vec2* WhiteSpot(SDL_Texture* page) {
  return page ? static_cast<const Vec2*>(SDL_GetTextureUserData(page)) : nullptr;
}

size_t Memory() {
  size_t bytes = 0;
  for (const AtlasPage* page : Pages()) bytes += page->Bytes();
  return bytes;
}

int SharedPages() {
  const auto isShared = [](const AtlasPage* page) { return WhiteSpot(page->texture.Get()) != nullptr; };
  return static_cast<int>(std::ranges::count_if(Pages(), isShared));
}

void StartAnew() {
  // The pages live on without texture until their places let go; their destructors then find
  // nothing to erase.
  for (AtlasPage* page : std::exchange(Pages(), {})) page->texture = {};
}

void FreeSharedPages() {
  std::erase_if(Pages(), [](AtlasPage* page) {
    // Has to be asked before the texture goes, because the mark hangs on it.
    const bool isShared = WhiteSpot(page->texture.Get());
    if (isShared) page->texture = {};
    return isShared;
  });
}
}  // namespace Atlas
