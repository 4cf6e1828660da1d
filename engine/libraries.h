// Library headers that nearly every source file includes. Only the compiler reads this file; sources include
// what they use. None of our own headers are here: a change in one would rebuild everything.
#include <algorithm>
#include <any>
#include <array>
#include <bit>
#include <chrono>
#include <concepts>
#include <coroutine>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <random>
#include <ranges>
#include <set>
#include <span>
#include <sstream>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>
