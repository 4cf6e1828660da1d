/*
 * Gives the gadgets their common means: the way to the level's hints, touches tied to steps, and
 * clips whose names may carry a number.
 */
#include "levelkit/locks/gadget.h"

#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/system/log.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"

HelpMgr& Gadget::Hints() { return *Hub().m_GameMgr->m_HelpMgr; }

void Gadget::Bind(Node& part, TouchType type, int step) {
  // A part that already takes touches keeps its item and only gets a new type and step.
  Ref<InputItem> item = part.Get<InputItem>();
  if (!item) item = part.Add<InputItem>();
  item->touchType = type;
  item->stepIndex = step;
}

void Gadget::Play(Node& object, std::string clip, int number) {
  if (clip.empty()) return;
  // Only the first "{}" is filled in: "key{}" with 10 becomes "key10". If the object has both, the
  // skeleton plays and the player does not.
  if (const size_t gap = clip.find("{}"); gap != std::string::npos)
    clip.replace(gap, 2, std::to_string(number));
  if (const Ref<Skeleton> skeleton = object.Get<Skeleton>()) {
    skeleton->speed = 1;
    skeleton->Play(clip);
  } else if (const Ref<ClipPlayer> player = object.Get<ClipPlayer>()) {
    player->Play(clip);
  } else {
    LogError("\"", object.Name(), "\" has neither skeleton nor player for the clip \"", clip, "\"");
  }
}
