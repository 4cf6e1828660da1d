// What nearly every source file includes. Only the compiler reads this file; sources include what they use.
#include <algorithm>
#include <array>
#include <bit>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <ranges>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/loop.h"
#include "engine/scene.h"
