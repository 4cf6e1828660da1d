/*
 * Reads the layer names and the rules of contact from "Config/Layers" once, at the first question,
 * and answers from that table. Contacts begin with every bit set, and the rules only take bits
 * away, so no later rule can bring a contact back.
 */
#include "engine/scene/layer.h"

#include <array>
#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/scene/scene.h"
#include "engine/system/log.h"

namespace Layer {
namespace {
constexpr int count = 32;

struct Layers {
  std::map<std::string, int, std::less<>> numbers{{"Default", Default}, {"UI", UI}};
  std::array<unsigned, count> contacts;

  Layers() {
    contacts.fill(~0u);
    ReadResource("Config/Layers", [this](const SceneItem& text) { Read(text); });
  }

  void Read(const SceneItem& text) {
    const SceneItem names = text["names"], apart = text["apart"];
    // Names come first, because the two kinds of rules below may use them.
    for (const auto& [name, number] : names.Record().items()) numbers[name] = Of(text.With(number));
    for (int i = 0, pairs = apart.Count(); i < pairs; ++i) KeepApart(Of(apart[i][0]), Of(apart[i][1]));
    if (text.Has("only")) ReadOnly(text["only"]);
  }

  void ReadOnly(const SceneItem& only) {
    for (const auto& [name, list] : only.Record().items()) {
      const int layer = Of(only.With(Json(name)));
      const SceneItem others = only.With(list);
      unsigned met = 0;
      for (int i = 0, all = others.Count(); i < all; ++i) met |= Mask(Of(others[i]));
      // What the list does not name is cut off, the layer itself included. With 8: [0], met is 1,
      // and layer 8 keeps only layer 0.
      for (int other = 0; other < count; ++other)
        if (!(met & Mask(other))) KeepApart(layer, other);
    }
  }

  void KeepApart(int a, int b) {
    // Both rows change, so that the table stays symmetric: for 0 and 5, row 0 loses bit 5 and row
    // 5 loses bit 0.
    contacts[a] &= ~Mask(b);
    contacts[b] &= ~Mask(a);
  }

  int Of(const SceneItem& item) const {
    if (!item.IsText()) return static_cast<int>(item.Within(0, count - 1));
    const auto found = numbers.find(item.Text());
    if (found == numbers.end()) item.Error("there is no layer \"" + item.Text() + "\"");
    return found == numbers.end() ? Default : found->second;
  }
};

const Layers& Known() {
  static const Layers layers;
  return layers;
}
}  // namespace

int Of(const SceneItem& item) { return Known().Of(item); }

int Named(std::string_view name) {
  const auto found = Known().numbers.find(name);
  if (found != Known().numbers.end()) return found->second;
  LogError("there is no layer \"", name, "\"");
  return Default;
}

// The layer indexes the table unchecked, so it must be from 0 to 31.
unsigned Contacts(int layer) { return Known().contacts[layer]; }
}  // namespace Layer
