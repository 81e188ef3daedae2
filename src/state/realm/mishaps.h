#pragma once
#include <cstdint>

/// The engine's step in which a request was last lost or held back on purpose (Realm::befallNextRequest); 0: never. Whoever judges
/// how long a screen waits asks it.
uint64_t stepOfLastMishap();
