#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/scene.h"

struct SDL_Surface;
struct SDL_Texture;

/// Pixels in memory, four bytes each: red, green, blue, alpha.
struct FreeSurface {
  void operator()(SDL_Surface* surface) const;
};
using Pixels = std::unique_ptr<SDL_Surface, FreeSurface>;

/// A picture at its own size in canvas units. One from a file is drawn when first shown, as large as the
/// window needs it, on a page that it shares with others, so that a scene takes few draw calls.
class Sprite {
 public:
  virtual ~Sprite() = default;
  virtual Vec2 Size() const = 0;
  /// Where it lies on its page, in fractions of the page from its upper left corner; makes the picture when
  /// needed. Without a window there is no page.
  struct Place {
    SDL_Texture* page = nullptr;
    Rect area;
  };
  virtual Place OnPage() const = 0;
  /// Its pixels, for those who change them; null where it cannot tell them.
  virtual Pixels Draw(float /*pixelsPerUnit*/) const { return nullptr; }

  /// The spot by which it stands, hangs or turns, in fractions from the lower left corner.
  virtual Vec2 Point() const { return {0.5f, 0.5f}; }
  /// How far its corners reach, which keep their shape when it is stretched.
  struct Borders {
    float left = 0, right = 0, top = 0, bottom = 0;
    constexpr bool operator==(const Borders&) const = default;
  };
  virtual Borders Corners() const { return {}; }
  /// The same picture in greys; null for one that has no such twin.
  virtual std::shared_ptr<const Sprite> Grey() const { return nullptr; }
};
using SpriteRef = std::shared_ptr<const Sprite>;

/// Colours of an SVG to replace by others before it is drawn: {"#ff0001", "#f6c9a0"}.
using Recolouring = std::map<std::string, std::string>;

/// The picture at a resource path; null when there is none. Loading it twice gives the same one.
SpriteRef LoadSprite(std::string_view path, const Recolouring& colours = {});
/// Forgets the pictures that nothing uses any more; in a window, only when they take too much room.
void DropUnusedSprites();
/// For a moment in which much is loaded anyway. One picture that stays in use holds its whole page, so the
/// pages only ever get more: when they take too much room the shared ones are freed, and what shows is drawn
/// again.
void RepackSprites();
/// Draws all pictures in use anew, after a change of the window's size.
void RedrawSprites();

/// In scenes a picture is its resource path.
void FromScene(const SceneItem& item, SpriteRef& out);
