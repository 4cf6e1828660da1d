#pragma once

#include "core/table_mgr.h"
#include "engine/scene/component.h"

/// A prize on the wheel.
class RotarytableItem : public Component {
 public:
  void Init(Row<Td_DropItem::Param> itsPrize);
  const Td_DropItem::Param& Prize() const { return *prize; }

  /// It grows out of nothing, or shrinks to it.
  void Show();
  void Hide();
  /// Its icon leaves it for `parent`, flies to a place in the world and is gone.
  void Fly(Vec3 target, Ref<Node> parent);

 private:
  Row<Td_DropItem::Param> prize;
};
