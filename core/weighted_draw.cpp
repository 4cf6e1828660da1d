/*
 * Takes a random point within the sum and subtracts weights from it until one is larger than the
 * rest.
 */
#include "core/weighted_draw.h"

#include <numeric>

#include "engine/system/time.h"

size_t DrawByWeight(const std::vector<float>& weights) {
  float rest = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0.0f));
  size_t index = 0;
  for (; index + 1 < weights.size() && rest >= weights[index]; ++index) rest -= weights[index];
  return index;
}
