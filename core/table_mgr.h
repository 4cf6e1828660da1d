#pragma once

#include "core/tables.h"

/// The data sheets, loaded once at the start: `TableMgr::Instance().GetItem(901)->pic`. A row that is not
/// there reads as none. Rows and lists are shared, and the few that change them change them for all.
class TableMgr : public Object {
 public:
  static TableMgr& Instance();

  /// Throws when a sheet is missing or broken, with a line for everything that is wrong.
  void Init();
  /// What a player would stumble over though every sheet can be read: doubled keys, names of rows that are
  /// not there, gaps in the play order. Good sheets give an empty list.
  std::vector<std::string> Check();

  Row<Td_Language::Param> GetLanguage(int key) const { return tdLanguage[key]; }
  Row<Td_Action::Param> GetActionLevel(int actionLevel) const { return tdAction[actionLevel]; }
  Row<Td_JoyReward::Param> GetJoyReward(int id) const { return tdJoyReward[id]; }
  Row<Td_SkinReward::Param> GetSkinReward(int id) const { return tdSkinReward[id]; }
  Row<Td_Item::Param> GetItem(int itemId) const { return tdItem[itemId]; }
  Row<Td_Help::Param> GetHelp(int id) const { return tdHelp[id]; }
  Row<Td_default::Param> GetDefault(int id) const { return tddefault[id]; }
  /// What a hint and a skipped level cost, in hint points. An advert pays one hint.
  int HintCost() const { return GetDefault(10007)->intValue; }
  int SkipCost() const { return GetDefault(10008)->intValue; }
  Row<Td_RotarytableItem::Param> GetRotarytableItem(int id) const { return tdRotarytableItem[id]; }
  Row<Td_Rotarytable::Param> GetRotarytable(int id) const { return tdRotarytable[id]; }
  Row<Td_Hell::Param> GetHell(int id) const { return tdHell[id]; }
  Row<Td_HellDecorations::Param> GetHellDecorations(int id) const { return tdHellDecorations[id]; }
  Row<Td_TableRewardChest::Param> GetRewardChest(int id) const { return tdTableRewardChest[id]; }
  Row<Td_TableRewardDrop::Param> GetRewardDrop(int id) const { return tdTableRewardDrop[id]; }
  Row<Td_Skin::Param> GetSkin(int id) const { return tdSkin[id]; }
  Row<Td_Shop::Param> GetShop(int id) const { return tdShop[id]; }
  Row<Td_DropItem::Param> GetDropItem(int id) const { return tdDropItem[id]; }
  /// By position.
  Row<Td_ActionSort::Param> GetActionSort(int actionLevel) const { return tdActionSort[actionLevel]; }
  Row<Td_HellSort::Param> GetHellSort(int id) const { return tdHellSort[id]; }
  Row<Td_HelpGuide::Param> GetHelpGuide(int id) const { return tdHelpGuide[id]; }
  Row<Td_ActionSpecial::Param> GetSpecialAction(int id) const { return tdActionSpecial[id]; }
  Row<Td_SignInReward::Param> GetSignInReward(int day) const { return tdSignInReward[day]; }
  Row<Td_Puzzle::Param> GetPuzzle(int id) const { return tdPuzzle[id]; }
  Row<Td_PuzzlePart::Param> GetPuzzlePart(int id) const { return tdPuzzlePart[id]; }
  Row<Td_Actions::Param> GetActionsById(int id) const { return tdActions[id]; }
  Row<Td_Task::Param> GetTask(int id) const { return tdTask[id]; }

  /// Lengthens the play order or the challenges until the game ends, for a level that has no place yet.
  void Add(const Td_ActionSort::Param& position) { tdActionSort.Add(position); }
  void Add(const Td_ActionSpecial::Param& position) { tdActionSpecial.Add(position); }

  /// The largest key; -1 when there is none.
  int GetMaxSkinRewardId() const;

