#pragma once

#include "core/named_enum.h"
#include "core/stored.h"
#include "engine/scene/object.h"

/// What tasks count. The numbers stand in the task sheet.
NAMED_ENUM(TaskType, Kill = 1, GetCoin, GetSkeleton, GetSkin, UnLockHell, OctopusCatcher, LiAng, Gift,
           AirBall, ChallengeAction)

/// Carried by EventName::UpdateTask: a counter was set.
struct TaskData {
  TaskType taskType{};
  int value = 0;
};

/// The counters of the tasks, for the player's whole life. Each store raises EventName::UpdateTask.
class TaskDataMgr : public Object {
 public:
  Stored<int> m_KillNum{"KillNum", 0, Tell(TaskType::Kill)};
  Stored<int> m_GetCoinNum{"GetCoinNum", 0, Tell(TaskType::GetCoin)};
  Stored<int> m_GetSkeletonNum{"GetSkeletonNum", 0, Tell(TaskType::GetSkeleton)};
  Stored<int> m_GetSkinNum{"GetSkinNum", 1, Tell(TaskType::GetSkin)};
  Stored<int> m_UnLockHellNum{"UnLockHellNum", 0, Tell(TaskType::UnLockHell)};
  // Set to 1 for a feat in one level.
  Stored<int> m_OctopusCatcherNum{"OctopusCatcherNum", 0, Tell(TaskType::OctopusCatcher)};
  Stored<int> m_LiAng{"LiAng", 0, Tell(TaskType::LiAng)};
  Stored<int> m_GiftNum{"GiftNum", 0, Tell(TaskType::Gift)};
  Stored<int> m_AirBallNum{"AirBallNum", 0, Tell(TaskType::AirBall)};
  Stored<int> m_ChallengeAction{"ChallengeAction", 0, Tell(TaskType::ChallengeAction)};

  /// The reward was claimed.
  void SetTaskFinish(int taskId) { finished.Set(taskId); }
  bool IsTaskFinish(int taskId) const { return finished[taskId]; }
  /// The banner was shown.
  void SetTaskMarquee(int taskId) { announced.Set(taskId); }
  bool IsTaskMarquee(int taskId) const { return announced[taskId]; }

 private:
  static Stored<int>::OnStore Tell(TaskType type);

  StoredFlags finished{"TaskFinish"}, announced{"TaskMarquee"};
};
