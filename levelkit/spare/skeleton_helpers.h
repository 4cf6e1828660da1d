#pragma once

#include "engine/animation/skeleton.h"

// Small components that templates put beside a skeleton, so that it does something without a level's help.

/// Repeats a clip with a pause in between, as long as that clip is the one that shows.
class SpineAniControl : public Component {
 public:
  void Created() override;

 private:
  void Play();
  std::string aniName = Scene("aniName");
  float spaceTime = Scene("spaceTime", 0.0f);
};

/// Lets controls of a scene look through the clips of a skeleton.
class SpinePlayInScene : public Component {
 public:
  void FirstFrame() override;
  const std::vector<std::string>& GetSkeletonNames() const { return listSkeletongName; }
  void PlaySpine(const std::string& clip);
  float GetPlayAniTime() const;
  /// Holds the pose at a time of the current clip.
  void PlayAniBySlider(float time);

 private:
  std::vector<std::string> listSkeletongName;
};

/// Freezes a skeleton at a time of its first clip.
class SpineProgress : public Component {
 public:
  void Created() override;

 private:
  float progress = Scene("progress");
};

/// Switches the bone follower of its object on.
class BoneFollowerGraphicEnable : public Component {
 public:
  void FirstFrame() override;
};

/// Plays whatever another skeleton plays.
class CopyAni : public Component {
 public:
  void EveryFrame() override;

 private:
  Ref<Skeleton> copySpine = Scene("copySpine");
  std::string aniName;
};

/// Repeats the idle clip of a skeleton that is no character, from a random moment on.
class RandomIdle : public Component {
 public:
  void FirstFrame() override;

 private:
  void PlayIdle();

  float TrackTime = Scene("TrackTime", -1.0f);
  float waitTime = Scene("waitTime", 0.0f);
  float spaceTime = Scene("spaceTime", 0.0f);
};
