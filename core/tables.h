#pragma once

#include "core/sheet.h"

// The rows of all data sheets. The first column is the key.

/// Texts by number, in the languages of the game.
struct Td_Language {
  struct Param {
    int ID = Column("ID");
    std::string EN = Column("EN");
    std::string CN = Column("CN");  // simplified Chinese
    std::string KO = Column("KO");
    std::string TW = Column("TW");  // traditional Chinese
    std::string JA = Column("JA");
    std::string IT = Column("IT");  // no player sees these three yet
    std::string PT = Column("PT");
    std::string ES = Column("ES");
    std::string ETC = Column("ETC");
    std::string DESC = Column("DESC");  // a note for translators
  };
};

/// The levels.
struct Td_Action {
  struct Param {
    int ActionLevel = Column("ActionLevel");
    std::string Prefab = Column("Prefab");  // its template below "Action/" or "ActionTestB/"
    int People = Column("People");          // so many deaths win it
    std::string ActionListPic = Column("ActionListPic");
  };
};

/// The order in which the levels are played. Positions run from 1 without gaps.
struct Td_ActionSort {
  struct Param {
    int ID = Column("ID");  // the position
    int ActionLevel = Column("ActionLevel");
    int AddCoin = Column("AddCoin");
    int Bonus = Column("Bonus");
    int SkeletonState = Column("SkeletonState");  // 1: its bones can be collected
    int DropAction = Column("DropAction");        // the death animation that a win brings, or 0
    int ActionSort = Column("ActionSort");        // the number that players see; the level manager sets it
  };
};

/// Challenge positions, from 1001 on.
struct Td_ActionSpecial {
  struct Param {
    int ID = Column("ID");
    int preActionLevel = Column("preActionLevel");  // the ordinary position after which it is offered
    int unLockType = Column("unLockType");
    int ActionLevel = Column("ActionLevel");
    int AddCoin = Column("AddCoin");
    int SkeletonState = Column("SkeletonState");
  };
};

/// The hints of the levels, one row a step.
struct Td_Help {
  struct Param {
    int Id = Column("Id");
    int ActionLevel = Column("ActionLevel");
    int ImportLevel = Column("ImportLevel");  // below 50 in this order, from 50 on when the level asks for it
    std::vector<int> NeedPre = Column("NeedPre");  // hints that must be done first
    int Step = Column("Step");                     // the level step that it leads to
    std::string Des = Column("Des");               // a note for authors
    int Type = Column("Type");                     // the gesture, a HelpType
    int IsItem = Column("IsItem");                 // 1: it starts at a tool in the item bar
    int ItemId = Column("ItemId");
    std::string Obj = Column("Obj");
    std::string DragFromObj = Column("DragFromObj");
    std::string DragToObj = Column("DragToObj");
    std::vector<float> Offset1 = Column("Offset1");  // x, y, z
    std::vector<float> Offset2 = Column("Offset2");
    float Rotate = Column("Rotate");
    float Distance = Column("Distance");  // how far a swipe goes
  };
};

/// Pages that explain a gesture, shown once at the start of a level; at most one a level.
struct Td_HelpGuide {
  struct Param {
    int ID = Column("ID");
    int Action = Column("Action");
    int HelpId = Column("HelpId");
    int AniId = Column("AniId");
  };
};

/// The tools that go into the item bar.
struct Td_Item {
  struct Param {
    int itemId = Column("itemId");
    int ActionLevel = Column("ActionLevel");
    std::string pic = Column("pic");    // its icon
    std::string item = Column("item");  // the template that the level makes when it is used
    float scale = Column("scale", 1);   // of the icon
    float rot = Column("rot");          // of the icon, degrees
    int repeat = Column("repeat");      // 1: it can be used again
    std::string des = Column("des");
  };
};

/// Single values that tune the game.
struct Td_default {
  struct Param {
    int ID = Column("ID");
    std::string des = Column("des");
    int intValue = Column("intValue");
    float floatValue = Column("floatValue");
    std::string stringValue = Column("stringValue");
    std::vector<int> intArrayValue = Column("intArrayValue");
  };
};

