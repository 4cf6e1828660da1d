#include "core/table_mgr.h"

#include "core/singleton.h"

TableMgr& TableMgr::Instance() { return *Singleton::Instance().tables; }

template <class Visit>
void TableMgr::ForEachSheet(Visit visit) {
  const auto each = [&](auto&... sheets) { (visit(sheets), ...); };
  each(tdLanguage, tdAction, tdJoyReward, tdSkinReward, tdItem, tdHelp, tddefault, tdRotarytableItem,
       tdRotarytable, tdHell, tdHellDecorations, tdTableRewardChest, tdTableRewardDrop, tdSkin, tdShop,
       tdDropItem, tdActionSort, tdHellSort, tdHelpGuide, tdActionSpecial, tdSignInReward, tdPuzzle,
       tdPuzzlePart, tdActions, tdTask);
}

void TableMgr::Init() {
  std::vector<std::string> problems;
  ForEachSheet([&](auto& sheet) { sheet.Load(problems); });
  if (problems.empty()) return;
  std::string all;
  for (const std::string& problem : problems) all += (all.empty() ? "" : "\n") + problem;
  throw std::runtime_error(all);
}

int TableMgr::GetMaxSkinRewardId() const {
  int largest = -1;
  for (const auto& [id, row] : tdSkinReward.ByKey()) largest = std::max(largest, id);
  return largest;
}
