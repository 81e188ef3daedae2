#pragma once
#include "engine/object/types.h"

// Smooth chance, and ways between points.

/// Noise at a point of a grid, above -1 and up to 1; the same for ever. Smoothed over its neighbours, and between the points.
double Noise(double x, double y);
double SmoothedNoise(double x, double y);
double InterpolatedNoise(double x, double y);
/// Layers of it, each twice as fine and `persistence` times as strong as the last.
double PerlinNoise(double x, double y, double persistence, int octaves);

inline double Linear_Interpolate(double a, double b, double share) { return a * (1 - share) + b * share; }
/// The same; beyond 0 and 1 it goes on.
inline double VeskDLerpNumber(double start, double end, double alpha) { return Linear_Interpolate(start, end, alpha); }
double Cosine_Interpolate(double a, double b, double share);
/// From y1 to y2, in a line with their neighbours.
double CubicInterpolate(double y0, double y1, double y2, double y3, double share);

/// On the straight way.
inline engine::Vec2 VeskDLinearInterpolate(engine::Vec2 from, engine::Vec2 to, float share) { return from * (1 - share) + to * share; }
/// On a way that bends towards `control`.
engine::Vec2 VeskDCalcQuadBezier(engine::Vec2 from, engine::Vec2 control, engine::Vec2 to, float share);
engine::Vec2 VeskDCalcCosine(engine::Vec2 from, engine::Vec2 to, float share);  // starts and ends level
/// On a way that runs smoothly through all four, between the middle ones.
engine::Vec2 VeskDCubicInterpolate(engine::Vec2 before, engine::Vec2 from, engine::Vec2 to, engine::Vec2 after, float share);
