#pragma once
#include <benchmark/benchmark.h>

#include "app/testClient.h"

/// How long a player waits who has just looked around in his city and opens a screen for the first time in his life: by the clock, until
/// that many of its frames are written down, with all that is painted for them; only their pixels apart. Everything opens faster later
/// on, so this is measured once, in a process of its own: register it with `->Apply(firstOpening)`.
void measureOpening(benchmark::State& state, TestClient& client, const std::function<void()>& open, int frames = 1);
void firstOpening(benchmark::internal::Benchmark* measurement);
