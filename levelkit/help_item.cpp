/*
 * Places a finger at the things that a hint's row names and moves it. Init chooses the child that
 * makes the gesture and works out where it goes; after that OnUpdate has work only for drags and
 * swipes, while other gestures are left to their clip.
 */
#include "levelkit/help_item.h"

#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "engine/system/log.h"
#include "levelkit/action_base.h"
#include "levelkit/action_mgr.h"
#include "levelkit/game_mgr.h"

COMPONENT(HelpItem);

namespace {
constexpr float seconds[] = {0.8f, 1, 0.5f};  // of the phases of a drag

Ref<Node> Target(const std::string& name, bool isItem = false, int itemId = 0) {
  const Ref<ActionBase> level = Hub().m_GameMgr->m_ActionMgr->m_ActionBase;
  const Ref<Node> found = level->GetHelpObj(name, isItem, itemId);
  if (!found)
    LogError("a hint points at ", isItem ? Join("tool ", itemId) : "\"" + name + "\"",
             ", which is not there");
  return found;
}

Vec2 Offset(const std::vector<float>& column) {
  return column.size() < 2 ? Vec2{} : Vec2{column[0], column[1]};
}

// Relies on Drag and the four swipes standing side by side in HelpType.
bool IsDrag(HelpType type) { return type >= HelpType::Drag && type <= HelpType::SwipeRight; }
}  // namespace

bool HelpItem::Init(Row<Td_Help::Param> row) {
  tdHelp = row;
  const HelpType type = Type();
  // Counts as success, as nothing is missing. shown stays empty, and OnUpdate returns before it
  // would use it.
  if (type == HelpType::None || NameOf(type).empty()) return true;  // a hint without a finger
  shown = node.Find(type == HelpType::Click ? "Click" : IsDrag(type) ? "Drag" : "Press");
  shown->SetActive(true);
  const float way = tdHelp->Distance;
  switch (type) {
    case HelpType::Click:
      Play("fingerClick");
      return PlaceAtObj(node, node);
    case HelpType::Drag:
      return PlaceDrag();
    case HelpType::SwipeUp:
      return PlaceSwipe({0, way});
    case HelpType::SwipeDown:
      return PlaceSwipe({0, -way});
    case HelpType::SwipeLeft:
      return PlaceSwipe({-way, 0});
    case HelpType::SwipeRight:
      return PlaceSwipe({way, 0});
    default:
      Play("finger" + NameOf(type));
      return PlaceAtObj(type == HelpType::Passward ? *shown : node, *shown);
  }
}

// Placing sets the position anew before it adds the offset, so repeated calls do not add up.
void HelpItem::RefreshPos() {
  if (Type() == HelpType::Click) PlaceAtObj(node, node);
  if (Type() == HelpType::Drag) PlaceDrag();
}

// When placed and shifted differ, only the first gets a new position, and a second call would add
// the offset again.
bool HelpItem::PlaceAtObj(Node& placed, Node& shifted) {
  const Ref<Node> target = Target(tdHelp->Obj);
  if (!target) return false;
  placed.SetPosition(target->Position());
  shifted.SetLocalPosition(shifted.LocalPosition() + Vec3(Offset(tdHelp->Offset1)));
  return true;
}

bool HelpItem::PlaceDrag() {
  const Ref<Node> from = Target(tdHelp->DragFromObj, tdHelp->IsItem == 1, tdHelp->ItemId),
                  to = Target(tdHelp->DragToObj);
  if (!from || !to) return false;
  dragBeginpos = from->ToWorld(Offset(tdHelp->Offset1));
  dragEndPos = to->ToWorld(Offset(tdHelp->Offset2));
  return true;
}

// The object is the middle of the way: a SwipeUp with Distance 100 runs from 100 below it to 100
// above, in the node's own units.
bool HelpItem::PlaceSwipe(Vec2 way) {
  if (!PlaceAtObj(node, node)) return false;
  dragBeginpos = node.ToWorld(-way);
  dragEndPos = node.ToWorld(way);
  return true;
}

void HelpItem::Play(const std::string& clip) { shown->GetBelow<ClipPlayer>()->Play(clip); }

/// Presses at the start, goes to the end, lets go, and begins again.
void HelpItem::OnUpdate() {
  if (!IsDrag(Type())) return;
  // True once per phase, so its clip starts once; Move has none.
  if (timer < 0) {
    timer = 0;
    if (phase == PressDown) {
      shown->SetPosition(dragBeginpos);
      Play("fingerPressDown");
    } else if (phase == PressUp) {
      Play("fingerPressUp");
    }
  }
  timer += Time::Delta();
  if (timer >= seconds[phase]) {
    phase = static_cast<Phase>((phase + 1) % 3);
    timer = -1;
  } else if (phase == Move) {
    // The timer serves as the part of the way only because Move lasts 1 second; another length
    // needs a division by it.
    shown->SetPosition(Lerp(dragBeginpos, dragEndPos, timer));
  }
}
