#pragma once

#include <string>

/// The short way into one level, for those who make it. It is played as by somebody who has come that far
/// and has seen every lesson: at its own position, with its bones, under the screen of play. A level that has
/// no place yet gets one at the end of the order, or of the challenges when its number is above 1000.
///
/// The level is named by its number in Td_Action; with `twin`, that template is built instead of its own.
/// Throws when there is no such level. The sheets must be loaded, and nothing else started. It writes over
/// the player's progress, so give it player data of its own.
void StartLevelTrial(int level, const std::string& twin = "");