/// What the Reaper can wear.
struct Td_Skin {
  struct Param {
    int ID = Column("ID");
    std::string des = Column("des");
    int type = Column("type");  // page of the skin screen: 1, 2 or 4
    std::string Icon = Column("Icon");
    std::string Home_Icon = Column("Home_Icon");
    std::string SkinName = Column("SkinName");    // its template below "UI/DeathPrefab/"
    std::string Head_Icon = Column("Head_Icon");  // below "Texture/UI/Skin/SkinHeadIcon/"
  };
};

/// Skins offered on the win screen, by how many offers there have been.
struct Td_SkinReward {
  struct Param {
    int ID = Column("ID");
    std::vector<int> SkinId = Column("SkinId");  // one of these
  };
};

/// What the Reaper does when a level is won.
struct Td_Actions {
  struct Param {
    int ID = Column("ID");
    std::string Des = Column("Des");
    std::string Icon = Column("Icon");          // below "Texture/UI/DeathAction/ActionIcon/"
    std::string AnimName = Column("AnimName");  // the clip, in every skin
    float AnimTime = Column("AnimTime");        // its seconds
    std::string ShowTrail = Column("ShowTrail");
    int DropInLevel = Column("DropInLevel");  // 1: free once the position that drops it is completed
  };
};

/// What a reward gives.
enum class DropItemType { Coin = 1, Key = 2, Skin = 3, Action = 4 };

/// Rewards: all other sheets name them by number.
struct Td_DropItem {
  struct Param {
    int ID = Column("ID");
    int Type = Column("Type");      // a DropItemType
    int itemid = Column("itemid");  // the skin or death animation
    int Num = Column("Num");
    std::string des = Column("des");
    float priority = Column("priority");  // the highest shows as the best of the chest room
  };
};

/// The three cards of the win screen, by position.
struct Td_JoyReward {
  struct Param {
    int ID = Column("ID");
    std::vector<int> Reward1 = Column("Reward1");  // one of these
    float Weight1 = Column("Weight1");
    std::vector<int> Reward2 = Column("Reward2");
    float Weight2 = Column("Weight2");
    std::vector<int> Reward3 = Column("Reward3");
    float Weight3 = Column("Weight3");
    int BestReward = Column("BestReward");  // the card shown as the best, 1 to 3
  };
};

/// The looks of Hell's floors.
struct Td_Hell {
  struct Param {
    int ID = Column("ID");
    std::string des = Column("des");
    std::vector<int> decIDLIst = Column("decIDLIst");  // its decorations
    std::string toolIcon = Column("toolIcon");         // below "Texture/UI/Hell/Item/"
    int Title = Column("Title");                       // a text
  };
};

struct Td_HellDecorations {
  struct Param {
    int ID = Column("ID");
    std::string des = Column("des");
    int defaultUnlock = Column("defaultUnlock");  // 1: there from the start
    int outputType = Column("outputType");
    std::string icon = Column("icon");  // below "Texture/UI/Hell/Item/"
  };
};

/// Hell's floors from top to bottom. The lists go by decoration, in the order of its look.
struct Td_HellSort {
  struct Param {
    int ID = Column("ID");
    int HellId = Column("HellId");
    std::string des = Column("des");
    int defaultUnlock = Column("defaultUnlock");  // 1: open from the start
    int unLockType = Column("unLockType");        // 1: opened with coins, else by an advert
    int preHellId = Column("preHellId");          // the floor that must be open first
    int unlockCost = Column("unlockCost");
    float basicOutput = Column("basicOutput");                             // hint points a cycle
    float baseTime = Column("baseTime");                                   // seconds of a cycle
    std::vector<int> unLockDecIDLIstType = Column("unLockDecIDLIstType");  // 0: coins, 1: an advert
    std::vector<int> unLockDecIDLIstCost = Column("unLockDecIDLIstCost");
    std::vector<int> DecAddType = Column("DecAddType");      // 0: shortens the cycle, else raises the output
    std::vector<float> DecCoolTime = Column("DecCoolTime");  // the part of the cycle, or the hint points
    std::vector<int> unlockWorkerCostList = Column("unlockWorkerCostList");  // by the workers held
    float workerCoolPersent = Column("workerCoolPersent");  // part of the cycle that each further one saves
  };
};

