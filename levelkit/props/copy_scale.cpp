#include "engine/scene/scene.h"

namespace {
/// Is another object's mirror image, upside down.
class CopyScale : public Component {
 public:
  void EveryFrame() override { node.SetScale(copy->Scale() * Vec2{1, -1}); }

 private:
  Ref<Node> copy = Scene("copy");
};
COMPONENT(CopyScale);
}  // namespace
