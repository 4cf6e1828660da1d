/*
 * Keeps a table of slots that turns a handle into its object, or into null once that object is
 * gone. A handle holds an index and the slot's generation; a release raises the generation, so old
 * handles stop matching while the index is used again. Reserve gives out a handle ahead of its
 * object, and Use passes it to the next constructor.
 */
#include "engine/scene/object.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <vector>

#include "engine/system/log.h"

namespace {
struct Slot {
  Object* object = nullptr;
  uint32_t generation = 1;
};

/// Slot 0 stays empty, so that a handle of zeros finds nothing. Never destroyed: objects with static
/// lifetime give their slots back after everything else is gone.
std::vector<Slot>& Slots() {
  static auto& slots = *new std::vector<Slot>(1);
  return slots;
}
std::vector<uint32_t>& FreeSlots() {
  static auto& free = *new std::vector<uint32_t>;
  return free;
}
Handle next;
}  // namespace

// This base is constructed before the fields of a derived class, so the derived object takes the
// reserved handle before an object among its fields could.
Object::Object() : handle(next == Handle{} ? Reserve() : std::exchange(next, {})) {
  Slots()[handle.index].object = this;
}

Object::~Object() { Forget(); }

void Object::Forget() { Release(handle); }

Object* Object::Find(Handle handle) {
  const Slot& slot = Slots()[handle.index];
  return slot.generation == handle.generation ? slot.object : nullptr;
}

Handle Object::Reserve() {
  if (FreeSlots().empty()) {
    Slots().emplace_back();
    return {static_cast<uint32_t>(Slots().size() - 1), 1};
  }
  const uint32_t index = FreeSlots().back();
  FreeSlots().pop_back();
  return {index, Slots()[index].generation};
}

void Object::Use(Handle reserved) { next = reserved; }

void Object::Release(Handle handle) {
  Slot& slot = Slots()[handle.index];
  // A second release, as when the destructor follows Forget, no longer matches and does nothing:
  // {5, 1} leaves slot 5 at generation 2.
  if (handle.index == 0 || slot.generation != handle.generation) return;
  slot = {nullptr, slot.generation + 1};
  FreeSlots().push_back(handle.index);
}

std::string TypeName(const std::type_info& type) {
  const std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  const std::string full = name ? name.get() : type.name();
  // Without a colon rfind gives npos, and npos + 1 is 0: the whole name.
  return full.substr(full.rfind(':') + 1);
}

MissingReference::MissingReference(const char* field, const std::type_info& type)
    : std::runtime_error(Join(*field ? field : "a reference", " (", TypeName(type), ") is missing")) {}
