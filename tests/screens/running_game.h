#pragma once

#include <ostream>
#include <vector>

#include "screens/ui_manager.h"
#include "tests/levels/running_level.h"

/// So a failed test names them.
inline void PrintTo(ViewName screen, std::ostream* out) { *out << NameOf(screen); }

/// What those who play the whole game look at.
namespace Running {
inline UIManager& Screens() { return *Hub().m_UIMgr; }
inline GameDataMgr& Owned() { return *Hub().m_GameDataMgr; }

/// Ends the game without a warning, if it runs, and starts it as the program does: up to its first screen.
void StartGame();

std::vector<ViewName> AllScreens();
/// All but those to which nothing in the game leads.
std::vector<ViewName> ReachableScreens();
std::vector<ViewName> ShownScreens();
/// Their names, each after a space.
std::string NamesOfShownScreens();

/// All that takes a click, of what shows.
std::vector<Ref<Node>> ButtonsBelow(const Node& object);
/// As a point of the screen.
Vec2 CentreOf(const Node& object);
/// Whether a tap on its centre would click it.
bool CanBeTapped(Ref<Node> button);
/// A level runs, and nothing is in the way, whether it shows or not.
bool IsFreeToPlay();
/// The bones and puzzle pieces of the level that show.
std::vector<Ref<InputItem>> Finds();
}  // namespace Running
