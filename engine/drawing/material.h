#pragma once

#include "engine/scene/scene.h"

/// How an image shows its picture when not as it is drawn: a text such as {"grey": true}.
struct Material {
  bool isGrey = false;
};

/// The plain one, with an error line, when there is none at that resource path.
Material LoadMaterial(std::string_view path);
void FromScene(const SceneItem& item, Material& out);
