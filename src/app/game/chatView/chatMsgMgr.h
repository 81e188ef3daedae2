#pragma once
#include "engine/object/object.h"

/// Does what rows, heads and menus ask for about a player.
namespace chatMsgMgr {
/// For as long as `owner` listens.
void listen(const engine::Object& owner);
}  // namespace chatMsgMgr
