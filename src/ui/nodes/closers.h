#pragma once
#include "engine/object/fn.h"
#include "engine/scene/node.h"

/// Lies just below a list that drops down in that area, and closes it at a touch beside it. Whoever opens the list shows it, too.
engine::Node& addCloser(engine::Node& area, engine::Fn<> close);
/// For the back key: closes the list that has dropped down somewhere in there. False: none has.
bool closeOpenList(engine::Node& within);
