#pragma once
#include <cstdint>

// Every id is an int64_t, kinds and queue types too: a definition that differs between the editions converts to nothing smaller.

/// One item, resource, troop, building: all share one space of ids.
using ItemId = int64_t;
/// One player.
using Uid = int64_t;
/// A gErrDef code; 0 is success.
using ErrCode = int64_t;