/// The visits to the chest room: one of the nine sets is drawn by weight.
struct Td_TableRewardChest {
  struct Param {
    int ID = Column("ID");
    std::vector<int> ChestList1 = Column("ChestList1");
    std::vector<int> ChestList2 = Column("ChestList2");
    std::vector<int> ChestList3 = Column("ChestList3");
    std::vector<int> ChestList4 = Column("ChestList4");
    std::vector<int> ChestList5 = Column("ChestList5");
    std::vector<int> ChestList6 = Column("ChestList6");
    std::vector<int> ChestList7 = Column("ChestList7");
    std::vector<int> ChestList8 = Column("ChestList8");
    std::vector<int> ChestList9 = Column("ChestList9");
    std::vector<int> prob = Column("prob");
  };
};

/// What a chest can hold.
struct Td_TableRewardDrop {
  struct Param {
    int ID = Column("ID");
    std::vector<int> DropList = Column("DropList");
  };
};

/// No sheet holds these yet.
struct Td_TableRewardItem {
  struct Param {
    int ID = Column("ID");
    int ItemType = Column("ItemType");
    int RewardValue = Column("RewardValue");
    int Weight = Column("Weight");
  };
};

/// The rows of the store.
struct Td_Shop {
  struct Param {
    int ID = Column("ID");
    std::vector<int> DropItemId = Column("DropItemId");
    int ISshop = Column("ISshop");            // 1: not listed in the store
    int IsFree = Column("IsFree");            // 0: paid for by an advert
    float OffPersent = Column("OffPersent");  // the bonus that the badge shows, 0.5 for 50%
    std::string des = Column("des");
  };
};

/// The spin wheel: a layout for free spins and one for those paid by an advert.
struct Td_Rotarytable {
  struct Param {
    int ID = Column("ID");
    int Times = Column("Times");
    int Type = Column("Type");  // 0: free
    int itemPos1 = Column("itemPos1");
    int itemPos2 = Column("itemPos2");
    int itemPos3 = Column("itemPos3");
    int itemPos4 = Column("itemPos4");
    int itemPos5 = Column("itemPos5");
    int itemPos6 = Column("itemPos6");
    float itemProbability1 = Column("itemProbability1");
    float itemProbability2 = Column("itemProbability2");
    float itemProbability3 = Column("itemProbability3");
    float itemProbability4 = Column("itemProbability4");
    float itemProbability5 = Column("itemProbability5");
    float itemProbability6 = Column("itemProbability6");
  };
};

struct Td_RotarytableItem {
  struct Param {
    int ID = Column("ID");
    int itemType = Column("itemType");
    int itemNum = Column("itemNum");
  };
};

/// The calendar of seven days.
struct Td_SignInReward {
  struct Param {
    int ID = Column("ID");
    int Reward = Column("Reward");
  };
};

/// Picture puzzles.
struct Td_Puzzle {
  struct Param {
    int Id = Column("Id");
    std::vector<int> partIds = Column("partIds");  // 3, 4 or 6
    std::string title = Column("title");
    int titleId = Column("titleId");  // a text
    std::string path = Column("path");
    int dropId = Column("dropId");
  };
};

/// Their pieces, hidden in levels.
struct Td_PuzzlePart {
  struct Param {
    int ID = Column("ID");  // the number of the piece + 100 times the puzzle
    int puzzleId = Column("puzzleId");
    int partId = Column("partId");
    int ActionId = Column("ActionId");
    int partType = Column("partType");  // 0: free, else opened by an advert
    std::string path = Column("path");
  };
};

struct Td_Task {
  struct Param {
    int ID = Column("ID");
    int Sort = Column("Sort");
    int TaskType = Column("TaskType");  // the counter that it watches
    int TaskId = Column("TaskId");
    int preTask = Column("preTask");    // must be finished first, or 0
    int TaskName = Column("TaskName");  // texts
    int TaskInfo = Column("TaskInfo");
    int Num = Column("Num");
    int ActionId = Column("ActionId");  // the level that the text names
    std::vector<int> DropId = Column("DropId");
    std::string des = Column("des");
  };
};
