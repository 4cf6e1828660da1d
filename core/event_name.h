#pragma once

#include "core/named_enum.h"

/// The events of the bus, each with what it carries, if anything. The numbers are fixed.
// clang-format off
NAMED_ENUM(EventName,
  UpdateCoin = 10001,             // FlyData that asks for flying coins, or nothing
  UpdateScore = 10002,
  UpdateLevel = 10003,            // the level under play changed
  UpdateGameState = 10004,
  UpdateBg = 10005,
  JoyStickMove = 10006,
  JoyStickStop = 10007,
  UpdateKey = 10008,              // FlyData that asks for flying hint points, or nothing
  UpdateSkeleton = 10009,         // Node: the bone picked up in the level
  GetSkeleton = 10010,
  UpdateLanguage = 10011,
  MusicUpdate = 10012,            // music or sounds were switched
  AddLifeCallBack = 10014,
  DoubleCoinCallBack = 10015,
  GetItem = 10016,                // ItemData: a tool was picked up
  UseItem = 10017,                // Item: a slot of the item bar is used
  UpdateProgress = 10018,         // int: the kills of the level so far
  Restart = 10019,
  Soul = 10020,                   // Node: the character that died
  DeathCutSoul = 10021,
  RefrshHellViewItemUI = 10022,   // int: a Hell floor, or -1 for all
  FlyCoin = 10023,                // Vec3: the world position where coins take off
  UpdateDeathIcon = 10024,        // the worn skin changed
  FlyCoinItem = 10025,            // FlyItemData: a flying icon has arrived
  HellGuideUnLock = 10026,
  HellGuideReward = 10027,
  GuideFinished = 10028,
  FindGuide = 10029,
  HelpNotice = 10030,             // bool: whether to show the marker at the hint button
  Up = 10031,                     // swipes
  Down = 10032,
  Left = 10033,
  Right = 10034,
  Click = 10035,
  DragBegin = 10036,
  Drag = 10037,                   // Vec3: from where the finger went down to where it is
  DragEnd = 10038,
  Acceleration = 10039,
  pressBegin = 10040,             // Node: the pressed object, for all three
  Press = 10041,
  PressEnd = 10042,
  EffectBegin = 10043,            // a finger goes down, moves and goes up
  EffectMove = 10044,
  EffectEnd = 10045,
  UpdateTask = 10046,             // TaskData: a task counter was set
  UpdateTaskData = 10047,         // TaskType
  AdMoiveEnd = 10048,             // text: the JSON of the AdsitData of a completed advert
  AdClose = 10049,                // text of the advert service, for all that follow
  AdClick = 10050,
  AdImpressed = 10051,
  AdRequestCallBack = 10052,
  VolumeAdd = 10059,              // volume keys of the device
  VolumeReduce = 10060,
)
// clang-format on
