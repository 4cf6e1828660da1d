#pragma once

#include <string_view>

class SceneItem;

/// Layers sort objects for touches, cameras and physics. They are numbers from 0 to 31; the file
/// "Config/Layers" names them and tells which of them meet in physics.
namespace Layer {
inline constexpr int Default = 0, UI = 5;

/// The number of a named layer; the default one, with an error line, when there is no such name.
int Named(std::string_view name);
/// The layer that a scene gives by its name or its number.
int Of(const SceneItem& item);
/// The bit mask of one layer.
constexpr unsigned Mask(int layer) { return 1u << layer; }
/// The mask of all layers that a layer meets in physics.
unsigned Contacts(int layer);
}  // namespace Layer
