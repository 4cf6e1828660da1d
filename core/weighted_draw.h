#pragma once

#include <cstddef>
#include <vector>

/// Draws the index of one of the weights, each as often as its share of their sum. Where none wins, through
/// rounding or since all are 0, it is the last one; without any weights it is 0.
size_t DrawByWeight(const std::vector<float>& weights);
