#include "engine/scene/layer.h"

#include <array>
#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/scene/scene.h"
#include "engine/system/log.h"

namespace Layer {
namespace {
struct Layers {
  std::map<std::string, int, std::less<>> numbers{{"Default", Default}, {"UI", UI}};
  std::array<unsigned, 32> contacts;
};

const Layers& Known() {
  static const Layers layers = [] {
    Layers all;
    all.contacts.fill(~0u);
    const auto text = LoadJson("Config/Layers");
    if (!text) return all;
    for (const auto& [name, number] : text->at("names").items()) all.numbers[name] = number;
    for (const auto& pair : text->at("apart")) {
      const int a = all.numbers.at(pair[0]), b = all.numbers.at(pair[1]);
      all.contacts[a] &= ~Mask(b);
      all.contacts[b] &= ~Mask(a);
    }
    return all;
  }();
  return layers;
}
}  // namespace

int Named(std::string_view name) {
  const auto found = Known().numbers.find(name);
  if (found != Known().numbers.end()) return found->second;
  LogError("there is no layer \"", name, "\"");
  return Default;
}

unsigned Contacts(int layer) { return Known().contacts[layer]; }
}  // namespace Layer
