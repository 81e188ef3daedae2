#pragma once
#include <benchmark/benchmark.h>

#include "app/testClient.h"

class worldMapView;

/// Processor time of this thread: what else the machine does doesn't count.
double threadSeconds();

/// Steps and writes the frame down, with all that is painted for it; only its pixels apart.
void writeFrame();

/// Five seconds in which all that the player sees is painted.
void lookAround(TestClient& client);

/// How long a player waits who has just looked around and opens something for the first time in his life: by the clock, until that many
/// frames are written down. Large figures that were never painted aren't awaited: he sees the screen at once, and them some frames later.
/// Everything opens faster later on, so this is measured once, in a process of its own: register it with `->Apply(firstOpening)`.
void measureOpening(benchmark::State& state, TestClient& client, const std::function<void()>& open, int frames = 1);
void firstOpening(benchmark::internal::Benchmark* measurement);

/// Five seconds in which something moves that the player has before him, or that `begin` brings up. Its first frame is a wait like an
/// opening: the counter "first", in ms by the clock, and "first used" in processor time. What is measured are those that follow. Register
/// it with `->Apply(firstMovement)`.
void measureMovement(benchmark::State& state, TestClient& client, const std::function<void()>& begin, const std::function<void()>& next);
void firstMovement(benchmark::internal::Benchmark* measurement);
/// The same for a hard fling through that list, 2,700 points a second, again from its top when it has reached the end.
void measureFling(
    benchmark::State& state, TestClient& client, std::string_view list, const std::function<void()>& meanwhile = [] {});

/// Fails the measurement unless that list stands on the screen with so many rows.
void expectRows(benchmark::State& state, std::string_view list, int least);

/// A fast fling of the map to and fro: to be called before each frame, which turns after so many.
void flingMap(worldMapView& map, int frame, int framesEachWay);
