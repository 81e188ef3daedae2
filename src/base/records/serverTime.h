#pragma once
#include <cstdint>
#include <functional>

/// Server time in whole seconds since 1970, which every countdown reads. Before a realm hands over its clock, the device's.
int64_t serverTime();

/// What serverTime() reads from now on; nothing: the device's clock again.
void setServerClock(std::function<int64_t()> clock);
