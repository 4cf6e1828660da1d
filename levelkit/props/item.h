#pragma once

#include "core/table_mgr.h"
#include "engine/scene/scene.h"
#include "engine/widgets/pointer_events.h"
#include "levelkit/touches/input_item.h"

class Image;

/// What GetItem carries: a thing that the player took, and the tool that it is in the item bar.
struct ItemData {
  Ref<Node> item;
  int itemId = 0;
  bool isDestory = true;  // gone once it has arrived; else it hides at its old place
};

/// A slot of the item bar. Drawing the tool out of it tells the level by UseItem.
class Item : public PointerHandler {
 public:
  Row<Td_Item::Param> tdItem;
  bool isFlyEnd = true;  // the tool has arrived, and can be drawn out

  void Init(Row<Td_Item::Param> row);
  void HideRoot();
  void ShowRoot();
  void OnClickItem();
  /// The tool is back after its use, or can be used again.
  void Return() { node.SetActive(true); }

  void Created() override;
  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  Ref<Image> icon;
  Ref<Node> root;
};

/// Flies a taken thing to its place in the bar in half a second, and then removes itself. On its way the
/// thing lies over the screen, takes no touches and meets nothing.
class ItemMove : public Component {
 public:
  void Init(Vec3 beginPos, Vec3 endPos, Ref<Node> itemUI, bool isDestory);
  Callback<> callBack;  // when it has arrived

  void EveryFrame() override;

 private:
  void Pause(Ref<Component> part);
  void Land();
  void GoHome();

  Vec3 beginPos, endPos;
  Ref<Node> itemUI;
  bool isDestory = true, isMove = false;
  float timer = 0;
  std::vector<Ref<Component>> paused;
  struct {
    Ref<Node> parent;
    int index = 0;
    Vec3 at;
    float turn = 0;
    Vec2 scale;
  } home;
};
