#include "engine/drawing/material.h"

Material LoadMaterial(std::string_view path) {
  const auto text = LoadJson(path);
  return {text && text->value("grey", false)};
}

void FromScene(const SceneItem& item, Material& out) { out = LoadMaterial(item.Text()); }
