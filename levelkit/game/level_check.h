#pragma once

#include <string>
#include <vector>

/// Where the levels' rows and scenes do not fit each other, a line each: a template that is not where the
/// game looks for it, a hint at a thing, a step or a tool that is not there, a relay that waits for a tag
/// that nothing carries, a clip that nothing has, a puzzle piece in the wrong level, a missing picture for
/// the list. The sheets must be loaded.
///
/// A level's scene is built where nothing runs. What its code builds in play is known by the texts in its own
/// folder, "Action/Action011/". A name or a tag that only code gives is unknown here: let an object of the
/// scene carry it.
std::vector<std::string> CheckLevels();
