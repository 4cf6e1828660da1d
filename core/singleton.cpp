#include "core/singleton.h"

#include "engine/loop.h"

COMPONENT(Singleton);

namespace {
Ref<Singleton> instance;
}

Singleton& Singleton::Instance() {
  if (!instance) Node::Create("Singleton", Loop::Root())->Add<Singleton>();
  return *instance;
}

Singleton::Singleton() { instance = this; }
