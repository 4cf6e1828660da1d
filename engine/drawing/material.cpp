/*
 * Reads a material from its resource text; if none is read, the defaults stay.
 */
#include "engine/drawing/material.h"

Material LoadMaterial(std::string_view path) {
  Material material;
  ReadResource(path, [&](const SceneItem& text) { material.isGrey = text["grey"]; });
  return material;
}

void FromScene(const SceneItem& item, Material& out) { out = LoadMaterial(item.Text()); }
