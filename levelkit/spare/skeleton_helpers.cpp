/*
 * Small components that start, repeat, copy or freeze the clips of a skeleton. Most of them ask
 * CurrentOn for the entry that plays now, which is null without a skeleton, and Hold then does
 * nothing. The two repeaters run on timers whose period is fixed at the start, and look at the
 * current clip again each time before they replay it.
 */
#include "levelkit/spare/skeleton_helpers.h"

#include "levelkit/people/people.h"

COMPONENT(SpineAniControl);
COMPONENT(SpinePlayInScene)
    .Offers("PlaySpine", &SpinePlayInScene::PlaySpine)
    .Offers("PlayAniBySlider", &SpinePlayInScene::PlayAniBySlider);
COMPONENT(SpineProgress);
COMPONENT(BoneFollowerGraphicEnable);
COMPONENT(CopyAni);
COMPONENT(RandomIdle);

namespace {
Ref<ClipEntry> CurrentOn(const Node& node) {
  const Ref<Skeleton> skeleton = node.Get<Skeleton>();
  return skeleton ? skeleton->Current() : none;
}

void Hold(const Ref<ClipEntry>& entry, float time) {
  // With start and end at the same time the clip has no room to run, so the pose stands still.
  if (entry) entry->start = entry->end = time;
}
}  // namespace

void SpineAniControl::Created() {
  // Without a current clip no timer is set, and nothing is repeated later on either.
  if (const Ref<ClipEntry> entry = CurrentOn(node))
    Every(0, spaceTime + entry->end - entry->start, &SpineAniControl::Play);
}

void SpineAniControl::Play() {
  const Ref<ClipEntry> entry = CurrentOn(node);
  // Another clip that plays meanwhile is left alone; the repeats go on once aniName is back.
  if (entry && entry->clip == aniName) node.Get<Skeleton>()->Play(aniName);
}

void SpinePlayInScene::FirstFrame() {
  if (const Ref<Skeleton> skeleton = node.Get<Skeleton>()) listSkeletongName = skeleton->Clips();
}

void SpinePlayInScene::PlaySpine(const std::string& clip) {
  Log(clip);
  node.Get<Skeleton>()->Play(clip);
}

float SpinePlayInScene::GetPlayAniTime() const {
  const Ref<ClipEntry> entry = CurrentOn(node);
  return entry ? entry->length : 0;
}

void SpinePlayInScene::PlayAniBySlider(float time) { Hold(CurrentOn(node), time); }

void SpineProgress::Created() { Hold(CurrentOn(node), progress); }

void BoneFollowerGraphicEnable::FirstFrame() {
  if (const Ref<BoneFollower> follower = node.Get<BoneFollower>()) follower->SetEnabled(true);
}

void CopyAni::EveryFrame() {
  const std::string& clip = copySpine->Current()->clip;
  // Only a change of name starts a clip here, since playing it each frame would keep it at its
  // beginning. The same clip started again over there goes unnoticed.
  if (clip == aniName) return;
  aniName = clip;
  // Just these two clips loop; others play once.
  node.Get<Skeleton>()->Play(clip, clip == "idle" || clip == "walk2");
}

void RandomIdle::FirstFrame() {
  const Ref<Skeleton> spine = node.Get<Skeleton>();
  const bool isSwimmer =
      spine->RigPath().ends_with("npc9_SkeletonData") || spine->RigPath().ends_with("npc10_SkeletonData");
  // This makes sure that there is a current entry, which the next line needs.
  if (!spine->Current()) spine->Play(isSwimmer ? "idle_water" : "idle", true);
  ClipEntry& entry = *spine->Current();
  // The period is the clip and the pause together: 2 seconds with a spaceTime of 3 repeat every 5.
  Every(waitTime + Stagger(entry, TrackTime) + spaceTime, entry.length + spaceTime, &RandomIdle::PlayIdle);
}

void RandomIdle::PlayIdle() {
  const Ref<Skeleton> spine = node.Get<Skeleton>();
  const std::string clip = spine->Current() ? spine->Current()->clip : "";
  // A clip without "idle" in its name is not interrupted. "idle_water" repeats itself, while other
  // variants go over to "idle".
  if (clip.find("idle") != std::string::npos) spine->Play(clip == "idle_water" ? clip : "idle");
}
