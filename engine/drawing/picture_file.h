#pragma once

#include <filesystem>
#include <optional>

#include "engine/drawing/sprite.h"

/// The file of a picture: what is known of it without drawing it, and how to draw it.
struct PictureFile {
  std::filesystem::path file;
  Vec2 size;                  // in canvas units
  std::optional<Vec2> point;  // from the upper left corner
  Sprite::Borders borders;
  Recolouring colours;  // only those that the file has
  bool isGrey = false;

  /// The SVG, or else the PNG, at a resource path; null when there is none. It is known until the next
  /// Forget.
  static const PictureFile* Find(const std::string& path, const Recolouring& colours);
  static void Forget();
  /// Gives an error line for all that is wrong with the table "pieces.tsv" of a folder.
  static void CheckPieces(const std::string& folder);
  /// Throws a line that names the file when it is broken. Any thread may draw.
  Pixels Draw(float pixelsPerUnit) const;
};
