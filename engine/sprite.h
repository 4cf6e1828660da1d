#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene.h"

struct SDL_Texture;

/// A picture at its own size in canvas units. It is drawn from an SVG or PNG file when first shown, as large
/// as the window needs it, on a page that it shares with others, so that a scene takes few draw calls.
class Sprite {
 public:
  virtual ~Sprite() = default;
  virtual Vec2 Size() const = 0;
  /// Where it lies on its page, in fractions of the page; makes the picture when needed. Without a window
  /// there is no page.
  struct Place {
    SDL_Texture* page = nullptr;
    Rect area;
  };
  virtual Place OnPage() const = 0;
};
using SpriteRef = std::shared_ptr<const Sprite>;

/// Colours of an SVG to replace by others before it is drawn: {"#ff0001", "#f6c9a0"}.
using Recolouring = std::map<std::string, std::string>;

/// The picture at a resource path; null when there is none. Loading it twice gives the same one.
SpriteRef LoadSprite(std::string_view path, const Recolouring& colours = {});
/// Forgets the pictures that nothing uses any more.
void DropUnusedSprites();

/// In scenes a picture is its resource path.
void FromScene(const SceneItem& item, SpriteRef& out);
