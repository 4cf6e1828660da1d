/*
 * Creates the hub on first use; the constructor sets `instance`, so Instance() can ignore what Add
 * returns.
 */
#include "core/singleton.h"

#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"

COMPONENT(Singleton);

namespace {
Ref<Singleton> instance;
}

Singleton& Singleton::Instance() {
  if (!instance) Node::Create("Singleton", Loop::Root())->Add<Singleton>();
  return *instance;
}

Singleton::Singleton() { instance = this; }

void Singleton::Created() { Scenes::Keep(node); }
