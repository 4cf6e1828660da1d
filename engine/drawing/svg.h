#pragma once

#include <string_view>

#include "engine/drawing/sprite.h"

/// Draws the text of an SVG so that it fills a picture of that size. It knows groups, paths, the basic
/// shapes, plain fills and strokes, dashes and linear gradients; it throws what else it meets, and what is
/// wrong.
///
/// The image library reads SVG too, but goes over all of the picture for every shape: the place of one level
/// took it a fifth of a second.
Pixels DrawSvg(std::string_view text, int width, int height);
