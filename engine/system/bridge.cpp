/*
 * Reaches the Java side through whatever Connect was given, and brings messages from it into the
 * scene. Send only queues a message under the lock; Deliver later takes the whole queue and calls
 * the offered methods on its own thread, in the order of arrival.
 */
#include "engine/system/bridge.h"

#include <mutex>

#include "engine/scene/loop.h"
#include "engine/system/log.h"

namespace Bridge {
namespace {
struct Message {
  std::string object, method, text;
};

std::function<JavaRef(const std::string&)> classes;
JavaRef activity;
std::mutex lock;
std::vector<Message> messages;

/// Calls the first offer of that name and kind of arguments, if there is one.
template <class... Args>
bool Call(const Node& object, const std::string& method, Args... arguments) {
  for (const ComponentRegistry::Offer& offer : ComponentRegistry::Offers()) {
    // The cast gives null unless the offered method takes exactly these arguments, so Deliver can
    // try the kind with a text first and then the one without.
    const auto* member = std::any_cast<void (Object::*)(Args...)>(&offer.member);
    if (!member || offer.name != method) continue;
    Object* receiver = Object::Find(object.PartOfKind(offer.isFrom));
    if (!receiver) continue;
    Loop::Guard(*receiver, offer.name.c_str(), [&] { (receiver->**member)(arguments...); });
    return true;
  }
  return false;
}

void Deliver(const Message& message) {
  const Ref<Node> object = Loop::Root().Find(message.object);
  if (!object ||
      !(Call<const std::string&>(*object, message.method, message.text) || Call<>(*object, message.method)))
    LogError("message to \"", message.object, "\": nothing there offers ", message.method);
}
}  // namespace

JavaRef Class(const std::string& name) { return classes ? classes(name) : nullptr; }
JavaRef Activity() { return activity; }

void Connect(std::function<JavaRef(const std::string&)> findClass, JavaRef newActivity) {
  classes = std::move(findClass);
  activity = std::move(newActivity);
}

void Send(std::string object, std::string method, std::string text) {
  const std::lock_guard guard(lock);
  messages.push_back({std::move(object), std::move(method), std::move(text)});
}

void Deliver() {
  std::vector<Message> arrived;
  {
    const std::lock_guard guard(lock);
    // Taking the queue out lets the methods run without the lock. One that calls Send would
    // otherwise lock it twice; now its message waits for the next Deliver.
    arrived.swap(messages);
  }
  for (const Message& message : arrived) Deliver(message);
}
}  // namespace Bridge
