/*
 * Hands out the shared tables, loads every sheet before it throws all problems as one message, and
 * looks up the largest key among the skin offers.
 */
#include "core/table_mgr.h"

#include "core/singleton.h"

TableMgr& TableMgr::Instance() { return *Singleton::Instance().tables; }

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
