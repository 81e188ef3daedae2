#pragma once
#include "state/chat/djCtrl.h"

/// What all views of the live room ask.
inline djCtrl& liveRoom() { return VeskDGetCtrl<djCtrl>(); }
