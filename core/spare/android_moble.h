#pragma once

#include "engine/scene/component.h"
#include "engine/system/bridge.h"

/// Asks the phone to share a text or to vibrate. On other machines it does nothing.
class AndroidMoble : public Component {
 public:
  void Share(const std::string& /*text*/) { Call("ShareText", "this is my title", "this is my content"); }
  void Shake(int64_t duration, int power) { Call("Shake", duration, power); }

 private:
  template <class... Args>
  void Call(const char* method, const Args&... arguments) {
    if (jo) jo->Call(method, arguments...);
  }
  JavaRef jo = Bridge::Activity();
};
