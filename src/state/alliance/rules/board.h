#pragma once
#include "base/records/chat.h"
#include "state/realm/realm.h"

// An alliance's message board: its members write there, and whoever has something to say to them.

/// Twenty posts, the newest first: MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG. `nextIndex`: 1, then what the page before said.
ErrCode postPageOfBoard(Realm& realm, int64_t aid, int64_t nextIndex);
/// Not of whom that alliance has blocked.
ErrCode writeOnBoard(Realm& realm, Uid lord, int64_t aid, const ChatWords& words);
/// From the own alliance's board, by whoever holds the right; everybody may take his own words back.
ErrCode deleteFromBoard(Realm& realm, Uid lord, int64_t id);