  auto& GetActionList() { return tdAction.List(); }
  auto& GetItemList() { return tdItem.List(); }
  auto& GetHelpList() { return tdHelp.List(); }
  auto& GetRotarytableList() { return tdRotarytable.List(); }
  auto& GetHellList() { return tdHell.List(); }
  auto& GetHellDecorationsList() { return tdHellDecorations.List(); }
  auto& GetRewardChestList() { return tdTableRewardChest.List(); }
  auto& GetRewardDropList() { return tdTableRewardDrop.List(); }
  auto& GetSkinList() { return tdSkin.List(); }
  auto& GetShopList() { return tdShop.List(); }
  auto& GetDropItemList() { return tdDropItem.List(); }
  auto& GetActionSortList() { return tdActionSort.List(); }
  auto& GetHellSortList() { return tdHellSort.List(); }
  auto& GetHelpGuideList() { return tdHelpGuide.List(); }
  auto& GetSpeialActionList() { return tdActionSpecial.List(); }
  auto& GetPuzzleList() { return tdPuzzle.List(); }
  auto& GetPuzzlePartList() { return tdPuzzlePart.List(); }
  auto& GetDeathActionList() { return tdActions.List(); }
  auto& GetTaskList() { return tdTask.List(); }

 private:
  /// Calls `visit(sheet)` for each sheet.
  template <class Visit>
  void ForEachSheet(Visit visit) {
    const auto each = [&](auto&... sheets) { (visit(sheets), ...); };
    each(tdLanguage, tdAction, tdJoyReward, tdSkinReward, tdItem, tdHelp, tddefault, tdRotarytableItem,
         tdRotarytable, tdHell, tdHellDecorations, tdTableRewardChest, tdTableRewardDrop, tdSkin, tdShop,
         tdDropItem, tdActionSort, tdHellSort, tdHelpGuide, tdActionSpecial, tdSignInReward, tdPuzzle,
         tdPuzzlePart, tdActions, tdTask);
  }

  Sheet<Td_Language> tdLanguage{"Language", &Td_Language::Param::ID};
  Sheet<Td_Action> tdAction{"Action", &Td_Action::Param::ActionLevel};
  Sheet<Td_JoyReward> tdJoyReward{"JoyReward", &Td_JoyReward::Param::ID};
  Sheet<Td_SkinReward> tdSkinReward{"SkinReward", &Td_SkinReward::Param::ID};
  Sheet<Td_Item> tdItem{"Item", &Td_Item::Param::itemId};
  Sheet<Td_Help> tdHelp{"Help", &Td_Help::Param::Id};
  Sheet<Td_default> tddefault{"default", &Td_default::Param::ID};
  Sheet<Td_RotarytableItem> tdRotarytableItem{"RotarytableItem", &Td_RotarytableItem::Param::ID};
  Sheet<Td_Rotarytable> tdRotarytable{"Rotarytable", &Td_Rotarytable::Param::ID};
  Sheet<Td_Hell> tdHell{"Hell", &Td_Hell::Param::ID};
  Sheet<Td_HellDecorations> tdHellDecorations{"HellDecorations", &Td_HellDecorations::Param::ID};
  Sheet<Td_TableRewardChest> tdTableRewardChest{"TableRewardChest", &Td_TableRewardChest::Param::ID};
  Sheet<Td_TableRewardDrop> tdTableRewardDrop{"TableRewardDrop", &Td_TableRewardDrop::Param::ID};
  Sheet<Td_Skin> tdSkin{"Skin", &Td_Skin::Param::ID};
  Sheet<Td_Shop> tdShop{"Shop", &Td_Shop::Param::ID};
  Sheet<Td_DropItem> tdDropItem{"DropItem", &Td_DropItem::Param::ID};
  Sheet<Td_ActionSort> tdActionSort{"ActionSort", &Td_ActionSort::Param::ID};
  Sheet<Td_HellSort> tdHellSort{"HellSort", &Td_HellSort::Param::ID};
  Sheet<Td_HelpGuide> tdHelpGuide{"HelpGuide", &Td_HelpGuide::Param::ID};
  Sheet<Td_ActionSpecial> tdActionSpecial{"ActionSpecial", &Td_ActionSpecial::Param::ID};
  Sheet<Td_SignInReward> tdSignInReward{"SignInReward", &Td_SignInReward::Param::ID};
  Sheet<Td_Puzzle> tdPuzzle{"Puzzle", &Td_Puzzle::Param::Id};
  Sheet<Td_PuzzlePart> tdPuzzlePart{"PuzzlePart", &Td_PuzzlePart::Param::ID};
  Sheet<Td_Actions> tdActions{"Actions", &Td_Actions::Param::ID};
  Sheet<Td_Task> tdTask{"Task", &Td_Task::Param::ID};
};
