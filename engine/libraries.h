// Library headers that nearly every source file includes. Only the compiler reads this file; sources include
// what they use. None of our own headers are here: a change in one would rebuild everything, and a cached copy
// of this from another checkout would clash with them.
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
